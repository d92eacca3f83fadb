/*
 * Reads the fixture tables into their record types and checks that the names, types and defaults
 * of the fields match the files. ReadTable gets the file name from the record type, and Audit
 * walks the parsed values to find fields that were never filled. All tables share one Audit, and
 * its result means something only after the last of them. The other tests check single reading
 * rules and the map, with small tables in the code for errors.
 */
#include <gtest/gtest.h>

#include <fstream>
#include <set>
#include <sstream>

#include "game/config/DataBaseController.h"
#include "game/rules/Producer.h"
#include "game/rules/records/DbAchievements.h"
#include "game/rules/records/DbActions.h"
#include "game/rules/records/DbBank.h"
#include "game/rules/records/DbCharacters.h"
#include "game/rules/records/DbConstants.h"
#include "game/rules/records/DbCraft.h"
#include "game/rules/records/DbDailyBonus.h"
#include "game/rules/records/DbDisasters.h"
#include "game/rules/records/DbEnergyClient.h"
#include "game/rules/records/DbEntity.h"
#include "game/rules/records/DbEvents.h"
#include "game/rules/records/DbExpansions.h"
#include "game/rules/records/DbExpeditions.h"
#include "game/rules/records/DbFriendLimits.h"
#include "game/rules/records/DbInflections.h"
#include "game/rules/records/DbItems.h"
#include "game/rules/records/DbLevels.h"
#include "game/rules/records/DbLocations.h"
#include "game/rules/records/DbMap.h"
#include "game/rules/records/DbMarketData.h"
#include "game/rules/records/DbProductions.h"
#include "game/rules/records/DbQuestUpgrades.h"
#include "game/rules/records/DbQuests.h"
#include "game/rules/records/DbRegularRndQuest.h"
#include "game/rules/records/DbResourceExchange.h"
#include "game/rules/records/DbScenes.h"
#include "game/rules/records/DbSkins.h"
#include "game/rules/records/DbSkipCosts.h"
#include "game/rules/records/DbSpeedupCosts.h"
#include "game/rules/records/DbStickerbook.h"
#include "game/rules/records/DbStickers.h"

namespace {

// The path is relative, so the tests must run from the root of the project. A file that can't be
// opened gives an empty string here and no error.
std::string ReadFixture(std::string_view name) {
  std::ifstream file("tests/config/tables/" + std::string(name));
  std::stringstream text;
  text << file.rdbuf();
  return text.str();
}

template <class T>
T ReadTable() {
  return Producer::DbByContent<T>(ReadFixture(T::configFile.name));
}

// Finds the fields that no record of a table fills: those whose name in the file and in our records differ.
class Audit {
 public:
  // The kind of the type decides at compile time. A record describes its fields to this object,
  // which calls operator() for each, and that walks on into the field. Optionals, choices and
  // lists pass on what they hold, and plain values end the walk.
  template <class T>
  void Walk(T& value) {
    if constexpr (Record<T>) {
      // A nested record puts its own name here. Without restoring the outer one afterwards, the
      // remaining fields of the outer record would be filed under the wrong type.
      std::string outer = std::exchange(record, typeid(T).name());
      value.Describe(*this);
      record = outer;
    } else if constexpr (IsOptional<T>) {
      if (value) Walk(*value);
    } else if constexpr (IsChoices<T>) {
      for (auto& [kind, item] : value) Walk(item);
    } else if constexpr (IsList<T>) {
      for (auto& item : value) Walk(item);
    }
  }

  // Describe may pass marks after the field. They are accepted in any number and ignored, since
  // only the name and the value count here.
  template <class T, class... Marks>
  void operator()(std::string_view name, T& field, Marks...) {
    // The key is the type and the field, not the path to it. One filled value anywhere is
    // therefore enough for a type that occurs in many records or tables.
    std::string key = record + "." + std::string(name);
    (IsFilled(field) ? filled : seen).insert(key);
    // Unfilled fields are walked too, which does no harm: an empty list or optional has nothing
    // inside.
    Walk(field);
  }

  std::vector<std::string> Unfilled() const {
    std::vector<std::string> names;
    // A field can be in both sets, empty in one record and filled in another, and then it counts
    // as filled. With A.x and A.y seen and A.x filled, A.y is left. The algorithm needs sorted
    // ranges, which std::set provides.
    std::set_difference(seen.begin(), seen.end(), filled.begin(), filled.end(), std::back_inserter(names));
    return names;
  }

 private:
  // Values that a field could have without being read count as unfilled: false, 0, -1 and empty.
  // The fixtures therefore need some other value for every field in at least one record. A nested
  // record passes here because its own fields are judged one by one.
  template <class T>
  static bool IsFilled(const T& value) {
    if constexpr (std::is_same_v<T, bool>) return value;
    else if constexpr (std::is_enum_v<T>) return int(value) != 0;
    else if constexpr (std::is_arithmetic_v<T>) return value != T(0) && value != T(-1);
    else if constexpr (IsOptional<T>) return value.has_value();
    else if constexpr (Record<T>) return true;
    else return !value.empty();
  }

  std::string record;
  // The names seen empty and the names seen filled, gathered over all tables.
  std::set<std::string> seen, filled;
};

template <class T>
void ExpectEveryField(Audit& audit) {
  T table = ReadTable<T>();
  audit.Walk(table);
}

// A new field in a record makes this fail until a fixture fills it, and so does a name spelled
// differently in the file. The failure prints the type and name of each such field.
TEST(Tables, EveryFieldIsReadUnderItsName) {
  Audit audit;
  ExpectEveryField<DbAchievements>(audit), ExpectEveryField<DbActions>(audit), ExpectEveryField<DbBankAndroid>(audit);
  ExpectEveryField<DbBankIos>(audit), ExpectEveryField<DbCharacters>(audit), ExpectEveryField<DbConstants>(audit);
  ExpectEveryField<DbDailyBonus>(audit), ExpectEveryField<DbDisastersRoot>(audit), ExpectEveryField<DbEnergyClient>(audit);
  ExpectEveryField<DecorDbEntities>(audit), ExpectEveryField<BuildingsDbEntities>(audit);
  ExpectEveryField<MapObjectsDbEntities>(audit), ExpectEveryField<DbEvents>(audit), ExpectEveryField<DbExpansions>(audit);
  ExpectEveryField<DbExpeditions>(audit), ExpectEveryField<DbFriendLimits>(audit), ExpectEveryField<DbInflections>(audit);
  ExpectEveryField<DbItems>(audit), ExpectEveryField<DbLevels>(audit), ExpectEveryField<DbLocations>(audit);
  ExpectEveryField<DbMap>(audit), ExpectEveryField<DbProductions>(audit), ExpectEveryField<DbQuests>(audit);
  ExpectEveryField<DbQuestUpgrades>(audit), ExpectEveryField<DbRegularRndQuest>(audit);
  ExpectEveryField<DbResourceExchange>(audit), ExpectEveryField<DbScenes>(audit), ExpectEveryField<DbSkins>(audit);
  ExpectEveryField<DbSkipCosts>(audit), ExpectEveryField<DbSpeedupCosts>(audit), ExpectEveryField<DbStickerbook>(audit);
  ExpectEveryField<DbStickers>(audit), ExpectEveryField<DbCraft>(audit), ExpectEveryField<DbMarketData>(audit);
  EXPECT_EQ(audit.Unfilled(), std::vector<std::string>());
}

TEST(Tables, FollowTheReadingRules) {
  auto items = ReadTable<DbItems>().items;
  EXPECT_EQ(items[0].type, ItemType::ExteriorItem);                   // an enumeration by its name in the file
  EXPECT_EQ(items[0].compensation[0].promotionsId, std::vector{14});  // a wrapped list in a repeated element
  EXPECT_EQ(items[0].compensation[0].DateStart(), Moment(std::chrono::sys_days(std::chrono::year(2020) / 1 / 1)));
  EXPECT_EQ(items[1].limit, INT32_MAX);
  EXPECT_FALSE(items[1].money || items[1].boost);
  EXPECT_EQ(ReadTable<DecorDbEntities>().items[0].tags[1].enabled, false);  // the text of an element with an attribute
  EXPECT_EQ(ReadTable<DbLevels>().levels[1].totalExpToNextLevel, -1);
  EXPECT_EQ(ReadTable<DbInflections>().inflections.size(), 2u);  // no element stands for traditional Chinese

  // An enumeration name that isn't known gives Undefined and no error, unlike the number below,
  // where "x" throws.
  EXPECT_EQ(Producer::DbByContent<DbAchievements>("<achievements><achievement><type>money</type></achievement></achievements>")
                .achievements[0]
                .type,
            DbAchievements::DbAchievementType::Undefined);
  EXPECT_EQ(Producer::DbByContent<DbScenes>("<scenes><scene id=\"7\"/></scenes>").scenes[0].id, 7);  // else "Id"
  // A wrong root, a text in place of a number and an element left open all end in the same kind of
  // exception.
  EXPECT_THROW(Producer::DbByContent<DbItems>("<levels/>"), DataError);
  EXPECT_THROW(Producer::DbByContent<DbItems>("<items><item id=\"x\"/></items>"), DataError);
  EXPECT_THROW(Producer::DbByContent<DbItems>("<items><item>"), DataError);
}

TEST(Tables, TheMapKeepsTheWaysOfItsTools) {
  auto map = ReadTable<DbMap>();
  EXPECT_EQ(map.expansions[0].id, 12);
  EXPECT_EQ(map.expansions[1].group, 0);
  // The size is asserted first, because an index past the end of a vector would be undefined
  // behaviour and not a failed test.
  ASSERT_EQ(map.pathDatas[0].closePaths.size(), 1u);
  EXPECT_EQ(map.pathDatas[0].closePaths[0].start, (std::vector{1, 2}));
  EXPECT_EQ(map.pathDatas[0].closePaths[0].finish, (std::vector{5, 7}));
  // A path without partial ones keeps an empty optional, so it can be told from one with an empty
  // list.
  EXPECT_FALSE(map.pathDatas[1].partialPaths);
  EXPECT_EQ(map.specPositions[0].location, "def");
  EXPECT_EQ(map.specPositions[1].location, "valley");
  ASSERT_EQ(map.vectorDatas.size(), 1u);
  EXPECT_EQ(map.vectorDatas[0].type, DbMap::VectorType::defCar);
  EXPECT_EQ(map.vectorDatas[0].vectors, (std::vector<DbMap::Vector2i>{{0, 10}, {2, -4}, {6, -8}}));
  EXPECT_THROW(Producer::DbByContent<DbMap>(R"({"expansions": {"x": {}}})"), DataError);
}

}  // namespace
