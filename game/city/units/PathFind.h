#pragma once
#include <vector>

#include "game/base/Vector2i.h"

class PathMap;
class PathMapAIPedestrian;

// Finds who is on foot near a place, and their ways to it. Every move counts the same, also the one across a road, which is
// three cells long.
class PathFind {
 public:
  struct Step {
    int direction;
    bool crossesRoad;
    bool operator==(const Step&) const = default;
  };

  explicit PathFind(PathMap& paths) : paths(paths) {}

  // Within so many moves, the nearest first. No way begins against `direction`.
  std::vector<PathMapAIPedestrian*> FindPathPoint(Vector2i logicalCell, int direction, int maxRange);
  std::vector<Step> GetPedestrianPath(const PathMapAIPedestrian& walker) const;  // back to where the last search began

 private:
  struct PathCell {
    Vector2i cell;
    Step step;  // that led here
  };

  void AddPoint(Vector2i cell, Step step);
  int& Stamp(Vector2i cell) { return stamps[size_t(cell.y) * size_t(size) + size_t(cell.x)]; }
  int Stamp(Vector2i cell) const { return stamps[size_t(cell.y) * size_t(size) + size_t(cell.x)]; }

  PathMap& paths;
  std::vector<int> stamps;  // the number of the search that came here last, and the step by which it did
  std::vector<PathCell> nextCells;
  int size = 0;
  int currentPathFind = 0;
  int lastLayers = 0;
};
