/*
 * Reads the time left from a shared timer and writes it as the subclass's FormatString words it.
 * SetTimer and the loop started by OnEnable both lead to UpdateText, which also starts and ends
 * the blinking.
 */
#include "game/ui/BaseTimer.h"

#include "game/base/Report.h"

namespace {
constexpr Color red{1, 0, 0, 1};
}

void BaseTimer::SetTimer(std::shared_ptr<IReadOnlyTimer> to) {
  timer = std::move(to);
  if (IsOn()) UpdateText();
}

void BaseTimer::Clear() {
  timer.reset();
  if (TimeField) TimeField->SetText("");
}

void BaseTimer::OnCreate() {
  if (!TimeField) TimeField = Object().Find<Label>();
  if (TimeField) TimeField->SetText("");
  else Report::Error(Object().PathInScene() + " hasn't text field set.", 1);
}

void BaseTimer::OnEnable() {
  // Enabling again would otherwise leave two loops running.
  refreshing.Stop();
  refreshing = Start(Refresh());
}

Routine BaseTimer::Refresh() {
  while (true) {
    UpdateText();
    co_await Seconds(0.5);
  }
}

void BaseTimer::UpdateText() {
  if (!timer || !TimeField) return;
  Duration left = timer->IsActive() ? timer->TimeLeft() : Duration::zero();
  // The loop comes by every half second; asking whether the blink is active keeps it from starting
  // a new one each time.
  if (IsHighlightOnTimeout && left == Duration::zero() && !highlight.IsActive()) StartHighlight();
  if (!IsHighlightOnTimeout || left > Duration::zero()) highlight.Kill();  // the colour stays where the blink stood
  TimeField->SetText(FormatString(left));
}

void BaseTimer::StartHighlight() {
  highlight = Tween::Tint(*TimeField, red, HIGHLIGHT_DURATION).SetLoops(Tween::endless, Tween::Loop::Yoyo).BindTo(this);
}
