/*
 * Two calls are registered here by name: one starts a session, the other takes the call and
 * changes nothing. The start runs its steps in a fixed order: the move of the city, then language,
 * time zone and season, then CatchUp, then the awards that were waiting. The profile is read last,
 * so that it holds whatever those steps changed.
 */
#include <chrono>

#include "practice/actions/Actions.h"

namespace practice {

namespace {

struct SocialData {
  int timezone = 0;
  std::string language;

  template <class Fields>
  void Describe(Fields& f) {
    f("timezone", timezone, Required);
    f("language", language, Required);
  }
};

// Opens a session. The answer is all that the game needs of the player.
struct Initialize {
  std::string firstInit, version, deviceModel, deviceOs, srcint, subid;
  int deviceType = 0;
  SocialData socialData;
  int64_t testDate = 0;

  template <class Fields>
  void Describe(Fields& f) {
    f("first_init", firstInit, Required);
    f("version", version, Required);
    f("device_type", deviceType, Required);
    f("device_model", deviceModel, Required);
    f("srcint", srcint);
    f("subid", subid);
    f("device_os", deviceOs);
    f("social_data", socialData, Required);
    f("test_date", testDate);
  }

  Json::Object Do(Books& books) {
    MoveToOtherCity(books);
    books.player.language = socialData.language;
    // In minutes: the season below multiplies it by 60 to get seconds, so 120 shifts the clock by
    // 7200.
    books.player.timezone = socialData.timezone;
    // His calendar says when, even where his time is still ahead of it.
    books.player.info.isWinter = IsWinter(UnixTime() + books.player.clockAhead + socialData.timezone * 60);
    books.CatchUp();
    // The exchange empties the list as it hands it over, so the next start doesn't pay the same
    // awards again.
    books.Award(std::exchange(books.player.waitingAwards, {}));
    return books.Profile();
  }

  static bool IsWinter(int64_t now) {
    std::chrono::sys_seconds moment{std::chrono::seconds(now)};
    auto month = std::chrono::year_month_day(std::chrono::floor<std::chrono::days>(moment)).month();
    return month == std::chrono::December || month <= std::chrono::February;
  }
};

struct Ping {
  void Do(Books&) {}
};

}  // namespace

static const Joins session({.methods = [](Methods& methods) {
  methods.Add<Initialize>("Initialize");
  methods.Add<Ping>("Ping");
}});

}  // namespace practice
