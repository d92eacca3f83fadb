#pragma once
#include <array>

#include "game/base/Vector2i.h"
#include "game/city/map/BorderLine.h"

class Entity;

// Two shining edges behind an entity, to which a tutorial points.
class EntityHighlighter {
 public:
  static constexpr const char* BORDER_LINE_WAY = "Prefabs/Map/Tutorial/borderLine";
  static constexpr float BRIGHTNESS = 1.2f;  // of what they stand behind: white walls and snow keep their shapes

  explicit EntityHighlighter(float strength = 1);
  ~EntityHighlighter() { RemoveHighlight(); }

  void SetHighlightIfNeeded(const Entity& entity);
  void RemoveHighlight();

  const Rect& ScreenRect() const { return screenRect; }  // what the edges cover, on the canvas
  bool IsValid() const { return screenRect.width > 0; }

  // The corners of a footprint in map pixels: top, left, right and bottom.
  static std::array<Vector2, 4> CalcPos(Vector2i cellSize);

 private:
  void SetBorders(Vector2 top, Vector2 left, Vector2 right, float height);

  std::shared_ptr<Material> material;
  Ref<SceneObject> highlighterHolder;
  Rect screenRect;
};
