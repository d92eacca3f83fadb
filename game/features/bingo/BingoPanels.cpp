/*
 * Fills the bingo window's help panels from the controller's awards and lets the player remove a
 * quest. The reward panel creates an element for each award and listens to its taps, so that one
 * description is open at a time. The removal tooltip keeps its quest until the player confirms,
 * and closes when the bingo status changes.
 */
#include "game/features/bingo/BingoPanels.h"

#include "game/assets/AudioController.h"
#include "game/assets/ResourcesManager.h"
#include "game/config/Localization.h"
#include "game/config/TimeFormatter.h"
#include "game/features/bingo/BingoController.h"
#include "game/profile/CurrencyCounter.h"
#include "game/ui/IconsManager.h"

BingoAwardElement& BingoAwardElement::Create(SceneObject& layout, const ResourceRate& award) {
  auto& element = *ResourcesManager::Instance()->InstantiateTemplate<BingoAwardElement>(TEMPLATE_PATH, &layout);
  int most = award.rate.max;
  // A most of 5 puts the \"up to\" text and 5 before the name; below 2 no amount is named.
  std::string before = most < 2 ? "" : Localization::Loc("#UP_TO") + " " + std::to_string(most);
  IconsManager::SetResourceToIcon(element.Icon.Get(), award.resourceType, {}, false);
  element.Count->SetText(ChangingCounter::Format(award.rate));
  element.Info->SetText(before + " " + Localization::GetResourceLoc(award.resourceType, 1));
  element.InfoObject->SetActive(false);
  return element;
}

void BingoAwardElement::OnClick() {
  // Raised first, because the panel answers by hiding the text of all its elements, this one
  // included. The other way round the tapped text would vanish at once.
  OnClicked.Raise();
  InfoObject->SetActive(true);
}

void BingoRewardHelpPanel::Init(const std::vector<Button*>& openButtons) {
  TooltipPanel::Init(openButtons);
  for (auto& award : BingoController::Current()->Awards()) listAwards.push_back(&BingoAwardElement::Create(*Layout, award));
  for (auto& clicked : listAwards) {
    clicked->OnClicked.On(this, [this] {
      for (auto& element : listAwards) element->AnotherElementCick();
      AudioController::TryPlaySound(AudioClipType::GenericClick);
    });
  }
}

void HelpPanelWithBonus::OnCreate() {
  auto bingo = BingoController::Current();
  if (!bingo || bingo->QuestAwards().empty()) return;
  auto& award = bingo->QuestAwards()[0];
  auto same = std::ranges::find(bingo->Awards(), award.Kind(), &ResourceRate::resourceType);
  questAwardField->SetText("+" + std::to_string(award.count));
  // If the card brings nothing of this kind, +0 is shown.
  tableAwardField->SetText("+" + (same == bingo->Awards().end() ? "0" : ChangingCounter::Format(same->rate)));
}

void BingoRemoveQuestTooltip::Init(Button& openButton, const std::shared_ptr<BingoQuest>& quest) {
  TooltipPanel::Init({&openButton});
  bingoQuest = quest;
  BingoController::Current()->OnMainStatusChanged.On(this, [this](MainBingoStatus) { Close(); });  // its card may be full meanwhile
  Duration wait = BingoController::Current()->DeleteQuestTimeout();
  timerTextField->SetText(TimeFormatter::RunningTimeToString(wait, RunningTimeFormat::MMSS, StaticTimeFormat::SHORT));
}

void BingoRemoveQuestTooltip::OnClickRemove() {
  Close();
  if (BingoController::Current()->MainBingoStatus() != MainBingoStatus::Playing) return;  // the last ball of its card is still flying
  // Only a quest still in Started is dropped. The exchange empties the member, so a second tap
  // finds nothing to drop.
  if (bingoQuest && bingoQuest->State() == RandomQuestsState::Started) std::exchange(bingoQuest, nullptr)->Drop(true);
}
