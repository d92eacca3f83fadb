#pragma once
#include "game/city/hud/StickerbookPageType.h"
#include "game/config/LocalizationComponent.h"
#include "game/features/stickerbook/StickerbookController.h"
#include "game/ui/AvatarBehaviour.h"
#include "game/ui/BaseWindow.h"
#include "game/ui/ExtButton.h"
#include "game/ui/SwipeListener.h"

class IWindowStep;
class StickerbookWindow;
class CollectionPage;

// What a lesson shows on the page that lies open.
enum class StickerbookHint { Page, Name, NewSticker, Gaps, Award };

// A page of the book. It lives as long as the window, and is seen while it is open.
class StickerbookPage : public Component {
 public:
  virtual StickerbookPageType Type() const = 0;
  virtual void OnInit() {}
  virtual void OnPageOpen() {}      // it can be seen, perhaps still turning
  virtual void OnOpenComplete() {}  // it lies open
  virtual void OnWindowClose() {}
  virtual void PointOut(IWindowStep& /*step*/, StickerbookHint) {}
  virtual void StopPointing(StickerbookHint) {}

  void Init(StickerbookWindow& owner);
  void Open();
  void Close();
  bool IsOpened = false;

  template <class Fields>
  void Describe(Fields&) {}

 protected:
  Ref<StickerbookWindow> window;
};

// A leaf is laid over what is open and lifts off what comes next. The book takes no taps meanwhile.
class PagesAnimationController : public Component {
 public:
  Event<int> OnPageOpenComplete;        // its index
  Event<int> OnCollectionOpenComplete;  // the same for a page of stickers
  Event<int, bool> OnButtonsUpdated;    // half-way: the new index, and whether it is one of stickers

  void PlayOpen(int currentIndex, int nextIndex, SceneObject& current, SceneObject& next, bool isCollection);
  bool IsInProgress() const { return tween.IsActive(); }

  void OnDisable() override;

  template <class Fields>
  void Describe(Fields& f) {
    f("content", blockCanvasGroup, Required);
    f("leaf", leaf, Required);
  }

 private:
  void Complete();

  Ref<CanvasGroup> blockCanvasGroup;
  Ref<RectTransform> leaf;
  Tween tween;
  Ref<SceneObject> hidden;  // what comes next, until it is covered
  int index = 0;
  bool isCollectionFlip = false;
};

// The player's city and his stickers, as a book. It opens where there is news.
class StickerbookWindow : public DataWindow<StickerbookPageType> {
 public:
  static constexpr const char* TEMPLATE_PATH = "Prefabs/UI/Windows/StickerbookWindow/StickerbookWindow";
  static void Open(StickerbookPageType page);

  Event<StickerbookPageType> OnPageOpened;

  void Init() override;
  void Init(StickerbookPageType page) override;
  void OnClose() override;
  void SetTutorial(IWindowStep& step, int hint, TutorialStepInfo alternative) override;
  void UnSetTutorial(IWindowStep& step, int hint, TutorialStepInfo alternative) override;

  void OpenPage(StickerbookPageType type);
  void OpenCollection(const StickerbookCollection& collection);
  StickerbookPage& GetPage(StickerbookPageType type) const;
  StickerbookPage& CurrentPage() const { return *currentPage; }
  const StickerbookCollection* TakeCollectionToOpen() { return std::exchange(collectionToOpen, nullptr); }
  void GiveStickerAwards(const StickerData& sticker, Vector2 from);

  PagesAnimationController& PagesAnimation() const { return *pagesAnimation; }
  SwipeListener& PagesSwipeListener() const { return *swipeListener; }

  void OnClickNext();
  void OnClickPrev();
  void OnClickCategories();
  void OnClickCityInfo();

  template <class Fields>
  void Describe(Fields& f) {
    BaseWindow::Describe(f);
    f("avatar", avatar, Required);
    f("pages", pages, Required);
    f("previous", prevPageButton, Required);
    f("next", nextPageButton, Required);
    f("cityInfo", cityInfoButton, Required);
    f("categories", categoriesButton, Required);
    f("animation", pagesAnimation, Required);
    f("swipe", swipeListener, Required);
  }

 private:
  void UpdateAvatar();
  void UpdateButtons(int index, bool isCollectionFlip);
  void OnPageOpenComplete(int index);
  CollectionPage& Collections() const;

  Ref<AvatarBehaviour> avatar;
  std::vector<Ref<StickerbookPage>> pages;
  Ref<Button> prevPageButton, nextPageButton, cityInfoButton, categoriesButton;
  Ref<PagesAnimationController> pagesAnimation;
  Ref<SwipeListener> swipeListener;
  Ref<StickerbookPage> currentPage;
  std::optional<StickerbookPageType> initPageType;
  const StickerbookCollection* collectionToOpen = nullptr;
};
