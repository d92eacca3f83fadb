/*
 * Decides when a loaded game is too old to go on and reloads it. Init records the server's time
 * and arms the checks, which then run on return from a pause, on focus and in each frame. Reload
 * disarms them, so one cause can't start a second reload before the next Init.
 */
#include "game/start/HideApplicationController.h"

#include <utility>

#include "engine/input/Input.h"
#include "game/base/GameReload.h"
#include "game/base/MainController.h"
#include "game/net/DelayedLogSender.h"
#include "game/profile/PlayersDay.h"

void HideApplicationController::Init() {
  openTime = TimeManager::TimestampToDateTime(MainController::Instance()->TimeManager()->ServerTimestamp());
  lastFrame = Clock::Now();
  isInited = true;
  OnReturn();  // he may have been away while it loaded
}

void HideApplicationController::OnApplicationPause(bool paused) {
  if (!paused) OnReturn();
}

void HideApplicationController::OnApplicationFocus(bool hasFocus) {
  // Only the player's day counts here; the hours are compared in OnReturn.
  if (hasFocus && isInited && HasDayChanged()) Reload();
}

void HideApplicationController::OnReturn() {
  if (!isInited) return;
  if (HasDayChanged() || IsStale(openTime, MainController::Instance()->TimeManager()->ServerNowUtc())) Reload();
}

void HideApplicationController::OnUpdate() {
  constexpr std::chrono::minutes trifle(1);  // by which the device sets itself right
  // Updated even before Init, so the comparison is between neighbouring frames. A step from 12:00
  // back to 11:58 reloads, one to 11:59:30 doesn't.
  Moment frame = Clock::Now(), before = std::exchange(lastFrame, frame);
  if (isInited && frame < before - trifle) return Reload();

  constexpr double outOfTheRoom = 600, nextLook = 60;
  bool isPlaying = !Input::Touches().empty() || !Input::Keys().empty() || Input::Wheel() != Vector2(0);
  untouched = isPlaying ? 0 : untouched + FrameTime::UnscaledDelta();
  if (!isInited || untouched < outOfTheRoom) return;
  // Falls from 600 to 540, so the day is looked at again after another 60 seconds without input,
  // not in every frame.
  untouched -= nextLook;
  if (HasDayChanged()) Reload();
}

void HideApplicationController::Reload() {
  isInited = false;
  DelayedLogSender::Instance().AddLog("ForceReload [Regular]", LogLevel::warning);
  GameReload::Begin();
}

bool HideApplicationController::HasDayChanged() {
  auto day = PlayersDay::Current();
  // With no current day known, nothing counts as changed.
  return day && !day->IsToday();
}

bool HideApplicationController::IsStale(Moment openTime, Moment now) {
  auto openDay = std::chrono::floor<std::chrono::days>(openTime), day = std::chrono::floor<std::chrono::days>(now);
  std::chrono::year_month_day openDate(openDay), date(day);
  // Whole hours of the day are compared, not the time passed: 10:59 to 12:01 gives 2 and is stale
  // after 62 minutes, while 10:00 to 11:59 gives 1 and is not.
  auto hours = std::chrono::floor<std::chrono::hours>(now - day) - std::chrono::floor<std::chrono::hours>(openTime - openDay);
  return date.day() != openDate.day() || date.month() != openDate.month() || std::chrono::abs(hours) >= std::chrono::hours(2);
}
