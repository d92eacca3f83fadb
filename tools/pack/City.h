#pragma once
#include "engine/base/Describe.h"
#include "tools/pack/Tables.h"

// A plan of a city, drawn by people: what stands where, by the names of the models.
//
//   {"location": "def", "expansions": [240, 241],
//    "things": [["cottage", 39, 84, "sw", {"id": 930}],  the upper corner of its ground, and where its front looks
//               ["flower_shop", 44, 84, "sw", {"step": 1}]],
//    "roads": [[36, 80, 58, 80]],                        from the first piece to the last, on even cells
//    "walks": [[40, 83, 58, 83]],                        sidewalks
//    "fences": [[52, 102, 58, 102]],
//    "districts": [{"area": [24, 60, 51, 87], "houses": ["cottage", "villa"], "garden": ["tree_oak"]}],
//    "scatter": [{"of": ["wild_pine"], "count": 9, "area": [36, 72, 40, 90]}]}
//
// "ready" says in how many seconds there is something to collect, "step" that it is still being built ("buildTime" and
// "cooldown" are the seconds that are left), "product" and "in" that it produces, "stored" that it lies in the warehouse.
// Only things must not stand on each other; the rest takes the room that is left.
class City {
 public:
  City(const fs::path& file, const Json& plan, const TableIndex& tables, Mistakes& mistakes);

  // Puts the sections "entities", "readyBuildings", "notReadyBuildings", "productions" and "expansions" into a profile.
  void PutInto(Json::Object& profile) const;
  // The same as a location's layout.
  Json::Object Layout() const;

  template <class Fields>
  void Describe(Fields& f) {
    f("location", location, Required);
    f("expansions", expansions);
    f("things", things);
    f("roads", roads);
    f("walks", walks);
    f("fences", fences);
    f("districts", districts);
    f("scatter", scattered);
  }

 private:
  struct Thing {
    std::string model;
    int x = 0, y = 0;
    std::string direction = "se";
    Json::Object options;
  };
  struct Area {
    int left = 0, top = 0, right = 0, bottom = 0;  // with the last cell
  };
  // Streets around blocks of houses with gardens between them.
  struct District {
    Area area;
    std::vector<std::string> houses, garden;

    template <class Fields>
    void Describe(Fields& f) {
      f("area", area, Required);
      f("houses", houses, Required);
      f("garden", garden, Required);
    }
  };
  struct Scattered {
    std::vector<std::string> of;
    int count = 0;
    Area area;

    template <class Fields>
    void Describe(Fields& f) {
      f("of", of, Required);
      f("count", count, Required);
      f("area", area, Required);
    }
  };
  friend void ReadOwnJson(const Json& json, Thing& thing, const ::Path& path);
  friend void ReadOwnJson(const Json& json, Area& area, const ::Path& path);

  void Build(const District& district);
  void Scatter(const Scattered& group);
  void PlaceRun(const std::string& model, const Area& run);
  bool PlaceIfFree(const std::string& model, int x, int y, const std::string& direction = "se");
  void Place(const Thing& thing);
  void Put(const Thing& thing, int id);
  int IdOf(const std::string& model);
  Area GroundOf(const Thing& thing, int id) const;
  bool IsFree(const Area& ground) const;

  fs::path file;
  const TableIndex& tables;
  Mistakes& mistakes;

  std::string location;
  std::vector<int> expansions;
  std::vector<Thing> things;
  std::vector<Area> roads, walks, fences;
  std::vector<District> districts;
  std::vector<Scattered> scattered;

  std::set<int> sceneIds;
  int lastId = 0;
  std::set<std::pair<int, int>> taken;
  Json::Array entities;
  Json::Object ready, notReady, productions;
};
