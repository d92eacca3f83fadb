/*
 * Waits for two events, a location that changes its state and a quest that starts, and answers
 * each with a script that shows the way. Both handlers ask MayLead first, so nothing is offered
 * before the starting tutorial is finished or while lessons are off. What passes goes to
 * TutorialController, which begins it after the windows.
 */
#include "game/features/tutorials/MapWindowTutorialsController.h"

#include "game/city/map/LocationLockModel.h"
#include "game/city/map/LocationsController.h"
#include "game/city/map/MapController.h"
#include "game/config/DataBaseController.h"
#include "game/config/QuestsDB.h"
#include "game/features/quests/GlobalQuestManager.h"
#include "game/features/quests/QuestManager.h"
#include "game/features/tutorials/TutorialController.h"
#include "game/features/tutorials/scripts/TravelTutorials.h"
#include "game/profile/Player.h"
#include "game/rules/records/DbLocations.h"
#include "game/ui/BaseWindow.h"
#include "game/ui/WindowManager.h"

namespace {

bool MayLead() { return TutorialController::Instance()->IsStartTutorFinished() && !TutorialController::AreLessonsOff(); }

}  // namespace

MapWindowTutorialsController::MapWindowTutorialsController() {
  Player::Locations().OnLocationStateChanged.On(this, [](const Ref<LocationLockModel>& location) {
    if (location) HandleLocationStateChanged(*location);
  });
  QuestManager::Current()->OnQuestStarted.On(this, &MapWindowTutorialsController::OnQuestStarted);
}

void MapWindowTutorialsController::HandleLocationStateChanged(const LocationLockModel& location) {
  // The way to an expedition is shown by its quest, or by the promotion that leads there.
  bool isOpen = location.State() == LocationState::CanBeVisited && !location.Data.isExpedition;
  if (isOpen && MayLead())
    TutorialController::Instance()->StartTutorialAfterWindowsShown(std::make_shared<TravelTutorial>(location.Data.id));
}

void MapWindowTutorialsController::OnQuestStarted(int questId) {
  auto& tables = DataBaseController::Instance();
  auto* holder = tables.questsDB->GetQuestDescription(questId);
  // The short-circuit order matters: the holder may be null and its exercises empty, and only then
  // is the first exercise looked at.
  bool leadsAway =
      holder && holder->isQuestHolder && !holder->exercises.empty() && holder->exercises[0]->type == ExerciseType::CompleteQuest;
  if (!leadsAway || !MayLead()) return;
  auto children = GlobalQuestManager::GetExpeditionQuestHolderChildren(questId, false);
  auto* first = children.empty() ? nullptr : tables.questsDB->GetQuestDescription(children.front());
  auto& locations = tables.locationsDB->db.locations;
  // Without children or a description, first is null and matches no location, so the search runs
  // to the end and the next line returns. That line has to test for the end before it reads
  // there->id. A player who is already at the place needs no lesson.
  auto there = std::ranges::find_if(locations, [&](auto& one) { return first && first->eventId == one.idNum; });
  if (there == locations.end() || there->id == MapController::Instance()->Map->CurrentLocation->id) return;
  if (auto* window = Windows().CurrentWindow()) window->Close();
  TutorialController::Instance()->StartTutorialAfterWindowsShown(std::make_shared<RegularExpeditionTutorial>(there->id));
}
