#pragma once
#include <unordered_map>

#include "engine/base/Vectors.h"
#include "game/base/Vector2i.h"

class Camera;
class Entity;

// What wants to know whether the camera can see it.
class ICullable {
 public:
  virtual ~ICullable() = default;
  virtual Rect CullingBounds() const = 0;  // in map pixels
  virtual void OnCullingVisible(bool visible) = 0;
};

// Tells tooltips and placement helpers when they come into view. The city's own pictures don't need it: the renderer skips what is off
// the screen by itself.
class Culling {
 public:
  static constexpr int CullingTileSize = 256;

  Culling(const Rect& background, const Camera& camera);

  void AddToCulling(ICullable& cullable);
  bool RemoveFromCulling(ICullable& cullable);
  void Drag(bool mipMapChanged);  // the camera has moved or zoomed
  bool CheckIsInVision(const ICullable& cullable) const { return IsInVision(cullable.CullingBounds()); }
  bool CheckIsInVision(const Entity& entity) const;
  void SetVisible(bool visible);  // a window covers the map, or uncovers it

 private:
  // Tiles by column and row, both ends included. Rows count downward from the top of the map.
  struct Tiles {
    int minX = 0, minY = 0, maxX = -1, maxY = -1;
    bool operator==(const Tiles&) const = default;
    bool Meets(const Tiles& other) const { return minX <= other.maxX && other.minX <= maxX && minY <= other.maxY && other.minY <= maxY; }
  };

  Tiles TilesOf(const Rect& bounds) const;
  Tiles TilesInView() const;
  bool IsInVision(const Rect& bounds) const { return TilesOf(bounds).Meets(inView); }

  Rect background;
  const Camera& camera;
  int columns, rows;
  bool visible = true;
  Tiles inView;
  struct Known {
    Tiles tiles;
    bool isInView;
  };
  std::unordered_map<ICullable*, Known> cullables;
};
