#pragma once
#include "game/features/promotions/PromotionWidgets.h"
#include "game/features/promotions/PromotionWindows.h"
#include "game/features/rndquests/PromotionAwardWindows.h"
#include "game/features/rndquests/PromotionScenes.h"
#include "game/features/rndquests/RandomQuestWindow.h"

// Shows its template, and nothing else.
class DummyPromotionWindow : public DataWindow<PromotionPtr> {};

// Opens the window of the promotion that belongs to this one.
class OpenLinkedPromoWindow : public Component, public IOwnedWidget {
 public:
  void Init(IOwner& owner) override;
};

// Hears from the animation that the gift has been received.
class HalloweenAnimationListener : public Component {
 public:
  Event<> OnGift;
  void OnGiftRecieved() { OnGift.Raise(); }
};

// Its fourth stage ends with a scene of its own.
class NewYearAwardAnimationHelper : public RandomQuestAwardBehaviour {
 public:
  void Init(PromotionPtr shown, BaseWindow& window, bool closeCutScene) override;

 protected:
  const char* HideTrigger() const override { return IsFinal() ? "hideFinal" : "hide"; }
  bool ShowsLayers() const override { return !IsFinal(); }

 private:
  bool IsFinal() const { return Stage() >= 3; }
};

// One picture, and what the promotion has to show after it.
class StaticCutSceneWindow : public DataWindow<PromotionPtr> {
 public:
  using DataWindow::Init;
  void Init(PromotionPtr shown) override;
  void OnClose() override {
    if (promotion) promotion->ShowWindow();
  }

 private:
  PromotionPtr promotion;
};
