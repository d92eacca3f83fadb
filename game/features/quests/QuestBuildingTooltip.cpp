#include "game/features/quests/QuestBuildingTooltip.h"

#include "game/city/entities/BuildingEntity.h"
#include "game/city/views/EntityBehaviour.h"
#include "game/features/quests/QuestManager.h"

void QuestBuildingTooltip::Prepare() {
  auto& building = dynamic_cast<BuildingEntity&>(*Holder().Entity);
  steps.Show(building);
  questId = building.BuildStep().questId.value_or(0);
  auto& stories = *QuestManager::Current();
  auto refresh = [this] {
    auto* quest = QuestManager::Current()->FindActiveQuest(questId);
    completedIcon->SetActive(quest && quest->IsPreFinished());
  };
  stories.OnQuestPreFinished.On(this, [refresh](int, bool) { refresh(); });
  // Whoever holds all that it asks for can hand it in as soon as it begins.
  for (auto* change : {&stories.OnQuestChanged, &stories.OnQuestFailed}) change->On(this, [refresh](int) { refresh(); });
  refresh();
}
