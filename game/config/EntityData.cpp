/*
 * Turns a raw entity record into the parts the game works with: looks, place on the map, shop
 * entry, and either decor or building data. The EntityData constructor decides from the type and
 * the sign of xmlIndex which optional parts exist. Building data also draws on the production and
 * quest upgrade tables through DataBaseController, so those must be loaded first. Questions about
 * locations and upgrade chains are answered at call time and need the location table and the
 * entity index.
 */
#include "game/config/EntityData.h"

#include <charconv>

#include "game/base/Logger.h"
#include "game/config/ConfigDbHandler.h"
#include "game/config/DataBaseController.h"
#include "game/config/Localization.h"
#include "game/config/ProductionsDB.h"
#include "game/config/QuestUpgradesDB.h"
#include "game/rules/Ids.h"
#include "game/rules/records/DbEntity.h"
#include "game/rules/records/DbLocations.h"

namespace {

// Gives one part more than there are separators and keeps empty ones: "a,,b" becomes "a", "" and
// "b". An empty text gives one empty part, not none.
std::vector<std::string> Split(const std::string& text, char separator) {
  std::vector<std::string> parts;
  size_t start = 0;
  for (size_t end; (end = text.find(separator, start)) != text.npos; start = end + 1) {
    parts.push_back(text.substr(start, end - start));
  }
  parts.push_back(text.substr(start));
  return parts;
}

float ReadFloat(const std::string& text) {
  float number = 0;
  auto [end, error] = std::from_chars(text.data(), text.data() + text.size(), number);
  // The whole text has to be used up, so "1.5" passes while "1.5x" and an empty text throw.
  // from_chars ignores the locale, so the decimal sign is a point on every device.
  if (error == std::errc() && end == text.data() + text.size()) return number;
  throw std::invalid_argument(fmt::format("\"{}\" is not a number", text));
}

Direction ReadDirection(const std::string& text) {
  if (auto direction = TryValueNamed<Direction>(text)) return *direction;
  throw std::invalid_argument(fmt::format("\"{}\" is no direction", text));
}

std::optional<std::chrono::seconds> InSeconds(std::optional<int> count) {
  if (!count) return {};
  return std::chrono::seconds(*count);
}

}  // namespace

EntityViewData::EntityViewData(const DbEntity& record)
    : model(record.model),
      realAnimationModel(record.animation),
      buildingViewType(record.buildingViewType),
      noBuildingStepsTooltip(record.userData && record.userData->noBuildingStepsTooltip),
      renderType(record.renderType) {
  // The animation field only tells whether there is one; the name comes from the model. A model
  // "mill" with any animation gives "mill_anim", and the step animation gets the same name.
  if (!record.animation.empty()) animationModel = model + "_anim";
  if (!record.stepAnimation.empty()) stepAnimationModel = model + "_anim";
}

EntityDoorData EntityDoorData::Parse(const std::string& text) {
  auto parts = Split(text, ':');
  if (parts.size() < 2) throw std::invalid_argument(fmt::format("\"{}\" is no door", text));
  // A direction and a number are required. The third part is 0 when left out, and further parts
  // are ignored.
  return {ReadDirection(parts[0]), ReadFloat(parts[1]), parts.size() > 2 ? ReadFloat(parts[2]) : 0};
}

EntityMapData::EntityMapData(const DbEntity& record, bool isMapObject, bool isDecor)
    : size{record.width, record.height},
      isLocked(record.lockedMobile),
      needRoad(!isDecor && !isMapObject),
      forbiddenZoneId(record.forbiddenZoneId),
      forbiddenZoneRadius(record.forbiddenZoneRadius) {
  if (auto& user = record.userData) {
    isMovable = !user->unmovable;
    isStorable = !user->unstorable;
    isRotatable = !user->unrotatable;
    needRoad = user->needRoad.value_or(needRoad);
    needUnlockedExpansion = user->needUnlockedExpansion;
  }
  if (record.smartConnectionId) smartConnectionId = SmartConnectionType(*record.smartConnectionId);
  if (!isDecor && !isMapObject && !record.door.empty()) doorData = EntityDoorData::Parse(record.door);
  if (!record.locations.empty()) locations = Split(record.locations, ',');

  // Set after the record's own value, so a bridge connects as a road whatever the table says.
  if (record.id == EntityID::BRIDGE) smartConnectionId = SmartConnectionType::Road;
  // The rules for obstacles and map objects stand last because they overrule the record and its
  // user data. Clearing the locations of an obstacle doesn't forbid it anywhere: without a list it
  // is allowed in every location.
  if (isDecor && record.subType == DecorType::Obstacle) {
    isMovable = isStorable = isRotatable = false;
    locations.reset();
    forbiddenZoneId.reset();
    forbiddenZoneRadius.reset();
    smartConnectionId.reset();
  }
  if (isMapObject) isMovable = isStorable = isRotatable = needUnlockedExpansion = false;
}

std::vector<std::string> EntityMapData::GetAvailableLocations() const {
  if (locations) return *locations;
  std::vector<std::string> all;
  for (auto& location : DataBaseController::Instance().locationsDB->db.locations) all.push_back(location.id);
  return all;
}

bool EntityMapData::IsAllowedInLocation(const std::string& location) const {
  // Without a list every location is allowed; with one, only an exact match counts.
  return !locations || std::find(locations->begin(), locations->end(), location) != locations->end();
}

std::string EntityMapData::LocationNames() const {
  std::string names;
  for (auto& location : DataBaseController::Instance().locationsDB->db.locations) {
    // The comma is put before each name except the first one added, so locations that are left out
    // leave no stray separators.
    if (IsAllowedInLocation(location.id)) names += (names.empty() ? "" : Localization::GetComma()) + Localization::Loc(location.locKeyName);
  }
  return names;
}

int EntityMapData::SmartConnectionVisibilityOrder() const {
  // Indexed by the number of the enum value, with None for a missing connection. A new or moved
  // SmartConnectionType needs its place changed here too.
  constexpr int order[] = {10, 0, 2, 1};
  return order[int(smartConnectionId.value_or(SmartConnectionType::None))];
}

EntityShopData::EntityShopData(const DbEntity& record, int xmlIndex)
    : xmlIndex(xmlIndex),
      shopPage(record.shopPage),
      shopView(record.shopViewMobile),
      price(Resource::CreateAll(record.priceResources)),
      unique(record.unique),
      onBuyAwards(Loot::CreateAll(record.onBuyItemsResources)) {
  for (auto& tag : record.tags) {
    // Each tag is one bit at the position of its number: a tag numbered 3 adds 8. Disabled tags
    // leave their bit unset.
    if (tag.enabled) decorTags |= 1 << int(tag.id);
  }
  // Obstacles carry this tag even if the record doesn't list it.
  if (record.subType == DecorType::Obstacle) decorTags |= 1 << int(DecorTag::obstacle);
}

EntityDecorData::EntityDecorData(const DbEntity& record)
    : id(record.id),
      type(record.subType),
      isStatic(record.isStatic),
      demolishAnimationModel(record.demolishType),
      destroyPrice(Resource::CreateAll(record.destroyPrice)),
      shotPrice(Resource::CreateAll(record.shootPrice)),
      photoShootSegments(record.photoShootSegments),
      photoShootRespawnable(record.photoShootRespawnable) {
  if (record.surroundBonus) bonusData = {record.surroundBonus->percent, record.surroundBonus->radius};
}

EntityBuildingData::EntityBuildingData(const DbEntity& record, bool isMapObject)
    : type(record.buildingType),
      buildSteps(GetBuildingSteps(record)),
      upgradesFrom(record.upgradesFrom),
      populationIncrease(record.populationInc),
      maxPopulationIncrease(record.maxPopulationInc),
      isMapObject(isMapObject),
      windowPrefix(record.windowPrefix),
      needExpansionsPerHouse(record.needExpansionsPerHouse) {
  auto& config = DataBaseController::Instance();
  auto& questUpgrades = config.questUpgradesDB->upgradesData;
  // The record's own upgrade comes before one from the quest upgrades, and only its first entry is
  // used.
  if (!record.upgradeData.empty()) {
    auto& next = record.upgradeData.front();
    upgrade = UpgradeData{record.id, next.id, next.needQuest, UpgradeType::end};
  } else if (auto found = questUpgrades.find(record.id); found != questUpgrades.end()) {
    upgrade = found->second;
  }

  if (record.productionItems.empty()) productions = config.productionsDB->GetProductions(record.id);
  else productions.emplace(1, *GetProduction(record));
  for (auto& slot : record.productionSlots) productionSlots.emplace_back(slot.id, Resource::CreateAll(slot.priceResources));
  // A craft building always has at least one slot; the one added here has the id 0 and is given no
  // price.
  if (productionSlots.empty() && type == BuildingType::Craft) productionSlots.emplace_back(0);

  if (auto& user = record.userData) {
    customBuildKey = user->customBuildKeys;
    isFarm = user->farm;
    canFire = !user->noFire;
  }
}

// True for a building of one of these types without a production numbered 1; other numbers don't
// count.
bool EntityBuildingData::LacksIncome() const {
  using enum BuildingType;
  bool needsOne = type == Simple || type == NewResidence || type == Business || type == Yacht || type == BoatStation;
  return needsOne && !productions.contains(1);
}

std::vector<BuildingStep> EntityBuildingData::GetBuildingSteps(const DbEntity& record) {
  // A negative count is treated as 0, which also keeps the conversion to size_t from giving a huge
  // size.
  std::vector<BuildingStep> steps(size_t(std::max(record.buildingSteps, 0)));
  if (steps.empty()) return steps;
  for (auto& need : record.needStepResources) {
    // Ids count from 1. One below is logged and skipped, while one above the count is logged and
    // ends the reading. With 3 steps and the ids 1, 2 and 4, the 4 stops the loop and the third
    // step keeps its defaults.
    if (need.id > record.buildingSteps || need.id < 1) {
      Logger::LogError(fmt::format("Entity #{} invalid number of constuction steps: buildingSteps ({}) != needStepResources({})", record.id,
                                   record.buildingSteps, record.needStepResources.size()));
      if (need.id < 1) continue;
      break;
    }
    BuildingStep step;
    // The first need found decides: quest, then time, then price. A cooldown is only kept for a
    // quest, and resources next to a quest or time are dropped.
    if (need.quest) step = {BuildingStepType::Quest, need.quest, {}, InSeconds(need.cooldown)};
    else if (need.buildTime) step = {BuildingStepType::Time, {}, InSeconds(need.buildTime)};
    else if (!need.resources.empty()) step = {BuildingStepType::Price, {}, {}, {}, Resource::CreateAll(need.resources)};
    // Placed by id, so the order in the record doesn't matter; if an id occurs twice, the later
    // one replaces the earlier.
    steps[size_t(need.id - 1)] = std::move(step);
  }
  return steps;
}

std::optional<Production> EntityBuildingData::GetProduction(const DbEntity& record) {
  auto& configured = DataBaseController::Instance().productionsDB->GetProductions(record.id);
  // A production 1 from the production table wins over the items in the record itself, which serve
  // only as the fallback.
  if (auto first = configured.find(1); first != configured.end()) return first->second;
  if (record.productionItems.empty()) return {};
  return Production(1, Loot::CreateAll(record.productionItems), float(record.productionTime));
}

std::optional<UserData> UserData::CreateUserData(const DbEntity& record) {
  if (!record.userData) return {};
  // A missing description is replaced by a default one, so the fields below can be read without
  // further checks.
  auto base = record.userData->baseModelDescr.value_or(DbEntity::DbUserData::DbModelDescr());
  auto alternate = record.userData->alternateModelDescr.value_or(DbEntity::DbUserData::DbModelDescr());
  return UserData{base.model, base.animation, alternate.model, alternate.animation};
}

EntityData::EntityData(const DbEntity& record, EntityType type, int xmlIndex)
    : id(record.id),
      type(type),
      isNoTransparent(record.noTransparent.value_or(false)),
      hiddenMobile(record.hiddenMobile.value_or(false)),
      buildingCountLimit(record.unique ? 1 : record.buildingCountLimit),
      viewData(record),
      mapData(record, xmlIndex < 0, type == EntityType::Decor),
      unlockData{record.unlockCost, record.level, record.needBuilding, record.quest, record.needPopulation, record.needLocation} {
  // A negative index marks a map object. It gets no shop data, and it is the only kind that keeps
  // user data. Every entity gets either decor or building data, never both, so code must test the
  // pointer it needs.
  bool isMapObject = xmlIndex < 0;
  if (!isMapObject) shopData.emplace(record, xmlIndex);
  if (type == EntityType::Decor) decorData.emplace(record);
  else buildingData.emplace(record, isMapObject);
  if (isMapObject) userData = UserData::CreateUserData(record);
}

std::string EntityData::BuildKey() const {
  bool hasOwnWord = buildingData && buildingData->customBuildKey;
  return hasOwnWord ? fmt::format("#BUILD_{}", id) : "#BUILD";
}

// Follows upgradesFrom down to the first entity without one: if 30 comes from 20 and 20 from 10,
// the result is 10. If 20 isn't in the tables, its id is returned as the last one known. The chain
// must not lead back to itself, or the loop doesn't end.
int EntityData::BaseUpgradeEntityId() const {
  auto* entity = this;
  while (entity->buildingData && entity->buildingData->upgradesFrom) {
    auto* from = DataBaseController::Instance().GetEntityData(*entity->buildingData->upgradesFrom);
    if (!from) return *entity->buildingData->upgradesFrom;
    entity = from;
  }
  return entity->id;
}

bool EntityData::IsUpgradeOf(int baseEntityId) const {
  for (auto* entity = this; entity && entity->buildingData && entity->buildingData->upgradesFrom;
       entity = DataBaseController::Instance().GetEntityData(*entity->buildingData->upgradesFrom)) {
    // The id is compared before the entity is looked up, so a base that isn't in the tables is
    // still recognised. An entity doesn't count as an upgrade of itself.
    if (entity->buildingData->upgradesFrom == baseEntityId) return true;
  }
  return false;
}
