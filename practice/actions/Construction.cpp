/*
 * Takes a building from its site to its next kind. BuildBuilding moves a site in notReadyBuildings
 * one step on, until currentBuildStep reaches the number of steps in the tables, and
 * FinishBuilding then replaces the site by an entry in readyBuildings. UpgradeBuilding needs that
 * entry, and UnlockBuilding sells the right to build for cash. FinishSites runs at the start and
 * ends what has no steps left.
 */
#include <algorithm>

#include "practice/actions/Actions.h"

namespace practice {

namespace {

// A building of four steps that are all done by calls brings 4 * 1 + 3 = 7 experience.
constexpr int experienceForStep = 1, experienceForBuilding = 3;

BuildingSite& Site(Books& books, int sceneId) {
  auto site = books.player.notReadyBuildings.find(sceneId);
  if (site == books.player.notReadyBuildings.end()) throw Refusal("nothing is being built there");
  return site->second;
}

// Finishes one step of a building. A step that waits after its quest needs a second call when the pause is over.
struct BuildBuilding {
  int sceneId = 0;
  bool isCooldownCompletion = false;

  template <class Fields>
  void Describe(Fields& f) {
    f("sceneId", sceneId, Required);
    f("isCooldownCompletion", isCooldownCompletion, Required);
  }

  Json::Object Do(Books& books) {
    auto& building = books.tables.Entity(books.Entity(sceneId).entityId);
    auto& site = Site(books, sceneId);
    if (site.currentBuildStep >= building.buildingSteps) throw Refusal("all its steps are done");
    DbNeedStep step = Books::StepOf(building, site.currentBuildStep);
    // This call only starts the pause: currentBuildStep stays, and the step counts as done after a
    // call with isCooldownCompletion.
    if (step.quest && step.cooldown && !isCooldownCompletion) {
      site.cdTimeStep = books.now + *step.cooldown;
      return books.Award(std::vector<Resource>());
    }
    // One way of earning the step is chosen, in this order: the pause, the building time, the
    // resources, one energy. A quest step without pause or resources costs nothing. A pause that
    // was never started counts as ending at INT64_MAX, so it can't be completed, while a missing
    // building time counts as long past.
    if (isCooldownCompletion) books.CheckOver(site.cdTimeStep.value_or(INT64_MAX));
    else if (step.buildTime && !step.quest) books.CheckOver(site.buildTimeStep.value_or(0));
    else if (!step.resources.empty()) books.Pay(step.resources);
    else if (!step.quest) books.Pay({AwardType::energy, 1});
    ++site.currentBuildStep;
    // The old pause must go, or it would count for a later step too.
    site.cdTimeStep.reset();
    // Asked with the number already raised, so the time of the next step runs from now on.
    site.buildTimeStep = books.EndOfTimeStep(building, site.currentBuildStep);
    return books.Award({Resource(AwardType::experience, experienceForStep)});
  }
};

struct FinishBuilding {
  int sceneId = 0;

  template <class Fields>
  void Describe(Fields& f) {
    f("sceneId", sceneId, Required);
  }

  Json::Object Do(Books& books) {
    auto& building = books.tables.Entity(books.Entity(sceneId).entityId);
    if (Site(books, sceneId).currentBuildStep < building.buildingSteps) throw Refusal("it has steps left");
    auto& placed = books.Entity(sceneId);
    // Measured before the site becomes a ready building, so that only the difference is added to
    // maxPopulation below.
    int before = books.RoomIn(placed);
    books.player.notReadyBuildings.erase(sceneId);
    books.player.readyBuildings[sceneId] = {.sceneId = sceneId, .timeleft = books.now + building.productionTime};
    books.player.info.maxPopulation += books.RoomIn(placed) - before;
    auto answer = books.Award({Resource(AwardType::experience, experienceForBuilding)});
    if (auto stickers = StickersForBuilding(books, building.id); !stickers.empty()) answer["stickers"] = WriteJson(stickers);
    return answer;
  }
};

// The tables may have fewer steps for it than when it was begun, and a game may have ended before its last call.
void FinishSites(Books& books) {
  // Goes through a copy, because FinishBuilding erases from notReadyBuildings while this loop
  // runs.
  for (auto& [sceneId, site] : Numbered(books.player.notReadyBuildings)) {
    auto placed = std::ranges::find(books.player.entities, sceneId, &PlacedEntity::sceneId);
    if (placed == books.player.entities.end() || !books.tables.IsKnown(placed->entityId)) continue;
    // With steps cut from 5 to 3, a site at step 4 is finished here too, hence not just equality.
    if (site.currentBuildStep >= books.tables.Entity(placed->entityId).buildingSteps) FinishBuilding{sceneId}.Do(books);
  }
}

// A building becomes the next one of its kind, and is built anew.
struct UpgradeBuilding {
  int sceneId = 0, entityId = 0;

  template <class Fields>
  void Describe(Fields& f) {
    f("sceneId", sceneId, Required);
    f("entityId", entityId, Required);
  }

  void Do(Books& books) {
    // A copy, since Remove takes the entry away and Place needs its position and number again.
    PlacedEntity old = books.Entity(sceneId);
    auto& next = books.tables.Entity(old.entityId).upgradeData;
    if (next.empty() || next.front().id != entityId) throw Refusal("it can't become that");
    if (!books.player.readyBuildings.contains(sceneId)) throw Refusal("it isn't finished yet");
    books.Remove(sceneId);
    old.entityId = entityId;
    books.Place(old);
  }
};

struct UnlockBuilding {
  int id = 0;

  template <class Fields>
  void Describe(Fields& f) {
    f("id", id, Required);
  }

  void Do(Books& books) {
    auto cost = books.tables.Entity(id).unlockCost;
    if (!cost) throw Refusal("it can't be unlocked by cash");
    books.Pay({AwardType::cash, *cost});
    // BuyEntity looks here and then asks for no level.
    books.player.unlocks.push_back(id);
  }
};

}  // namespace

static const Joins construction({
    .methods =
        [](Methods& methods) {
          methods.Add<BuildBuilding>("Building\\BuildBuilding");
          methods.Add<FinishBuilding>("Building\\FinishBuilding");
          methods.Add<UpgradeBuilding>("Building\\UpgradeBuilding");
          methods.Add<UnlockBuilding>("Building\\UnlockBuilding");
        },
    .onStart = FinishSites,
});

}  // namespace practice
