#pragma once
#include "engine/base/Describe.h"

// The layout of an expedition.
struct ExpeditionData {
  int width = 0, height = 0;    // in tiles of land
  int mapSize = 0, indent = 0;  // as of a Grid
  int spawnX = 0, spawnY = 0;   // the cell where the explorer begins

  template <class Fields>
  void Describe(Fields& f) {
    f("width", width, Required);
    f("height", height, Required);
    f("mapSize", mapSize, Required);
    f("indent", indent, Required);
    f("spawnX", spawnX, Required);
    f("spawnY", spawnY, Required);
  }
};
