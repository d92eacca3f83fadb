#include "game/features/quests/QuestButtonHUD.h"

#include "game/city/map/MapController.h"
#include "game/features/quests/GlobalQuestManager.h"
#include "game/rules/records/DbLocations.h"

void QuestButtonHUD::OnStart() {
  auto* list = GlobalQuestManager::Current();
  if (!list) return;
  list->OnNewQuest.On(this, [this](int) { Refresh(); });
  list->OnRemoveQuest.On(this, [this](int) { Refresh(); });
  list->OnUnviewedCountChanged.On(this, [this](int) { Refresh(); });
  Refresh();
}

void QuestButtonHUD::Refresh() {
  auto& list = *GlobalQuestManager::Current();
  auto* location = MapController::Instance()->Map->CurrentLocation;
  bool isExpedition = location && location->isExpedition;
  int count = isExpedition ? int(list.GetCurrentExpeditionQuests().size()) : list.QuestsCount();
  CountField->SetText(std::to_string(count));
  countBadge->SetActive(count > 0);
  QuestProgressIndicator->SetActive(!isExpedition && list.UnviewedQuestCount() > 0);
}
