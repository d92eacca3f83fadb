#pragma once
#include "engine/input/Collider.h"
#include "game/city/views/EntityRenderer.h"

// What a picture of many parts tells of itself. All that is drawn below it belongs to it.
class CustomMapobjectHelper : public Component {
 public:
  bool TintEnable = true;              // the colours of its entity reach it
  bool DisablePositionUpdate = false;  // it stands where its template says, not where its entity does
  Ref<PolygonCollider> ClickArea;

  template <class Fields>
  void Describe(Fields& f) {
    f("tintEnable", TintEnable);
    f("disablePositionUpdate", DisablePositionUpdate);
    f("clickArea", ClickArea, Required);
  }
};

// Draws decor that is a scene of its own, in which things may move.
class Entity3DRenderer : public EntityRenderer {
 public:
  using EntityRenderer::EntityRenderer;
  void UpdateView(const std::string& model, std::optional<BuildStepNumber> step, bool visible);
  void SetDirection(Direction to) override;

 protected:
  void Show(SceneObject& made);

 private:
  void Load(bool isVisible);

  std::string model;
  std::optional<BuildStepNumber> step;
};
