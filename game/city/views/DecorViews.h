#pragma once
#include "game/city/map/FrobiddenZoneView.h"
#include "game/city/views/DecorBorderView.h"
#include "game/city/views/EntityView.h"
#include "game/config/EntityData.h"

class GhostEntity;
class Grid;

// Has to keep its distance from others of its kind. While it is being placed, the map shows where it may not stand.
class EntityWithBorder : public EntityView {
 public:
  using EntityView::EntityView;

 protected:
  void OnOnMoveActionStart(MoveEntityAction action) override;
  void OnActionFinished(bool applied, MoveEntityAction action) override;
  void DestroyEntityView() override;

 private:
  bool KeepsAwayFrom(const Entity& other) const;
  void ShowZones();
  void HideZones();

  Ref<FrobiddenZoneView> forbiddenRadiusBorder;
};

// While it is being placed, a frame shows how far its bonus reaches.
class DecorEntityView : public EntityView {
 public:
  using EntityView::EntityView;

 protected:
  void OnOnMoveActionStart(MoveEntityAction action) override;
  void OnActionFinished(bool applied, MoveEntityAction action) override;

 private:
  Ref<DecorBorderView> bonusRadiusBorder;
};

// Seen only while the ghost is out. When it goes home it rises, and fades.
class GhostEntityView : public EntityView {
 public:
  using EntityView::EntityView;

  void SetVisible(bool to) override;
  bool StartAnimation(EntityState* state, const StateAnimations::Loaded& onLoad = {}) override;

 protected:
  bool CanBeTouched() const override;
  void MakeChildrenMeshes(std::optional<BuildStepNumber> step, bool visible, const std::string& smartConectionDir) override;

 private:
  GhostEntity& Ghost() const;
  void Leave();

  bool isShown = true;  // as far as others are concerned
  bool isOut = false, isLeaving = false;
};

// Roads, sidewalks and fences join their neighbours.
class ConnectedDecorEntityView : public DecorEntityView {
 public:
  explicit ConnectedDecorEntityView(EntityBehaviour& behaviour);

  void UpdateView(const Grid& grid) { MakeChildrenMeshes(grid, true, ""); }  // of another location than the one on show
  using EntityView::UpdateView;

  static std::string SuffixOf(EntityMapData::SmartConnectionType type, const std::string& sides);

 protected:
  void MakeChildrenMeshes(std::optional<BuildStepNumber> step, bool visible, const std::string& smartConectionDir) override;

 private:
  bool IsOfRow() const;
  void MakeChildrenMeshes(const Grid& grid, bool visible, const std::string& smartConectionDir);
};
