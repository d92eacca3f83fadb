/*
 * Adds to the bingo window a one-time display of the rewards. Init tries it at once and otherwise
 * subscribes to status changes and new quests, trying again on each until the conditions hold. The
 * rewards open as a tooltip, which clones one row for each award of the current bingo.
 */
#include "game/features/bingo/BingoShopBingoWindow.h"

#include "game/assets/ResourcesManager.h"
#include "game/base/AtStart.h"
#include "game/profile/CurrencyCounter.h"
#include "game/ui/IconsManager.h"

namespace {

BingoController& Bingo() { return *BingoController::Current(); }

}  // namespace

std::string BingoShopBingoWindow::PathOf(const BingoShopPromotion& promotion, const std::string& window) {
  // The prefix names both the folder and the start of the template: prefix "Blue" and window
  // "Window" give a path ending in "BingoShop/Blue/BlueWindow".
  return fmt::format("Prefabs/UI/Windows/Bingo/BingoShop/{0}/{0}{1}", promotion.TemplatesPrefix, window);
}

void BingoShopBingoWindow::Init(std::shared_ptr<BingoTable> table) {
  BingoWindow::Init(std::move(table));
  // If the rewards are shown right away, there is nothing left to listen for.
  if (CheckBingoWindowFirstOpen()) return;
  statusChanges = Bingo().OnMainStatusChanged.On(this, [this](MainBingoStatus) { CheckBingoWindowFirstOpen(); });
  newQuests = Bingo().OnQuestStarted.On(this, [this](const BingoController::QuestPtr&) { CheckBingoWindowFirstOpen(); });
}

bool BingoShopBingoWindow::CheckBingoWindowFirstOpen() {
  auto* shop = BingoShopPromotion::OfBingo();
  // False means not yet, or no longer: there is no started shop with bingo, the flag is used up,
  // or the bingo isn't being played.
  if (!shop || !shop->BingoWindowFirstOpen || Bingo().MainBingoStatus() != MainBingoStatus::Playing) return false;
  if (Bingo().SlotsController().Quests().size() < 2) return false;
  // Both subscriptions end together, since either event may have led here and the other would only
  // repeat the check.
  statusChanges.End();
  newQuests.End();
  Start(PresentRewards());
  shop->SetBingoWindowFirstOpenDone();
  return true;
}

Routine BingoShopBingoWindow::PresentRewards() {
  // Puts the tooltip off to the end of the frame, when Init or the event handler that started this
  // has returned.
  co_await EndOfFrame();
  OnShowRewards();
}

TooltipPanel* BingoShopBingoWindow::CreateRewardsTooltip(SceneObject& parent) {
  return ResourcesManager::Instance()->InstantiateTemplate<TooltipPanel>(rewardTooltipTemplate, &parent);
}

void BingoShopBingoRewardHelpPanel::Init(const std::vector<Button*>& openButtons) {
  TooltipPanel::Init(openButtons);
  for (auto& award : Bingo().Awards()) {
    auto& row = sample->Object().CloneInto(layout.Get());
    row.SetActive(true);
    row.Find<BingoShopBingoAwardElement>()->Init(award);
  }
}

void BingoShopBingoAwardElement::Init(const ResourceRate& award) {
  IconsManager::SetResourceToIcon(icon.Get(), award.resourceType, {}, false);
  count->SetText(ChangingCounter::Format(award.rate));
}

static const AtStart components([] {
  ComponentClass::Register<BingoShopBingoAwardElement>("BingoShopBingoAwardElement");
  ComponentClass::Register<BingoShopBingoRewardHelpPanel>("BingoShopBingoRewardHelpPanel").Extends<TooltipPanel>();
  ComponentClass::Register<BingoShopBingoWindow>("BingoShopBingoWindow").Extends<BingoWindow>();
});
