/*
 * Loads the config database from a small set of tables and checks its look-ups, the links between
 * tables and its error messages. The fixture's loader can put a string in place of single files,
 * which takes effect at the next Load. The database is one instance shared by the whole process,
 * so Load clears it before filling it. The maps from a yield back to its sources come later, with
 * StartExecuting, which must follow Load.
 */
#include <gmock/gmock.h>
#include <gtest/gtest.h>

#include "game/config/BankDB.h"
#include "game/config/CharactersDB.h"
#include "game/config/ConfigsException.h"
#include "game/config/ContentLoaders.h"
#include "game/config/DataBaseController.h"
#include "game/config/EntityData.h"
#include "game/config/EntityResource.h"
#include "game/config/ItemData.h"
#include "game/config/ItemsDB.h"
#include "game/config/LevelData.h"
#include "game/config/MarketDataDb.h"
#include "game/config/Production.h"
#include "game/config/ResourceExchangeDB.h"
#include "game/config/VectorsDB.h"

namespace {

// The small set of tables, with single files replaced.
class Tables : public SourceContentLoader {
 public:
  std::map<std::string, std::string> replaced;

  Tables() : SourceContentLoader("tests/config/tables") {}

 protected:
  // The path has to match the key exactly as the loader passes it, for example "events.xml". Other
  // paths are read from the folder as usual.
  std::string ReadFile(const std::string& path) override {
    auto found = replaced.find(path);
    return found == replaced.end() ? SourceContentLoader::ReadFile(path) : found->second;
  }
};

class DataBase : public testing::Test {
 protected:
  void Load() {
    // The instance outlives the fixture and some tests load twice. Without this, records of the
    // earlier load could meet the new ones.
    db.Clear();
    db.Load(tables);
  }

  Tables tables;
  DataBaseController& db = DataBaseController::Instance();
};

TEST_F(DataBase, AnswersLookUps) {
  Load();
  EXPECT_EQ(db.GetItemData(7)->price, Resource(AwardType::money, 11));
  EXPECT_EQ(db.GetItemData(8)->price, Resource(AwardType::cash, 4));
  // An unknown id gives null here, while GetNonNullEntityData and GetRate throw.
  EXPECT_EQ(db.GetItemData(9), nullptr);
  EXPECT_EQ(db.itemsDB->GetItemWithEntity(45), 7);  // not the blueprint of the same building
  // Only item 7 leads to an entity. Money and item 8 drop out, and the count 2 of the item becomes
  // the count of entity 45.
  auto entities = EntityResource::GetEntitiesFrom({{AwardType::money, 5}, ItemResource(8, 1), ItemResource(7, 2)});
  ASSERT_EQ(entities.size(), 1u);
  EXPECT_EQ(entities[0].entityData, db.GetEntityData(45));
  EXPECT_EQ(entities[0].count, 2);
  // A level without a total for the next one gives an empty optional, not a number a caller might
  // compare with.
  EXPECT_EQ(db.GetLevelData(3)->totalExpToNextLevel, std::nullopt);
  EXPECT_EQ(db.charactersDB->GetCharacterData("mayor")->tooltipPivot, 60);
  EXPECT_EQ(db.resourceExchangeDB->GetCurrencyPrice(AwardType::money, 250), Resource(AwardType::cash, 3));
  EXPECT_EQ(db.resourceExchangeDB->GetExchangePackage(AwardType::money).at(2).FinalPack(), 1150);
  EXPECT_TRUE(db.bankDB->GetRate(10203).isBestValue);  // of the group 203
  EXPECT_THROW(db.bankDB->GetRate(10300), std::out_of_range);
  EXPECT_THROW(db.bankDB->GetRate(12), std::out_of_range);
  EXPECT_TRUE(MarketDataDb::Instance().HasAndroidIap("ProductIdAndroid"));
  EXPECT_EQ(db.vectorsDB->GetVectorByType(DbMap::VectorType::defCar).size(), 3u);
  EXPECT_EQ(db.GetEventDataById(178), db.GetEventDataByBuildingItem(7));
  EXPECT_EQ(db.GetEventDataById(178), db.GetEventDataByBuildingId(54));
  EXPECT_EQ(db.GetEventDataByBuildingItem(8), nullptr);
  EXPECT_EQ(db.GetSkinsByEntityId(45), std::vector{db.GetSkinDataBySkinId(248)});
  // 45 is the id of an entity and not of a skin, so this look-up must not mix up the two.
  EXPECT_EQ(db.GetSkinDataBySkinId(45), nullptr);
  EXPECT_THROW(db.GetNonNullEntityData(1), ConfigsException);
  EXPECT_THAT(db.FindRecords("levels.xml", "2")->Write(), testing::HasSubstr("\"maxEnergy\":199"));
  EXPECT_EQ(db.FindRecords("levels.xml", "9"), std::nullopt);
}

TEST_F(DataBase, BuildsEntitiesFromThreeTables) {
  Load();
  std::vector<int> ids;
  for (auto* entity : db.Entities()) ids.push_back(entity->id);
  // The order is checked too: 45 follows 2002, so the list isn't sorted by id as a whole. 1042
  // comes once although it has two records.
  EXPECT_EQ(ids, (std::vector{1042, 2001, 2002, 45, 54, 60, 3008}));
  EXPECT_EQ(db.GetEntityData(1042)->viewData.model, "sign");  // the first of two records

  auto& factory = *db.GetEntityData(45);
  EXPECT_EQ(factory.buildingCountLimit, 1);  // it is unique, whatever its limit says
  EXPECT_EQ(factory.buildingData->upgrade->toEntityId, 120);
  EXPECT_EQ(factory.mapData.doorData->dir, Direction::sw);
  EXPECT_FALSE(db.GetEntityData(2002)->mapData.isMovable);
  EXPECT_TRUE(db.GetEntityData(2002)->mapData.IsAllowedInLocation("valley"));  // obstacles lie anywhere
  EXPECT_EQ(db.GetEntityData(3008)->mapData.smartConnectionId, EntityMapData::SmartConnectionType::Road);
  EXPECT_EQ(db.GetEntityData(3008)->userData->alternateModel, "bridge_old");

  std::vector<BuildingStepType> steps;
  for (auto& step : db.GetEntityData(60)->buildingData->buildSteps) steps.push_back(step.type);
  // The steps must keep this order, whatever their kinds.
  EXPECT_EQ(steps, (std::vector{BuildingStepType::Click, BuildingStepType::Quest, BuildingStepType::Price}));
}

TEST_F(DataBase, KnowsWhatYieldsWhat) {
  Load();
  db.StartExecuting();
  std::vector<std::pair<int, int>> sources;
  // A source without a production is written as 0 to make the pairs comparable. Entity 54 yields
  // item 7 without one, while entity 60 appears twice, for its productions 1 and 2.
  for (auto& source : db.BuildingsByItemId()->at(7)) sources.emplace_back(source.entityId, source.productionId.value_or(0));
  EXPECT_EQ(sources, (std::vector<std::pair<int, int>>{{54, 0}, {60, 1}, {60, 2}}));
  EXPECT_EQ(db.BuildingsIdsByAwardType()->at(AwardType::money), std::vector{60});

  // Replacing the file changes nothing by itself. The second Load reads the empty table and also
  // empties the maps built above, and the missing events are noticed only by StartExecuting.
  tables.replaced["events.xml"] = "<items/>";
  Load();
  EXPECT_TRUE(db.BuildingsByItemId()->empty());  // until the session starts executing
  EXPECT_THROW(db.StartExecuting(), ValidateException);
}

// Each case breaks one file while the others stay intact, so the clash over entity 45 comes from a
// map object meeting the entity of that id in another table.
TEST_F(DataBase, AFaultNamesHandlerFileAndCause) {
  struct Fault {
    std::string file, content, message;
  };
  const Fault faults[] = {
      {"items.xml", "<items><item id=\"5\"><cash>1</cash><money>1</money></item></items>",
       "(ItemsDB) failed: last path=items.xml: Item 5 has both money and cash parameters."},
      {"items.xml", "<items><item id=\"5\"/><item id=\"5\"/></items>", "the key 5 is repeated"},
      {"levels.xml", "<levels><level id=\"one\"/></levels>", "(LevelsDB) failed: last path=levels.xml: level[0].id: expected a number"},
      {"map.json", "{}", "last path=map.json: expansions: is missing"},
      {"mapobjects.xml", "<items><item id=\"45\"/></items>", "two tables have an entity 45"},
      {"productions.xml", "<items><item id=\"4\"/><item id=\"4\"/></items>", "Production with entityId = 4 already exists."},
  };
  for (auto& fault : faults) {
    // Assigning the whole map drops the previous fault, so no two cases mix.
    tables.replaced = {{fault.file, fault.content}};
    try {
      Load();
      // Reached only when loading succeeds. It records the failure without leaving the test, and
      // the next fault is still tried.
      ADD_FAILURE() << fault.message;
    } catch (ValidateException& error) {
      EXPECT_THAT(error.what(), testing::HasSubstr(fault.message));
    }
  }
}

}  // namespace
