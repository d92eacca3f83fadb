#pragma once
#include "engine/animate/Tween.h"
#include "engine/ui/Label.h"
#include "game/base/TimerManager.h"
#include "game/config/TimeFormatter.h"

// A countdown: a text that follows a timer, refreshed twice a second. On request it blinks red once the time is up.
class BaseTimer : public Component {
 public:
  static constexpr float HIGHLIGHT_DURATION = 1;

  void SetTimer(std::shared_ptr<IReadOnlyTimer> to);
  void Clear();
  void UpdateText();

  bool IsHighlightOnTimeout = false;

  void OnCreate() override;
  void OnEnable() override;

  template <class Fields>
  void Describe(Fields& f) {
    f("highlightOnTimeout", IsHighlightOnTimeout);
    f("timeField", TimeField);
  }

 protected:
  virtual std::string FormatString(Duration timeLeft) const = 0;

  Ref<Label> TimeField;  // by default the text on the same object

 private:
  Routine Refresh();
  void StartHighlight();

  std::shared_ptr<IReadOnlyTimer> timer;
  Tween highlight;
  Running refreshing;
};

// The countdown of most windows, as a running clock.
class TimerBehaviour : public BaseTimer {
 public:
  RunningTimeFormat Hours = RunningTimeFormat::HHMMSS;

  template <class Fields>
  void Describe(Fields& f) {
    BaseTimer::Describe(f);
    f("hours", Hours);
  }

 protected:
  std::string FormatString(Duration timeLeft) const override {
    return TimeFormatter::RunningTimeToString(timeLeft, Hours, StaticTimeFormat::SHORT);
  }
};
