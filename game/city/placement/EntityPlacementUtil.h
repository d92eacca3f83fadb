#pragma once
#include <memory>
#include <vector>

#include "game/base/Vector2i.h"

class Entity;
struct Mesh;

// Which of the eight cells around a piece of the plan hold another one that joins it. Left is a smaller cell x, bottom a smaller cell y.
struct PlacementData {
  bool HasLeftTopNeighbour = false;
  bool HasLeftNeighbour = false;
  bool HasLeftBottomNeighbour = false;
  bool HasBottomNeighbour = false;
  bool HasRightBottomNeighbour = false;
  bool HasRightNeighbour = false;
  bool HasRightTopNeighbour = false;
  bool HasTopNeighbour = false;

  auto operator<=>(const PlacementData&) const = default;
};

// The shapes of the city's plan, in map pixels around the cell of their entity. Where two pieces of a fence touch, they reach their common
// edge and no line parts them.
class EntityPlacementUtil {
 public:
  static constexpr PlacementData STANDALONE_PLACEMENT{};
  static constexpr float BORDER_OFFSET_TILES = 0.05f;  // by which a free edge is pulled in

  static PlacementData GetPlacementData(const Entity& entity);

  static std::shared_ptr<const Mesh> CreatePlacementMesh(Vector2i size, const PlacementData& data);
  // A line that ends where it began goes all the way round.
  static std::vector<std::vector<Vector2>> CreateOutline(Vector2i size, const PlacementData& data);
};
