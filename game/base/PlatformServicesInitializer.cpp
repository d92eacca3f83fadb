/*
 * Starts the platform services in a routine: it sets the log level, waits for the check of
 * dependencies, and only on success marks itself initialized, updates the crash reporter and
 * raises OnInitialized. If the check fails, the flag stays false and the event never comes.
 */
#include "game/base/PlatformServicesInitializer.h"

#include "engine/base/Waits.h"
#include "game/base/BuildConfig.h"
#include "game/base/CrashReportHelper.h"
#include "game/base/Pref.h"
#include "platform/PlatformServices.h"

namespace {

Pref<float>& InitMinWaitTime() {
  static Pref<float> seconds("PlatformServicesInitializer._initMinWaitTime", 0);
  return seconds;
}

}  // namespace

void PlatformServicesInitializer::Initialize() { routines.Start(Begin()); }

Routine PlatformServicesInitializer::Begin() {
  auto& services = PlatformServices::Instance();
  services.SetLogLevel(BuildConfig::IsDebug ? PlatformServices::LogLevel::Verbose : PlatformServices::LogLevel::Warning);
  auto start = Clock::Real();
  auto check = services.CheckAndFixDependencies();
  bool isAvailable = co_await check;
  if (!isAvailable) co_return;

  std::chrono::duration<double> passed = Clock::Real() - start;
  // The time of the check counts towards the minimum: with 5 set and a check of 2 seconds, 3
  // remain. A negative rest means no wait.
  double wait = BuildConfig::IsDebug ? InitMinWaitTime().Get() - passed.count() : 0;
  if (wait > 0) co_await RealSeconds(wait);
  initialized = true;
  CrashReportHelper::Instance().UpdateData();
  OnInitialized.Raise();
}

void PlatformServicesInitializer::SetInitMinWaitTime(float seconds) { InitMinWaitTime().Set(seconds); }
