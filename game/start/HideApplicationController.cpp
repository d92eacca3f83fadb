#include "game/start/HideApplicationController.h"

#include <utility>

#include "game/base/MainController.h"
#include "game/net/DelayedLogSender.h"
#include "game/start/StartController.h"

void HideApplicationController::Init() {
  openTime = MainController::Instance()->TimeManager()->ServerNowUtc();
  lastFrame = Clock::Now();
  isInited = true;
}

void HideApplicationController::OnApplicationPause(bool paused) {
  if (!paused) OnReturn();
}

void HideApplicationController::OnApplicationFocus(bool hasFocus) {
  if (hasFocus) OnReturn();
}

void HideApplicationController::OnReturn() {
  if (isInited && IsStale(openTime, MainController::Instance()->TimeManager()->ServerNowUtc())) Reload();
}

void HideApplicationController::OnUpdate() {
  constexpr std::chrono::minutes trifle(1);  // by which the device sets itself right
  Moment now = Clock::Now(), before = std::exchange(lastFrame, now);
  if (isInited && now < before - trifle) Reload();
}

void HideApplicationController::Reload() {
  isInited = false;
  DelayedLogSender::Instance().AddLog("ForceReload [Regular]", LogLevel::warning);
  StartController::Instance()->LoadMainScene();
}

bool HideApplicationController::IsStale(Moment openTime, Moment now) {
  auto openDay = std::chrono::floor<std::chrono::days>(openTime), day = std::chrono::floor<std::chrono::days>(now);
  std::chrono::year_month_day openDate(openDay), date(day);
  auto hours = std::chrono::floor<std::chrono::hours>(now - day) - std::chrono::floor<std::chrono::hours>(openTime - openDay);
  return date.day() != openDate.day() || date.month() != openDate.month() || std::chrono::abs(hours) >= std::chrono::hours(2);
}
