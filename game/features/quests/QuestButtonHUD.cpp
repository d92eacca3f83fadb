/*
 * Keeps the quest button of the HUD in step with the list of quests. OnStart subscribes to the
 * global quest manager and draws the first state; after that, each event either redraws the button
 * through Refresh, shows a bubble through Tell, or both.
 */
#include "game/features/quests/QuestButtonHUD.h"

#include "game/city/hud/DefHud.h"
#include "game/city/map/MapController.h"
#include "game/features/quests/GlobalQuestManager.h"
#include "game/rules/records/DbLocations.h"
#include "game/ui/ITutorials.h"
#include "game/ui/UIController.h"

void QuestButtonHUD::OnStart() {
  auto list = GlobalQuestManager::Current();
  // Refresh and Tell use the manager without a check of their own, so they depend on nothing being
  // subscribed when there is none.
  if (!list) return;
  list->OnNewQuest.On(this, [this](int id) {
    Refresh();
    Tell(id, "#NEW_QUEST");
  });
  list->OnQuestProgress.On(this, [this](int id) { Tell(id, "#PROGRESS_TOOLTIP"); });
  list->OnRemoveQuest.On(this, [this](int) { Refresh(); });
  list->OnUnviewedCountChanged.On(this, [this](int) { Refresh(); });
  list->OnCanHandOverChanged.On(this, [this](int) { Refresh(); });
  Refresh();
}

// On an expedition only its own quests speak.
void QuestButtonHUD::Tell(int id, const char* news) {
  auto* hud = dynamic_cast<HudBehaviour*>(UIController::Instance()->Hud());
  bool isElsewhere = GlobalQuestManager::Current()->IsInExpeditionLocationAndNonExpeditionQuest(id);
  if (hud && !isElsewhere && ITutorials::Current().IsStartTutorFinished()) hud->ShowQuestTooltip(news);
}

void QuestButtonHUD::Refresh() {
  auto& list = *GlobalQuestManager::Current();
  auto location = MapController::Instance()->Map->CurrentLocation;
  bool isExpedition = location && location->isExpedition;
  int count = isExpedition ? int(list.GetCurrentExpeditionQuests().size()) : list.QuestsCount();
  CountField->SetText(std::to_string(count));
  countBadge->SetActive(count > 0);
  // On an expedition the whole button disappears when the count is 0. Elsewhere it stays and only
  // the badge with the number goes.
  if (isExpedition) Object().SetActive(count > 0);
  bool canHandOver = list.CanHandOverAny();
  doneMark->SetActive(canHandOver);
  // The two marks exclude each other, and a quest to hand over takes precedence over unviewed
  // ones.
  QuestProgressIndicator->SetActive(!canHandOver && !isExpedition && list.UnviewedQuestCount() > 0);
}
