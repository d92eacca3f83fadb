#pragma once
#include <map>

#include "engine/base/DescribeJson.h"
#include "game/base/Direction.h"
#include "game/rules/Resource.h"
#include "tools/pack/Tables.h"

// The layout of a location: what stands there before the player changes anything.
class LocationMapData {
 public:
  struct MapEntityData {
    int x = 0, y = 0;
    std::optional<Direction> dir;  // left out of what looks the same from all sides
    int sceneId = 0, entityId = 0;
    std::string location;
    std::optional<int> editorId, health;  // of things on an expedition
    std::optional<std::vector<Resource>> destroyBonus;

    // The file says this of buildings in sections of their own.
    std::optional<int> currentBuildStep;  // while it is being built
    bool cooldownComplete = false;        // of that step
    std::optional<bool> enabled;          // once it is finished

    template <class Fields>
    void Describe(Fields& f) {
      f("x", x);
      f("y", y);
      f("dir", dir);
      f("sceneId", sceneId);
      f("entityId", entityId);
      f("location", location, Required);
      f("editorId", editorId);
      f("health", health);
      f("destroyBonus", destroyBonus);
    }
  };

  std::map<int, MapEntityData> Entities;  // by scene id

  // Throws if anything is wrong with it, so that no half-read layout is ever saved. An expedition has a second set of things, its scenery.
  LocationMapData(std::string location, Json layout, bool background = false);
  static LocationMapData LoadLocationFromJson(const std::string& location, bool background = false);
  // A file of content/locations: the plan of a location, or a layout.
  static LocationMapData FromSource(const fs::path& file, const TableIndex& tables, Mistakes& mistakes);
  void SaveLocationToJson() const;
  Json::Object ToJson() const;
  const std::string& Id() const { return location; }

  // As a building site or, if it has no steps, as something that simply stands there.
  MapEntityData& Place(int entityId, const TableIndex::Thing& kind, int x, int y, Direction dir);

  // What the game couldn't show as it stands here, in words.
  std::vector<std::string> FindFaults(const TableIndex& tables) const;

 private:
  const char* Section() const { return isBackground ? "backgroundEntities" : "entities"; }

  std::string location;
  bool isBackground;
  Json::Object file;  // with all that isn't about things
};
