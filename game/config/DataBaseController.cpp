/*
 * Loads the game's configuration and answers lookups in it. Init empties the indexes, then fetches
 * the archive and the stop list side by side; Load runs a fixed list of steps that create the
 * tables and, in between, index the entities and check the expeditions. StartExecuting comes last
 * and works out which buildings yield what. The indexes and most lookups hand out pointers into
 * the tables, so these are valid only until the next load replaces them.
 */
#include "game/config/DataBaseController.h"

#include "engine/files/Settings.h"
#include "game/assets/HaulProcessor.h"
#include "game/base/BuildConfig.h"
#include "game/base/DebugController.h"
#include "game/base/Logger.h"
#include "game/base/MainController.h"
#include "game/base/Report.h"
#include "game/base/SimpleLogProfiler.h"
#include "game/config/ActionData.h"
#include "game/config/ActionsDB.h"
#include "game/config/BankDB.h"
#include "game/config/CharactersDB.h"
#include "game/config/ChinaStopList.h"
#include "game/config/ConfigDbHandler.h"
#include "game/config/ConfigsException.h"
#include "game/config/ConstantsDB.h"
#include "game/config/ContentLoaders.h"
#include "game/config/CraftDB.h"
#include "game/config/CraftData.h"
#include "game/config/CutSceneDB.h"
#include "game/config/EntityData.h"
#include "game/config/EntityTables.h"
#include "game/config/ExpansionsDB.h"
#include "game/config/Inflections.h"
#include "game/config/ItemData.h"
#include "game/config/ItemsDB.h"
#include "game/config/LevelData.h"
#include "game/config/LevelsDB.h"
#include "game/config/MapDB.h"
#include "game/config/MarketDataDb.h"
#include "game/config/ProductionsDB.h"
#include "game/config/QuestUpgradesDB.h"
#include "game/config/QuestsDB.h"
#include "game/config/ResourceExchangeDB.h"
#include "game/config/SkipCostsDB.h"
#include "game/config/SpeedUpCostDB.h"
#include "game/config/VectorsDB.h"
#include "game/rules/records/DbAchievements.h"
#include "game/rules/records/DbDailyBonus.h"
#include "game/rules/records/DbDisasters.h"
#include "game/rules/records/DbEnergyClient.h"
#include "game/rules/records/DbEvents.h"
#include "game/rules/records/DbExpeditions.h"
#include "game/rules/records/DbFriendLimits.h"
#include "game/rules/records/DbLocations.h"
#include "game/rules/records/DbRegularRndQuest.h"
#include "game/rules/records/DbSkins.h"
#include "game/rules/records/DbStickerbook.h"
#include "game/rules/records/DbStickers.h"

namespace {

template <class Handler>
void LoadOwn(Handler& handler, std::vector<IDbHandler*>& handlers, Loader& loader) {
  // Registered so that FindRecords can search the table later. The list doesn't own the handler,
  // which must live until Clear empties the list.
  handlers.push_back(&handler);
  loader.Process(handler);
}

template <class T, class Test>
const T* FindRecord(const std::vector<T>& records, Test test) {
  // The first match in table order wins. The pointer leads into the vector itself, so it lasts
  // only as long as the table is neither changed nor replaced.
  auto found = std::ranges::find_if(records, test);
  return found == records.end() ? nullptr : &*found;
}

// Those with that id, however deep they lie in the table.
void CollectRecords(const Json& json, std::string_view id, Json::Array& found) {
  if (auto* array = json.As<Json::Array>()) {
    for (auto& item : *array) CollectRecords(item, id, found);
  } else if (auto* object = json.As<Json::Object>()) {
    const Json* own = object->Find("id") ? object->Find("id") : object->Find("Id");
    // A string is written with its quotes, so both forms are compared: the id 12 finds the number
    // 12 as well as the string "12". A record that matches is taken whole and not searched for
    // further matches inside it.
    if (own && (own->Write() == id || own->Write() == fmt::format("\"{}\"", id))) return found.push_back(json);
    for (auto& [name, member] : *object) CollectRecords(member, id, found);
  }
}

}  // namespace

DataBaseController::DataBaseController() = default;
DataBaseController::~DataBaseController() = default;

RequestResult<bool> DataBaseController::Init() {
  // The entity index points into the tables that are about to be replaced, so it has to go before
  // loading starts.
  Clear();
  RequestResult<bool> result;
  MainController::Instance()->Start(InternalInit(result));
  return result;
}

Routine DataBaseController::InternalInit(RequestResult<bool> result) {
  RequestResult<bool> tables, stopList;
  // Both routines are started before either is awaited, so neither waits for the other to begin.
  // Both are also awaited when the first has failed, and the result comes only after the two have
  // finished.
  MainController::Instance()->Start(FetchTables(tables));
  MainController::Instance()->Start(InitStopList(stopList));
  bool hasTables = co_await tables;
  bool hasStopList = co_await stopList;
  result.OnResult(hasTables && hasStopList);
}

Routine DataBaseController::InitStopList(RequestResult<bool> result) {
  chinaStopList = std::make_unique<ChinaStopList>();
  bool isReady = co_await chinaStopList->Init();
  result.OnResult(isReady);
}

Routine DataBaseController::FetchTables(RequestResult<bool> result) {
  // The condition of the ?: is the whole ||, so the setting is read in a debug build or with
  // LoadDataLocal on. Otherwise the tables come from the archive.
  std::string localTables = BuildConfig::IsDebug || DebugController::Instance().LoadDataLocal ? Settings::Get("localTables") : "";
  if (!localTables.empty()) {  // for those who work on them
    SourceContentLoader loader(localTables);
    Load(loader);
    result.OnResult(true);
    co_return;
  }

  std::string name = OuterSite::Instance().configsData.mainName;
  SimpleLogProfiler whole("DataBaseController: Load(" + name + ")");
  auto archive = co_await HaulProcessor::Request(name);
  if (!archive) {
    result.OnResult(false);
    co_return;
  }
  // An optional lets the loader be built inside one timed step and still be there for the next
  // one, which reads the tables from it.
  std::optional<ZipContentLoader> loader;
  SimpleLogProfiler::Action("DataBaseController: ExtractArchive", [&] { loader.emplace(std::move(*archive)); });
  SimpleLogProfiler::Action("DataBaseController.DoProcess(loader=ZipContentLoader, platform=Android)", [&] { Load(*loader); });
  result.OnResult(true);
}

// Taking the member pointer as a template argument gives every table a function of the same
// signature, so that they fit into one array of steps. The handler is stored before it is loaded,
// so it can already be reached through the controller while its records are built.
template <auto table>
void DataBaseController::LoadTable(DataBaseController& db, Loader& loader) {
  auto& handler = db.*table;
  handler = std::make_unique<typename std::remove_reference_t<decltype(handler)>::element_type>();
  LoadOwn(*handler, db.handlers, loader);
}

// The order matters. Building records read productionsDB and questUpgradesDB, so these come before
// the entity tables; PrepareEntities needs all three entity tables, CheckExpeditions needs the
// locations and expeditions, and the vectors are made from the map table. A step that throws ends
// the loading and leaves the earlier tables in place.
void DataBaseController::Load(Loader& loader) {
  using Db = DataBaseController;
  using Step = void (*)(Db&, Loader&);
  // A table reads those above it while it builds its records.
  static constexpr Step steps[] = {
      LoadTable<&Db::constantsDB>,
      LoadTable<&Db::itemsDB>,
      LoadTable<&Db::productionsDB>,
      LoadTable<&Db::questUpgradesDB>,
      LoadTable<&Db::decorDb>,
      LoadTable<&Db::buildingsDb>,
      LoadTable<&Db::mapObjectsDb>,
      [](Db& db, Loader&) { db.PrepareEntities(); },
      LoadTable<&Db::questsDB>,
      LoadTable<&Db::resourceExchangeDB>,
      LoadTable<&Db::regularRNDQuestsDB>,
      LoadTable<&Db::actionsDB>,
      LoadTable<&Db::skinsDB>,
      LoadTable<&Db::achievementsDB>,
      LoadTable<&Db::craftDB>,
      LoadTable<&Db::cutSceneDB>,
      LoadTable<&Db::charactersDB>,
      LoadTable<&Db::eventsDB>,
      LoadTable<&Db::expansionsDB>,
      LoadTable<&Db::levelsDB>,
      LoadTable<&Db::locationsDB>,
      LoadTable<&Db::expeditionDB>,
      [](Db& db, Loader&) { db.CheckExpeditions(); },
      LoadTable<&Db::energyClientDB>,
      LoadTable<&Db::dailyBonusDB>,
      LoadTable<&Db::disasterDB>,
      LoadTable<&Db::skipCostsDB>,
      LoadTable<&Db::speedUpCostDB>,
      LoadTable<&Db::friendLimitsDb>,
      LoadTable<&Db::stickersDB>,
      LoadTable<&Db::stickerbookData>,
      [](Db& db, Loader& loader) { db.LoadBank(loader); },
      LoadTable<&Db::inflections>,
      LoadTable<&Db::mapDB>,
      [](Db& db, Loader& loader) { LoadOwn(MarketDataDb::Instance(), db.handlers, loader); },
      [](Db& db, Loader&) { db.vectorsDB = std::make_unique<VectorsDB>(db.mapDB->db.vectorDatas); },
  };
  for (auto step : steps) step(*this, loader);
}

void DataBaseController::LoadBank(Loader& loader) {
  // The type of the table differs by platform, so the lambda is generic and the table is kept as a
  // plain IDbHandler.
  auto load = [&](auto table) {
    LoadOwn(*table, handlers, loader);
    bankDB = std::make_unique<BankDB>(table->db);
    // Moving the pointer leaves the handler itself where it is, so the address LoadOwn registered
    // stays valid.
    bankTable = std::move(table);
  };
  if (BuildConfig::Platform == BuildPlatform::Android) return load(std::make_unique<ConfigDbHandler<DbBankAndroid>>());
  if (BuildConfig::Platform == BuildPlatform::iOs) return load(std::make_unique<ConfigDbHandler<DbBankIos>>());
  Logger::LogError(fmt::format("DataBaseController: BankDB: unsupported platform: {}", int(BuildConfig::Platform)));
  // An unsupported platform is logged but doesn't stop the loading; bankDB is still set, only
  // without a table behind it.
  bankDB = std::make_unique<BankDB>();
}

// Empties only the indexes; the tables stay until Load replaces them one by one. Since
// dbInitialized isn't reset, the building dictionaries are empty rather than null between a reload
// and the next StartExecuting.
void DataBaseController::Clear() {
  buildingsByItemId.clear();
  buildingsIdsByAwardType.clear();
  entities.clear();
  entitiesById.clear();
  handlers.clear();
}

void DataBaseController::PrepareEntities() {
  auto add = [this](const EntityData& entity) {
    // Ids have to be unique across decor, buildings and map objects together. try_emplace doesn't
    // overwrite, so a second entity with the same id shows up as a failed insertion.
    if (!entitiesById.try_emplace(entity.id, &entity).second) {
      throw ValidateException(fmt::format("two tables have an entity {}", entity.id));
    }
    entities.push_back(&entity);
  };
  for (auto& entity : decorDb->DecorData()) add(entity);
  for (auto& entity : buildingsDb->BuildingsData()) add(entity);
  for (auto& entity : mapObjectsDb->MapObjectsData()) add(entity);
  for (auto* entity : entities) {
    bool lacksIncome = entity->buildingData && entity->buildingData->LacksIncome();
    // This is only reported: the entity stays in the index and loading goes on.
    if (lacksIncome) Report::Error(fmt::format("entity {} has no production 1", entity->id));
  }
}

// Each of their locations belongs to one of them alone, and is over when a quest is.
void DataBaseController::CheckExpeditions() const {
  // One set serves both checks. Expedition ids get a prefix, so an expedition "a" is stored as
  // "expedition a" and doesn't clash with a location "a".
  std::set<std::string> known;
  for (auto& expedition : expeditionDB->db.expeditions) {
    if (!known.insert("expedition " + expedition.id).second) throw ValidateException("there are two expeditions " + expedition.id);
    for (auto& id : expedition.locations) {
      // GetLocationData throws for an unknown id, so this also proves that the location exists.
      if (!GetLocationData(id).finishQuest) throw ValidateException("the location " + id + " of an expedition has no finish quest");
      if (!known.insert(id).second) throw ValidateException("the location " + id + " belongs to two expeditions");
    }
  }
}

const DbExpedition& DataBaseController::GetExpeditionData(const std::string& expeditionId) const {
  auto& expeditions = expeditionDB->db.expeditions;
  auto found = std::ranges::find(expeditions, expeditionId, &DbExpedition::id);
  if (found != expeditions.end()) return *found;
  throw std::invalid_argument("No expedition with id " + expeditionId);
}

// Needs loaded tables, since it reads buildings and events. The flag is set after the dictionaries
// are filled, so their getters give null until the first filling is done. Entries are appended, so
// a repeated call needs a Clear in between.
void DataBaseController::StartExecuting() {
  MakeBuildingsDropDictionary();
  dbInitialized = true;
}

void DataBaseController::MakeBuildingsDropDictionary() {
  for (auto* entity : GetEntityDataByType(EntityType::Building)) {
    // What a club yields comes from its event and not from its productions.
    if (entity->buildingData->type == BuildingType::Club) AddClubBonus(*entity);
    else AddProductions(*entity);
  }
}

void DataBaseController::AddClubBonus(const EntityData& club) {
  auto* event = GetEventDataByBuildingId(club.id);
  // No event, an event without a bonus and a bonus without a resource all end up as an empty
  // optional, which the check below refuses together with a bonus that isn't an item.
  auto bonus = event && event->bonus ? event->bonus->resource : std::nullopt;
  if (!bonus || bonus->type != AwardType::item) {
    throw ValidateException(fmt::format("No event bonus specified for entity id={}", club.id));
  }
  // Only the building id is given, as no production stands behind this entry.
  buildingsByItemId[bonus->itemId].push_back({club.id});
}

void DataBaseController::AddProductions(const EntityData& building) {
  for (auto& [id, production] : building.buildingData->productions) {
    for (auto& loot : production.Outcoming()) {
      auto& resource = loot.resource;
      // One entry for each loot that is an item, so a building can appear more than once. If
      // building 7 gives item 50 in productions 1 and 2, item 50 gets the entries 7/1 and 7/2. The
      // pointer leads into the building's own data.
      if (resource.IsItem()) buildingsByItemId[*resource.id].push_back({building.id, id, &production});
      auto& sources = buildingsIdsByAwardType[resource.type];
      // Here a building counts once for each award type, however many of its productions give it:
      // building 7 from above is listed a single time.
      if (std::find(sources.begin(), sources.end(), building.id) == sources.end()) sources.push_back(building.id);
    }
  }
}

const EntityData* DataBaseController::GetEntityData(int entityId) const {
  auto found = entitiesById.find(entityId);
  return found == entitiesById.end() ? nullptr : found->second;
}

const EntityData& DataBaseController::GetNonNullEntityData(int entityId) const {
  if (auto* entity = GetEntityData(entityId)) return *entity;
  throw ConfigsException(fmt::format("no entity for id {}", entityId));
}

// Walks all entities and keeps their order, so the result follows the tables. The list is built
// anew on each call.
std::vector<const EntityData*> DataBaseController::GetEntityDataByType(EntityType type) const {
  std::vector<const EntityData*> found;
  std::copy_if(entities.begin(), entities.end(), std::back_inserter(found), [&](auto* entity) { return entity->type == type; });
  return found;
}

// Gives null also before the table has been created, so it may be asked early, as may GetLevelData
// and GetActionData.
const ItemData* DataBaseController::GetItemData(int itemId) const { return itemsDB ? itemsDB->GetItemData(itemId) : nullptr; }

const ItemData* DataBaseController::GetItemData(const Resource& item) const { return item.IsItem() ? GetItemData(*item.id) : nullptr; }

const LevelData* DataBaseController::GetLevelData(int level) const { return levelsDB ? levelsDB->GetLevelData(level) : nullptr; }

const DbLocation& DataBaseController::GetLocationData(const std::string& locationId) const {
  auto& locations = locationsDB->db.locations;
  auto found = std::ranges::find(locations, locationId, &DbLocation::id);
  if (found != locations.end()) return *found;
  throw std::invalid_argument("DataBaseController: GetLocationData: No location with id " + locationId);
}

// There is no such check here: craftDB has to be loaded before this or GetEntityCrafts is called.
const CraftData* DataBaseController::GetCraftData(int craftId) const { return craftDB->GetCraftData(craftId); }

const std::vector<const CraftData*>& DataBaseController::GetEntityCrafts(int entityId) const { return craftDB->GetEntityCrafts(entityId); }

const DbEventItem* DataBaseController::GetEventDataById(int eventId) const {
  return FindRecord(eventsDB->db.items, [&](auto& event) { return event.id == eventId; });
}

const DbEventItem* DataBaseController::GetEventDataByBuildingId(int buildingId) const {
  return FindRecord(eventsDB->db.items, [&](auto& event) { return event.buildingId == buildingId; });
}

const DbEventItem* DataBaseController::GetEventDataByBuildingItem(int itemId) const {
  return FindRecord(eventsDB->db.items, [&](auto& event) {
    // Both the bonus and its resource may be missing; either case gives an empty optional, and the
    // event is passed over.
    auto bonus = event.bonus ? event.bonus->resource : std::nullopt;
    return bonus && bonus->type == AwardType::item && bonus->itemId == itemId;
  });
}

const DbSkin* DataBaseController::GetSkinDataBySkinId(int skinId) const {
  return FindRecord(skinsDB->db.skins, [&](auto& skin) { return skin.id == skinId; });
}

std::vector<const DbSkin*> DataBaseController::GetSkinsByEntityId(int entityId) const {
  std::vector<const DbSkin*> found;
  for (auto& skin : skinsDB->db.skins) {
    if (skin.entityId == entityId) found.push_back(&skin);
  }
  return found;
}

const ActionData* DataBaseController::GetActionData(int id) const { return actionsDB ? actionsDB->AllData().Find(id) : nullptr; }

const ActionData& DataBaseController::GetNonNullActionData(int id) const {
  if (auto* action = GetActionData(id)) return *action;
  throw std::invalid_argument(fmt::format("actions.xml does not have such actionId {}", id));
}

// Goes through the actions in order, so the first one wins if several share a product id.
const ActionData* DataBaseController::GetDataByProductId(const std::string& productId) const {
  for (auto& action : actionsDB->AllData()) {
    if (action.googlePlayIAP == productId) return &action;
  }
  return nullptr;
}

std::optional<Json> DataBaseController::FindRecords(std::string_view fileName, std::string_view id) const {
  auto handler = std::find_if(handlers.begin(), handlers.end(), [&](auto* handler) { return handler->FileName() == fileName; });
  if (handler == handlers.end()) return {};
  // The whole table is turned into JSON on each call, even when a single record is wanted.
  Json table = (*handler)->ToJson();
  if (id.empty()) return table;
  Json::Array found;
  CollectRecords(table, id, found);
  // No match gives an empty optional and not an empty array, so callers have one case to test.
  if (found.empty()) return {};
  return found;
}
