/*
 * Runs the pages of sticker collections: the places for stickers, the tabs of a category and the
 * turning between pages. Show gets a page's layout from LayoutOf and either puts it up at once or
 * starts the turning animation, whose end reaches OnTurned. Until then collectionIndex and
 * currentLayout still mean the old page. A click on a place pastes a waiting sticker, opens
 * another collection or leads into the city; a finished paste travels from the item through its
 * layout to the page, which refreshes the award button and the tab.
 */
#include "game/features/stickerbook/CollectionPage.h"

#include "engine/animate/AnimationStates.h"
#include "game/assets/AudioController.h"
#include "game/assets/ResourcesManager.h"
#include "game/city/placement/Guide.h"
#include "game/ui/ITutorials.h"
#include "game/ui/IconsManager.h"
#include "game/ui/WindowManager.h"
#include "game/ui/WindowPlace.h"

namespace {

StickerbookController& Album() { return *StickerbookController::Current(); }

}  // namespace

void CollectionElementItem::Init(StickerbookWindow& owner, int ofCollection, const StickerbookCollectionElement& element) {
  window = &owner;
  button = Object().Find<Button>();
  collectionId = ofCollection;
  // Null for an element that is still to come and for an id the album doesn't know. Such a place
  // shows just the "coming soon" part and gets no click handler.
  sticker = element.ComingSoon ? nullptr : Album().Stickers.TryGetSticker(element.StickerId.value_or(0));
  for (auto* part : {&effect, &rays, &pasteLabel, &build}) (*part)->SetActive(false);
  comingSoon->SetActive(!sticker);
  gap->Object().SetActive(sticker);
  picture->Object().SetActive(false);
  nameTextField->Object().SetActive(sticker);
  if (!sticker) return;
  nameTextField->SetAsLangKey(StickerbookController::GetStickerLocTag(*sticker));
  IconsManager::SetStickerIconToImage(picture.Get(), sticker->Id, false);
  IconsManager::SetIconToImage(gap.Get(), fmt::format("{}sticker_{}_gap", IconsManager::STICKERBOOK_STICKERS_PATH, sticker->Id), false);
  button->OnClick.On(this, &CollectionElementItem::Click);
}

void CollectionElementItem::UpdateView() {
  // During a paste the state is already Pasted, and a refresh would disturb the animation;
  // CompletePaste makes up for it.
  if (!sticker || isPasting) return;
  // The preview leaves the picture half transparent, so it is stopped and the colour restored
  // before the state is applied.
  preview.Kill();
  picture->SetColor(Color::White);
  auto state = Album().GetStickerState(sticker->Id);
  // UnAchieved shows the gap, Achieved adds rays and the paste label in place of the name, and
  // Pasted shows the picture with its name.
  bool isOwned = state != StickerState::UnAchieved, isReady = state == StickerState::Achieved;
  picture->Object().SetActive(isOwned);
  if (isReady) Object().SetAsLastSibling();  // its button may reach over a neighbour
  rays->SetActive(isReady);
  pasteLabel->SetActive(isReady);
  nameTextField->Object().SetActive(!isReady);
  build->SetActive(!isOwned && sticker->Type == DbStickers::DbStickerType::Entity);
}

void CollectionElementItem::Preview() {
  // An active picture is an owned sticker or a preview already running, so a second call starts no
  // second tween.
  if (!sticker || picture->Object().IsActive()) return;
  picture->Object().SetActive(true);
  picture->SetColor(Color::White.WithAlpha(0));
  // Fades between 0 and 0.9 without end; UpdateView stops it.
  preview = Tween::Fade(*picture, 0.9f, 0.7f).SetEase(Ease::InOutSine).SetLoops(Tween::endless, Tween::Loop::Yoyo).BindTo(this);
}

// A gap leads to what fills it, a sticker to what it shows.
void CollectionElementItem::Click() {
  if (isPasting) return;
  // Pasting is tried first, since a waiting sticker of a collection or an entity would otherwise
  // lead away unpasted.
  if (Album().TryPasteSticker(collectionId, sticker->Id)) return Paste();
  if (sticker->Type == DbStickers::DbStickerType::Collection) return OnCollectionStickerClick.Raise(sticker->CollectionId.value_or(0));
  if (sticker->Type != DbStickers::DbStickerType::Entity) return;
  auto way = Guide::Way({HelpTopic::Building, *sticker->EntityId});
  if (!way) return;
  // The window closes before the way is taken; way is a local, so it doesn't depend on this item
  // any more.
  window->Close();
  way();
}

void CollectionElementItem::Paste() {
  // Set first: it blocks further clicks and refreshes until CompletePaste. The album has already
  // booked the paste, so what follows is just for show.
  isPasting = true;
  Object().SetAsLastSibling();
  pasteLabel->SetActive(false);
  effect->SetActive(true);
  AudioController::Instance()->PlaySound(AudioClipType::StickerbookPaste);
  auto& shown = picture->Object();
  // Grows to 1.25 in 0.25 seconds and falls back to 1 in 0.3, so completion comes after 0.55
  // seconds.
  tween = Tween::Sequence()
              .Append(Tween::Scale(shown, 1.25f, 0.25f).SetEase(Ease::OutSine))
              .Append(Tween::Scale(shown, 1.f, 0.3f).SetEase(Ease::OutBounce))
              .BindTo(this)
              .OnComplete(this, &CollectionElementItem::CompletePaste);
}

void CollectionElementItem::CompletePaste() {
  // The exchange lets the ending run once for each paste, and clears the flag before UpdateView,
  // which would otherwise return at once.
  if (!std::exchange(isPasting, false)) return;
  tween.Kill();
  effect->SetActive(false);
  // Puts the size right even if the tween was cut short.
  picture->Object().transform.SetLocalScale(Vector3(1));
  UpdateView();
  Vector2 from(Object().transform.Position());
  if (window) window->GiveStickerAwards(*sticker, from);
  OnStickerPasteComplete.Raise();
}

void CollectionLayout::Init(StickerbookWindow& window, const StickerbookCollection& collection) {
  CollectionId = collection.Id;
  // The places are fixed by the template. With 9 places and 7 elements, the last two are hidden
  // and not initialised.
  for (size_t i = 0; i < elementItems.size(); ++i) {
    bool isUsed = i < collection.Elements.size();
    elementItems[i]->Object().SetActive(isUsed);
    if (!isUsed) continue;
    elementItems[i]->Init(window, collection.Id, collection.Elements[i]);
    // Passes the layout on, since the page may show another one by the time the paste ends.
    elementItems[i]->OnStickerPasteComplete.On(this, [this] { OnPasteComplete.Raise(this); });
    elementItems[i]->OnCollectionStickerClick.On(this, [this](int id) { OnCollectionStickerClick.Raise(id); });
  }
}

void CollectionLayout::UpdateView() {
  for (auto& item : elementItems) item->UpdateView();
}

void CollectionLayout::PreviewGaps() {
  for (auto& item : elementItems) item->Preview();
}

CollectionElementItem* CollectionLayout::GetItem(int stickerId) const {
  auto found = std::ranges::find_if(elementItems, [stickerId](auto& item) { return item->StickerId() == stickerId; });
  return found == elementItems.end() ? nullptr : found->Get();
}

void CollectionTab::Init() {
  button = Object().Find<Button>();
  // The id is read at the click, not now, because a tab is reused for other collections.
  button->OnClick.On(this, [this] { OnClick.Raise(CollectionId); });
}

void CollectionTab::UpdateView(int collectionId, bool isSelected) {
  CollectionId = collectionId;
  SetSelected(isSelected, false);
  IconsManager::SetStickerbookCollectionIconToImage(iconImage.Get(), collectionId);
  UpdateNotifier();
}

void CollectionTab::SetSelected(bool isSelected, bool animate) {
  tween.Kill();
  // The selected tab can't be clicked, so its page isn't opened again.
  button->SetInteractable(!isSelected);
  Object().Find<Graphic>()->SetColor(isSelected ? Color(1, 0.98f, 0.94f, 1) : Color(0.875f, 0.804f, 0.639f, 1));
  auto& frame = RectTransform::Of(Object());
  Vector2 size(isSelected ? SELECTED_WIDTH : NORMAL_WIDTH, frame.Size().y);
  // The height stays as it is; just the width moves between the normal and the selected one.
  if (animate) tween = Tween::Resize(frame, size, SELECTION_DURATION).BindTo(this);
  else frame.SetSizeDelta(size);
}

void CollectionTab::UpdateNotifier() {
  auto* collection = Album().Book.TryGetCollection(CollectionId);
  // An id that the book doesn't know simply shows no notifier.
  notifierContainer->SetActive(collection && Album().HaveCollectionNotification(*collection));
}

void CollectionTabsLayout::UpdateView(StickerbookCategoryType ofCategory, int selected, bool animate) {
  // Both are stored first, because OnAnimViewHided reads them. With animate just the trigger is
  // set here, and the tabs keep their old content until that method runs.
  category = ofCategory;
  selectedCollectionId = selected;
  if (animate) Object().Find<AnimationStates>()->SetTrigger("Update");
  else OnAnimViewHided();
}

void CollectionTabsLayout::OnAnimViewHided() {
  auto collections = Album().Book.GetCollections(category);
  // Tabs are added but not removed. After a category with 5 collections, one with 3 reuses the
  // first three tabs and hides two. A click handler is attached at creation, so reuse doesn't
  // double it.
  while (tabs.size() < collections.size()) {
    auto& tab = *tabTemplate->Object().CloneInto(&Object()).Find<CollectionTab>();
    tab.Init();
    tab.OnClick.On(this, [this](int id) {
      // The selection moves before listeners hear of the click.
      SetSelected(id);
      OnTabClicked.Raise(id);
    });
    tabs.push_back(&tab);
  }
  for (size_t i = 0; i < tabs.size(); ++i) {
    tabs[i]->Object().SetActive(i < collections.size());
    if (i < collections.size()) tabs[i]->UpdateView(collections[i]->Id, collections[i]->Id == selectedCollectionId);
  }
}

CollectionTab* CollectionTabsLayout::TabOf(int collectionId) const {
  // Hidden tabs keep the id of an earlier category, so they must not match.
  auto found = std::ranges::find_if(tabs, [&](auto& tab) { return tab->Object().IsActive() && tab->CollectionId == collectionId; });
  return found == tabs.end() ? nullptr : found->Get();
}

void CollectionTabsLayout::SetSelected(int collectionId) {
  // The old tab is looked up before the stored id is overwritten. Either tab may be absent when
  // its collection isn't among those shown.
  if (auto* old = TabOf(selectedCollectionId)) old->SetSelected(false, true);
  if (auto* next = TabOf(collectionId)) next->SetSelected(true, true);
  selectedCollectionId = collectionId;
}

void CollectionTabsLayout::UpdateNotifier(int collectionId) {
  if (auto* tab = TabOf(collectionId)) tab->UpdateNotifier();
}

void CollectionPage::OnInit() {
  awardButton->Init(*window);
  awardButton->OnGetAward.On(this, [this](int collectionId) {
    // The window is held by a reference of its own and checked, as it may be gone when the award
    // is done.
    auto closeBook = [book = window] {
      if (book) book->Close();
    };
    Windows().Open<StickerbookAwardWindow>({StickerbookAwardType::Collection, closeBook, collectionId});
  });
  // Goes straight to Show: the tabs have already moved their selection, which OpenCollection would
  // do again.
  tabsLayout->OnTabClicked.On(this, [this](int collectionId) { Show(Album().Book.IndexOf(collectionId)); });
  window->PagesAnimation().OnCollectionOpenComplete.On(this, &CollectionPage::OnTurned);
}

void CollectionPage::PointOut(IWindowStep& step, StickerbookHint hint) {
  if (hint == StickerbookHint::Gaps) currentLayout->PreviewGaps();
  if (hint == StickerbookHint::Award) awardButton->ShowOff();
  if (hint != StickerbookHint::NewSticker) return;
  auto& stickers = Shown().StickerIds;
  // Finds the first sticker in the shown collection that waits to be pasted. If there is none, or
  // it has no place, the step finishes at once instead of waiting for a paste that can't come.
  auto waits = std::ranges::find(stickers, StickerState::Achieved, [](int id) { return Album().GetStickerState(id); });
  auto* place = waits == stickers.end() ? nullptr : currentLayout->GetItem(*waits);
  if (!place) return step.Finish();
  place->OnStickerPasteComplete.On(step.UntilEnd(), [&step] { step.Finish(); });
  step.PointAt(place->Object(), 0, &place->Whole());
}

void CollectionPage::StopPointing(StickerbookHint hint) {
  // UpdateView also ends the previews and hides the gaps' pictures again.
  if (hint == StickerbookHint::Gaps) currentLayout->UpdateView();
  if (hint == StickerbookHint::Award) awardButton->UpdateView(Shown());
}

// at() throws for an index outside the book, and a negative one becomes a huge size_t and throws
// as well.
const StickerbookCollection& CollectionPage::CollectionAt(int index) const { return Album().Book.Collections.at(size_t(index)); }

void CollectionPage::OnPageOpen() {
  // Without a requested collection the book opens at the first one.
  auto* collection = window->TakeCollectionToOpen();
  int index = collection ? Album().Book.IndexOf(collection->Id) : 0;
  // With no current layout Show puts the page up directly, without turning a leaf from the page of
  // the last visit.
  if (currentLayout) std::exchange(currentLayout, nullptr)->Object().SetActive(false);
  tabsLayout->UpdateView(CollectionAt(index).Category, CollectionAt(index).Id, false);
  Show(index);
}

bool CollectionPage::TryOpen(int index) {
  // With 12 collections the indexes 0 to 11 are accepted; -1 and 12 return false and change
  // nothing.
  bool isThere = index >= 0 && index < CollectionsCount();
  if (isThere) OpenCollection(index);
  return isThere;
}

void CollectionPage::OpenCollection(int index) {
  auto& collection = CollectionAt(index);
  // Within a category just the selection moves; another category needs its own set of tabs, which
  // come in animated.
  if (collection.Category == CollectionAt(collectionIndex).Category) tabsLayout->SetSelected(collection.Id);
  else tabsLayout->UpdateView(collection.Category, collection.Id, true);
  Show(index);
}

// Forward the page's name changes at once, back when the leaf lies.
void CollectionPage::Show(int index) {
  auto& collection = CollectionAt(index);
  auto* layout = LayoutOf(collection);
  // A collection without a layout leaves the present page standing.
  if (!layout) return;
  // Refreshed before it is seen, as a kept layout may be out of date.
  layout->UpdateView();
  if (currentLayout) {
    if (index > collectionIndex) UpdateView(collection);
    window->PagesAnimation().PlayOpen(collectionIndex, index, currentLayout->Object(), layout->Object(), true);
  } else {
    UpdateView(collection);
    collectionIndex = index;
    currentLayout = layout;
  }
  // Reached just when there is a page to see, so a failed load doesn't count as viewed.
  Album().SetCollectionViewed(collection);
}

CollectionLayout* CollectionPage::LayoutOf(const StickerbookCollection& collection) {
  // A reference into the map, so the assignment below stores the layout for later visits. A failed
  // load leaves an empty entry, and the next visit tries again.
  auto& layout = layoutsById[collection.Id];
  if (!layout) {
    std::string name = fmt::format("Prefabs/UI/Windows/StickerbookWindow/Collections/Collection{}", collection.Id);
    std::string path = WindowPlace::Of(*window).TemplateFor(name);
    auto* made = ResourcesManager::Instance()->TryInstantiateTemplate(path, layoutContainer.Get(), true);
    layout = made ? made->Find<CollectionLayout>() : nullptr;
    if (!layout) {
      Report::Error("the stickerbook has no page " + path);
      return nullptr;
    }
    layout->Init(*window, collection);
    layout->OnPasteComplete.On(this, &CollectionPage::OnPasteComplete);
    // TryOpen checks the range, so an index outside the book turns no page.
    layout->OnCollectionStickerClick.On(this, [this](int id) { TryOpen(Album().Book.IndexOf(id)); });
  }
  // Kept layouts are switched off when their page is left, so they are switched on again here.
  layout->Object().SetActive(true);
  return layout.Get();
}

void CollectionPage::UpdateView(const StickerbookCollection& collection) {
  awardButton->UpdateView(collection);
  nameTextField->SetAsLangKey(GetCollectionLocTag(collection.Id));
  tabsLayout->UpdateNotifier(collection.Id);
}

void CollectionPage::OnTurned(int index) {
  auto* layout = LayoutOf(CollectionAt(index));
  // If the turn ends on the layout it started from, that one must stay visible.
  if (currentLayout && currentLayout != layout) currentLayout->Object().SetActive(false);
  UpdateView(CollectionAt(index));
  // From here on both members mean the new page; OpenCollection compares categories with this
  // index.
  collectionIndex = index;
  currentLayout = layout;
}

void CollectionPage::OnPasteComplete(CollectionLayout* layout) {
  if (!IsOpened) return;
  // The leaf may have turned during the paste. The award button belongs to the page on show, but
  // the tab is refreshed for the collection that got the sticker.
  if (currentLayout == layout) awardButton->UpdateView(CollectionAt(collectionIndex));
  tabsLayout->UpdateNotifier(layout->CollectionId);
}
