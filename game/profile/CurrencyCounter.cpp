/*
 * Rolls a shown number to a new value in digit steps, and ties such a number to a currency
 * balance. ChangeTo has SetDigits plan the steps of each place, and OnUpdate carries them out
 * frame by frame until none are left and OnCompleted is raised. Init has to come first, since it
 * finds the label that Refresh writes to.
 */
#include "game/profile/CurrencyCounter.h"

#include "engine/base/Clock.h"
#include "game/profile/CurrencyManager.h"
#include "game/profile/Player.h"

namespace {

constexpr float shakeSeconds = 1, shakeStrength = 0.3f;
constexpr float secondsOfChange = 2;

using Player::Currencies;

std::string Digits(int value, size_t count) {
  std::string text = std::to_string(value);
  return std::string(count - text.size(), '0') + text;
}

}  // namespace

void ChangingCounter::Init(int value, std::optional<int> max) {
  label = &Object().GetOrAdd<LocalizationComponent>();
  curValue = value;
  maxValue = max;
  isUpdating = false;
  Refresh();
}

void ChangingCounter::Refresh() {
  std::string text = maxValue ? Format(curValue, *maxValue) : Format(curValue);
  label->SetAsFunc([text] { return text; });
}

void ChangingCounter::ChangeTo(int value) {
  // This also stops a roll under way. OnCompleted is raised before the call returns, so listeners
  // have to be attached beforehand.
  if (value == curValue || value < 0 || curValue < 0) {  // what is owed has no digits that could roll
    curValue = value;
    isUpdating = false;
    Refresh();
    return OnCompleted.Raise();
  }
  isUp = curValue < value;
  target = value;
  SetDigits(value);
  isUpdating = true;
  timeLast = 0;
  Shake();
}

// Each digit makes its own steps and those that the lower places need of it.
void ChangingCounter::SetDigits(int value) {
  size_t count = std::max(std::to_string(curValue).size(), std::to_string(value).size());
  std::string from = Digits(curValue, count), to = Digits(value, count);
  std::vector<int> own(count);
  digits.assign(count, {});
  for (size_t i = 0; i < count; ++i) {
    digits[i].shown = from[i] - '0';
    int distance = std::abs(to[i] - from[i]);
    // Counts steps in the rolling direction, through the wrap if need be: from 95 up to 103, the
    // units get from 5 to 3 in 10 - 2 = 8 steps.
    own[i] = distance == 0 || (from[i] < to[i]) == isUp ? distance : 10 - distance;
  }

  int64_t total = 0;  // for the place before, ten times as many as this
  for (size_t i = 0; i < count; ++i) {
    if (i > 0) {
      int carried = own[i] + digits[i].shown > 9 ? 1 : 0;
      total = (total + std::abs(own[i - 1] - carried)) * 10;
    }
    int64_t changes = own[i] + total;
    Digit& digit = digits[i];
    // Whole turns are cut without changing where the digit stops, provided MAX_CHANGES is a
    // multiple of ten: with 60, a digit due 125 steps makes 65.
    if (changes > MAX_CHANGES) {
      digit.changes = MAX_CHANGES + own[i];
      digit.interval = float(MIN_STEP_TIME) / 1000;
    } else {
      digit.changes = int(changes);
      if (isUp && changes > 0) digit.interval = secondsOfChange / float(changes);
    }
  }
  if (!isUp) return;
  // A place waits until the one below shows 9. From 95 to 103 the units step every 0.25 s, so the
  // tens start after 4 * 0.25 = 1 s, just as the units turn to 0.
  float delay = 0;
  for (auto digit = digits.rbegin(); digit != digits.rend(); ++digit) {
    if (digit->changes == 0 || digit->changes > MAX_CHANGES) continue;
    digit->next = delay;
    delay += digit->interval * float(9 - digit->shown);
  }
}

void ChangingCounter::Shake() {
  if (!rectToScale) return;
  tweener.Kill();
  rectToScale->Object().transform.SetLocalScale(Vector3(1));
  tweener = Tween::PunchScale(rectToScale->Object(), Vector2(shakeStrength), shakeSeconds);
}

void ChangingCounter::OnUpdate() {
  if (!isUpdating) return;
  timeLast += float(FrameTime::Delta());
  bool hasStepped = false;
  int left = 0, value = 0;
  for (auto& digit : digits) {
    if (digit.changes > 0 && digit.next < timeLast) {
      digit.shown = (digit.shown + (isUp ? 1 : 9)) % 10;
      // Counted from the planned time, not from now, so a digit held up by a slow frame catches up
      // in the following ones.
      digit.next += digit.interval;
      --digit.changes;
      hasStepped = true;
    }
    left += digit.changes;
    value = value * 10 + digit.shown;
  }
  if (!hasStepped) return;
  // A digit may turn before the lower one that carries it: what is read never runs back or past its goal.
  curValue = isUp ? std::clamp(value, curValue, target) : std::clamp(value, target, curValue);
  Refresh();
  if (left > 0) return;
  isUpdating = false;
  OnCompleted.Raise();
}

void CurrencyCounter::Init(AwardType currency) {
  if (currencyType) return;
  currencyType = currency;
  // OnEnable may have run before the currency was known and done nothing; this makes up for it.
  if (IsOn()) OnEnable();
}

int CurrencyCounter::CurrentValue() const { return currencyType ? Currencies().GetCurrencyCount(*currencyType) : 0; }

void CurrencyCounter::OnEnable() {
  if (!currencyType) return;
  ChangingCounter::Init(CurrentValue());
  // Who heard of a change before may have changed it once more.
  changes = Currencies().OnCurrencyCountChanged.On(this, [this](AwardType type, int, int) {
    if (type == currencyType) ChangeTo(CurrentValue());
  });
}
