#pragma once
#include "engine/ui/Slider.h"
#include "game/features/promotions/PromotionButton.h"
#include "game/features/promotions/SimpleKinds.h"
#include "game/profile/ResourceElement.h"
#include "game/ui/BaseWindow.h"
#include "game/ui/PartialSlider.h"

// The awards of an action, as many as there are places for.
class AwardsWindowImage : public Component, public IOwnedWidget {
 public:
  void Init(const ActionData& actionData);  // without buildings, which have a picture of their own
  void Init(IOwner& owner) override;        // of the stage that the promotion is in
  void Show(const std::vector<Resource>& awards);

  template <class Fields>
  void Describe(Fields& f) {
    f("elements", resourceElements, Required);
  }

 private:
  std::vector<Ref<ResourceElement>> resourceElements;
};

// The base of the windows in which a promotion is taken up, followed and paid out. It closes when the promotion is over.
class PromotionWindow : public DataWindow<PromotionPtr> {
 public:
  void Init(PromotionPtr shown) override;

  template <class Fields>
  void Describe(Fields& f) {
    BaseWindow::Describe(f);
    f("getButton", getButton);
    f("getButtonLoader", getButtonLoader);
    f("getButtonText", getButtonText);
    f("awards", awards);
  }

 protected:
  virtual void Fill() = 0;   // once
  virtual void Refresh() {}  // also after each change of the promotion
  void TakeUp();

  template <class Kind>
  Kind& Shown() const {
    return dynamic_cast<Kind&>(*promotion);
  }
  bool IsReady() const { return promotion->Status() == PromotionStatus::canTakeAward; }

  PromotionPtr promotion;
  Ref<AwardsWindowImage> awards;

 private:
  void OnChanged();

  Ref<Button> getButton;
  Ref<SceneObject> getButtonLoader, getButtonText;
};

class ComeBackWindow : public PromotionWindow {
 public:
  void OnUpdate() override;

  template <class Fields>
  void Describe(Fields& f) {
    PromotionWindow::Describe(f);
    f("timer", TimerBehaviour, Required);
    f("timerPanel", TimerContainer, Required);
    f("header", HeaderText, Required);
    f("description", Description, Required);
    f("progress", ProgressBar, Required);
  }

 private:
  void Fill() override;
  void Refresh() override;

  Ref<BaseTimer> TimerBehaviour;
  Ref<SceneObject> TimerContainer;
  Ref<LocalizationComponent> HeaderText, Description;
  Ref<Slider> ProgressBar;
};

class ConnectFBWindow : public PromotionWindow {
 public:
  void OnFbConnectClick();

  template <class Fields>
  void Describe(Fields& f) {
    PromotionWindow::Describe(f);
    f("connectButton", FbButton, Required);
    f("connectLoader", FbButtonLoader, Required);
    f("connectText", FbButtonText, Required);
    f("description", Description, Required);
    f("successMark", FBConnectSuccessMark, Required);
  }

 private:
  void Fill() override;
  void Refresh() override;

  Ref<Button> FbButton;
  Ref<SceneObject> FbButtonLoader, FbButtonText, FBConnectSuccessMark;
  Ref<LocalizationComponent> Description;
};

class SimpleGiftPromotionWindow : public PromotionWindow {
 public:
  template <class Fields>
  void Describe(Fields& f) {
    PromotionWindow::Describe(f);
    f("header", Header, Required);
    f("description", Desc, Required);
    f("pictureHolder", promoImagePlaceholder, Required);
  }

 private:
  void Fill() override;
  void Refresh() override;

  Ref<LocalizationComponent> Header, Desc;
  Ref<SceneObject> promoImagePlaceholder;
};

class BuildEntityPromotionWindow : public PromotionWindow {
 public:
  void ShowGoal();  // leads to the building, or to the quest that it waits for

  template <class Fields>
  void Describe(Fields& f) {
    PromotionWindow::Describe(f);
    f("header", header, Required);
    f("description", description, Required);
    f("pictureHolder", contentPanel, Required);
    f("progress", progressBar, Required);
    f("count", currentCount, Required);
    f("timer", timer, Required);
    f("timerPanel", timerPanel, Required);
    f("showButton", showButton, Required);
  }

 private:
  void Fill() override;
  void Refresh() override;

  std::vector<int> quests;  // of the building
  Ref<LocalizationComponent> header, description;
  Ref<SceneObject> contentPanel, timerPanel;
  Ref<PartialSlider> progressBar;
  Ref<Label> currentCount;
  Ref<PromotionWindowTimer> timer;
  Ref<Button> showButton;
};

class ExpansionSalePromotionWindow : public PromotionWindow {
 public:
  void OnClickShow();

  template <class Fields>
  void Describe(Fields& f) {
    PromotionWindow::Describe(f);
    f("timer", timer, Required);
    f("discount", discountText, Required);
  }

 private:
  void Fill() override;

  Ref<PromotionWindowTimer> timer;
  Ref<LocalizationComponent> discountText;
};

// Closes the window that it stands in once the promotion has nothing more to wait for.
class CloseWindowOnPromoFinish : public Component, public IOwnedWidget {
 public:
  void Init(IOwner& owner) override;
};
