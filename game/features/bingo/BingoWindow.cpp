/*
 * Shows the bingo in the state the controller reports: the choice of a card, the card with its
 * quests, or the reward. Init draws the view once and subscribes to the controller; after that,
 * status changes, new quests and finished quests each update their part. The window keeps little
 * state itself: whether the choice has played out, whether the reward is already shown, and which
 * tooltips hide the quests. It also serves the lessons, by finding the button that a step should
 * point at.
 */
#include "game/features/bingo/BingoWindow.h"

#include "engine/scene/Frame.h"
#include "game/assets/AudioController.h"
#include "game/assets/ResourcesManager.h"
#include "game/base/Report.h"
#include "game/features/bingo/BingoCalls.h"
#include "game/features/bingo/BingoQuestObject.h"
#include "game/features/bingo/BingoShopBingoWindow.h"
#include "game/features/bingo/BingoTutorials.h"
#include "game/features/tutorials/InTimeTutorialController.h"
#include "game/profile/CurrencyCounter.h"
#include "game/ui/IconsManager.h"
#include "game/ui/PagedTooltip.h"
#include "game/ui/Utils.h"
#include "game/ui/WindowManager.h"

using enum MainBingoStatus;

namespace {

BingoController& Bingo() { return *BingoController::Current(); }

void EndLesson(IWindowStep& step, const std::string& reason) {
  Report::Error("the lesson of the bingo ends: " + reason);
  step.EndCurrentTutorial();
}

}  // namespace

// Lessons and CreateAndShow both ask here, so that they agree on which window is meant while the
// shop is open.
std::string BingoWindow::CurrentTemplatePath() {
  auto* shop = BingoShopPromotion::OfBingo();
  return shop ? BingoShopBingoWindow::PathOf(*shop, "BingoWindow") : TEMPLATE_PATH;
}

void BingoWindow::CreateAndShow(const std::shared_ptr<BingoTable>& table) { Windows().AddWindowToQueue(CurrentTemplatePath(), table); }

// The table that is passed in is not used; the view reads the one of the controller, which may
// have changed while the window was queued.
void BingoWindow::Init(std::shared_ptr<BingoTable>) {
  BaseWindow::Init();
  UpdateView(true);
  ShowAwards();
  Bingo().OnQuestStarted.On(this, &BingoWindow::OnQuestStarted);
  Bingo().OnQuestFinished.On(this, &BingoWindow::OnQuestFinished);
  Bingo().OnMainStatusChanged.On(this, &BingoWindow::OnMainStatusChanged);
  ChooseTables->OnComplete.On(this, [this](Vector2 card) {
    // The flag has to be set first, since TryBeginToPlay tests it. TurnUp comes last, when the
    // table object has been given the new card.
    isChoosingComplete = true;
    TryBeginToPlay();
    TableObject->TurnUp(card);
  });
  TryViewQuests();
  BingoCalls::TrackFirst("window", "BINGO_TRACK_WINDOW");
  OnOpened.On(this, [] {
    InTimeTutorialController::TryStartOneShotTutorial(InTimeTutorialController::KEY_BINGO_SHOW_TUTOR,
                                                      [] { return std::make_shared<BingoTutorialShow>(); });
  });
}

// Of all that a line can bring, what shines most.
void BingoWindow::ShowAwards() {
  size_t shown = 0;
  for (auto type : {AwardType::cash, AwardType::money}) {
    auto award = std::ranges::find(Bingo().Awards(), ResourceType(type), &ResourceRate::resourceType);
    // An award that is missing uses up no icon: without cash, money moves to the first place.
    // Awards beyond the number of icons are dropped, and at() throws if there are fewer counts
    // than icons.
    if (award == Bingo().Awards().end() || shown >= awardIcons.size()) continue;
    IconsManager::SetIconToImage(awardIcons[shown].Get(), type, 1);
    awardCounts.at(shown++)->SetText(ChangingCounter::Format(award->rate.max));
  }
}

void BingoWindow::UpdateView(bool initTable) {
  auto status = Bingo().MainBingoStatus();
  bool isFull = status == ReadyToReward || status == WatingReward;
  // All three parts are hidden first and each case shows its own, so a status that is not listed
  // leaves them hidden.
  ActiveContainer->SetActive(false);
  GetRewardObject->SetActive(false);
  ChooseTables->Object().SetActive(false);
  switch (status) {
    // A window opened in this status has no choice left to play out. Without the flag,
    // TryBeginToPlay would ignore the change to Playing and the quests would not be drawn.
    case ChoosingWait: isChoosingComplete = true; [[fallthrough]];  // the card is known at once, its quests are on their way
    case Playing:
    case ReadyToReward:
    case WatingReward:
      ActiveContainer->SetActive(true);
      if (initTable) TableObject->Init(*Bingo().Table());
      if (isFull) InitReadyToReward();
      if (status == WatingReward) waitingSpinner->SetWaiting(true);
      // A full card shows its reward in place of the quests, so no tiles are made for it.
      if (isFull) return;
      // The view can be drawn twice for one card, in ChoosingWait and again in Playing; clearing
      // the layout keeps the tiles from doubling.
      Utils::DestroyAllChildren(*QuestsLayout);
      for (auto& slot : Bingo().SlotsController().Slots()) BingoQuestObject::Create(*QuestsLayout, *slot, *this);
      return;
    case Choosing: return ChooseTables->Init(*this);
    default: return;
  }
}

void BingoWindow::OnMainStatusChanged(MainBingoStatus status) {
  if (status == Playing) TryBeginToPlay();
  if (status == Waiting || status == UpdatingData) Close();
  if (status != UpdatingData) return;
  auto* bingo = &Bingo();
  // This window is closing, so the subscription belongs to the controller and captures nothing of
  // the window. First() limits it to one change: the status that follows UpdatingData opens the
  // window anew, and later ones do not.
  StreamOf(bingo, &BingoController::OnMainStatusChanged).First().On(bingo, [bingo] { bingo->ShowWindow(); });
}

// The new card is shown when it lies open, and once more when the server has it.
void BingoWindow::TryBeginToPlay() {
  // The end of the choice and the answer of the server can come in either order. If Playing comes
  // first, the flag is still false and nothing happens until the choice completes. If the choice
  // completes first, the card is drawn in ChoosingWait and drawn again with Playing.
  auto status = Bingo().MainBingoStatus();
  if (isChoosingComplete && (status == ChoosingWait || status == Playing)) UpdateView(true);
}

void BingoWindow::OnChooseTable() {
  Bingo().GetNewTable();
  AudioController::TryPlaySound(AudioClipType::BingoChoose);
}

// Callers pass the id of a quest, which serves as the id of its slot throughout this window.
// Children without a tile are passed over, and null means that no tile has that slot.
BingoQuestObject* BingoWindow::TileOf(int slotId) const {
  for (auto* child : QuestsLayout->ChildList()) {
    if (auto* tile = child->Find<BingoQuestObject>(); tile && tile->SlotId() == slotId) return tile;
  }
  return nullptr;
}

void BingoWindow::OnQuestStarted(const BingoController::QuestPtr& quest) {
  // While the quests are hidden there is nothing to replace; UpdateView makes all tiles from the
  // slots when it shows them.
  if (!ActiveContainer->IsActive()) return;
  // The old tile goes before the new one is made, or TileOf could find two for the same slot.
  if (auto* old = TileOf(quest->Id())) old->Object().DestroyNow();
  BingoQuestObject::Create(*QuestsLayout, Bingo().SlotsController().GetSlot(quest->Id()), *this);
  TryViewQuests();
}

BingoQuestObject* BingoWindow::TileWith(Button& (BingoQuestObject::*button)() const) const {
  for (auto* child : QuestsLayout->ChildList()) {
    // The button must be active along with all its parents, so one inside a hidden part of a tile
    // does not count.
    if (auto* tile = child->Find<BingoQuestObject>(); tile && (tile->*button)().Object().IsActiveInTree()) return tile;
  }
  return nullptr;
}

void BingoWindow::SetTutorial(IWindowStep& step, int, TutorialStepInfo info) {
  if (info == TutorialStepInfo::bingoShowChooseCard) {
    // The status is checked again because it may have changed between the building of the lesson
    // and this step.
    if (Bingo().MainBingoStatus() != Choosing) return EndLesson(step, "there is no card to choose");
    // The step ends with the next status change, whichever it is. UntilEnd ties the subscription
    // to the step, so the captured reference is not used after it.
    Bingo().OnMainStatusChanged.On(step.UntilEnd(), [&step](MainBingoStatus) { step.Finish(); });
    return step.UnlockChildren({&ChooseTables->Object()});
  }
  if (info == TutorialStepInfo::bingoRewardQuest) {
    auto* tile = TileWith(&BingoQuestObject::HandOver);
    if (!tile) return EndLesson(step, "there is no quest to hand in");
    tile->HandOver().OnClick.On(step.UntilEnd(), [&step] { step.Finish(); });
    return step.PointAt(tile->HandOver().Object(), 90, &tile->HandOver().Object());
  }
  if (info == TutorialStepInfo::bingoShowQuest) PointAtQuest(step);
}

// As soon as the card lies open and the server has sent one. Whoever has done all of them meanwhile needs no lesson.
void BingoWindow::PointAtQuest(IWindowStep& step) {
  // Tiles can appear at any moment, so this looks again on each frame until there is one with its
  // button showing. The subscription lasts as long as the step; isShown keeps later frames from
  // adding the click handler again.
  Frame::At(Frame::Phase::Timers).On(step.UntilEnd(), [this, &step, isShown = false]() mutable {
    if (isShown) return;
    auto* tile = TileWith(&BingoQuestObject::Show);
    auto status = Bingo().MainBingoStatus();
    // No tile is a reason to wait while the card is hidden, its quests are on their way, or a slot
    // is still free. With Playing and every slot taken, none will come by waiting, so the lesson
    // ends without an error report.
    bool isAwaited = !ActiveContainer->IsActive() || status == ChoosingWait ||
                     (status == Playing && !Bingo().SlotsController().FreeSlotIndexes().empty());
    if (!tile) return isAwaited ? void() : step.EndCurrentTutorial();
    isShown = true;
    tile->Show().OnClick.On(step.UntilEnd(), [&step, tile] {
      step.Finish();
      tile->OnHelpClick();
    });
    step.PointAt(tile->Show().Object(), 90, &tile->Show().Object());
  });
}

void BingoWindow::TryViewQuests() {
  // Called whenever quests may have come into sight: at the start, with a new quest, and when a
  // tooltip goes.
  if (blockingTooltips.empty()) Bingo().SetQuestsViewed(true);
}

// The ball lands first, then a full line shows its reward.
void BingoWindow::OnQuestFinished(BingoController::Slot*, int number, const BingoController::QuestPtr& quest) {
  auto* tile = TileOf(quest->Id());
  if (!tile) return;
  // A tile beyond the last position shares that one: with three positions, the tile at index 4
  // uses index 2. Without positions, the ball goes by way of the place of the window itself.
  size_t index = std::min(size_t(tile->Object().SiblingIndex()), MiddlePositions.empty() ? 0 : MiddlePositions.size() - 1);
  Vector2 middle(MiddlePositions.empty() ? Place().Position() : MiddlePositions[index]->transform.Position());
  Callback<> onLanded(this, [this] {
    // The status is read when the ball lands, not when the quest finishes, so the reward cannot
    // cover a ball still in flight.
    if (Bingo().MainBingoStatus() == ReadyToReward) InitReadyToReward();
    TableObject->Refresh(*Bingo().Table());
  });
  tile->CreatAndPlayBall(number, Object(), TableObject->AwaitBall(number, quest->Letter), onLanded, middle);
}

void BingoWindow::InitReadyToReward() {
  // Both UpdateView and a landing ball can get here. exchange returns the old value, so only the
  // first call goes on and the animation is triggered once.
  if (std::exchange(readyToRewardInited, true)) return;
  Utils::DestroyAllChildren(*QuestsLayout);
  GetRewardObject->SetActive(true);
  ActiveContainer->Find<AnimationStates>()->SetTrigger("ShowReward");
  TableObject->SetLineComplete(*Bingo().Table());
}

void BingoWindow::OnTakeReward() {
  AudioController::TryPlaySound(AudioClipType::AwardButtonClick);
  waitingSpinner->SetWaiting(true);
  Bingo().TakeReward();
}

void BingoWindow::OnShowRewards() {
  if (Bingo().MainBingoStatus() != Playing) return;
  CreateTooltip(
      [this] {
        auto* tooltip = CreateRewardsTooltip(*BingoHelpContainer);
        if (tooltip) tooltip->Init({RewardButton.Get()});
        return tooltip;
      },
      true, false);
}

// Virtual, so that a derived window can bring a panel of its own while OnShowRewards keeps the
// rest.
TooltipPanel* BingoWindow::CreateRewardsTooltip(SceneObject& parent) {
  return ResourcesManager::Instance()->InstantiateTemplate<BingoRewardHelpPanel>(BingoRewardHelpPanel::TEMPLATE_PATH, &parent);
}

void BingoWindow::OnShowHelp() {
  CreateTooltip(
      [this]() -> TooltipPanel* {
        auto* help = ResourcesManager::Instance()->InstantiateTemplate<PagedTooltip>(helpPanelTemplate, BingoHelpContainer.Get());
        if (help) help->Init(*HelpButton);
        return help;
      },
      true, false);
}

void BingoWindow::CreateTooltip(const std::function<TooltipPanel*()>& create, bool blocksQuestsView, bool worldPositionStays) {
  BingoHelpContainer->SetAsLastSibling();
  auto* tooltip = create();
  if (!tooltip) return;
  auto keep = worldPositionStays ? SceneObject::Keep::PlaceInWorld : SceneObject::Keep::PlaceInParent;
  tooltip->Object().SetParent(BingoHelpContainer.Get(), keep);
  if (blocksQuestsView) blockingTooltips.push_back(tooltip);
  tooltip->OnDestroyed.On(this, [this, tooltip] {
    // Entries whose tooltip is already gone are dropped as well. With two blocking tooltips open,
    // closing one leaves the other in the list, and the quests stay unviewed until that closes,
    // too.
    std::erase_if(blockingTooltips, [tooltip](auto& one) { return !one || one == tooltip; });
    TryViewQuests();
  });
}
