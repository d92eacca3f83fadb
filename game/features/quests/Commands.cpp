#include "game/base/AtStart.h"
#include "game/base/DeveloperConsole.h"
#include "game/features/quests/QuestManager.h"

namespace {

std::string StartQuest(const std::string& id) {
  QuestManager::Current()->SpecialEvent(std::stoi(id));
  return id;
}

std::string FinishQuest(const std::string& id) {
  auto* quest = QuestManager::Current()->FindActiveQuest(std::stoi(id));
  if (!quest) throw std::invalid_argument("that quest isn't running");
  for (auto& exercise : Exercises(quest->Exercises())) exercise->CheatFinish();
  return id;
}

std::string FailQuests(const std::string&) {
  QuestManager::Current()->RestartAllTimersCheat();
  return "";
}

}  // namespace

static const AtStart commands([] {
  DeveloperConsole::Register("startquest", "begins a quest, whatever it waits for: startquest 3025", StartQuest);
  DeveloperConsole::Register("finishquest", "does all that a running quest asks for: finishquest 3025", FinishQuest);
  DeveloperConsole::Register("failquests", "ends the time of all quests that have any", FailQuests);
});
