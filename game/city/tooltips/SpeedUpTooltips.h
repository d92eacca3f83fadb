#pragma once
#include "engine/ui/Button.h"
#include "engine/ui/Image.h"
#include "engine/ui/Slider.h"
#include "game/city/entities/SpeedUp.h"
#include "game/city/tooltips/ActionTooltip.h"
#include "game/profile/PriceTag.h"

// How long something still takes, and the button that ends it at once.
class TimedTooltip : public SmartActionTooltip {
 public:
  void OnClickSpeedUp();
  Button& SpeedUpButton() const { return freeButton->Object().IsActive() ? *freeButton : *speedUpButton; }

  template <class Fields>
  void Describe(Fields& f) {
    SmartActionTooltip::Describe(f);
    f("timerField", timerField, Required);
    f("slider", slider, Required);
    f("cost", cost, Required);
    f("speedUpButton", speedUpButton, Required);
    f("freeButton", freeButton, Required);
  }

 protected:
  void Offer(std::unique_ptr<ISpeedUp> offered, Duration wholeTime);
  void UpdatePosition() override;
  virtual bool IsBuiltOn() const { return false; }  // at once, when the wait has been skipped

 private:
  void UpdateValues();
  void OnAnswer(PayResult result);

  std::unique_ptr<ISpeedUp> speedUp;
  Duration totalTime{};
  Ref<Label> timerField;
  Ref<PriceTag> cost;
  Ref<Slider> slider;
  Ref<Button> speedUpButton, freeButton;
  PayConfirmType payConfirmType = PayConfirmType::Default;
};

// A building at work, and what that will bring.
class SpeedUpTooltip : public TimedTooltip {
 public:
  void Init(::Entity& over) override;
  void OpenSkinWindow();

  template <class Fields>
  void Describe(Fields& f) {
    TimedTooltip::Describe(f);
    f("productionName", productionName, Required);
    f("layout", layout, Required);
    f("bonusItem", bonusItem, Required);
    f("skinButton", skinButton, Required);
  }

 private:
  void ShowYields(const BuildingEntity& building, const Production& production);
  void FitYields();
  void GiveLineBack();  // of the name that it hasn't

  Ref<Label> productionName;
  Ref<SceneObject> layout, skinButton;
  std::string bonusItem;  // the template of a yield
};

// A site that rests between two steps.
class CooldownSpeedUpTooltip : public TimedTooltip {
 public:
  void Init(::Entity& over) override;

  template <class Fields>
  void Describe(Fields& f) {
    TimedTooltip::Describe(f);
    f("stepsTextField", stepsTextField, Required);
  }

 protected:
  bool IsBuiltOn() const override { return true; }

 private:
  Ref<Label> stepsTextField;
};

// Decor that stands only for a while.
class DecorTimeTooltip : public SmartActionTooltip {
 public:
  template <class Fields>
  void Describe(Fields& f) {
    SmartActionTooltip::Describe(f);
    f("timerField", timerField, Required);
  }

 protected:
  void UpdatePosition() override;

 private:
  Ref<Label> timerField;
};

// One thing that a building yields: a picture, and how many.
class BonusItemSpeedUp : public Component {
 public:
  void SetData(const ResourceRate& rate, std::string_view sign = "");

  template <class Fields>
  void Describe(Fields& f) {
    f("icon", icon, Required);
    f("text", text, Required);
  }

 private:
  Ref<Image> icon;
  Ref<Label> text;
};
