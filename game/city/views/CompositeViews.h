#pragma once
#include "game/base/TimerManager.h"
#include "game/city/views/DecorViews.h"
#include "game/city/views/EntityChildrenMeshesRenderer.h"
#include "game/config/Production.h"

// Draws a building in several pictures, so that the player's other things can stand between them. All of them keep in step.
class EntityViewWithMultipleRenderers : public EntityWithBorder {
 public:
  using EntityView::UpdateView;
  using EntityWithBorder::EntityWithBorder;

  void SetVisible(bool to) override;
  void SetAlpha(float to) override;

 protected:
  struct Place {
    SortingLayers layer;
    int order;
  };

  EntityRenderer& AddRenderer(const EntityChildrenMeshesRenderer::Picture& picture, bool visible, Place place);
  void RemoveRenderers();
  bool NeedsParts();                    // of a finished building, and anew for another model
  Place PlaceOf(Vector2i shift) const;  // as if it stood so far from its cell
  void DestroyEntityView() override;

  std::vector<std::unique_ptr<EntityChildrenMeshesRenderer>> additionalRenderers;

 private:
  std::string modelOfParts;
};

// Its crop grows while it works.
class FarmView : public EntityViewWithMultipleRenderers {
 public:
  struct Crop {
    int stage = 0;
    Duration untilNext{};  // none after the last one
  };
  static Crop CropOf(const Production& production, Duration timeLeft);

  explicit FarmView(EntityBehaviour& behaviour);
  void UpdateView(MoveEntityAction entityAction, bool visible) override;
  void SetSorting(SortingLayers layer, int order) override;

 protected:
  void DestroyEntityView() override;

 private:
  void ShowCrop(EntityState* state);
  void SetStage(const Production& production, Crop crop);

  TimerPtr timer;  // wakes it for the next stage
};

// The road through it lies under everything that drives there.
class RoadStationEntityView : public EntityViewWithMultipleRenderers {
 public:
  using EntityViewWithMultipleRenderers::EntityViewWithMultipleRenderers;
  void UpdateView(MoveEntityAction entityAction, bool visible) override;
};

// Its deck belongs to the roads. Who crosses it walks between the two railings.
class BrigeEntityView : public EntityViewWithMultipleRenderers {
 public:
  using EntityViewWithMultipleRenderers::EntityViewWithMultipleRenderers;
  void UpdateView(MoveEntityAction entityAction, bool visible) override;
  void UpdateSortingOrder() override;
};

class GateEntityView : public EntityViewWithMultipleRenderers {
 public:
  using EntityViewWithMultipleRenderers::EntityViewWithMultipleRenderers;
  void UpdateView(MoveEntityAction entityAction, bool visible) override;
  void UpdateSortingOrder() override;
};

// Lies in the harbour as a wreck until it has been built.
class LinerView : public EntityView {
 public:
  using EntityView::EntityView;
  bool StartAnimation(EntityState* state, const StateAnimations::Loaded& onLoad = {}) override;

 protected:
  std::string Model() const override;
  void MakeChildrenMeshes(std::optional<BuildStepNumber> step, bool visible, const std::string& smartConectionDir) override;

 private:
  bool IsFinished() const;
};

class MayorHouseView : public EntityView {
 public:
  using EntityView::EntityView;
};
