/*
 * Searches breadth-first from a cell over the ways of the path map and collects the walkers
 * registered there. Each cell it reaches keeps a stamp with the number of the search and the step
 * that led in. GetPedestrianPath follows these stamps backwards from a walker, so it answers for
 * the latest search alone.
 */
#include "game/city/units/PathFind.h"

#include "game/city/units/PathMapAIPedestrian.h"

namespace {

constexpr int steps = 8;  // by which a cell can be reached: four directions, each also across a road

}  // namespace

std::vector<PathMapAIPedestrian*> PathFind::FindPathPoint(Vector2i logicalCell, int direction, int maxRange) {
  if (size != paths.MAP_SIZE) {
    size = paths.MAP_SIZE;
    stamps.assign(size_t(size) * size_t(size), 0);
  }
  // The low three bits stay free for the step, and older stamps are smaller, so nothing has to be
  // cleared: in search 16, direction 3 across a road gives 16 | 3 | 4 = 23, below the next 24.
  currentPathFind += steps;
  lastLayers = maxRange;
  nextCells.clear();
  AddPoint(logicalCell + Vector2i{paths.X_INDENT, paths.X_INDENT}, {direction, false});

  std::vector<PathMapAIPedestrian*> met;
  for (int layer = 0; layer < maxRange; ++layer) {
    auto cells = std::exchange(nextCells, {});
    for (auto current = cells.rbegin(); current != cells.rend(); ++current) {
      auto& [cell, step] = *current;
      if (auto* walker = dynamic_cast<PathMapAIPedestrian*>(paths.GetInteraction(cell))) met.push_back(walker);
      int walk = paths.Allowed(cell, PathMap::Pedestrian);
      // A crossing needs both a path three cells on and a road right beside this cell.
      int cross = paths.Allowed(cell, PathMap::RemotePath) & paths.Allowed(cell, PathMap::RoadAside);
      for (int next = 0; next < 4; ++next) {
        bool isBack = next == ((step.direction + PathMapAI::TURN_BACK) & 3), isPath = walk >> next & 1;
        if (isBack || !((walk | cross) >> next & 1)) continue;
        AddPoint(cell + PathMapAI::DeltaPos[next] * (isPath ? 1 : 3), {next, !isPath});
      }
    }
  }
  return met;
}

void PathFind::AddPoint(Vector2i cell, Step step) {
  if (cell.x < 0 || cell.y < 0 || cell.x >= size || cell.y >= size || Stamp(cell) >= currentPathFind) return;
  Stamp(cell) = currentPathFind | step.direction | (step.crossesRoad ? 4 : 0);
  nextCells.push_back({cell, step});
}

std::vector<PathFind::Step> PathFind::GetPedestrianPath(const PathMapAIPedestrian& walker) const {
  std::vector<Step> path;
  if (size != paths.MAP_SIZE) return path;  // nobody has searched here
  Vector2i cell = walker.nextPosition;
  for (int i = 0; i < lastLayers && Stamp(cell) >= currentPathFind; ++i) {
    int came = Stamp(cell);
    // Turned round: a stamp of 13 came by direction 1 across a road, so the way back is (13 + 2) &
    // 3 = 3.
    Step back{(came + PathMapAI::TURN_BACK) & 3, (came & 4) != 0};
    path.push_back(back);
    cell = cell + PathMapAI::DeltaPos[back.direction] * (back.crossesRoad ? 3 : 1);
  }
  return path;
}
