/*
 * Offers three developer console commands that start a quest, complete a running one or let quest
 * time run out. FinishQuest passes each exercise to Finish, which uses the exercise's own cheat
 * or, if the task takes something away, grants that first and then removes it as usual.
 */
#include "game/base/AtStart.h"
#include "game/base/DeveloperConsole.h"
#include "game/features/quests/GlobalQuestManager.h"
#include "game/features/quests/QuestManager.h"
#include "game/features/quests/RegularRNDQuestManager.h"
#include "game/net/Call.h"
#include "game/net/NetworkController.h"
#include "game/profile/ProfileController.h"

namespace {

std::string StartQuest(const std::string& id) {
  // std::stoi throws std::invalid_argument if the text doesn't begin with a number, the same type
  // that FinishQuest throws for a quest that isn't running.
  QuestManager::Current()->SpecialEvent(std::stoi(id));
  return id;
}

// What the player is to hand in has to be there first, also in the books of the server.
void Receive(const Resource& wanted) {
  Json::Object data;
  data["type"] = std::string(NameOf(wanted.type));
  data["count"] = wanted.count;
  if (wanted.id) data["itemId"] = *wanted.id;
  Send<Request>(NetworkRequetsSimple::Cheat, data);
  ProfileController::Instance()->AddResource(wanted);
}

void Finish(Exercise& exercise) {
  auto& task = exercise.Description();
  if (exercise.IsFinished()) return;
  // Nothing is handed in for such a task, so nothing has to be granted.
  if (!task.remove) return exercise.CheatFinish();
  bool isMoney = task.type == ExerciseType::CollectMoney;
  auto item = exercise.TryGetNeededItem();
  // A task without a needed item is paid in money or material, in the full target amount, whatever
  // was collected before.
  Receive(item ? *item : Resource(isMoney ? AwardType::money : AwardType::material, task.Target()));
  exercise.Remove();
}

std::string FinishQuest(const std::string& id) {
  auto* quest = GlobalQuestManager::Current()->GetQuestFromManager(std::stoi(id));
  if (!quest) throw std::invalid_argument("that quest isn't running");
  for (auto& exercise : Exercises(quest->Exercises())) Finish(*exercise);
  return id;
}

std::string FailQuests(const std::string&) {
  QuestManager::Current()->RestartAllTimersCheat();
  std::vector<TimerPtr> timers;
  for (auto& quest : RegularRNDQuestManager::Current()->ActiveQuests()) {
    if (quest->Timer()) timers.push_back(quest->Timer());
  }
  // Stopped only after the loop above, so a quest that leaves the active list when its time ends
  // can't disturb the walk through that list.
  for (auto& timer : timers) timer->Stop(true);
  return "";
}

}  // namespace

static const AtStart commands([] {
  DeveloperConsole::Register("startquest", "begins a quest, whatever it waits for: startquest 3025", StartQuest);
  DeveloperConsole::Register("finishquest", "does all that a running quest asks for: finishquest 3025", FinishQuest);
  DeveloperConsole::Register("failquests", "ends the time of all quests that have any", FailQuests);
});
