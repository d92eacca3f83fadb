#include "game/features/quests/QuestBuildingTooltip.h"

#include "game/city/entities/BuildingEntity.h"
#include "game/city/views/EntityBehaviour.h"
#include "game/features/quests/QuestManager.h"

void QuestBuildingTooltip::Prepare() {
  auto& building = dynamic_cast<BuildingEntity&>(*Holder().Entity);
  steps.Show(building);
  questId = building.BuildStep().questId.value_or(0);
  auto& stories = *QuestManager::Current();
  stories.OnQuestPreFinished.On(this, [this](int id, bool isPreFinished) {
    if (id == questId) completedIcon->SetActive(isPreFinished);
  });
  auto* quest = stories.FindActiveQuest(questId);
  completedIcon->SetActive(quest && quest->IsPreFinished());
}
