/*
 * Decides when to ask for a rating and keeps the answers in Preferences. Three roads lead to the
 * question: the end of one cutscene, the first level gained after a saved waiting time has run
 * out, and an award that can be placed in the city. OnResult takes the answer: a refusal is
 * counted, while a yes or the last allowed refusal goes to SaveAppRated, whose flag these roads
 * check before they begin. The console command goes straight to the window.
 */
#include "game/features/settings/RateAppController.h"

#include <charconv>

#include "engine/files/Preferences.h"
#include "game/base/AtStart.h"
#include "game/base/BuildConfig.h"
#include "game/base/DeveloperConsole.h"
#include "game/base/DeviceUtils.h"
#include "game/base/MainController.h"
#include "game/base/StartUp.h"
#include "game/city/placement/EntityActionManager.h"
#include "game/config/DataBaseController.h"
#include "game/config/ItemData.h"
#include "game/features/tutorials/TutorialController.h"
#include "game/features/tutorials/scenes/CutSceneManager.h"
#include "game/features/tutorials/scripts/WarehouseTutorials.h"
#include "game/profile/Level.h"
#include "game/profile/Player.h"
#include "game/ui/Analytics.h"
#include "game/ui/MessageWindow.h"
#include "game/ui/WindowManager.h"
#include "platform/Browser.h"

namespace {

// The whole text has to be a number: "12" gives 12, while "12x", an empty text or an overflow
// gives nothing.
std::optional<int64_t> NumberAt(const char* key) {
  std::string text = Preferences::Get(key);
  int64_t number = 0;
  auto [end, error] = std::from_chars(text.data(), text.data() + text.size(), number);
  return error == std::errc() && end == text.data() + text.size() ? std::optional(number) : std::nullopt;
}

void Keep(const char* key, int64_t number) {
  Preferences::Set(key, std::to_string(number));
  Preferences::Save();
}

}  // namespace

// A missing or unreadable value compares unequal to 1 and so counts as not rated.
bool RateAppController::IsAppRated() { return NumberAt(APP_RATED_KEY) == 1; }
int RateAppController::LaterCount() { return int(NumberAt(LATER_ANSWER_COUNT_KEY).value_or(0)); }

void RateAppController::Init() {
  // Subscribed before the early return below, so that this road is open even when no waiting time
  // has been saved.
  CutSceneManager::Current()->OnSceneClosed.On(this, [this](int id) {
    if (id != SCENE_BEFORE || IsAppRated()) return;
    auto ask = [this] { EntityActionManager::WhenHandIsFree({this, &RateAppController::ShowWindow}); };
    freeScreen = Windows().NoWindowsInQueueOrOpenObservable().On(this, ask);  // a new level comes first
  });
  // Without a saved end there is no wait to resume; Check or a gained level starts the first one.
  if (IsAppRated() || !Preferences::Has(TIMER_END_KEY) || LaterCount() >= MAX_LATER_ANSWER_COUNT) return;
  auto end = NumberAt(TIMER_END_KEY);
  // A saved end that can't be read counts as already over, so the next level brings the question.
  Duration left = end ? Moment(std::chrono::seconds(*end)) - Clock::Now() : Duration(0);
  if (left > Duration(0)) SetTimer(left);
  else OnTimer();
}

void RateAppController::SetTimer(Duration delay) {
  Moment end = Clock::Now() + delay;
  // Rounded up to whole seconds, so the saved end is not earlier than the real one: 100.2 is kept
  // as 101.
  Keep(TIMER_END_KEY, std::chrono::ceil<std::chrono::seconds>(end.time_since_epoch()).count());
  // One timer at a time: a new wait replaces the one still running.
  if (timer) timer->Cancel();
  timer = Player::Timers().MakeTimer(end, {this, &RateAppController::OnTimer});
}

// The end of the wait doesn't ask by itself. It begins to listen for a level, and OnLevelChanged
// does the rest.
void RateAppController::OnTimer() {
  nextLevel = Player::Level().OnLevelChanged.On(this, [this](int, int) { OnLevelChanged(); });
}

void RateAppController::OnLevelChanged() {
  // One level is enough; the subscription comes back when the next wait is over.
  nextLevel.End();
  if (IsAppRated()) return;  // meanwhile
  // The next wait is saved before the question appears, so a player who leaves without answering
  // is asked again after 48 hours.
  SetTimer(ASK_DELAY_LONG);
  EntityActionManager::WhenHandIsFree({this, &RateAppController::ShowWindow});
}

void RateAppController::ShowWindow() {
  Analytics::TrackRateApp(false);
  MessageWindowData question{.Buttons = MessageButtons::YES_NO, .OnResult = {this, &RateAppController::OnResult}};
  Windows().OpenWindowOnTop(std::string(MessageWindow::RATE_APP_PATH_TEMPLATE), std::move(question));
}

void RateAppController::OnResult(bool rated) {
  if (!rated) {
    Keep(LATER_ANSWER_COUNT_KEY, LaterCount() + 1);
    // With a limit of 2, the first refusal stores 1 and the saved wait goes on; the second stores
    // 2 and ends the asking, just as a rating would.
    if (LaterCount() >= MAX_LATER_ANSWER_COUNT) SaveAppRated();
    return;
  }
  SaveAppRated();
  if (BuildConfig::Platform == BuildPlatform::Android) Browser::Instance().Open("market://details?id=" + SystemInfoWrapper::APP_ID());
  Analytics::TrackRateApp(true);
}

// The flag means "don't ask again", whether the player agreed or refused often enough. It is
// written last, so the Save in Keep follows both deletions.
void RateAppController::SaveAppRated() {
  Preferences::Delete(TIMER_END_KEY);
  Preferences::Delete(LATER_ANSWER_COUNT_KEY);
  Keep(APP_RATED_KEY, 1);
}

void RateAppController::Check(const std::vector<Resource>& awards) {
  // A saved end means that a question is already planned, and awards don't bring it forward.
  if (IsAppRated() || Preferences::Has(TIMER_END_KEY)) return;
  auto& windows = Windows();
  freeScreen = windows.NoWindowsInQueueOrOpenObservable().On(this, [this, awards] { AskAfter(awards); });
}

void RateAppController::AskAfter(const std::vector<Resource>& awards) {
  for (auto& award : awards) {
    auto* item = award.IsItem() ? DataBaseController::Instance().GetItemData(*award.id) : nullptr;
    // Skips awards that aren't items or whose item is no entity; the first one that fits is used
    // and ends the search.
    if (!item || !item->entityId) continue;
    SetTimer(ASK_DELAY_LONG);
    auto placing = std::make_shared<RateAppPlaceFromWarehouseTutorial>(*item->entityId, [this] { ShowWindow(); });
    return TutorialController::Instance()->StartTutorial(std::move(placing), true);
  }
}

static const StepOf<StartUp> init("RateAppController.Init", [](StartUp& start) { start.main.Object().Add<RateAppController>().Init(); });

static const AtStart command([] {
  DeveloperConsole::Register("rate", "asks whether the player likes the game", [](const std::string&) {
    RateAppController::Instance()->ShowWindow();
    return std::string();
  });
});
