#pragma once
#include "engine/animate/Tween.h"
#include "engine/ui/RectTransform.h"
#include "game/config/LocalizationComponent.h"
#include "game/config/TextTemplate.h"
#include "game/rules/AwardType.h"
#include "game/rules/Resource.h"

// A number that rolls to its new value digit by digit, like an odometer.
class ChangingCounter : public Component {
 public:
  Event<> OnCompleted;

  void Init(int value, std::optional<int> maxValue = {});
  void ChangeTo(int value);
  int Shown() const { return curValue; }
  void ScaleOnChange(RectTransform* shaken) { rectToScale = shaken; }

  static std::string Format(int value) { return GroupDigits(value); }
  static std::string Format(int value, int max) { return Format(value) + "/" + Format(max); }
  static std::string Format(const MinMaxRate& rate) { return rate.min == rate.max ? Format(rate.max) : rate.ToString(); }

  void OnUpdate() override;

  template <class Fields>
  void Describe(Fields& f) {
    f("scaled", rectToScale);
    f("maxChanges", MAX_CHANGES);
    f("minStepTime", MIN_STEP_TIME);
  }

 private:
  struct Digit {
    int shown = 0;
    int changes = 0;  // still to be made
    float next = 0;   // the time of the next one, in seconds since the start
    float interval = 0;
  };

  void SetDigits(int value);
  void Refresh();
  void Shake();

  Ref<RectTransform> rectToScale;
  int MAX_CHANGES = 60, MIN_STEP_TIME = 33;
  Ref<LocalizationComponent> label;
  int curValue = 0, target = 0;
  std::optional<int> maxValue;
  std::vector<Digit> digits;  // the most significant first
  bool isUp = true, isUpdating = false;
  float timeLast = 0;
  Tween tweener;
};

// Follows one of the player's currencies while it is on.
class CurrencyCounter : public ChangingCounter {
 public:
  void Init(AwardType currency);
  int CurrentValue() const;

  void OnEnable() override;
  void OnDisable() override { changes.End(); }

 private:
  std::optional<AwardType> currencyType;
  Subscription changes;
};
