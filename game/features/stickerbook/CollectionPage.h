/*
 * Puts together the page that shows one collection of the book: the page holds layouts, a layout
 * holds its places for stickers, and a strip of tabs stands for the collections of one category.
 * Orders go down through Init, UpdateView and SetSelected, and news comes back up as events: a
 * place tells of a finished paste, the layout adds itself as the argument, and the page has a
 * handler that takes that layout. The page counts collections by index, while events, tabs and
 * name tags go by id, so the two must not be mixed. The data itself belongs to the
 * StickerbookController, which has to exist before the page is asked how many collections there
 * are.
 */
#pragma once
#include "game/features/stickerbook/StickerbookAwards.h"

// A place for one sticker: a gap, one that waits to be pasted, or the sticker itself.
class CollectionElementItem : public Component {
 public:
  Event<> OnStickerPasteComplete;
  Event<int> OnCollectionStickerClick;

  void Init(StickerbookWindow& window, int collectionId, const StickerbookCollectionElement& element);
  void UpdateView();
  SceneObject& Whole() const { return *whole; }  // a new one with its button
  void Preview();                                // a gap shows what it is for
  // Hiding the place, as when the book closes in mid-paste, goes through CompletePaste too, so the
  // paste doesn't hang on its animation reaching the end.
  void OnDisable() override { CompletePaste(); }
  std::optional<int> StickerId() const { return sticker ? std::optional(sticker->Id) : std::nullopt; }

  template <class Fields>
  void Describe(Fields& f) {
    f("name", nameTextField, Required);
    f("gap", gap, Required);
    f("shown", picture, Required);
    f("effect", effect, Required);
    f("rays", rays, Required);
    f("whole", whole, Required);
    f("pasteLabel", pasteLabel, Required);
    f("build", build, Required);
    f("comingSoon", comingSoon, Required);
  }

 private:
  void Click();
  void Paste();
  void CompletePaste();

  // Describe doesn't bind the button or the window, so both have to be set in code before they are
  // used.
  Ref<Button> button;
  Ref<LocalizationComponent> nameTextField;
  Ref<Image> gap, picture;
  Ref<SceneObject> effect, rays, whole, pasteLabel, build, comingSoon;
  Ref<StickerbookWindow> window;
  // Not owned. While it is null, StickerId() gives an empty optional.
  const StickerData* sticker = nullptr;
  int collectionId = 0;
  bool isPasting = false;
  Tween tween, preview;
};

// The landscape of one page, with its places. Each page has a template of its own.
class CollectionLayout : public Component {
 public:
  Event<CollectionLayout*> OnPasteComplete;
  Event<int> OnCollectionStickerClick;

  void Init(StickerbookWindow& window, const StickerbookCollection& collection);
  void UpdateView();
  void PreviewGaps();
  CollectionElementItem* GetItem(int stickerId) const;
  int CollectionId = 0;

  template <class Fields>
  void Describe(Fields& f) {
    f("items", elementItems, Required);
  }

 private:
  std::vector<Ref<CollectionElementItem>> elementItems;
};

class CollectionTab : public Component {
 public:
  static constexpr float NORMAL_WIDTH = 100, SELECTED_WIDTH = 148, SELECTION_DURATION = 0.3f;

  Event<int> OnClick;

  void Init();
  void UpdateView(int collectionId, bool isSelected);
  void SetSelected(bool isSelected, bool animate);
  void UpdateNotifier();
  int CollectionId = 0;

  template <class Fields>
  void Describe(Fields& f) {
    f("icon", iconImage, Required);
    f("notifier", notifierContainer, Required);
  }

 private:
  Ref<Button> button;
  Ref<Image> iconImage;
  Ref<SceneObject> notifierContainer;
  Tween tween;
};

// At the edge of the book: the pages of one category.
class CollectionTabsLayout : public Component {
 public:
  Event<int> OnTabClicked;

  void UpdateView(StickerbookCategoryType category, int selectedCollectionId, bool animate);
  void OnAnimViewHided();  // called by the animation: nobody sees how the tabs change
  void SetSelected(int collectionId);
  void UpdateNotifier(int collectionId);

  template <class Fields>
  void Describe(Fields& f) {
    f("tab", tabTemplate, Required);
  }

 private:
  CollectionTab* TabOf(int collectionId) const;

  Ref<CollectionTab> tabTemplate;
  std::vector<Ref<CollectionTab>> tabs;  // used again for each category
  StickerbookCategoryType category{};
  // OnAnimViewHided gets no arguments from the animation, so whatever it is to show must already
  // be in the members when the animation starts.
  int selectedCollectionId = 0;
};

// Shows one collection at a time. To look at it makes its stickers known.
class CollectionPage : public StickerbookPage {
 public:
  StickerbookPageType Type() const override { return StickerbookPageType::Collection; }
  void OnInit() override;
  void OnPageOpen() override;
  void PointOut(IWindowStep& step, StickerbookHint hint) override;
  void StopPointing(StickerbookHint hint) override;

  const StickerbookCollection& Shown() const { return CollectionAt(collectionIndex); }
  int CollectionsCount() const { return int(StickerbookController::Current()->Book.Collections.size()); }
  // With 5 collections the last index is 4, and 4 + 1 == 5.
  bool IsLastCollection() const { return collectionIndex + 1 == CollectionsCount(); }
  void OpenCollection(int index);
  // Neither neighbour is checked here: the first page asks TryOpen for -1 and the last one for
  // CollectionsCount(), so the range is for TryOpen to judge.
  bool TryOpenPrevCollection() { return TryOpen(collectionIndex - 1); }
  bool TryOpenNextCollection() { return TryOpen(collectionIndex + 1); }
  // Takes an id, not an index: 7 gives #MOBILE_STICKERBOOK_COLLECTION_7.
  static std::string GetCollectionLocTag(int collectionId) { return fmt::format("#MOBILE_STICKERBOOK_COLLECTION_{}", collectionId); }

  template <class Fields>
  void Describe(Fields& f) {
    f("layouts", layoutContainer, Required);
    f("tabs", tabsLayout, Required);
    f("award", awardButton, Required);
    f("name", nameTextField, Required);
  }

 private:
  bool TryOpen(int index);
  const StickerbookCollection& CollectionAt(int index) const;
  void Show(int index);
  CollectionLayout* LayoutOf(const StickerbookCollection& collection);
  void UpdateView(const StickerbookCollection& collection);
  void OnTurned(int index);
  void OnPasteComplete(CollectionLayout* layout);

  Ref<SceneObject> layoutContainer;
  Ref<CollectionTabsLayout> tabsLayout;
  Ref<CollectionAwardButton> awardButton;
  Ref<LocalizationComponent> nameTextField;
  std::map<int, Ref<CollectionLayout>> layoutsById;
  Ref<CollectionLayout> currentLayout;
  // A position in Book.Collections, not an id. The previous and next pages are one less and one
  // more.
  int collectionIndex = 0;
};
