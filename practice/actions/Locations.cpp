#include <algorithm>

#include "practice/actions/Actions.h"

namespace practice {

namespace {

constexpr int secondsUntilClosed = 24 * 3600;

// Opens a location: whoever comes for the first time finds there what its plan says. The things get numbers that are free in
// the player's city. Whoever comes too early may look around, but finds nothing.
struct OpenLocation {
  std::string location;
  bool unlock = false;  // for cash, instead of by a quest

  template <class Fields>
  void Describe(Fields& f) {
    f("location", location, Required);
    f("unlock", unlock);
  }

  Json::Object Do(Books& books) {
    auto& record = books.tables.Location(location);
    Json::Object answer;
    bool isAllowed = unlock || books.player.info.level >= record.level.value_or(0);
    bool opens = isAllowed && !books.player.locations.Find(location);
    answer["success"] = opens;
    if (!opens) return answer;
    if (unlock) books.Pay({AwardType::cash, record.unlockCost.value_or(0)});

    Layout layout = books.tables.LayoutOf(location);
    int last = 0;
    for (auto& entity : books.player.entities) last = std::max(last, entity.sceneId);
    Numbered<PlacedEntity> entities;
    Numbered<BuildingSite> sites;
    Numbered<ReadyBuilding> ready;
    for (auto& [id, entity] : layout.entities) {
      int sceneId = entity.sceneId + last;
      entities[sceneId] = entity;
      entities[sceneId].sceneId = sceneId;
      if (auto site = layout.notReadyBuildings.find(id); site != layout.notReadyBuildings.end()) {
        sites[sceneId] = site->second;
        sites[sceneId].sceneId = sceneId;
      }
      if (layout.readyBuildings.contains(id)) ready[sceneId] = {.sceneId = sceneId, .timeleft = books.now};
      books.player.entities.push_back(entities[sceneId]);
    }
    books.player.notReadyBuildings.insert(sites.begin(), sites.end());
    books.player.readyBuildings.insert(ready.begin(), ready.end());
    auto& expansions = books.player.expansions;
    expansions.insert(expansions.end(), layout.expansions.begin(), layout.expansions.end());

    Json::Object state;
    state["isOpen"] = true;
    books.player.locations[location] = std::move(state);
    answer["entities"] = entities;
    answer["notReadyBuildings"] = sites;
    answer["readyBuildings"] = ready;
    return answer;
  }
};

struct GoToLocation {
  std::string location;

  template <class Fields>
  void Describe(Fields& f) {
    f("location", location, Required);
  }

  void Do(Books& books) {
    if (location != "def" && !books.player.locations.Find(location)) throw Refusal("that location isn't open");
  }
};

// An expedition is over; its place stays open for another day.
struct CloseLocation {
  std::string locationName;

  template <class Fields>
  void Describe(Fields& f) {
    f("locationName", locationName, Required);
  }

  void Do(Books& books) {
    const Json* state = books.player.locations.Find(locationName);
    if (!state) throw Refusal("that location isn't open");
    Json::Object closing = *state->As<Json::Object>();
    closing["removeAt"] = books.now + secondsUntilClosed;
    books.player.locations[locationName] = std::move(closing);
  }
};

}  // namespace

static const Joins locations({.methods = [](Methods& methods) {
  methods.Add<OpenLocation>("OpenLocation");
  methods.Add<GoToLocation>("GoToLocation");
  methods.Add<CloseLocation>("CloseLocation");
}});

}  // namespace practice
