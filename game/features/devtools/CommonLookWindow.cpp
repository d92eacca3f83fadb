/*
 * Fills a practice window with samples of the game's shared looks. OnCreate ties the timers to two
 * countdowns, colours the counters, fetches a picture and subscribes ShowTexts to the language;
 * the remaining methods replay one effect each.
 */
#include "game/features/devtools/CommonLookWindow.h"

#include "game/assets/CachedSprite.h"
#include "game/config/Localization.h"
#include "game/rules/OuterSite.h"
#include "game/ui/ScrollRectExt.h"
#include "game/ui/Utils.h"

using namespace std::chrono_literals;

void CommonLookWindow::OnCreate() {
  shortTimer = timerManager.MakeTimer();
  longTimer = timerManager.MakeTimer();
  // The first timer shows the short countdown, and those after it share the long one.
  for (size_t i = 0; i < timers.size(); ++i) timers[i]->SetTimer(i == 0 ? shortTimer : longTimer);
  RestartTimers();

  Utils::SetCounterColorsWithOutline(*met, 7, 5);
  Utils::SetCounterColorsWithOutline(*unmet, 2, 5);
  Utils::MakeBlinkingImage(*blinking);
  auto& hosts = OuterSite::Instance().configsData.rootUrls;
  std::string host = hosts.empty() ? "" : hosts.front(), name = "profile_avatar_02";
  fetched->Init(std::make_shared<CachedSprite>(SpriteCacheType::Avatars, name, host + "portraits/" + name + ".png"));
  Localization::CurrentLanguage().On(this, &CommonLookWindow::ShowTexts);
}

void CommonLookWindow::RestartTimers() {
  shortTimer->Restart(10s);
  longTimer->Restart(1h + 59min + 30s);
}

void CommonLookWindow::ShowTexts() {
  spans[0]->SetText(TimeFormatter::StaticTimeToString(26h + 5min, StaticTimeFormat::NORMAL));
  spans[1]->SetText(TimeFormatter::StaticTimeToString(5min + 30s, StaticTimeFormat::SHORT));
  RevealText();
}

void CommonLookWindow::RevealText() {
  // Ends a reveal that is still running, or two routines would write into the same label.
  revealing.Stop();
  revealing = Start(Utils::ShowTextRoutine(story, Localization::Loc("#MOBILE_LOADING_SCREEN_STORY_1"), 0.03f, {}, {}));
}

void CommonLookWindow::JumpInList() {
  auto& rows = list->Content()->Object().Children();
  // Steps by seven and wraps: with ten rows the jumps go to 7, 4, 1, 8 and so on.
  row = (row + 7) % rows.size();
  ScrollRectExt::ImmediateScrollTo(*list, RectTransform::Of(*rows[row]));
}
