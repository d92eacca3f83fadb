#pragma once
#include "game/features/stickerbook/StickerbookWindow.h"
#include "game/profile/ResourceElement.h"

enum class StickerbookAwardType { Stage, Collection };

struct StickerbookAwardData {
  StickerbookAwardType AwardType{};
  std::function<void()> OnStartClose;  // closes the book, too
  std::optional<int> CollectionId{};
};

// Lists what a stage or a full page pays, fetches it, and closes the book, so that it can fly over the city.
class StickerbookAwardWindow : public DataWindow<StickerbookAwardData> {
 public:
  static constexpr const char* TEMPLATE_PATH = "Prefabs/UI/Windows/StickerbookWindow/AwardWindow/StickerbookAwardWindow";

  void Init(Data given) override;

  template <class Fields>
  void Describe(Fields& f) {
    BaseWindow::Describe(f);
    f("layout", awardsLayout, Required);
    f("element", resourceElementTemplate, Required);
    f("title", title, Required);
    f("text", text, Required);
    f("sticker", stickerName, Required);
    f("get", getAwardButton, Required);
    f("spinner", waitingSpinner, Required);
  }

 private:
  void InitAwards(const std::vector<Resource>& awards);
  static Routine GetAward(Ref<StickerbookAwardWindow> window, StickerbookAwardData data);
  void StartClose();

  StickerbookAwardData data;
  Ref<SceneObject> awardsLayout;
  Ref<ResourceElement> resourceElementTemplate;
  Ref<LocalizationComponent> title, text, stickerName;
  Ref<Button> getAwardButton;
  Ref<WaitingSpinner> waitingSpinner;
};

// How to get what there is to be had, beside the button that can't give it yet.
class StickerbookAwardTooltip : public TooltipPanel {
 public:
  static constexpr const char* TEMPLATE_PATH = "Prefabs/UI/Windows/StickerbookWindow/AwardTooltip";
  static void Show(const std::string& how, const std::vector<Resource>& awards, Button& openButton);

  template <class Fields>
  void Describe(Fields& f) {
    f("layout", awardsLayout, Required);
    f("row", awardItemTemplate, Required);
    f("how", howText, Required);
  }

 private:
  Ref<SceneObject> awardsLayout;
  Ref<ResourceElement> awardItemTemplate;
  Ref<LocalizationComponent> howText;
};

// With the sticker that comes with the full page, if there is one.
std::vector<Resource> AwardsOf(const StickerbookCollection& collection);

// The present at the end of the points. It fidgets when it can be taken.
class StageAwardButton : public Component {
 public:
  Event<> OnGetAward;

  void Init();
  void UpdateView();
  void ShowOff();  // as if it could be taken

  template <class Fields>
  void Describe(Fields& f) {
    f("ready", ready, Required);
  }

 private:
  Routine PlayJerk();

  Ref<Button> button;
  Ref<SceneObject> ready;
  Running jerking;
};

// The present of a page. A full one is taken by three taps or by a swipe up or right, which doesn't turn the page.
class CollectionAwardButton : public Component {
 public:
  static constexpr int TARGET_CLICK_COUNT = 3;

  Event<int> OnGetAward;

  void Init(StickerbookWindow& window);
  void UpdateView(const StickerbookCollection& collection);
  void ShowOff() { canGetAwardTip->SetActive(true); }  // as if it could be taken
  void OnDisable() override { Complete(); }

  template <class Fields>
  void Describe(Fields& f) {
    f("ready", canGetAwardTip, Required);
    f("how", howText, Required);
    f("element", award, Required);
  }

 private:
  bool CanBeAwarded() const;
  void Click();
  void Shrink();
  void Get();
  void Complete();

  Ref<Button> button;
  Ref<SwipeListener> swipeListener;
  Ref<SceneObject> canGetAwardTip;
  Ref<LocalizationComponent> howText;
  Ref<ResourceElement> award;
  const StickerbookCollection* shown = nullptr;
  int clickCount = 0;
  bool isGettingAward = false;
  Tween tween;
};
