#pragma once
#include <memory>
#include <unordered_map>
#include <vector>

#include "game/base/RequestResult.h"
#include "game/base/Singleton.h"

class ActionsDB;
class BankDB;
class BuildingsDB;
class CharactersDB;
class ChinaStopList;
class ConstantsDB;
class CraftDB;
class CutSceneDB;
class DecorDB;
class ExpansionsDB;
class IDbHandler;
class Inflections;
class ItemsDB;
class LevelsDB;
class Loader;
class MapDB;
class MapObjectsDB;
class ProductionsDB;
class QuestUpgradesDB;
class QuestsDB;
class ResourceExchangeDB;
class SkipCostsDB;
class SpeedUpCostDB;
class VectorsDB;
struct ActionData;
struct BuildingProduction;
struct CraftData;
struct DbAchievements;
struct DbDailyBonus;
struct DbDisastersRoot;
struct DbEnergyClient;
struct DbEventItem;
struct DbEvents;
struct DbExpedition;
struct DbExpeditions;
struct DbFriendLimits;
struct DbLocation;
struct DbLocations;
struct DbRegularRndQuest;
struct DbSkin;
struct DbSkins;
struct DbStickerbook;
struct DbStickers;
struct EntityData;
struct ItemData;
struct LevelData;
struct Resource;
enum class AwardType;
enum class EntityType;
template <class T>
class ConfigDbHandler;

// The configuration of the game, loaded anew in every session. Tables stand here under their own names:
//
//   auto* item = DataBaseController::Instance().GetItemData(10108);
//   auto& cost = DataBaseController::Instance().skipCostsDB->energyPrice;
//
// Get… gives null for an unknown id unless it says otherwise, GetNonNull… throws and names the id.
//
// A table without a handler of its own is a ConfigDbHandler and offers its raw records. To give it one, change its type here; the
// place in the order of loading stays.
class DataBaseController : public Living, public Singleton<DataBaseController> {
 public:
  DataBaseController();  // in the .cpp, so that whoever looks something up need not compile every table
  ~DataBaseController();

  std::unique_ptr<ConstantsDB> constantsDB;
  std::unique_ptr<ItemsDB> itemsDB;
  std::unique_ptr<ProductionsDB> productionsDB;
  std::unique_ptr<QuestUpgradesDB> questUpgradesDB;
  std::unique_ptr<DecorDB> decorDb;
  std::unique_ptr<BuildingsDB> buildingsDb;
  std::unique_ptr<MapObjectsDB> mapObjectsDb;
  std::unique_ptr<QuestsDB> questsDB;
  std::unique_ptr<ResourceExchangeDB> resourceExchangeDB;
  std::unique_ptr<ConfigDbHandler<DbRegularRndQuest>> regularRNDQuestsDB;
  std::unique_ptr<ActionsDB> actionsDB;
  std::unique_ptr<ConfigDbHandler<DbSkins>> skinsDB;
  std::unique_ptr<ConfigDbHandler<DbAchievements>> achievementsDB;
  std::unique_ptr<CraftDB> craftDB;
  std::unique_ptr<CutSceneDB> cutSceneDB;
  std::unique_ptr<CharactersDB> charactersDB;
  std::unique_ptr<ConfigDbHandler<DbEvents>> eventsDB;
  std::unique_ptr<ExpansionsDB> expansionsDB;
  std::unique_ptr<LevelsDB> levelsDB;
  std::unique_ptr<ConfigDbHandler<DbLocations>> locationsDB;
  std::unique_ptr<ConfigDbHandler<DbExpeditions>> expeditionDB;
  std::unique_ptr<ConfigDbHandler<DbEnergyClient>> energyClientDB;
  std::unique_ptr<ConfigDbHandler<DbDailyBonus>> dailyBonusDB;
  std::unique_ptr<ConfigDbHandler<DbDisastersRoot>> disasterDB;
  std::unique_ptr<SkipCostsDB> skipCostsDB;
  std::unique_ptr<SpeedUpCostDB> speedUpCostDB;
  std::unique_ptr<ConfigDbHandler<DbFriendLimits>> friendLimitsDb;
  std::unique_ptr<ConfigDbHandler<DbStickers>> stickersDB;
  std::unique_ptr<ConfigDbHandler<DbStickerbook>> stickerbookData;
  std::unique_ptr<BankDB> bankDB;
  std::unique_ptr<Inflections> inflections;
  std::unique_ptr<MapDB> mapDB;
  std::unique_ptr<VectorsDB> vectorsDB;
  std::unique_ptr<ChinaStopList> chinaStopList;

  // Fetches the archive and loads every table. False if the archive or the list of forbidden names can't be had; a table that
  // can't be read throws out of the loading routine.
  RequestResult<bool> Init();
  void Load(Loader& loader);  // every table, at once
  void StartExecuting();      // the last step of the start-up
  void Clear();

  const EntityData* GetEntityData(int entityId) const;
  const EntityData& GetNonNullEntityData(int entityId) const;
  const std::vector<const EntityData*>& Entities() const { return entities; }  // decor, then buildings, then map objects
  std::vector<const EntityData*> GetEntityDataByType(EntityType type) const;

  const ItemData* GetItemData(int itemId) const;
  const ItemData* GetItemData(const Resource& item) const;
  const LevelData* GetLevelData(int level) const;
  const DbLocation& GetLocationData(const std::string& locationId) const;  // throws for an unknown id, like the next one
  const DbExpedition& GetExpeditionData(const std::string& expeditionId) const;

  const CraftData* GetCraftData(int craftId) const;
  const std::vector<const CraftData*>& GetEntityCrafts(int entityId) const;

  // The parties of the clubs.
  const DbEventItem* GetEventDataById(int eventId) const;
  const DbEventItem* GetEventDataByBuildingId(int buildingId) const;
  const DbEventItem* GetEventDataByBuildingItem(int itemId) const;  // that gives this item

  const DbSkin* GetSkinDataBySkinId(int skinId) const;
  std::vector<const DbSkin*> GetSkinsByEntityId(int entityId) const;

  const ActionData* GetActionData(int id) const;
  const ActionData& GetNonNullActionData(int id) const;
  const ActionData* GetDataByProductId(const std::string& productId) const;

  // Which buildings yield an item, or an award at all. Null until the first session has started executing.
  using ItemSources = std::unordered_map<int, std::vector<BuildingProduction>>;
  using AwardSources = std::unordered_map<AwardType, std::vector<int>>;
  const ItemSources* BuildingsByItemId() const { return dbInitialized ? &buildingsByItemId : nullptr; }
  const AwardSources* BuildingsIdsByAwardType() const { return dbInitialized ? &buildingsIdsByAwardType : nullptr; }

  // The records of a table as they were read, or those with an id; nothing if there are none.
  std::optional<Json> FindRecords(std::string_view fileName, std::string_view id = {}) const;

 private:
  Routine InternalInit(RequestResult<bool> result);
  Routine FetchTables(RequestResult<bool> result);
  Routine InitStopList(RequestResult<bool> result);

  template <auto table>
  static void LoadTable(DataBaseController& db, Loader& loader);

  void LoadBank(Loader& loader);
  void PrepareEntities();
  void CheckExpeditions() const;
  void MakeBuildingsDropDictionary();
  void AddClubBonus(const EntityData& club);
  void AddProductions(const EntityData& building);

  std::vector<const EntityData*> entities;
  std::unordered_map<int, const EntityData*> entitiesById;
  std::unique_ptr<IDbHandler> bankTable;
  std::vector<IDbHandler*> handlers;
  ItemSources buildingsByItemId;
  AwardSources buildingsIdsByAwardType;
  bool dbInitialized = false;
};
