#include "game/profile/PlayersDay.h"

#include "engine/base/JsonMembers.h"
#include "game/base/LocalTime.h"
#include "game/base/MainController.h"
#include "game/profile/Player.h"

PlayersDay::PlayersDay(const Json::Object& profile) : zone(LocalTime(Clock::Now()).date.tm_gmtoff) {
  auto* quests = ObjectIn(profile, "regularQuests");
  auto* daily = quests ? ObjectIn(*quests, "daily") : nullptr;
  auto next = daily ? Member<int64_t>(*daily, "beginning_next_day") : 0;
  if (next == 0) return;
  beginningNextDay = MainController::Instance()->TimeManager()->ServerTimestampToClientTime(next);
  AwaitNext(*beginningNextDay);
}

bool PlayersDay::IsToday() const {
  bool isOver = beginningNextDay && *beginningNextDay <= Clock::Now();
  return !isOver && LocalTime(Clock::Now()).date.tm_gmtoff == zone.count();
}

void PlayersDay::AwaitNext(Moment begin) {
  Player::Timers().MakeTimer(begin, {this, [this, begin] {
                                       Moment next = begin;
                                       while (next <= Clock::Now()) next += std::chrono::days(1);
                                       AwaitNext(next);
                                       OnNext.Raise();
                                     }});
}
