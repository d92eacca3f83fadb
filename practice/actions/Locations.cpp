#include <algorithm>

#include "practice/actions/Actions.h"

namespace practice {

namespace {

constexpr int secondsToSetOut = 60;  // may lie between a player's tap and our clock
constexpr int idsOnTheWay = 1000;    // for what the player places before he hears of ours

// May the player go there by what he has done? A place with a story of its own opens as soon as that begins.
bool IsTheirTurn(const Books& books, const DbLocation& location) {
  auto& quests = books.player.quests;
  auto isComplete = [&](int quest) { return std::ranges::count(quests.complete, quest) > 0; };
  if (books.player.info.level < location.level.value_or(0)) return false;
  if (!location.questHolderOpen) return std::ranges::all_of(location.quests, isComplete);
  return isComplete(*location.questHolderOpen) || std::ranges::count(quests.active, *location.questHolderOpen, &QuestBook::id);
}

std::optional<int64_t> ClosedSince(const Json& location) {
  auto* state = location.As<Json::Object>();
  const Json* removeAt = state ? state->Find("removeAt") : nullptr;
  int64_t time = 0;
  return removeAt && removeAt->Get(time) ? std::optional(time) : std::nullopt;
}

// What its plan says, with numbers that are free in the player's city.
Layout LayoutFor(const Books& books, const std::string& location) {
  Layout plan = books.tables.LayoutOf(location), layout{.expansions = plan.expansions};
  int last = 0;
  for (auto& entity : books.player.entities) last = std::max(last, entity.sceneId);
  last += idsOnTheWay;
  for (auto& [id, entity] : plan.entities) {
    int sceneId = entity.sceneId + last;
    layout.entities[sceneId] = entity;
    layout.entities[sceneId].sceneId = sceneId;
    if (auto site = plan.notReadyBuildings.find(id); site != plan.notReadyBuildings.end()) {
      layout.notReadyBuildings[sceneId] = site->second;
      layout.notReadyBuildings[sceneId].sceneId = sceneId;
    }
    if (plan.readyBuildings.contains(id)) layout.readyBuildings[sceneId] = {.sceneId = sceneId, .timeleft = books.now};
  }
  return layout;
}

// Opens a location, where whoever comes for the first time finds all that is planned. Whoever comes too early may look around, but finds
// nothing.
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
    if (unlock && !record.unlockCost) throw Refusal("that location isn't for sale");
    bool opens = (unlock || IsTheirTurn(books, record)) && !books.player.locations.Find(location);
    answer["success"] = opens;
    if (!opens) return answer;
    if (unlock) books.Pay({AwardType::cash, *record.unlockCost});

    Layout layout = LayoutFor(books, location);
    auto& player = books.player;
    for (auto& [sceneId, entity] : layout.entities) player.entities.push_back(entity);
    player.notReadyBuildings.insert(layout.notReadyBuildings.begin(), layout.notReadyBuildings.end());
    player.readyBuildings.insert(layout.readyBuildings.begin(), layout.readyBuildings.end());
    player.expansions.insert(player.expansions.end(), layout.expansions.begin(), layout.expansions.end());
    player.locations[location] = MakeObject({{"isOpen", true}});
    answer["entities"] = layout.entities;
    answer["notReadyBuildings"] = layout.notReadyBuildings;
    answer["readyBuildings"] = layout.readyBuildings;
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
    if (location == "def") return;
    const Json* state = books.player.locations.Find(location);
    if (!state) throw Refusal("that location isn't open");
    if (auto end = ClosedSince(*state); end && *end + secondsToSetOut < books.now) throw Refusal("that location has closed");
  }
};

// Who goes further on an expedition leaves a map behind. It stays open for another day.
struct CloseLocation {
  std::string locationName;

  template <class Fields>
  void Describe(Fields& f) {
    f("locationName", locationName, Required);
  }

  void Do(Books& books) {
    const Json* state = books.player.locations.Find(locationName);
    if (!state) throw Refusal("that location isn't open");
    if (ClosedSince(*state)) return;  // the last map is left behind twice: when all is found, and for the next expedition
    Json::Object closing = *state->As<Json::Object>();
    closing["removeAt"] = books.now + day;
    books.player.locations[locationName] = std::move(closing);
  }
};

// What was left behind on a map that has closed is gone with it.
void ForgetClosed(Books& books) {
  for (auto& [id, state] : books.player.locations) {
    auto end = ClosedSince(state);
    if (!end || *end > books.now) continue;
    std::vector<int> gone;
    for (auto& entity : books.player.entities) {
      if (entity.location == id && !entity.stored) gone.push_back(entity.sceneId);
    }
    for (int sceneId : gone) books.Remove(sceneId);
  }
}

}  // namespace

static const Joins locations({
    .methods =
        [](Methods& methods) {
          methods.Add<OpenLocation>("OpenLocation");
          methods.Add<GoToLocation>("GoToLocation");
          methods.Add<CloseLocation>("CloseLocation");
        },
    .onStart = ForgetClosed,
});

}  // namespace practice
