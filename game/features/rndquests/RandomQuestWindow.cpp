/*
 * Fills a promotion's window with quest tiles and keeps them and the progress bar in step with the
 * promotion's events. Init builds the tiles, then subscribes; a started quest resets the tile of
 * its slot, and a finished one sends its icon off towards the bar with UpdateProgress as callback.
 * The rules have a layout of tiles of their own, which is served as well while they are open.
 */
#include "game/features/rndquests/RandomQuestWindow.h"

#include "engine/base/Waits.h"
#include "game/features/rndquests/RandomPromotionQuestObject.h"

void RandomQuestPromotionWindow::Init(PromotionPtr shown) {
  PromotionMainWindow::Init(std::move(shown));
  CreateQuestObjects(*questsLayout);
  auto& quests = promotion->QuestManager();
  quests.OnQuestStarted.On(this, [this](auto& quest) { OnQuestStarted(promotion->QuestManager().GetSlot(quest->SlotId())); });
  promotion->OnQuestFinished.On(this, &RandomQuestPromotionWindow::OnQuestFinished);
  promotion->OnStatusChanged.On(this, [this] {
    Close();
    // Close comes first, so the window for the ready gift is opened anew and not on top of this
    // one.
    if (promotion->Status() == PromotionStatus::canTakeAward && !promotion->IsAutoShowEnabled) promotion->ShowWindow();
  });
  rules->Object().SetActive(false);
  rules->Init(*promotion);
  rules->OnClosed.On(this, [this] { tutorialLock.UnlockAll(); });
  progress->OnIconLoaded.On(this, [this](const SpriteHandle& icon) { rules->SetProgressIcon(icon); });
  if (isFirstOpening) Start(ShowRulesAfterFrame());
  ExplainRepeatedStage();
}

void RandomQuestPromotionWindow::CreateQuestObjects(SceneObject& layout) {
  for (auto& slot : promotion->QuestManager().Slots()) {
    auto& tile = RandomPromotionQuestObject::Create(layout, *slot, *promotion, itemTemplate, 0, true);
    tile.Object().name = slot->Id() ? fmt::format("RandomQuestObject ({})", slot->Id()) : "RandomQuestObject";
  }
}

RandomPromotionQuestObject& RandomQuestPromotionWindow::TileOf(int slotId, const SceneObject& layout) const {
  // The slot id serves as child index: slot 2 is the third child, so nothing else may stand before
  // or between the tiles.
  return *layout.Children().at(size_t(slotId))->Find<RandomPromotionQuestObject>();
}

Routine RandomQuestPromotionWindow::ShowRulesAfterFrame() {
  co_await EndOfFrame();
  ShowRules();
}

void RandomQuestPromotionWindow::ShowRules() {
  if (rules->IsOpen()) return;
  // The lock is lifted by the OnClosed handler set in Init, not here.
  tutorialLock.LockAllExcept({&rules->Object()});
  rules->Show(*this);
}

// The back key leaves the rules first.
void RandomQuestPromotionWindow::TryClose() {
  if (rules->IsOpen()) return rules->Close();
  PromotionMainWindow::TryClose();
}

void RandomQuestPromotionWindow::OnQuestStarted(OrderSlot& slot) {
  TileOf(slot.Id(), *questsLayout).Reuse(*promotion, slot, 0, true);
  if (rules->IsOpen()) TileOf(slot.Id(), rules->QuestsLayout()).Reuse(*promotion, slot, 0, true);
}

void RandomQuestPromotionWindow::OnQuestFinished(const ProgressAwardPtr& award) {
  auto& tile = TileOf(award->quest->SlotId(), rules->IsOpen() ? rules->QuestsLayout() : *questsLayout);
  tile.MakeIconFly(progress->ItemPlace(), {this, &RandomQuestPromotionWindow::UpdateProgress}, award, Object());
}

void RandomQuestPromotionWindow::UpdateProgress() {
  progress->Refresh();
  if (rules->IsOpen() && rules->ProgressText()) progress->ShowCount(*rules->ProgressText());
}

void HalloweenPromotionWindow::Init(PromotionPtr shown) {
  RandomQuestPromotionWindow::Init(std::move(shown));
  for (size_t i = 0; i < lamps.size(); ++i) {
    // At stage 2 lamps 0 and 1 burn; at stage 0 none does.
    bool isLit = int(i) < promotion->Stage;
    lamps[i]->Child("LampOn")->SetActive(isLit);
    lamps[i]->Child("LampOff")->SetActive(!isLit);
  }
}
