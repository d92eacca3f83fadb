#pragma once
#include "engine/draw/MeshRenderer.h"

class Entity;

// Covers all that the camera sees, but for the ground of one entity, which so stands out. Only developers switch it on.
class GridRenderer : public Component {
 public:
  static constexpr const char* TEMPLATE_PATH = "Prefabs/Map/Grid/Overlay";

  void Activate(Entity* entity);
  void Deactivate();  // not while the player arranges the city
  bool IsActivated() const { return activated.has_value(); }

  void OnCreate() override;

 private:
  struct Watching : Living {};

  void UpdateMesh();

  Ref<Entity> entity;
  Ref<MeshRenderer> meshRenderer;
  std::optional<Watching> activated;
};
