#pragma once
#include <string>
#include <vector>

#include "engine/base/Describe.h"
#include "game/base/Vector2i.h"

// A part of an expedition that opens when the things that lock it are gone.
struct ExpeditionZoneData {
  int id = 0;                 // 0 is no zone
  std::string colorName;      // for whoever draws the map
  bool AlwaysClouded = true;  // and nobody walks there
  bool AlwaysClosed = false;
  std::vector<int> lockedBy;    // editor ids; of a building, until it is finished
  std::vector<Vector2i> tiles;  // cells

  template <class Fields>
  void Describe(Fields& f) {
    f("Id", id, Required);
    f("Color", colorName);
    f("AlwaysClouded", AlwaysClouded);
    f("AlwaysClosed", AlwaysClosed);
    f("LockedBy", lockedBy);
    f("Tiles", tiles);
  }
};

struct ExpeditionCharacterAnimation {
  std::string name;
  int id = 0;  // as quests call it

  template <class Fields>
  void Describe(Fields& f) {
    f("name", name);
    f("id", id);
  }
};

// Who explores the map.
struct ExpeditionCharacterData {
  std::string name;  // of the template
  std::string characterId;
  std::vector<ExpeditionCharacterAnimation> animations;

  template <class Fields>
  void Describe(Fields& f) {
    f("name", name);
    f("characterId", characterId);
    f("animations", animations);
  }
};

// The layout of an expedition. Cells and places in its grids differ by the indent.
struct ExpeditionData {
  int width = 0, height = 0;    // in tiles of land
  int mapSize = 0, indent = 0;  // as of a Grid
  int spawnX = 0, spawnY = 0;   // the cell where the explorer begins
  std::vector<ExpeditionZoneData> zones;
  std::vector<Vector2i> pathZone;  // cells that nothing but a zone closes
  std::optional<ExpeditionCharacterData> character;
  std::vector<Vector2i> river;  // places in the grid, not cells

  Vector2i Spawn() const { return {spawnX, spawnY}; }

  template <class Fields>
  void Describe(Fields& f) {
    f("width", width, Required);
    f("height", height, Required);
    f("mapSize", mapSize, Required);
    f("indent", indent, Required);
    f("spawnX", spawnX, Required);
    f("spawnY", spawnY, Required);
    f("zones", zones);
    f("pathZone", pathZone);
    f("character", character);
    f("river", river);
  }
};
