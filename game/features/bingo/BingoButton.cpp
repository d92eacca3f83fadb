/*
 * Keeps the bingo button of the HUD in step with BingoController. BingoButtonPlace creates,
 * replaces or removes the button as the status changes; the button listens to the controller's
 * events, refreshes its timer, spinner and marker, and shows tooltips that open the bingo window.
 * Both rely on BingoController::Current() being there, which the place checks before it
 * subscribes.
 */
#include "game/features/bingo/BingoButton.h"

#include "game/assets/AudioController.h"
#include "game/assets/ResourcesManager.h"
#include "game/features/bingo/BingoCalls.h"
#include "game/features/bingo/BingoShopPromotion.h"
#include "game/features/bingo/BingoWindow.h"
#include "game/ui/ITutorials.h"
#include "game/ui/WindowManager.h"

using enum MainBingoStatus;

namespace {

BingoController& Bingo() { return *BingoController::Current(); }

}  // namespace

BingoButton* BingoButton::Create(SceneObject& parent) {
  auto* shop = BingoShopPromotion::OfBingo();
  std::string path = "Prefabs/UI/HUD/BingoButtons/" + (shop ? shop->TemplatesPrefix : "Default") + "BingoButton";
  auto* button = ResourcesManager::Instance()->InstantiateTemplate<BingoButton>(path, &parent);
  if (button) button->Init(shop);
  return button;
}

void BingoButton::Init(bool isShop) {
  isBingoShop = isShop;
  Bingo().OnMainStatusChanged.On(this, &BingoButton::OnMainStatusChanged);
  Bingo().OnQuestReady.On(this, [this](const BingoController::QuestPtr&, bool completed) {
    if (completed) ShowTooltipMessage(PROGRESS_TOOLTIP);
    UpdateProgressIndicator();
  });
  Bingo().OnQuestStarted.On(this, [this](const BingoController::QuestPtr&) {
    ShowTooltipMessage(NEW_QUEST);
    UpdateProgressIndicator();
  });
  Bingo().OnQuestsViewed.On(this, &BingoButton::UpdateProgressIndicator);
  Bingo().OnQuestFinished.On(this, [this](BingoController::Slot*, int, const BingoController::QuestPtr&) {
    if (!Bingo().HaveCompletedQuests()) tooltipMessageController->ClearAll();  // what would still call for it
    UpdateProgressIndicator();
  });
  Windows().OnWindowClosed.On(this, [this](BaseWindow* window) { OnWindowClosed(*window); });
  // Only the look is set here, so creating a button shows no tooltip by itself.
  Refresh(Bingo().MainBingoStatus());
  BingoCalls::TrackFirst("icon", "BINGO_TRACK_ICON");
}

void BingoButton::OnClick() { Bingo().ShowWindow(button.Get()); }

void BingoButton::OnMainStatusChanged(MainBingoStatus status) {
  Refresh(status);
  // These two statuses leave the messages alone. The others clear them, and two of those bring a
  // message of their own.
  if (status == Playing || status == UpdatingData) return;
  tooltipMessageController->ClearAll();
  if (status == Choosing) ShowTooltipMessage(NEW_CARDS);
  if (status == ReadyToReward) ShowTooltipMessage(BINGO_TOOLTIP);
}

void BingoButton::Refresh(MainBingoStatus status) {
  button->SetInteractable(status != UpdatingData);
  spinner->SetActive(status == UpdatingData);
  UpdateProgressIndicator();
  timer->Object().SetActive(status == Waiting);
  if (status == Waiting) timer->SetTimer(Bingo().Timer());
}

void BingoButton::UpdateProgressIndicator() {
  auto status = Bingo().MainBingoStatus();
  // Lit when a card or a reward waits, or when quests are unseen or completed. During Waiting it
  // stays dark whatever else holds.
  bool wantsHim = status == Choosing || status == ReadyToReward || !Bingo().QuestsViewed() || Bingo().HaveCompletedQuests();
  progressIndicator->SetActive(wantsHim && status != Waiting);
}

void BingoButton::OnWindowClosed(const BaseWindow& window) {
  // A reminder for a player who leaves the window while the reward is still to be taken.
  if (dynamic_cast<const BingoWindow*>(&window) && Bingo().MainBingoStatus() == ReadyToReward) ShowTooltipMessage(BINGO_TOOLTIP);
}

void BingoButton::ShowTooltipMessage(const char* key) {
  // Messages that come during a tutorial or beside the bingo window are dropped with their sound,
  // not put off.
  if (ITutorials::Current().IsActive()) return;
  if (Windows().IsWindowInQueueOrOpen(BingoWindow::CurrentTemplatePath())) return;
  tooltipMessageController->Show({.Key = key, .Callback = [] { Bingo().ShowWindow(); }});
  AudioController::TryPlaySound(AudioClipType::QuestNew);
}

void BingoButtonPlace::OnStart() {
  if (!BingoController::Current()) return Object().SetActive(false);
  Bingo().OnMainStatusChanged.On(this, [this](MainBingoStatus status) {
    // Creating a button doesn't bring up the tooltip of the status, so a button made by this
    // change is handed the status directly.
    bool isNew = !button;
    Refresh();
    if (button && isNew) button->OnMainStatusChanged(status);
  });
  Bingo().OnLoaded.On(this, &BingoButtonPlace::Refresh);
  Refresh();
}

void BingoButtonPlace::Refresh() {
  auto status = Bingo().MainBingoStatus();
  bool isThere = status != Unknown && status != NotEnoughLevel;
  // The look is fixed at creation, so when a shop comes or goes the old button is destroyed and a
  // new one is made below in the same call.
  if (button && (!isThere || button->IsBingoShop() != bool(BingoShopPromotion::OfBingo()))) {
    button->Object().Destroy();
    button = nullptr;
  }
  if (isThere && !button) button = BingoButton::Create(Object());
  Object().SetActive(isThere);  // the row closes up
}
