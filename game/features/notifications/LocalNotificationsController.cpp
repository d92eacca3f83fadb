/*
 * Plans the device's reminders when the game is paused and cancels them on return. Leave() hands
 * over to ScheduleLocalNotifications(), which places the fixed come-back pushes first and then
 * lets the timetable rows claim time windows in their order. Times that fall into the player's
 * night are moved to its end.
 */
#include "game/features/notifications/LocalNotificationsController.h"

#include "game/base/LocalTime.h"
#include "game/base/MainController.h"
#include "game/config/Localization.h"
#include "game/features/notifications/BrimsteadPushProvider.h"
#include "platform/LocalNotifications.h"

namespace {

constexpr int nightBegins = 2 * 60, nightEnds = 6 * 60 + 15;  // minutes of the player's day

// A fault costs no more than this one reminder in this one window.
std::string TextOf(const Step<Reminder>& row, Duration window) {
  Reminder reminder(window);
  try {
    if (row.call) row.call(reminder);
  } catch (...) {
    Report::Error(std::current_exception(), row.name);
    return "";
  }
  return reminder.text;
}

}  // namespace

void LocalNotificationsController::OnApplicationPause(bool paused) {
  if (paused) Leave();
  else CancelAll();
}

void LocalNotificationsController::Leave() {
  auto main = MainController::Instance();
  // A second pause without a return in between finds isAway set, so nothing is planned twice.
  if (!isAway && main && main->IsGameLoaded()) ScheduleLocalNotifications();
  isAway = true;
}

void LocalNotificationsController::CancelAll() {
  isAway = false;
  LocalNotifications::Instance().CancelAll();
}

void LocalNotificationsController::ScheduleLocalNotifications() {
  auto& device = LocalNotifications::Instance();
  for (auto& [delay, key] : BrimsteadPushProvider::GetPushes())
    device.Schedule(Localization::Loc(key), GetDateTimePostponingIfAtNight(delay));
  auto windows = GetAvailableTimeWindows();
  for (auto& row : BrimsteadPushProvider::GetPushesForTimetable()) {
    // The row takes the earliest window it has words for, and that window is gone for the rows
    // after it.
    for (auto window = windows.begin(); window != windows.end(); ++window) {
      std::string text = TextOf(row, *window);
      if (text.empty()) continue;
      device.Schedule(text, Clock::Now() + *window);
      windows.erase(window);
      break;
    }
  }
}

Moment LocalNotificationsController::GetDateTimePostponingIfAtNight(Duration delay) {
  Moment moment = Clock::Now() + delay;
  std::tm date = LocalTime(moment).date;
  int minute = date.tm_hour * 60 + date.tm_min;
  // 02:00 is minute 120 and 06:15 is 375: 03:10 gives 190 and moves to 06:15, while 06:15 itself
  // stays. Night begins after midnight, so the date needs no change.
  if (minute < nightBegins || minute >= nightEnds) return moment;
  date.tm_hour = nightEnds / 60;
  date.tm_min = nightEnds % 60;
  date.tm_sec = 0;
  date.tm_isdst = -1;  // the clocks may change this very night
  return Moment(std::chrono::seconds(std::mktime(&date)));
}

std::vector<Duration> LocalNotificationsController::GetAvailableTimeWindows() {
  using namespace std::chrono_literals;
  std::vector<Duration> windows{30min, 2h, 4h, 8h, 16h, 24h, 48h};
  // Left at 23:00, the 4h window would end at 03:00 and so becomes 7h15min.
  for (auto& window : windows) window = GetDateTimePostponingIfAtNight(window) - Clock::Now();
  return windows;
}
