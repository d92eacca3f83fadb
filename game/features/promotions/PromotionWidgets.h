#pragma once
#include "game/base/MainController.h"
#include "game/city/loading/LoaderManager.h"
#include "game/city/map/LocationLockModel.h"
#include "game/config/LocalizationComponent.h"
#include "game/features/promotions/PromotionButton.h"
#include "game/features/promotions/QuestChainPromotion.h"
#include "game/features/tutorials/steps/WindowedTutorialStep.h"
#include "game/ui/BaseTimer.h"
#include "game/ui/BaseWindow.h"

// A promotion's window that is put together of parts. To open it is to accept the offer.
class ComponentPromoWindow : public ComponentWindow<PromotionPtr> {
 public:
  void Init(PromotionPtr promotion) override;
  void SetTutorial(IWindowStep& step, int id, TutorialStepInfo alternative) override;
};

// Leads to one of the promotion's locations, and tells what is to be found there.
class LocationTravelWidget : public Component, public IOwnedWidget {
 public:
  // The player sets out by this widget.
  class Step : public WindowedTutorialStep {
   public:
    Step(const Promotion& promotion, std::string destination)
        : WindowedTutorialStep(promotion.WindowTemplatePath()), Destination(std::move(destination)) {}

    const std::string Destination;

    bool SurvivesLocationLoad() const override { return true; }

   protected:
    // It closes for the journey, but also when the promotion ends.
    void OnStepInterruptedByWindowClose() override {
      if (MainController::Instance()->LoaderManager().IsLoading()) Finish();
      else EndCurrentTutorial();
    }
  };

  void Init(IOwner& owner) override;
  const std::string& Location() const { return location; }
  void SetTutorial(IWindowStep& step);

  template <class Fields>
  void Describe(Fields& f) {
    f("location", location);  // the first one if none is named
    f("locked", lockedLayout, Required);
    f("travel", travelLayout, Required);
    f("travelButton", travelLayoutButton, Required);
    f("lockedButton", lockedLayoutButton, Required);
    f("chests", chestsCount, Required);
    f("news", profitsMark, Required);
    f("here", currentLocationMark, Required);
    f("ghosts", ghostIndicator);
  }

 private:
  void UpdateState();
  void ShowChests();
  bool HasProfits() const;
  void Travel();
  void ShowHowToUnlock();

  std::string location;
  LocationLockModel* model = nullptr;
  std::shared_ptr<QuestChainPromotion> promo;
  IOwner* owner = nullptr;
  Ref<SceneObject> lockedLayout, travelLayout, profitsMark, currentLocationMark, ghostIndicator;
  Ref<Button> travelLayoutButton, lockedLayoutButton;
  Ref<Label> chestsCount;
};

// How many ghosts can be found now, or when the next one comes.
class ActiveGhostsCounter : public Component, public IOwnedWidget {
 public:
  void Init(IOwner& owner) override;

  template <class Fields>
  void Describe(Fields& f) {
    f("count", Counter, Required);
    f("timer", Timer, Required);
    f("timerPanel", timerPanel, Required);
  }

 private:
  void Update();

  std::shared_ptr<QuestChainPromotion> promo;
  Ref<LocalizationComponent> Counter;
  Ref<TimerBehaviour> Timer;
  Ref<SceneObject> timerPanel;
};

// Leads to the list of those with whom the player competes, as soon as there is one.
class OpenLeaderBoardButton : public Component, public IOwnedWidget {
 public:
  void Init(IOwner& owner) override;

  template <class Fields>
  void Describe(Fields& f) {
    f("hint", leaderboardHintTemplate, Required);
  }

 private:
  void Appear();
  void OpenList();

  PromotionPtr promotion;
  std::string leaderboardHintTemplate;
};

// Binds the countdown beside it to the promotion.
class PromoWindowTimerSetup : public Component, public IOwnedWidget {
 public:
  void Init(IOwner& owner) override;
};
