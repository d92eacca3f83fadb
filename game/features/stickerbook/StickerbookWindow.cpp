/*
 * Runs the book and the turning of its pages. A turn goes from OpenPage through PlayOpen to
 * OnPageOpenComplete, and only there does the old page close and currentPage change; until then
 * currentPage is still the old one, though the new one has had its OnPageOpen. The first page has
 * nothing to turn from and takes the same last steps at once. A wanted collection waits in
 * collectionToOpen until TakeCollectionToOpen empties it. Flips between collections share the
 * animation but end in an event of their own.
 */
#include "game/features/stickerbook/StickerbookWindow.h"

#include "engine/input/EventSystem.h"
#include "engine/ui/InputField.h"
#include "game/assets/AudioController.h"
#include "game/city/hud/AwardController.h"
#include "game/features/stickerbook/CollectionPage.h"
#include "game/profile/ProfileController.h"
#include "game/ui/ITutorials.h"
#include "game/ui/WindowManager.h"

using enum StickerbookPageType;

namespace {

StickerbookController& Album() { return *StickerbookController::Current(); }

}  // namespace

// The window is set before OnInit, so a page can use it there. The object is switched off last,
// which leaves each page hidden until Open.
void StickerbookPage::Init(StickerbookWindow& owner) {
  window = &owner;
  OnInit();
  Object().SetActive(false);
}

void StickerbookPage::Open() {
  Object().SetActive(true);
  IsOpened = true;
  OnPageOpen();
}

void StickerbookPage::Close() {
  IsOpened = false;
  Object().SetActive(false);
}

// The leaf grows from no width to full in 0.24, the pages change places beneath it, and it fades
// in 0.2, so a turn takes 0.44 in all. Going from 2 to 1 is a turn back: the pivot lies at x = 0
// and the leaf grows from the left edge. From 1 to 2 it grows from the right.
void PagesAnimationController::PlayOpen(int currentIndex, int nextIndex, SceneObject& current, SceneObject& next, bool isCollection) {
  constexpr float laid = 0.24f, lifted = 0.2f;
  // A running turn is ended before index, isCollectionFlip and hidden are overwritten, because
  // both turns share them.
  if (IsInProgress()) tween.Complete();
  bool isBack = nextIndex < currentIndex;
  index = nextIndex;
  isCollectionFlip = isCollection;
  hidden = &next;
  // Open has already made the next page active, so it is hidden again until the leaf covers the
  // change.
  next.SetActive(false);
  AudioController::Instance()->PlaySound(isBack ? AudioClipType::PageTurnRight : AudioClipType::PageTurnLeft);
  blockCanvasGroup->SetInteractable(false);
  auto& cover = leaf->Object();
  cover.SetActive(true);
  leaf->SetPivot({isBack ? 0.f : 1.f, 0.5f}, false);
  cover.transform.SetLocalScale(Vector3(0, 1, 1));
  auto& group = cover.GetOrAdd<CanvasGroup>();
  group.SetAlpha(1);
  tween = Tween::Sequence();
  tween.Append(Tween::Scale(cover, Vector2(1, 1), laid).SetEase(Ease::InOutSine));
  tween.AppendCallback([this, old = Ref(&current)] {
    // The old object goes off before the new one comes on. If both are the same, as when a
    // collection is opened from the collection page, the other order would leave it hidden.
    if (old) old->SetActive(false);
    if (hidden) std::exchange(hidden, nullptr)->SetActive(true);
    OnButtonsUpdated.Raise(index, isCollectionFlip);
  });
  tween.Append(Tween::Fade(group, 0, lifted));
  tween.OnComplete(this, &PagesAnimationController::Complete).BindTo(this);
}

void PagesAnimationController::Complete() {
  leaf->Object().SetActive(false);
  // Taps are allowed again before the events go out. A listener may start another turn, and its
  // block would be undone if this came afterwards.
  blockCanvasGroup->SetInteractable(true);
  if (isCollectionFlip) OnCollectionOpenComplete.Raise(index);
  else OnPageOpenComplete.Raise(index);
}

void PagesAnimationController::OnDisable() { tween.Kill(); }

// If the window is already waiting or open, nothing happens and the wanted page is ignored.
void StickerbookWindow::Open(StickerbookPageType page) {
  auto& windows = Windows();
  if (!windows.IsWindowInQueueOrOpen(TEMPLATE_PATH)) windows.AddWindowToQueue(std::string(TEMPLATE_PATH), page);
}

void StickerbookWindow::Init(StickerbookPageType page) {
  initPageType = page;
  Init();
}

// News comes first, whatever was asked for. Whoever has never had the book begins with his city.
void StickerbookWindow::Init() {
  BaseWindow::Init();
  UpdateAvatar();
  for (auto& page : pages) page->Init(*this);
  auto& album = Album();
  auto first = initPageType.value_or(CityInfo);
  // The lock is read before Unlock is called below, so a first visit can still be told from later
  // ones. Otherwise the first collection with news, in the order of the book, wins over the page
  // asked for.
  if (album.IsLocked) {
    first = CityInfo;
  } else {
    auto isNews = [&](auto& collection) { return album.HaveCollectionNotification(collection); };
    auto news = std::ranges::find_if(album.Book.Collections, isNews);
    if (news != album.Book.Collections.end()) collectionToOpen = &*news, first = Collection;
  }
  album.Unlock();
  // No page is current yet, so this finishes at once by direct calls and doesn't need the
  // subscriptions made below.
  OpenPage(first);
  swipeListener->OnSwipe.On(this, [this](SwipeDir direction) {
    // The finger may have marked what he types, or lie on a window over the book.
    auto* touched = EventSystem::Selected();
    bool isForBook = Windows().CurrentWindow() == this && !(touched && touched->Find<InputField>());
    if (!isForBook || pagesAnimation->IsInProgress() || ITutorials::Current().IsActive()) return;
    if (direction == SwipeDir::Right) OnClickPrev();
    if (direction == SwipeDir::Left) OnClickNext();
  });
  pagesAnimation->OnButtonsUpdated.On(this, &StickerbookWindow::UpdateButtons);
  pagesAnimation->OnPageOpenComplete.On(this, &StickerbookWindow::OnPageOpenComplete);
  prevPageButton->OnClick.On(this, &StickerbookWindow::OnClickPrev);
  nextPageButton->OnClick.On(this, &StickerbookWindow::OnClickNext);
  categoriesButton->OnClick.On(this, &StickerbookWindow::OnClickCategories);
  cityInfoButton->OnClick.On(this, &StickerbookWindow::OnClickCityInfo);
  ProfileController::Instance()->OnAvatarChanged.On(this, &StickerbookWindow::UpdateAvatar);
  // OnPageOpenComplete tells the album only while the window is Opened. A first page that was
  // ready earlier is announced here instead.
  OnOpened.On(this, [this] { Album().OnPageOpened.Raise(currentPage.Get()); });
}

void StickerbookWindow::OnClose() {
  for (auto& page : pages) page->OnWindowClose();
}

void StickerbookWindow::SetTutorial(IWindowStep& step, int hint, TutorialStepInfo) { currentPage->PointOut(step, StickerbookHint(hint)); }

void StickerbookWindow::UnSetTutorial(IWindowStep& step, int hint, TutorialStepInfo alternative) {
  currentPage->StopPointing(StickerbookHint(hint));
  BaseWindow::UnSetTutorial(step, hint, alternative);
}

void StickerbookWindow::UpdateAvatar() { avatar->SetAvatar(ProfileController::Instance()->Avatar()); }

// The cast is to a reference, so a page of this type with another class throws instead of giving
// null.
CollectionPage& StickerbookWindow::Collections() const { return dynamic_cast<CollectionPage&>(GetPage(Collection)); }

StickerbookPage& StickerbookWindow::GetPage(StickerbookPageType type) const {
  auto found = std::ranges::find_if(pages, [type](auto& page) { return page->Type() == type; });
  if (found == pages.end()) throw std::runtime_error(fmt::format("No page with type {}", int(type)));
  return **found;
}

// Open comes before the animation, so the page can fill itself while still covered. Without a
// current page the buttons and the completion are handled here directly.
void StickerbookWindow::OpenPage(StickerbookPageType type) {
  auto& next = GetPage(type);
  next.Open();
  if (currentPage) return pagesAnimation->PlayOpen(int(currentPage->Type()), int(type), currentPage->Object(), next.Object(), false);
  UpdateButtons(int(type), false);
  OnPageOpenComplete(int(type));
}

void StickerbookWindow::OpenCollection(const StickerbookCollection& collection) {
  // This must be set before OpenPage, which runs the page's OnPageOpen at once.
  collectionToOpen = &collection;
  OpenPage(Collection);
}

void StickerbookWindow::OnPageOpenComplete(int index) {
  auto type = StickerbookPageType(index);
  // A page that was opened over itself must stay open, hence the comparison of types.
  if (currentPage && currentPage->Type() != type) currentPage->Close();
  currentPage = &GetPage(type);
  currentPage->OnOpenComplete();
  OnPageOpened.Raise(type);
  if (State() == WindowState::Opened) Album().OnPageOpened.Raise(currentPage.Get());
}

// The index has two meanings. In a collection flip it is a position among the collections: with 5
// of them the next button disappears at 4. Otherwise it is a page type, and all four buttons are
// set anew.
void StickerbookWindow::UpdateButtons(int index, bool isCollectionFlip) {
  auto& collections = Collections();
  if (isCollectionFlip) return nextPageButton->Object().SetActive(index < collections.CollectionsCount() - 1);
  auto type = StickerbookPageType(index);
  cityInfoButton->Object().SetActive(type == Categories);
  categoriesButton->Object().SetActive(type != Categories);
  prevPageButton->Object().SetActive(type == Collection);
  nextPageButton->Object().SetActive(type != Collection || !collections.IsLastCollection());
}

void StickerbookWindow::OnClickNext() {
  // Within the collection page the next step is another collection. From the others it is the
  // following page type, so the order of the enum is the order of the book.
  if (currentPage->Type() == Collection) Collections().TryOpenNextCollection();
  else OpenPage(StickerbookPageType(int(currentPage->Type()) + 1));
}

void StickerbookWindow::OnClickPrev() {
  // Going back leaves the collection page only when there is no earlier collection. On other pages
  // this does nothing.
  if (currentPage->Type() == Collection && !Collections().TryOpenPrevCollection()) OpenPage(Categories);
}

void StickerbookWindow::OnClickCategories() {
  OpenPage(Categories);
  AudioController::Instance()->PlaySound(AudioClipType::StickerbookButton);
}

void StickerbookWindow::OnClickCityInfo() {
  OpenPage(CityInfo);
  AudioController::Instance()->PlaySound(AudioClipType::StickerbookButton);
}

// To where the points are counted.
void StickerbookWindow::GiveStickerAwards(const StickerData& sticker, Vector2 from) {
  if (State() != WindowState::Opened) return AwardController::GiveAwards(sticker.Awards);
  // The position is taken now and captured by value, so the callback doesn't reach for the button
  // later.
  Vector2 target(categoriesButton->Object().transform.Position());
  AwardController::GiveAwards(sticker.Awards, *this, from, [target](const Resource&) { return std::optional(target); });
}
