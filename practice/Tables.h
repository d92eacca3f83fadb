#pragma once
#include <filesystem>
#include <map>
#include <memory>

#include "engine/files/ZipArchive.h"
#include "game/rules/Producer.h"
#include "game/rules/Resource.h"
#include "game/rules/SpeedUpCostType.h"
#include "game/rules/records/DbActions.h"
#include "game/rules/records/DbBank.h"
#include "game/rules/records/DbConstants.h"
#include "game/rules/records/DbCraft.h"
#include "game/rules/records/DbDisasters.h"
#include "game/rules/records/DbEntity.h"
#include "game/rules/records/DbEvents.h"
#include "game/rules/records/DbExpansions.h"
#include "game/rules/records/DbItems.h"
#include "game/rules/records/DbLevels.h"
#include "game/rules/records/DbLocations.h"
#include "game/rules/records/DbMap.h"
#include "game/rules/records/DbProductions.h"
#include "game/rules/records/DbQuests.h"
#include "game/rules/records/DbRegularRndQuest.h"
#include "game/rules/records/DbResourceExchange.h"
#include "game/rules/records/DbSkins.h"
#include "game/rules/records/DbSpeedupCosts.h"
#include "practice/Player.h"

namespace practice {

// The configuration that the game plays by, read from the same archive. What a table doesn't hold is refused.
class Tables {
 public:
  explicit Tables(std::filesystem::path content);  // as the build packs it

  const std::filesystem::path& Content() const { return content; }

  // A whole table, for whoever needs no more than its records: tables.Of<DbStickers>()
  template <class T>
  const T& Of() const {
    auto& table = all[T::configFile.name];
    if (!table) table = std::make_shared<T>(Read<T>());
    return *static_cast<const T*>(table.get());
  }

  const DbEntity& Entity(int id) const;
  bool IsDecor(int id) const { return decor.contains(id); }
  bool IsKnown(int id) const { return IsDecor(id) || entities.contains(id); }
  const DbProduction& Production(const DbEntity& building, int id) const;
  const DbItem& Item(int id) const;
  bool HasItem(int id) const { return items.contains(id); }
  bool Has(const Resource& thing) const;  // what is no thing, such as money, is always there
  const DbCraftData& Craft(int id) const;
  const DbSkin& Skin(int id) const;
  const DbQuest& Quest(int id) const;
  bool HasQuest(int id) const { return quests.contains(id); }
  const DbAction& Action(int id) const;
  const DbEventItem& Event(int id) const;                                       // a party in a club
  const std::map<int, Json::Object>& Promotions() const { return promotions; }  // as the game reads them
  std::vector<DbQuest::DbExercise> Tasks(int questId) const;                    // as calls count them
  const DbRegularRndQuest& RegularQuests() const { return regularQuests; }
  const DbConstants& Constants() const { return constants; }
  const std::vector<DbProduction>& ProductionsOf(int building) const;
  const DbLevels::DbLevel& Level(int level) const;
  bool HasLevel(int level) const { return levels.contains(level); }

  // What the server itself has to say, in the player's language ("en", "de_DE"). Without a text, the key.
  std::string Text(const std::string& language, const std::string& key) const;

  const DbDisaster& Disaster(int type, int id) const;  // fires are of type 0, floods of type 1

  const DbLocation& Location(const std::string& id) const;
  const DbMap& Map() const { return map; }
  Layout LayoutOf(const std::string& location) const;

  // The price of the next tile of land, for one who has bought so many ordinary ones.
  const DbExpansions::DbExpansion& Expansion(int id, const std::vector<int>& bought) const;
  bool IsEverybodys(int land) const;  // from the start
  bool IsExtra(int land) const;       // has a price of its own
  // What so much money or material costs in cash, and how much that cash buys.
  std::vector<DbResourceExchange::DbPackage> Packages(AwardType type) const;

  int SpeedUpCost(SpeedUpCostType type, int64_t secondsLeft) const;
  int GemsFor(const std::string& product) const;  // of the store
  bool IsCooldownFree(int level) const { return level < speedUps.constants.buildingFreeSpeedUpLevel; }

 private:
  template <class T>
  T Read() const {
    auto bytes = archive.Read(T::configFile.name);
    if (!bytes) throw std::runtime_error("the configuration lacks " + std::string(T::configFile.name));
    return Producer::DbByContent<T>(*bytes);
  }

  std::filesystem::path content;
  ZipArchive archive;
  mutable std::map<std::string_view, std::shared_ptr<const void>> all;  // those that somebody has asked for
  mutable std::map<std::string, Json::Object> texts;                    // by their language, likewise
  std::map<int, DbEntity> entities;
  std::map<int, DbEntity> decor;
  std::map<int, std::vector<DbProduction>> productions;
  std::map<int, DbProduction> ownProductions;  // of buildings whose own record says what they yield
  std::map<int, DbItem> items;
  std::map<int, DbCraftData> crafts;
  std::map<int, DbSkin> skins;
  std::map<int, DbQuest> quests;
  std::map<int, DbAction> actions;
  std::map<int, DbEventItem> events;
  std::map<int, Json::Object> promotions;
  DbRegularRndQuest regularQuests;
  DbConstants constants;
  std::map<int, DbLevels::DbLevel> levels;
  std::vector<DbLocation> locations;
  DbMap map;
  DbDifferentDisasters disasters;
  DbExpansions expansions;
  DbResourceExchange exchange;
  DbBankAndroid bank;
  DbSpeedupCosts speedUps;
};

}  // namespace practice
