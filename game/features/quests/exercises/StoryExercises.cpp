/*
 * Tracks tasks tied to quests, locations and expeditions. StartTracking subscribes to the event in
 * question, and where the state can be read as well, it is checked too, so that something done
 * earlier still counts. The expedition tasks depend on the current location: they wait for the
 * game to load and then for the right location before they look at the map. The help actions lead
 * through Guide, the quest manager or a change of location.
 */
#include "game/features/quests/exercises/StoryExercises.h"

#include "game/base/MainController.h"
#include "game/city/entities/BuildingEntity.h"
#include "game/city/entities/EntityController.h"
#include "game/city/map/LocationsController.h"
#include "game/city/map/MapController.h"
#include "game/city/placement/Guide.h"
#include "game/config/ConfigDbHandler.h"
#include "game/config/DataBaseController.h"
#include "game/config/Localization.h"
#include "game/features/quests/GlobalQuestManager.h"
#include "game/features/quests/Neighbours.h"
#include "game/features/quests/QuestManager.h"
#include "game/profile/EventManager.h"
#include "game/profile/Player.h"
#include "game/rules/records/DbLocations.h"

namespace {

using Player::City;
using Player::Events;
Map& Here() { return *MapController::Instance()->Map; }

// False as long as no location is set, so it can be asked before one has loaded.
bool IsAt(const std::string& locationId) { return Here().CurrentLocation && Here().CurrentLocation->id == locationId; }

}  // namespace

void CompleteQuest::StartTracking() {
  Watch(QuestManager::Current()->OnQuestFinished, [this](int questId) {
    if (questId == ItemId()) Changed(true);
  });
  // A quest finished earlier counts at once, except for a trigger, which waits for the event.
  if (!Description().isTrigger && QuestManager::Current()->IsQuestFinished(ItemId())) Changed(true);
}

// To where the first task of that quest is done, or to its page in the journal.
std::function<void()> CompleteQuest::GetHelpButtonAction() const {
  if (Description().type != ExerciseType::CompleteQuestInLocation) {
    // A quest that isn't in the list has no page to open, so there is no action.
    if (!GlobalQuestManager::Current()->IsListed(ItemId())) return nullptr;
    return [questId = ItemId()] { GlobalQuestManager::Current()->UpdateCurrent(questId); };
  }
  return [questId = ItemId()] {
    auto* quest = GlobalQuestManager::Current()->GetQuestDescription(questId);
    // The itemId of the quest's first exercise is taken as an entity id. The lookup happens when
    // the action runs, so it finds the entity as it is by then.
    auto* entity = quest && !quest->exercises.empty() ? City().GetEntityByEntityId(quest->exercises[0]->itemId, false) : nullptr;
    if (!entity) return;
    // From elsewhere the action only loads the location. The way to the building is shown when the
    // action runs with the player already there.
    if (!IsAt(entity->Location)) return (void)MapController::Instance()->LoadLocation(entity->Location, false);
    if (auto show = Guide::Way({HelpTopic::Building, entity->Data->id})) show();
  };
}

std::string CompleteQuest::GetHelpButtonText() const {
  return Description().type == ExerciseType::CompleteQuestInLocation ? Localization::Loc("#BTN_GO") : StandingExercise::GetHelpButtonText();
}

// Only events from now on count; nothing is checked at the start. QuestShowed works the same way.
void QuestReady::StartTracking() {
  Watch(GlobalQuestManager::Current()->OnQuestEvent, [this](int questId) {
    if (questId == ItemId()) CountOne();
  });
}

void QuestShowed::StartTracking() {
  Watch(GlobalQuestManager::Current()->OnQuestViewed, [this](int questId) {
    if (questId == ItemId()) CountOne();
  });
}

void OpenLocation::StartTracking() {
  auto& locations = DataBaseController::Instance().locationsDB->db.locations;
  auto location = std::ranges::find(locations, ItemId(), &DbLocation::idNum);
  // A location that is unknown or has no quests leaves nothing to wait for, so nothing is watched.
  if (location == locations.end() || location->quests.empty()) return;
  // The location counts as open when the last quest in its list is finished.
  int last = location->quests.back();
  Watch(QuestManager::Current()->OnQuestFinished, [this, last](int questId) {
    if (questId == last) Changed(true);
  });
  if (QuestManager::Current()->IsQuestFinished(last)) Changed(true);
}

void RemoveSpecificObstacle::StartTracking() {
  Watch(City().OnEntityRemoved, [this](const Ref<Entity>& entity) {
    if (!entity || entity->EditorId != ItemId() || !IsAt(Description().locationId)) return;
    CountOne();
    // Fewer obstacles may be left than the target asks for, so the task also ends when none
    // remain.
    CheckLeft();
  });
  // In a location that isn't open yet, finding no such obstacle doesn't show that it was cleared.
  if (Player::Locations().IsOpen(Description().locationId)) CheckLeft();
}

void RemoveSpecificObstacle::CheckLeft() {
  auto isIt = [this](Entity& entity) { return entity.EditorId == ItemId() && entity.Location == Description().locationId; };
  // CountOne may have finished the task just before, and then the count must not be set again.
  if (!IsFinished() && !City().Entities.HaveEntity(isIt)) SetCount(Target());
}

std::function<void()> RemoveSpecificObstacle::GetHelpButtonAction() const {
  return Guide::Way({.topic = HelpTopic::Obstacle, .id = ItemId(), .locationId = Description().locationId});
}

void OpenExpeditionZone::StartTracking() {
  auto& main = *MainController::Instance();
  // The current location is only looked at once the game has loaded.
  if (main.IsGameLoaded()) AwaitLocation();
  else Watch(main.OnGameLoaded, [this] { AwaitLocation(); });
}

void OpenExpeditionZone::AwaitLocation() {
  if (IsAt(Description().locationId)) return CheckZone();
  Watch(Here().OnLocationLoaded, [this](const std::string&, bool) {
    // The location may load many times. Without isThere each return would run CheckZone again and
    // add a second set of watchers, so that one opened zone would count twice.
    if (!isThere && IsAt(Description().locationId)) CheckZone();
  });
}

void OpenExpeditionZone::CheckZone() {
  isThere = true;
  // A zone opened earlier finishes the task, and no watchers are needed.
  if (IExpeditions::Current().IsZoneOpen(ItemId())) return SetCount(Target());
  Watch(Events().OnExpeditionZoneOpened, [this](int zoneId) {
    if (zoneId == ItemId() && IsAt(Description().locationId)) CountOne();
  });
  // The obstacles and buildings that keep the zone shut, by editor id. OnCleared strikes them off
  // one by one.
  locks = IExpeditions::Current().LocksOfZone(ItemId());
  Watch(City().OnEntityRemoved, [this](const Ref<Entity>& entity) {
    if (entity) OnCleared(*entity);
  });
  // A lock may also be a building, which is cleared by being finished and not by being removed.
  Watch(Events().OnBuildingFinished, [this](const Ref<BuildingEntity>& building) { OnCleared(*building); });
}

// Whoever has paid for the last one may leave before it has gone.
void OpenExpeditionZone::OnCleared(const Entity& lock) {
  // The erase comes last, so only an entity of this location is struck off. It yields 0 for one
  // that is no lock or is already gone, so a building that is finished and later removed counts
  // once.
  if (lock.Location != Description().locationId || !lock.EditorId || !std::erase(locks, *lock.EditorId)) return;
  if (locks.empty() && !IsFinished()) SetCount(Target());
}

std::function<void()> OpenExpeditionZone::GetHelpButtonAction() const {
  return Guide::Way({.topic = HelpTopic::Zone, .id = ItemId(), .locationId = Description().locationId});
}

void ExpeditionLocationOpened::StartTracking() {
  auto& main = *MainController::Instance();
  if (main.IsGameLoaded()) AwaitLocation();
  else Watch(main.OnGameLoaded, [this] { AwaitLocation(); });
}

void ExpeditionLocationOpened::AwaitLocation() {
  if (IsAt(Description().locationId)) return CountOne();
  Watch(Here().OnLocationLoaded, [this](const std::string& locationId, bool isFriend) {
    // Loading a friend's location of the same id doesn't count.
    if (!isFriend && locationId == Description().locationId) CountOne();
  });
}

std::function<void()> ExpeditionLocationOpened::GetHelpButtonAction() const {
  return Guide::Way({.topic = HelpTopic::Location, .locationId = Description().locationId});
}

void CharacterAnimation::StartTracking() {
  Watch(Events().OnExpeditionCharaterAnimationFinished, [this](int modelId) {
    if (modelId == ItemId()) CountOne();
  });
}

void ObstaclePathAwailable::StartTracking() {
  Watch(Events().OnExpeditionObstaclePathAwailable, [this](int editorId) {
    // The event brings only an editor id, so the current location is compared as well.
    if (editorId == ItemId() && IsAt(Description().locationId)) CountOne();
  });
}
