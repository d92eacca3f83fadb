/*
 * Shows the awards of stages and full pages and hands them out. The two buttons ask the controller
 * whether an award can be taken; if not, they open a tooltip that tells how to earn it, and if so
 * they raise OnGetAward. The award window lists the same awards, and its button starts a routine
 * that asks the controller, waits for the answer, passes the awards to AwardController and closes
 * the window. What has been awarded is known to the controller alone; the buttons keep just taps,
 * tweens and the collection they show.
 */
#include "game/features/stickerbook/StickerbookAwards.h"

#include "engine/scene/Template.h"
#include "game/assets/AudioController.h"
#include "game/city/hud/AwardController.h"
#include "game/profile/CurrencyManager.h"
#include "game/profile/ProfileController.h"

namespace {

StickerbookController& Album() { return *StickerbookController::Current(); }

}  // namespace

std::vector<Resource> AwardsOf(const StickerbookCollection& collection) {
  // A copy, so that adding the sticker doesn't change the list in the book.
  auto awards = collection.Awards;
  if (auto* sticker = Album().Stickers.TryGetStickerForCollection(collection.Id)) awards.push_back(IAlbum::StickerAward(sticker->Id));
  return awards;
}

void StickerbookAwardWindow::Init(Data given) {
  data = std::move(given);
  BaseWindow::Init();
  bool isPage = data.AwardType == StickerbookAwardType::Collection;
  title->SetAsLangKey(isPage ? "#STICKERBOOK_FULL_PAGE" : "#YOU_GOT");
  text->SetAsLangKey(isPage ? "#STICKERBOOK_FULL_PAGE_TEXT" : "#STICKERBOOK_STAGE_TEXT");
  // Stays null for a stage, which has no collection id, and for an id the book doesn't know; the
  // sticker's name is then hidden.
  auto* collection = data.CollectionId ? Album().Book.TryGetCollection(*data.CollectionId) : nullptr;
  if (!isPage) InitAwards(Album().CurrentStage().Awards);
  else if (collection) InitAwards(AwardsOf(*collection));
  auto* sticker = collection ? Album().Stickers.TryGetStickerForCollection(collection->Id) : nullptr;
  stickerName->Object().SetActive(sticker);
  if (sticker) stickerName->SetAsLangKey(StickerbookController::GetStickerLocTag(*sticker));
  getAwardButton->OnClick.On(this, [this] { ProfileController::Instance()->Start(GetAward(this, data)); });
}

void StickerbookAwardWindow::InitAwards(const std::vector<Resource>& awards) {
  for (auto& award : awards) {
    auto& element = *resourceElementTemplate->Object().CloneInto(awardsLayout.Get()).Find<ResourceElement>();
    element.Object().SetActive(true);
    element.Init(award, ResourceElementType::big);
  }
}

// On the profile: what has been asked for comes, whatever happens to the window.
Routine StickerbookAwardWindow::GetAward(Ref<StickerbookAwardWindow> window, StickerbookAwardData data) {
  // Window and data are taken by value, because the coroutine goes on after the click handler has
  // returned and perhaps after the window is gone.
  std::vector<Resource> awards;
  if (data.AwardType == StickerbookAwardType::Stage) {
    auto answer = Album().GetCurrentStageAward();
    // Empty when this award has been asked for already, as by a second tap during the wait. The
    // routine then ends and gives nothing.
    if (!answer) co_return;
    window->waitingSpinner->SetWaiting(true);
    awards = co_await *answer;
  } else {
    auto answer = Album().GetCollectionAward(data.CollectionId.value_or(0));
    if (!answer) co_return;
    window->waitingSpinner->SetWaiting(true);
    StickerbookController::FinishCollectionResponse given = co_await *answer;
    awards = given.Awards;
    // Stickers come as bare ids, so they are turned into resources and given together with the
    // rest.
    for (int stickerId : given.StickerIds) awards.push_back(IAlbum::StickerAward(stickerId));
  }
  AwardController::GiveAwards(awards);
  // The window may have been closed during the wait, so it is tested again; the awards have been
  // given by then in either case.
  if (window) window->StartClose();
}

void StickerbookAwardWindow::StartClose() {
  // Calling an empty std::function throws, so a caller that has nothing to do at this point may
  // leave it unset.
  if (data.OnStartClose) data.OnStartClose();
  Close();
}

void StickerbookAwardTooltip::Show(const std::string& how, const std::vector<Resource>& awards, Button& openButton) {
  auto& tooltip = Templates::Instantiate<StickerbookAwardTooltip>(TEMPLATE_PATH, &openButton.Object());
  tooltip.TooltipPanel::Init({&openButton});
  tooltip.SetClickOutsideClosesTooltip(true);
  tooltip.howText->SetAsLangKey(how);
  for (auto& award : awards) {
    auto& row = *tooltip.awardItemTemplate->Object().CloneInto(tooltip.awardsLayout.Get()).Find<ResourceElement>();
    row.Object().SetActive(true);
    row.Init(award, ResourceElementType::price);
  }
}

void StageAwardButton::Init() {
  ready->SetActive(false);
  button = Object().Find<Button>();
  button->OnClick.On(this, [this] {
    jerking.Stop();
    // Asks the controller and not the ready mark, since ShowOff can light the mark before the
    // award is earned.
    if (!Album().CanGetStageAward()) {
      return StickerbookAwardTooltip::Show("#MOBILE_STICKERBOOK_TUTORIAL_12", Album().CurrentStage().Awards, *button);
    }
    OnGetAward.Raise();
  });
}

void StageAwardButton::UpdateView() {
  jerking.Stop();
  ready->SetActive(false);
  if (Album().CanGetStageAward()) ShowOff();
}

void StageAwardButton::ShowOff() {
  ready->SetActive(true);
  // Also called from outside, perhaps while a routine is running. Without the stop two of them
  // would shake the button at once.
  jerking.Stop();
  jerking = Start(PlayJerk());
}

Routine StageAwardButton::PlayJerk() {
  // The shake isn't awaited, so the 3 seconds run from the start of one shake to the start of the
  // next. The loop has no end of its own; stopping jerking ends it.
  constexpr double pause = 3;
  while (true) {
    Tween::ShakeAngle(Object(), 12, 0.6f, 6).BindTo(this);
    co_await Seconds(pause);
  }
}

void CollectionAwardButton::Init(StickerbookWindow& window) {
  button = Object().Find<Button>();
  swipeListener = Object().Find<SwipeListener>();
  // While a finger is on the present the pages don't listen, so the swipe that takes the award
  // can't turn the page as well. They listen again when the last touch ends.
  swipeListener->OnTouchBegan.On(this, [pages = Ref(&window.PagesSwipeListener())] {
    if (pages) pages->SetInteractable(false);
  });
  swipeListener->OnTouchEnded.On(this, [pages = Ref(&window.PagesSwipeListener())](bool isLast) {
    if (pages && isLast) pages->SetInteractable(true);
  });
  swipeListener->OnSwipe.On(this, [this](SwipeDir direction) {
    if (CanBeAwarded() && (direction == SwipeDir::Up || direction == SwipeDir::Right)) Get();
  });
  button->OnClick.On(this, &CollectionAwardButton::Click);
  // The flag itself isn't used. The controller marks a collection as awarded when it is asked,
  // before the server answers, so the button can go at that moment.
  Album().HaveNotification().On(this, [this](bool) {
    if (shown && Album().GetCollectionAwardState(shown->Id) == CollectionAwardState::Awarded) Object().SetActive(false);
  });
}

void CollectionAwardButton::UpdateView(const StickerbookCollection& collection) {
  // Must come before shown changes: an award still in its animation is raised with the id of the
  // old page. Shrink then drops the taps made there, so they don't count on the new one.
  Complete();
  Shrink();
  // Keeps the address, so the collection must be one that lives on in the book and not a
  // temporary.
  shown = &collection;
  Object().SetActive(Album().GetCollectionAwardState(collection.Id) != CollectionAwardState::Awarded);
  canGetAwardTip->SetActive(CanBeAwarded());
  howText->SetAsLangKey(CanBeAwarded() ? "#STICKERBOOK_TAKE_AWARD" : "#STICKERBOOK_FULL_PAGE");
  if (!collection.Awards.empty()) award->Init(collection.Awards.front(), ResourceElementType::price);
}

// Asked each time: the player may leave the window of the award and come back for it.
bool CollectionAwardButton::CanBeAwarded() const {
  return shown && !isGettingAward && Album().GetCollectionAwardState(shown->Id) == CollectionAwardState::CanBeAwarded;
}

void CollectionAwardButton::Click() {
  if (isGettingAward || !shown) return;
  if (!CanBeAwarded()) return StickerbookAwardTooltip::Show("#MOBILE_STICKERBOOK_TUTORIAL_11", AwardsOf(*shown), *button);
  // Taps one and two grow the button to 1.2 and 1.4 of its size; the third takes the award.
  if (++clickCount == TARGET_CLICK_COUNT) return Get();
  AudioController::Instance()->PlaySound(AudioClipType::TapRocks);
  tween.Kill();
  constexpr float growth = 0.2f;
  tween = Tween::Scale(Object(), 1 + growth * float(clickCount), 0.25f).SetEase(Ease::OutBack).BindTo(this);
}

void CollectionAwardButton::Shrink() {
  tween.Kill();
  clickCount = 0;
  Object().transform.SetLocalScale(1);
}

void CollectionAwardButton::Get() {
  tween.Kill();
  // From here until Complete, CanBeAwarded() is false, so neither a tap nor a swipe can start a
  // second taking.
  isGettingAward = true;
  AudioController::Instance()->PlaySound(AudioClipType::StickerbookCollectionAward);
  tween = Tween::PunchScale(Object(), Vector2(0.3f), 0.6f, 4).BindTo(this).OnComplete(this, &CollectionAwardButton::Complete);
}

void CollectionAwardButton::Complete() {
  // Called by the end of the tween, by UpdateView and by OnDisable; whichever is first clears the
  // flag and raises the event, and the others do nothing. Hiding the button in mid-animation
  // therefore doesn't lose the award. The flag is cleared before the event, so a listener that
  // refreshes or hides the button doesn't raise it again.
  if (!std::exchange(isGettingAward, false)) return;
  Shrink();
  OnGetAward.Raise(shown->Id);
}
