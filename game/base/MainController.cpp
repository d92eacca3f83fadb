/*
 * Runs the timers every frame before raising OnTick, and finishes loading by changing the flags
 * before the event, so that listeners of OnGameLoaded already see IsGameLoaded() true.
 */
#include "game/base/MainController.h"

#include "platform/Device.h"

void MainController::OnUpdate() {
  timerManager.Update();
  OnTick.Raise();
}

void MainController::LaunchedWithCustomParams(const std::string& options) {
  std::istringstream pairs(options);
  for (std::string pair; std::getline(pairs, pair, '&');) {
    // The key matches in upper or lower case. "a=1&nan_pid=42" hands on "42", while a bare
    // "nan_pid=" is passed over because nothing follows the sign.
    constexpr std::string_view publisher = "nan_pid=";
    bool isPublisher = strncasecmp(pair.c_str(), publisher.data(), publisher.size()) == 0;
    if (isPublisher && pair.size() > publisher.size()) AdvertisingManager.Nanigans.Init(pair.substr(publisher.size()));
  }
}

void MainController::SetServerTime(int64_t timestamp, bool report) {
  timeManager = std::make_unique<::TimeManager>(Clock::Now(), timestamp, report);
}

void MainController::FinishLoading() {
  isLoading = false;
  isGameLoaded = true;
  OnGameLoaded.Raise();
}

void MainController::SetScreenSleepEnabled(bool enabled) { Device::KeepScreenOn(!enabled); }
