/*
 * Shows changing texts on a loading screen, drawn by chance from numbered lists. Init starts
 * ShowTips, which shows a text, waits and draws the next, while a value of the given stream cuts
 * the current wait short. On the first load a new player leaves this loop for three fixed texts,
 * the last of which stays.
 */
#include "game/city/loading/LoadingTipsView.h"

#include "engine/base/Chance.h"
#include "game/profile/ProfileController.h"

namespace {

// Text keys that differ in their number.
struct Tips {
  const char* key;
  int count;
};
constexpr Tips tips{"#MOBILE_LOADING_SCREEN_TIP_", 10};
constexpr Tips jokes{"#MOBILE_LOADING_SCREEN_JOKE_", 10};
constexpr Tips stories{"#MOBILE_LOADING_SCREEN_STORY_", 10};
constexpr Tips friendTips{"#MOBILE_LOADING_SCREEN_FRIEND_TIP_", 4};
constexpr Tips visitTips{"#MOBILE_VISIT_FRIEND_CITY_LOADING_TIP_", 8};
constexpr Tips friendJokes{"#MOBILE_LOADING_SCREEN_FRIEND_JOKE_", 10};

std::string OneOf(std::initializer_list<Tips> lists) {
  int count = 0;
  for (auto& list : lists) count += list.count;
  int chosen = Chance::Below(count);
  for (auto& list : lists) {
    // The keys count from 1. With lists of 4 and 8, a chosen 6 passes the first list, leaves 2,
    // and gives number 3 of the second.
    if (chosen < list.count) return list.key + std::to_string(chosen + 1);
    chosen -= list.count;
  }
  return "";
}

// A routine of its own, so that a wait can be stopped without stopping ShowTips.
Routine PauseFor(float seconds) { co_await Seconds(seconds); }

}  // namespace

void LoadingTipsView::Init(LoaderType type, Stream<Unit> nextTip) {
  loaderType = type;
  nextTip.On(this, [this] { pause.Stop(); });
  Start(ShowTips());
}

Routine LoadingTipsView::ShowTips() {
  while (true) {
    std::string tip = currentTip;
    while (tip == currentTip) tip = DrawTip();
    Show(tip);
    co_await Wait(TIP_DURATION);
    auto profile = ProfileController::Instance();
    // Asked after each tip, because the profile may not be there when the first one shows.
    if (loaderType == LoaderType::LoadGame && profile && profile->IsNewPlayer()) break;
  }
  for (int i = 1; i <= 3; ++i) {
    Show("#MOBILE_LOADING_SCREEN_FIRST_LAUNCH_" + std::to_string(i));
    co_await Wait(FIRST_LAUNCH_TIP_DURATION);
  }
}

Routine LoadingTipsView::Wait(float seconds) {
  pause = Start(PauseFor(seconds));
  co_await pause;
}

void LoadingTipsView::Show(const std::string& key) {
  currentTip = key;
  tipTextFiled->SetAsLangKey(key);
}

std::string LoadingTipsView::DrawTip() const {
  double dice = Chance::Fraction();
  if (loaderType == LoaderType::ToFriend) {
    return dice < FRIEND_JOKE_PROBABILITY ? OneOf({friendJokes}) : OneOf({friendTips, visitTips});
  }
  if (dice < JOKE_PROBABILITY) return OneOf({jokes});
  // One throw decides among all three: below 0.2 a joke, from there to 0.5 a story, otherwise a
  // tip. So 0.35 gives a story.
  return dice < JOKE_PROBABILITY + STORY_PROBABILITY ? OneOf({stories}) : OneOf({tips});
}
