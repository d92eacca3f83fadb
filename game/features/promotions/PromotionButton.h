#pragma once
#include <set>

#include "game/city/hud/PromotionsUIController.h"
#include "game/config/LocalizationComponent.h"
#include "game/features/promotions/PromotionsController.h"
#include "game/ui/BaseTimer.h"
#include "game/ui/TooltipMessage.h"

class PromotionStatusHelper;

// How long a promotion still runs: on its button, and in its window.
class PromotionButtonTimer : public BaseTimer {
 protected:
  std::string FormatString(Duration timeLeft) const override;
};
class PromotionWindowTimer : public BaseTimer {
 public:
  template <class Fields>
  void Describe(Fields& f) {
    BaseTimer::Describe(f);
    f("short", shortDaysAndHours);
  }

 protected:
  std::string FormatString(Duration timeLeft) const override;

 private:
  bool shortDaysAndHours = false;
};

// A promotion's button at the side of the HUD.
class PromotionButton : public Component {
 public:
  enum class Align { Left, Right };  // the side at which it stands

  void Init(PromotionPtr promotion, Align align);
  void OnClick();
  const PromotionPtr& Promotion() const { return promotion; }

  template <class Fields>
  void Describe(Fields& f) {
    f("timer", timerElement);
    f("caption", Field);
    f("timerPanel", readyToTake);
  }

 protected:
  virtual void InitInternal();

  Ref<LocalizationComponent> Field;
  Ref<PromotionStatusHelper> statusHelper;

 private:
  void UpdateTimer();

  PromotionPtr promotion;
  Ref<BaseTimer> timerElement;
  Ref<SceneObject> readyToTake;
};

// Buttons that also tell how much is taken off.
class FirstPaymentPromotionButton : public PromotionButton {
 protected:
  void InitInternal() override;
};
class ExpansionSalePromotionButton : public PromotionButton {
 protected:
  void InitInternal() override;
};

// Short messages beside a button. The strip scrolls there first, unless the player is looking through it.
class PromotionTooltipMessageController : public TooltipMessageController {
 public:
  void Init(PromotionButton& button, PromotionsUIController& strip);
  void ClearActive(bool showNext) override;

 protected:
  bool CanShow() const override;
  void ShowNext(TooltipMessage::Data data) override;

 private:
  Routine ScrollAndShow(TooltipMessage::Data data);

  Running showRoutine;
  Ref<PromotionButton> promotionButton;
  Ref<PromotionsUIController> promotionsUiController;
};

// The mark on a promotion's button, and the messages that say why it is there. Free energy for a journey has a sign of its own.
class PromotionStatusHelper : public Component {
 public:
  static constexpr const char* TEMPLATE_PATH = "Prefabs/UI/HUD/PromotionsSideButtons/PromotionStatusHelper";
  static constexpr const char* JOURNEY_TEMPLATE_PATH = "Prefabs/UI/HUD/PromotionsSideButtons/JourneyStatusHelper";
  enum class ExclamationStatus { quest, click, new_energy };

  static PromotionStatusHelper& Create(PromotionButton& button, PromotionButton::Align align);
  void MakeMessage(const std::string& tag, ExclamationStatus status);
  void Mark(ExclamationStatus status);        // without a word
  void SetDefault(ExclamationStatus status);  // that reason is gone
  void Clicked();
  void OnHaveAwardEnergy();  // free energy for the journey can be had

  template <class Fields>
  void Describe(Fields& f) {
    f("exclamation", ExclamationObj, Required);
    f("energy", energySign);
    f("tooltips", TooltipMessages, Required);
  }

 private:
  void Init(PromotionButton& button);
  void FollowProgress(IPromotionProgress& promotion);
  void FollowEnergy();
  void FollowFreeEnergy();
  void OnStatusChanged();
  void UpdateMark();

  Ref<SceneObject> ExclamationObj, energySign;  // the sign gives way to the mark, and to that of the map
  Ref<PromotionTooltipMessageController> TooltipMessages;
  Ref<PromotionButton> promotionButton;
  Ref<PromotionsUIController> promotionsUIController;
  std::set<ExclamationStatus> exclamationStatuses;
};

// Fills a place of the HUD with the buttons of what is on offer, the newest on top. The promotion that sends the player on a journey has a
// place of its own; if there are several, it is the first.
class PromotionButtons : public Component {
 public:
  void OnCreate() override;

  template <class Fields>
  void Describe(Fields& f) {
    f("journey", isForJourney);
  }

 private:
  void Update();
  bool IsFor(const Promotion& promotion) const;
  void Add(const PromotionPtr& promotion);

  bool isForJourney = false;
};
