/*
 * Turns a server message into a countdown, and leaves by a single door. Init reads the message and
 * hands its timers to the screen's own manager, which OnUpdate advances. The button, the countdown
 * and the fallback timer all end in Reload, which stops the timers and destroys the screen before
 * it asks for the main scene.
 */
#include "game/start/TechWorkScreen.h"

#include "engine/files/Settings.h"
#include "engine/scene/Template.h"
#include "game/base/TimeManager.h"
#include "game/start/StartController.h"
#include "platform/Browser.h"

namespace {

struct Works {
  int64_t date = 0;  // of their end
  int64_t serverTime = 0;

  template <class Fields>
  void Describe(Fields& f) {
    f("date", date, Required);
    f("serverTime", serverTime, Required);
  }
};

// The message comes from outside. Whatever can't be read counts as missing.
std::optional<Duration> TimeToEnd(const std::string& message) {
  Works works;
  try {
    ReadJson(Json::Parse(message), works);
  } catch (const DataError&) {
    return {};
  }
  // Both stamps come from the same message, so the device's clock plays no part: date 1000 and
  // serverTime 400 give 600 seconds.
  return TimeManager::TimestampToDateTime(works.date) - TimeManager::TimestampToDateTime(works.serverTime);
}

}  // namespace

TechWorkScreen& TechWorkScreen::CreateError(const std::string& message) {
  auto& screen = Templates::Instantiate<TechWorkScreen>("Prefabs/UI/TechWorkWindow");
  screen.Init(message);
  return screen;
}

void TechWorkScreen::OnCreate() { Object().SurviveLoads(); }

void TechWorkScreen::Init(const std::string& message) {
  reloadButton->OnClick.On(this, &TechWorkScreen::Reload);
  communityButton->OnClick.On(this, &TechWorkScreen::OpenCommunity);
  // Set before the message is read, so a reload comes after five minutes at the latest, even if
  // the countdown would run longer.
  timerManager.MakeTimer(std::chrono::minutes(RELOAD_TIME_MINUTES), {this, &TechWorkScreen::Reload});
  ShowCountdown(true);
  timer->Object().Find<Label>()->SetText("00:00:00");

  auto left = TimeToEnd(message);
  if (!left) return;
  if (*left > Duration::zero()) timer->SetTimer(timerManager.MakeTimer(*left, {this, &TechWorkScreen::Reload}));
  else ShowCountdown(false);
}

void TechWorkScreen::ShowCountdown(bool show) {
  timer->Object().SetActive(show);
  timerLable->SetActive(show);
  loading->SetActive(!show);
}

void TechWorkScreen::OnUpdate() { timerManager.Update(); }

void TechWorkScreen::OpenCommunity() { Browser::Instance().Open(Settings::Get("communityPage", "https://brimstead.example/community")); }

void TechWorkScreen::Reload() {
  // The button and two timers can call this; only the first call gets through.
  if (std::exchange(reload, true)) return;
  timer->Clear();
  timerManager.StopAll();
  Object().Destroy();
  StartController::Instance()->LoadMainScene();
}
