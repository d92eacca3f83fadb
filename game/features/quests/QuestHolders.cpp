/*
 * Starts quests from what stands in the city. A holder is first offered, which puts it in
 * questHoldersCanActivate and tells the server, and is later activated, which takes it off that
 * list and makes it a running quest. Activating one then sets off the quest that follows from it,
 * such as the one for which the building's current step waits. StartTracking in QuestManager calls
 * the last group of methods to catch up with buildings and holders that are there when the game
 * loads.
 */
#include "game/base/Report.h"
#include "game/city/entities/BuildingEntity.h"
#include "game/city/entities/EntityController.h"
#include "game/city/entities/states/BuildingState.h"
#include "game/config/ConfigDbHandler.h"
#include "game/config/DataBaseController.h"
#include "game/config/QuestsDB.h"
#include "game/features/quests/GlobalQuestManager.h"
#include "game/features/quests/QuestManager.h"
#include "game/net/Call.h"
#include "game/profile/Player.h"
#include "game/rules/records/DbLocations.h"

// Quests that are tied to things in the city: holders, which the player begins at a building or a location, and those for which the
// construction of a building waits.

namespace {

using Player::City;
const QuestsDB& Table() { return *DataBaseController::Instance().questsDB; }

void SendBeginQuestHolder(int questId) { Send<QuestRequests::GiveQuest>(questId, false); }

// The quest for which a building waits now.
std::optional<int> QuestOf(const BuildingEntity& building) {
  // Empty if the building isn't under construction or its current step isn't a quest step.
  auto* state = dynamic_cast<const BuildingState*>(building.State());
  if (!state || state->BuildStep().type != BuildingStepType::Quest) return {};
  return state->BuildStep().questId;
}

}  // namespace

// The server hears of it before whatever follows from it.
void QuestManager::SetCanActivateQuestHolder(int questId) {
  // A holder is listed once however often it is offered. It is on the list before the events go
  // out, so listeners already find it there.
  if (!CanActivateQuestHolder(questId)) questHoldersCanActivate.push_back(questId);
  SendBeginQuestHolder(questId);
  OnQuestChanged.Raise(questId);
  OnNewQuestHolder.Raise(questId);
}

void QuestManager::ActivateQuestHolder(const QuestDescription& holder) {
  // If the holder was on the list, the server already knows of it. Only one that is activated
  // without having been offered still has to be announced.
  if (std::erase(questHoldersCanActivate, holder.id) == 0) SendBeginQuestHolder(holder.id);
  StartNewQuest(holder, true);
}

void QuestManager::StartEntityQuestHolder(int entityId) {
  auto* holder = Table().GetQuestHolderDescriptionByEntityId(entityId);
  if (!holder || IsQuestActive(holder->id) || IsQuestFinished(holder->id)) return;
  ActivateQuestHolder(*holder);
  auto* building = dynamic_cast<BuildingEntity*>(City().GetEntityByEntityId(entityId, false));
  // Once the holder runs, the quest of the building's own step may begin as well.
  if (building) CheckBuildingState(*building);
}

void QuestManager::StartLocationQuestHolder(const ExerciseDescription& exercise) {
  auto* holder = Table().GetQuestHolderDescriptionByLocation(exercise);
  if (!holder || IsQuestActive(holder->id) || IsQuestFinished(holder->id)) return;
  ActivateQuestHolder(*holder);
  switch (exercise.type) {
    case ExerciseType::CompleteQuest:
    case ExerciseType::ExpeditionLocationOpened: {
      // Completing a quest and opening an expedition location lead on to the first fitting child
      // quest of the holder. Without such a child only the holder starts.
      auto* first = GlobalQuestManager::GetFirstChildQuestEventTypeOpenLocationOrPromotion(holder->id);
      if (first) SpecialEvent(first->id);
      return;
    }
    case ExerciseType::OpenLocation: {
      auto& locations = DataBaseController::Instance().locationsDB->db.locations;
      auto location = std::ranges::find(locations, exercise.itemId, &DbLocation::idNum);
      // Only the first quest of the location is set off here.
      if (location != locations.end() && !location->quests.empty()) SpecialEvent(location->quests.front());
      return;
    }
    default: Report::Error("wrong exerciseDescription.Type");
  }
}

bool QuestManager::NeedToStartQuestHolder(int entityId) const {
  auto* holder = Table().GetQuestHolderDescriptionByEntityId(entityId);
  return holder && !IsQuestActive(holder->id) && !IsQuestFinished(holder->id);
}

// A step whose quest is finished no longer counts as waiting, even if the building hasn't moved on
// yet.
bool QuestManager::HasQuestsBuildingStep(const BuildingEntity& building) const {
  auto quest = QuestOf(building);
  return quest && !IsQuestFinished(*quest);
}

void QuestManager::CheckBuildingState(const BuildingEntity& building) {
  // The check also guarantees that QuestOf holds a value, which is why it can be read without
  // another test.
  if (HasQuestsBuildingStep(building)) SpecialEvent(*QuestOf(building));
}

std::vector<BuildingEntity*> QuestManager::GetBuildingEntities(bool withQuestHolder) const {
  std::vector<BuildingEntity*> found;
  for (Entity* entity : City().Entities.Values()) {
    auto* building = dynamic_cast<BuildingEntity*>(entity);
    if (!building || !City().IsSceneEntityUnlocked(*building) || !HasQuestsBuildingStep(*building)) continue;
    // With true this finds buildings whose holder still has to begin, with false those that have
    // no holder or are past it. A building with a running holder is in the second group.
    if (NeedToStartQuestHolder(building->Data->id) == withQuestHolder) found.push_back(building);
  }
  return found;
}

void QuestManager::StartWaitingBuildings() {
  // The buildings come as a finished list, so starting a quest doesn't disturb the walk through
  // the city. Those whose holder is still to begin are left out, since the holder comes first.
  for (auto* building : GetBuildingEntities(false)) {
    auto* quest = Table().GetQuestDescription(*QuestOf(*building));
    if (quest && CanBeAdded(quest->id) && quest->eventType != QuestEventType::Promotion) StartNewQuest(*quest, false);
  }
}

// An upgrade that has been asked for but not begun.
void QuestManager::OfferUpgradeHoldersAgain() {
  // Dropping a quest may take it out of activeQuests, so the loop runs over references of its own.
  // One that has gone by its turn tests false.
  std::vector<Ref<Quest>> running;
  for (auto& quest : activeQuests) running.push_back(quest.get());
  for (auto& quest : running) {
    if (!quest || quest->State() != QuestState::InProgress || !WaitsForUpgrade(quest->Description())) continue;
    // Read before Drop, as the quest may no longer exist afterwards.
    int id = quest->Id();
    quest->Drop();
    SetCanActivateQuestHolder(id);
  }
}

// True for a holder that asks for an upgraded building when the upgrade isn't there, the building
// it grows from is, and its first construction quest has been neither started, finished nor
// failed. If building 20 upgrades from 10 and begins with quest 5, the holder waits while the city
// has 10 but not 20 and quest 5 is untouched.
bool QuestManager::WaitsForUpgrade(const QuestDescription& holder) const {
  if (!holder.isQuestHolder || holder.exercises.empty() || holder.exercises[0]->type != ExerciseType::HaveBuilding) return false;
  auto* target = DataBaseController::Instance().GetEntityData(holder.exercises[0]->itemId);
  if (!target || !target->buildingData || City().GetEntityByEntityId(target->id, true)) return false;
  auto& building = *target->buildingData;
  if (!building.upgradesFrom || !City().GetEntityByEntityId(*building.upgradesFrom, false)) return false;
  if (building.buildSteps.empty() || building.buildSteps[0].type != BuildingStepType::Quest) return false;
  int first = building.buildSteps[0].questId.value_or(0);
  return !IsQuestActive(first) && !IsQuestFinished(first) && !IsQuestFailed(first);
}

void QuestManager::StartHoldersOfStandingBuildings() {
  // Starting a holder erases it from questHoldersCanActivate, which would break a loop over that
  // list. The copy is walked from the back, so the latest offer starts first.
  auto offered = questHoldersCanActivate;
  for (auto id = offered.rbegin(); id != offered.rend(); ++id) {
    auto entityId = Table().GetQuestTargetIdByQuestHolder(*id);
    auto* building = entityId ? dynamic_cast<BuildingEntity*>(City().GetEntityByEntityId(*entityId, false)) : nullptr;
    // A building that is itself an upgrade starts its holder while still under construction; any
    // other has to be finished first.
    if (building && (building->Data->buildingData->upgradesFrom || building->IsBuildingFinished())) StartEntityQuestHolder(*entityId);
  }
}
