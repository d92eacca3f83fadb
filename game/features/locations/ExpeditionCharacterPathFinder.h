#pragma once
#include "game/base/Direction.h"
#include "game/features/locations/TileGrid.h"

class Entity;
class ZoneManager;

// Finds the ways of an explorer, over land that he has reached. All places are those of the grids.
class ExpeditionCharacterPathFinder {
 public:
  static constexpr int stepsOnShow = 3;  // the last ones before the goal

  struct Path {
    std::vector<Vector2i> tiles;  // from where the walk is seen to where it ends, beside the goal
    Vector2i destinationPoint;
  };

  explicit ExpeditionCharacterPathFinder(const ZoneManager& zones) : zones(zones) {}

  Path GetPath(const Entity& entity, Vector2i start) const;
  // To its left or right, from where he looks at the player. Without room there it is the way above.
  Path GetPathBeside(const Entity& entity, Vector2i start) const;
  std::vector<Vector2i> WayTo(const Entity& entity, Vector2i start) const;  // its cells; none if there is no way
  Entity* NextOnTheWayTo(const Entity& entity) const;                       // what can be cleared now; null if nothing leads there
  // Where the way to something begins that can't be reached yet, for an arrow. `newPlace` is where the explorer may wait for it.
  Vector2i GetTutorPath(const Entity& entity, Vector2i start, std::optional<Vector2i>& newPlace) const;

  static Direction GetDirectionByVector(Vector2i step);

 private:
  using Tiles = std::vector<Vector2i>;
  // From the first tile that is a goal back to where the search began. Empty if there is no way.
  template <class IsGoal, class IsClosed>
  Tiles Search(const Tiles& from, IsGoal isGoal, IsClosed isClosed) const;
  Tiles WalkTo(const Tiles& goals, Vector2i start) const;
  Tiles WayBack(const Entity& entity) const;

  const ZoneManager& zones;
};
