#pragma once
#include <algorithm>
#include <string>
#include <vector>

#include "game/rules/PeriodOffers.h"
#include "game/rules/Resource.h"
#include "practice/Numbered.h"
#include "practice/Sections.h"

namespace practice {

// What the server knows of one player, in the form in which it also travels. All times are Unix seconds.
struct Energy {
  int energy = 0;
  int deltaTime = 0;  // seconds already passed towards the next unit
  int64_t since = 0;  // when that began
  int recoveryTime = 180;
  int restoreCountByWatchingAd = 5;

  template <class Fields>
  void Describe(Fields& f) {
    f("energy", energy);
    f("deltaTime", deltaTime);
    f("since", since);
    f("recoveryTime", recoveryTime);
    f("restoreCountByWatchingAd", restoreCountByWatchingAd);
  }
};

struct Energies {
  Energy basic{.energy = 20};
  Energy expedition{.energy = 10, .recoveryTime = 600};

  template <class Fields>
  void Describe(Fields& f) {
    f("basic", basic);
    f("expedition", expedition);
  }
};

struct PlayerInfo {
  int playerId = 0;
  std::string name, cityName, avatarName, thumbUrl, bankSegment = "203";
  int64_t creationTime = 0;
  bool isWinter = false;
  int level = 1, experienceOnLevel = 0;
  int money = 0, cash = 0, material = 0;
  int maxPopulation = 0;
  Energies energies;
  std::optional<Json::Object> privacy;  // terms that the player hasn't agreed to yet

  template <class Fields>
  void Describe(Fields& f) {
    f("player_id", playerId);
    f("name", name);
    f("city_name", cityName);
    f("user_avatar", avatarName);
    f("thumb_url", thumbUrl);
    f("bankSegment", bankSegment);
    f("creationTime", creationTime);
    f("isWinter", isWinter);
    f("level", level);
    f("experienceOnLevel", experienceOnLevel);
    f("money", money);
    f("cash", cash);
    f("material", material);
    f("maxPopulation", maxPopulation);
    f("energies", energies);
    f("privacy", privacy);
  }
};

struct Settings {
  int sound = 1, music = 1, quality = 0, payConfirm = 1;

  template <class Fields>
  void Describe(Fields& f) {
    f("sound", sound);
    f("music", music);
    f("quality", quality);
    f("payConfirm", payConfirm);
  }
};

// What is special about a thing on the map of an expedition.
struct AdInfo {
  std::optional<int> editorId;  // its name on the map
  std::optional<int> health;    // the energy that it still costs
  std::vector<Resource> destroyBonus;
  // Of a ghost.
  std::optional<int64_t> respawnTime;  // when it comes out
  std::vector<int> shootsDamage;       // what the coming shots will do
  bool wasSeen = false;

  bool IsEmpty() const { return !editorId && !health && destroyBonus.empty(); }

  template <class Fields>
  void Describe(Fields& f) {
    f("editorId", editorId);
    f("health", health);
    f("destroyBonus", destroyBonus);
    f("respawnTime", respawnTime);
    f("shootsDamage", shootsDamage);
    f("wasSeen", wasSeen);
  }
};

struct PlacedEntity {
  int sceneId = 0, entityId = 0, x = 0, y = 0;
  std::string dir = "se", location = "def";
  bool stored = false;
  std::optional<int> productionSlotsCount;
  std::optional<AdInfo> adInfo;

  template <class Fields>
  void Describe(Fields& f) {
    f("sceneId", sceneId, Required);
    f("entityId", entityId, Required);
    f("x", x);
    f("y", y);
    f("dir", dir);
    f("location", location);
    f("stored", stored);
    f("productionSlotsCount", productionSlotsCount);
    f("adInfo", adInfo);
  }
};

// A building under construction.
struct BuildingSite {
  int sceneId = 0, currentBuildStep = 0;
  std::optional<int64_t> buildTimeStep, cdTimeStep;  // when the work, or the pause after it, is over

  template <class Fields>
  void Describe(Fields& f) {
    f("sceneId", sceneId, Required);
    f("currentBuildStep", currentBuildStep);
    f("buildTimeStep", buildTimeStep);
    f("cdTimeStep", cdTimeStep);
  }
};

struct ReadyBuilding {
  int sceneId = 0;
  std::optional<int64_t> timeleft;  // when there is something to collect

  template <class Fields>
  void Describe(Fields& f) {
    f("sceneId", sceneId, Required);
    f("timeleft", timeleft);
  }
};

struct Production {
  int productionId = 0;
  int64_t timeleft = 0;

  template <class Fields>
  void Describe(Fields& f) {
    f("productionId", productionId, Required);
    f("timeleft", timeleft, Required);
  }
};

struct CraftSlot {
  int productionId = 0;
  int64_t endTime = 0;

  template <class Fields>
  void Describe(Fields& f) {
    f("productionId", productionId, Required);
    f("endTime", endTime, Required);
  }
};

// What stands in a location before anybody has come.
struct Layout {
  std::vector<int> expansions;
  Numbered<PlacedEntity> entities;
  Numbered<BuildingSite> notReadyBuildings;
  Numbered<ReadyBuilding> readyBuildings;

  template <class Fields>
  void Describe(Fields& f) {
    f("expansions", expansions);
    f("entities", entities);
    f("notReadyBuildings", notReadyBuildings);
    f("readyBuildings", readyBuildings);
  }
};

struct ExerciseBook {
  int state = 1, collected = 0;  // begun, or finished: 2
  std::optional<double> unitCost;

  template <class Fields>
  void Describe(Fields& f) {
    f("state", state);
    f("collected", collected);
    f("unit_cost", unitCost);
  }
};

struct QuestBook {
  int id = 0, state = 1;  // offered: 0
  std::vector<ExerciseBook> exercises;
  std::optional<int64_t> expires;

  template <class Fields>
  void Describe(Fields& f) {
    f("id", id, Required);
    f("state", state);
    f("exercises", exercises);
    f("expires", expires);
  }
};

struct QuestBooks {
  std::vector<int> complete;
  std::optional<std::vector<int>> open;  // in a written profile: all other stories up to the player's level are complete
  std::vector<QuestBook> active, failed;

  template <class Fields>
  void Describe(Fields& f) {
    f("complete", complete);
    f("open", open);
    f("active", active);
    f("failed", failed);
  }
};

// How far a player has come with the promotions, and how often each award action was had.
struct PromotionBooks {
  struct One {
    std::string state = "waitToStart";
    Json::Object vars;
    bool hasStartGifts = false;
    std::map<std::string, int> sold;  // "entity 17", at a price of its own

    template <class Fields>
    void Describe(Fields& f) {
      f("state", state);
      f("vars", vars);
      f("startGifts", hasStartGifts);
      f("sold", sold);
    }
  };
  Numbered<One> all;
  std::optional<std::vector<int>> open;  // in a written profile: all others are finished
  Numbered<int> awardsToday, awardsEver;
  int64_t day = 0;  // which "today" is

  template <class Fields>
  void Describe(Fields& f) {
    f("all", all);
    f("open", open);
    f("awardsToday", awardsToday);
    f("awardsEver", awardsEver);
    f("day", day);
  }
};

// Calls that were refused while the game started, and not since the player was in.
struct StartTrouble {
  bool before = false, now = false;  // at the start before this one, and at this one

  template <class Fields>
  void Describe(Fields& f) {
    f("before", before);
    f("now", now);
  }
};

// The player's time, which his device tells. It never goes back: whoever had set his clock ahead finds everything as far from its end as he
// left it.
struct PlayerTime {
  int64_t ahead = 0;  // of the device
  int64_t last = 0;   // when the books were open last

  int64_t Now(int64_t ofDevice) {
    constexpr int trifle = 60;  // by which the device sets itself right
    if (ofDevice + ahead < last - trifle) ahead = last - ofDevice;
    last = std::max(last, ofDevice + ahead);
    return ofDevice + ahead;
  }

  template <class Fields>
  void Describe(Fields& f) {
    f("ahead", ahead);
    f("last", last);
  }
};

struct Player {
  bool isNew = false;
  PlayerInfo info;
  std::string greeting;
  std::string language = "en";
  int timezone = 0;        // minutes by which his clock is ahead of the server's
  int64_t firstDay = 0;    // by his calendar; a journey or summer time doesn't change it
  int64_t clockAhead = 0;  // of this session: a developer tries out another day
  int64_t newLevelAt = 0;  // when he last reached one; only matters for a moment
  PlayerTime time;
  Settings settings;
  Json::Object clientVars;
  std::optional<std::vector<int>> cashDenomination;  // gems have been counted anew: so many before, so many now
  Json::Object locations;                            // those opened beside home
  Numbered<int> inventory;
  std::vector<int> expansions, expansionsExtra, unlocks;
  std::vector<PlacedEntity> entities;
  Numbered<BuildingSite> notReadyBuildings;
  Numbered<ReadyBuilding> readyBuildings;
  Numbered<Production> productions;
  Numbered<std::vector<CraftSlot>> craft;
  Numbered<int64_t> disasters;  // when the last one of each type was over
  QuestBooks quests;
  Numbered<int> needsOfQuests, needsOfBuildings;  // item ids and counts
  PromotionBooks promotions;
  std::vector<PeriodOffers::BoughtOffer> periodOffers;
  std::vector<Resource> waitingAwards;  // are given when the player comes again
  int draws = 0;                        // where his luck stands: each draw moves it on by one
  StartTrouble startTrouble;
  Sections sections;  // what later features keep

  template <class Fields>
  void Describe(Fields& f) {
    f("new_player", isNew);
    f("player", info);
    f("greetingMessage", greeting);
    f("language", language);
    f("timezone", timezone);
    f("firstDay", firstDay);
    f("clock", time);
    f("settings", settings);
    f("clientVars", clientVars);
    f("cash_denomination", cashDenomination);
    f("locations", locations);
    f("inventory", inventory);
    f("expansions", expansions);
    f("expansionsExtra", expansionsExtra);
    f("unlocks", unlocks);
    f("entities", entities);
    f("notReadyBuildings", notReadyBuildings);
    f("readyBuildings", readyBuildings);
    f("productions", productions);
    f("craft", craft);
    f("disasters", disasters);
    f("quests", quests);
    f("needsOfQuests", needsOfQuests);
    f("needsOfBuildings", needsOfBuildings);
    f("promotionBooks", promotions);
    f("periodOffers", periodOffers);
    f("waitingAwards", waitingAwards);
    f("draws", draws);
    f("startTrouble", startTrouble);
  }
};

}  // namespace practice
