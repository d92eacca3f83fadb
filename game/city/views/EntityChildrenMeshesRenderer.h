#pragma once
#include "game/city/views/EntityRenderer.h"
#include "game/city/views/PCArray.h"

// Draws a building, a piece of decor or a fence: a picture for each side and stage, as far as they have been drawn.
class EntityChildrenMeshesRenderer : public EntityRenderer {
 public:
  struct Picture {
    std::string model;
    std::optional<BuildStepNumber> step;
    std::string smartConectionDir;  // how connected decor joins its neighbours
    bool colliderOnly = false;      // only to be touched; an animation shows the rest
    bool ignoreDirection = false;

    bool operator==(const Picture&) const = default;
  };

  using EntityRenderer::EntityRenderer;
  void UpdateView(const Picture& wanted, bool visible, bool waitsForAnim = false);
  void SetDirection(Direction to) override;

 private:
  void Load(bool isVisible);
  void LoadSouthEast(bool isVisible);
  void LoadCollider(const std::string& name, bool isVisible);
  std::string NameFor(Direction side) const;
  void Show(SceneObject& made);
  void MakeCollider(const PCArray* outline);

  Picture picture;
  bool isKnown = false;
};
