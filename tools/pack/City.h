#pragma once
#include "tools/pack/Tables.h"

// A plan of a city, drawn by people: what stands where, by the names of the models.
//
//   {"location": "def", "expansions": [240, 241],
//    "roads": [[37, 81, 59, 81]],                        from one piece of road to the last, on odd cells
//    "walks": [[40, 83, 58, 83]],                        sidewalks
//    "things": [["cottage", 39, 84, "sw", {"id": 930}],  the upper corner of its ground, and where its front looks
//               ["flower_shop", 44, 84, "sw", {"step": 1}]],
//    "scatter": [{"of": ["pine_big"], "count": 9, "area": [36, 72, 40, 90]}]}
//
// "ready" says in how many seconds there is something to collect, "step" that it is still being built, "product" and "in" that it
// produces, "stored" that it lies in the warehouse.
class City {
 public:
  City(const fs::path& file, const Json& plan, const TableIndex& tables, Mistakes& mistakes);

  // Puts the sections "entities", "readyBuildings", "notReadyBuildings", "productions" and "expansions" into a profile.
  void PutInto(Json::Object& profile) const;
  // The same as a location's layout.
  Json::Object Layout() const;

 private:
  struct Options;
  void Place(const std::string& model, int x, int y, const std::string& direction, const Json::Object& options, bool mayFail = false);
  int IdOf(const std::string& model);

  fs::path file;
  const TableIndex& tables;
  Mistakes& mistakes;
  std::string location = "def";
  std::set<int> sceneIds;
  int nextId = 0;
  std::set<std::pair<int, int>> taken;
  Json::Array entities, expansions;
  Json::Object ready, notReady, productions;
};
