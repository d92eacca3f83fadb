/*
 * Holds the table of achievements, each with a type, a count and texts. It has no LoadDb and names
 * a root element, so Producer::DbByContent reads it as XML once the root has proved to be the
 * expected one. The outer Describe then gathers the entries and the inner one names the fields of
 * each, the same for reading and writing.
 */
#pragma once
#include "engine/base/Describe.h"
#include "game/rules/ConfigFile.h"

struct DbAchievements {
  static constexpr ConfigFile configFile{"achievements.xml", "achievements"};

  enum class DbAchievementType {
    Undefined,
    CollectMoney,
    CollectGoods,
    HelpFriends,
    BingoCards,
    FortuneWheelPlay,
    FortuneWheelGetCash,
    BuiltHouses,
    BuiltInfrastructures,
    BuiltBusinesses,
    BuiltFactories,
    OpenLocationValley,
    BuiltCasino
  };
  /* A friend, so that an unqualified call finds it through the class around the enum. The text
     "money" stands for Undefined, which is also the default of DbAchievement::type: an entry with
     that text can't be told from one whose type was never set. */
  friend constexpr auto NamesOf(DbAchievementType) {
    using enum DbAchievementType;
    return Names<DbAchievementType>({{"money", Undefined},
                                     {"collect_money", CollectMoney},
                                     {"collect_goods", CollectGoods},
                                     {"help_friends", HelpFriends},
                                     {"bingo_cards", BingoCards},
                                     {"fortune_wheel_play", FortuneWheelPlay},
                                     {"fortune_wheel_get_cash", FortuneWheelGetCash},
                                     {"built_houses", BuiltHouses},
                                     {"built_infrastructures", BuiltInfrastructures},
                                     {"built_businesses", BuiltBusinesses},
                                     {"built_factories", BuiltFactories},
                                     {"open_location_valley", OpenLocationValley},
                                     {"built_casino", BuiltCasino}});
  }

  struct DbAchievement {
    int id = 0;
    DbAchievementType type = DbAchievementType::Undefined;
    int count = 0;
    std::string desc;
    std::string iosId;
    std::string androidId;

    template <class Fields>
    void Describe(Fields& f) {
      f("id", id, Attribute);
      f("type", type);
      f("count", count);
      f("desc", desc);
      f("ios_id", iosId);
      f("android_id", androidId);
    }
  };

  std::vector<DbAchievement> achievements;

  template <class Fields>
  void Describe(Fields& f) {
    f("achievement", achievements, Repeated);
  }
};
