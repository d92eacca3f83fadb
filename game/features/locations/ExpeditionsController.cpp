/*
 * Derives the state of expeditions from the player's level and finished quests, and closes maps
 * that he has moved on from. Init goes through the table once, then quest and level events repeat
 * the checks; what has begun or ended is kept in Expeditions, and one that is absent there counts
 * as not started. A map gets its closing timer when the next one is first loaded or when the whole
 * expedition ends. Questions about zones go to the ZoneManager of the current map instead.
 */
#include "game/features/locations/ExpeditionsController.h"

#include "game/city/map/LocationRequests.h"
#include "game/city/map/LocationsController.h"
#include "game/city/map/MapController.h"
#include "game/city/placement/IQuests.h"
#include "game/config/ConfigDbHandler.h"
#include "game/config/DataBaseController.h"
#include "game/features/locations/ZoneManager.h"
#include "game/net/Call.h"
#include "game/profile/Level.h"
#include "game/profile/Player.h"

namespace {

const std::vector<DbExpedition>& Table() { return DataBaseController::Instance().expeditionDB->db.expeditions; }
const DbLocation& LocationData(const std::string& id) { return DataBaseController::Instance().GetLocationData(id); }

// The server closes only what it has opened: the player may never have been there.
void CloseInADay(const std::string& locationId) {
  if (Player::Locations().IsOpen(locationId)) Send<CloseLocationRequest>(locationId);
  // The timer is set even if no request was sent. It runs 86,400 seconds, which is 24 hours, from
  // now.
  Player::Locations().GetLocationModel(locationId).MakeCloseTimer(Clock::Now() + ExpeditionsController::CLOSE_LOCATION_COOLDOWN);
}

}  // namespace

void CustomExpedition::Start(bool) { State = ExpeditionState::Started; }

void CustomExpedition::Finish(bool) {
  // The state changes before the event, so listeners already see Finished. An override has to keep
  // this up, because CheckExpeditionsForFinish relies on the state to end an expedition just once.
  State = ExpeditionState::Finished;
  OnFinishedSubject.Next({});
}

void ExpeditionsController::Init() {
  MapController::Instance()->Map->OnExpeditionFirstLoadObservable().On(this, &ExpeditionsController::LeaveMapBefore);
  // The end is checked first here: an expedition that is already over is entered as Finished, and
  // the start check then skips it as known. The other way round, Start would run for it as well.
  CheckExpeditionsForFinish(true);
  CheckExpeditionsForStart(true);
  for (auto& [id, location] : Player::Locations().OpenedVisitedLocations()) {
    if (location.IsOpen) LeaveMapBefore(id);  // the game may have ended while this one opened
  }
  IQuests::Current().OnQuestFinished.On(this, [this](int) {
    // Here the start comes first, so an expedition that one quest both begins and ends counts as
    // started, and its last map gets a closing timer.
    CheckExpeditionsForStart(false);
    CheckExpeditionsForFinish(false);
  });
  // The end depends on quests alone, so a new level needs just the start check.
  Player::Level().OnLevelChanged.On(this, [this](int, int) { CheckExpeditionsForStart(false); });
}

void ExpeditionsController::CheckExpeditionsForStart(bool init) {
  for (auto& description : Table()) {
    // A missing condition counts as met, otherwise both must hold. With needLevel 12, a player of
    // level 11 is skipped, and at level 12 the quest decides.
    if (Expeditions.contains(description.id) || Player::Level().Value() < description.needLevel.value_or(0)) continue;
    if (!description.needQuest || IQuests::Current().IsQuestFinished(*description.needQuest)) AddExpedition(description).Start(init);
  }
}

// One that ends now leaves its last map open for a day.
void ExpeditionsController::CheckExpeditionsForFinish(bool init) {
  for (auto& description : Table()) {
    auto known = Expeditions.find(description.id);
    bool hasStarted = known != Expeditions.end();
    // An empty list has no last map to look at. A finished expedition is skipped, or each further
    // quest would announce its end again.
    if (description.locations.empty() || (hasStarted && known->second->State == ExpeditionState::Finished)) continue;
    auto& last = LocationData(description.locations.back());
    if (!last.finishQuest || !IQuests::Current().IsQuestFinished(*last.finishQuest)) continue;
    // Not at init, when the end lies in the past and a day counted from now would be wrong.
    if (hasStarted && !init) CloseInADay(last.id);
    (hasStarted ? *known->second : AddExpedition(description)).Finish(init);
  }
}

CustomExpedition& ExpeditionsController::AddExpedition(const DbExpedition& description) {
  auto custom = CustomExpedition::Kind::All().find(description.id);
  // An id without a registered Kind gets the plain CustomExpedition.
  auto make = custom == CustomExpedition::Kind::All().end() ? CustomExpedition::Make<CustomExpedition> : custom->second;
  return *(Expeditions[description.id] = make(description));
}

// Whoever goes further leaves the map before behind.
void ExpeditionsController::LeaveMapBefore(const std::string& locationId) {
  auto* expedition = GetExpedition(locationId);
  if (!expedition) return;
  auto& locations = expedition->Description.locations;
  auto here = std::ranges::find(locations, locationId);
  // The search succeeds, since the expedition was found by this very location. With maps a, b, c,
  // reaching c closes b, while a has none before it.
  if (here == locations.begin()) return;
  auto& before = *std::prev(here);
  // RemoveAt is set once a timer runs. Without this test Init, which comes here for open maps at
  // each start of the game, would put the closing off by another day.
  if (Player::Locations().IsOpen(before) && !Player::Locations().GetLocationModel(before).RemoveAt()) CloseInADay(before);
}

const DbExpedition* ExpeditionsController::FindOf(const std::string& locationId) {
  // If several expeditions list the location, the first in the table wins. The result points into
  // the table and is not a copy.
  auto found = std::ranges::find_if(Table(), [&](auto& expedition) { return std::ranges::count(expedition.locations, locationId); });
  return found == Table().end() ? nullptr : &*found;
}

ExpeditionState ExpeditionsController::GetExpeditionState(const std::string& expeditionId) const {
  auto found = Expeditions.find(expeditionId);
  return found == Expeditions.end() ? ExpeditionState::NotStarted : found->second->State;
}

bool ExpeditionsController::IsAnyRunning() const {
  return std::ranges::any_of(Expeditions, [](auto& one) { return one.second->State == ExpeditionState::Started; });
}

std::string ExpeditionsController::GetExpeditionId(const std::string& locationId) const {
  auto* expedition = FindOf(locationId);
  return expedition ? expedition->id : "";
}

CustomExpedition* ExpeditionsController::GetExpedition(const std::string& locationId) const {
  auto found = Expeditions.find(GetExpeditionId(locationId));
  // Null both for a location of no expedition and for an expedition that has not begun.
  return found == Expeditions.end() ? nullptr : found->second.get();
}

std::vector<const DbLocation*> ExpeditionsController::GetExpeditionLocationsData(const std::string& locationId) const {
  std::vector<const DbLocation*> locations;
  if (auto* expedition = FindOf(locationId)) {
    for (auto& id : expedition->locations) locations.push_back(&LocationData(id));
  }
  return locations;
}

std::vector<int> ExpeditionsController::GetExpeditionsQuests(const std::string& locationId) const {
  std::vector<int> quests;
  for (auto* location : GetExpeditionLocationsData(locationId)) {
    auto chain = IQuests::Current().GetExpeditionQuestHolderChildren(*location->finishQuest, true);
    quests.insert(quests.end(), chain.begin(), chain.end());
  }
  return quests;
}

int ExpeditionsController::GetExpeditionActiveQuestId(const std::string& locationId) const {
  return IQuests::Current().GetAnyActiveQuestOrParentRecursive(GetExpeditionsQuests(locationId));
}

bool ExpeditionsController::IsZoneOpen(int zoneId) const {
  auto zones = ZoneManager::Current();
  auto* zone = zones ? zones->GetZoneData(zoneId) : nullptr;
  // False also when no zones are present or the current map has no such zone, so false does not
  // prove that an entity locks it.
  return zone && !zone->IsLockedByEntity();
}

std::vector<int> ExpeditionsController::LocksOfZone(int zoneId) const {
  auto zones = ZoneManager::Current();
  auto* zone = zones ? zones->GetZoneData(zoneId) : nullptr;
  return zone ? zone->lockingEntities : std::vector<int>();
}
