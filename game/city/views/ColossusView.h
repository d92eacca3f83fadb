#pragma once
#include "game/city/views/Entity3DRenderer.h"
#include "game/city/views/EntityView.h"

class AnimationStates;

// Draws the mother of the little monster. Nothing in the picture moves while it is out of sight.
class ColossusRenderer : public Entity3DRenderer {
 public:
  Ref<SceneObject> momColossus, kidColossus;  // none as long as she sleeps under her hill

  using Entity3DRenderer::Entity3DRenderer;
  ~ColossusRenderer() override;

  void UpdateView(const std::string& model, bool visible);
  void SetDirection(Direction) override {}
  void OnCullingVisible(bool isInView) override;

 private:
  void OnArrival(SceneObject* made);

  std::string shown;
  std::vector<Ref<AnimationStates>> animations;
};

// The mother of the little monster sleeps under a hill. With each step that is built she is more awake, and it stands beside her.
class ColossusView : public EntityView {
 public:
  explicit ColossusView(EntityBehaviour& behaviour);
  void UpdateSortingOrder() override;
  bool StartAnimation(EntityState*, const StateAnimations::Loaded& = {}) override { return false; }
  void SetChildAway(bool to);  // it can't run through the streets and stand beside her

 protected:
  std::string Model() const override;
  void MakeBuilding(bool visible) override;

 private:
  ColossusRenderer& Family() { return RendererOf<ColossusRenderer>(); }
  void OnFamilyArrived();
  SortingLayers LayerOf(const SceneObject& figure) const;

  bool isStarted, isChildAway = false;
};
