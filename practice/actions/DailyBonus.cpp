#include <algorithm>

#include "game/rules/DailyBonus.h"
#include "game/rules/records/DbDailyBonus.h"
#include "practice/actions/Actions.h"

namespace practice {

namespace {

constexpr int days = 5;

// Who comes back every day gets a present, and on the fifth one may choose. Who misses a day begins anew. The first day of a player has
// enough presents of its own.
struct Roll {
  static constexpr const char* section = "dailyRollAuto";
  int day = 0;            // 1 to 5
  int64_t offeredOn = 0;  // in days since the player's first start
  bool isTaken = false;

  bool IsOffered() const { return day > 0 && !isTaken; }

  template <class Fields>
  void Describe(Fields& f) {
    f("rollDay", day);
    f("offeredOn", offeredOn);
    f("taken", isTaken);
  }
};

void OfferToday(Books& books) {
  auto& roll = books.player.sections.Of<Roll>();
  int64_t before = roll.offeredOn;
  if (!books.IsNewDay(roll.offeredOn)) return;
  bool goesOn = roll.isTaken && before + 1 == roll.offeredOn && roll.day < days;
  roll.day = goesOn ? roll.day + 1 : 1;
  roll.isTaken = false;
}

struct ChoiceDailyBonus {
  std::string type;  // on the fifth day: "cash", or "item" for a chip

  template <class Fields>
  void Describe(Fields& f) {
    f("type", type);
  }

  Json::Object Do(Books& books) {
    auto& roll = books.player.sections.Of<Roll>();
    if (!roll.IsOffered()) throw Refusal("today's present has been taken");
    if (type.empty() == (roll.day == days)) throw Refusal("only the fifth day lets one choose");
    auto awards = type == "item" ? std::vector{NextChip(books)} : AwardsOf(books, roll.day);
    roll.isTaken = true;
    return books.Award(awards);
  }

  static Resource NextChip(const Books& books) {
    auto isMissing = [&held = books.player.inventory](const Resource& chip) { return !held.contains(*chip.id) || held.at(*chip.id) <= 0; };
    auto& chips = DailyBonus::Chips();
    auto next = std::ranges::find_if(chips, isMissing);
    return next == chips.end() ? throw Refusal("the player has all chips") : *next;
  }

  static std::vector<Resource> AwardsOf(const Books& books, int day) {
    auto& bonuses = books.tables.Of<DbDailyBonus>().bonuses;
    auto bonus = std::ranges::find(bonuses, day, &DbBonus::id);
    return bonus == bonuses.end() ? std::vector<Resource>() : Resource::CreateAll(bonus->resources);
  }
};

}  // namespace

static const Joins dailyBonus({
    .methods = [](Methods& methods) { methods.Add<ChoiceDailyBonus>("ChoiceDailyBonus"); },
    .onStart = OfferToday,
    .profile =
        [](const Books& books, Json::Object& profile) {
          auto& roll = books.player.sections.Of<Roll>();
          Json::Object section;
          if (roll.IsOffered()) {
            section["day"] = roll.day;
            section["start"] = books.StartOfDay(roll.offeredOn - roll.day + 1);
          }
          profile["dailyRollAuto"] = section;
        },
});

}  // namespace practice
