#pragma once
#include <array>

#include "game/base/Vector2i.h"

class Entity;
class Map;

// Looks for a place for something new, near the middle of the screen: roads and the like beside others of their kind, all else on the
// nearest free ground.
class EntityPlaceFinder {
 public:
  static constexpr int MAX_RAD_CHECK = 10;

  explicit EntityPlaceFinder(const Map& map) : map(map) {}

  // The cell to begin with, or the start itself where nothing is free.
  Vector2i Search(const Entity& entity, Vector2i start, int maxRadCheck = -1) const;
  // Where a road reaches this building.
  std::optional<Vector2i> AtBuilding(const Entity& road, const Entity& building) const;
  void SetPos(Vector2i placed) { lastPositions = {lastPositions[1], placed}; }  // one of a row has been set down there

 private:
  std::optional<Vector2i> BesideItsKind(const Entity& entity, Vector2i start, int step) const;
  std::optional<Vector2i> InLine(const Entity& entity, Vector2i start, int rad) const;
  bool IsFree(const Entity& entity, Vector2i cell) const;

  const Map& map;
  std::array<Vector2i, 2> lastPositions;  // the latest comes last
};
