#pragma once
#include <optional>
#include <string>
#include <vector>

#include "game/base/Direction.h"
#include "game/base/Vector2i.h"
#include "game/config/Production.h"
#include "game/config/UpgradeData.h"
#include "game/rules/EntityKinds.h"
#include "game/rules/ProductionSlotData.h"
#include "game/rules/Resource.h"

struct DbEntity;

enum class EntityType { Building, Decor };

struct EntityViewData {
  std::string model;  // the base name of all its assets
  std::optional<std::string> animationModel;
  std::optional<std::string> stepAnimationModel;
  std::string realAnimationModel;
  BuildingViewType buildingViewType = BuildingViewType::none;
  bool noBuildingStepsTooltip = false;
  RenderType renderType = RenderType::render2d;

  explicit EntityViewData(const DbEntity& record);
};

// Where people enter a finished building.
struct EntityDoorData {
  Direction dir = Direction::none;
  float offset = 0;  // along that side
  float depth = 0;

  static EntityDoorData Parse(const std::string& text);  // "sw:0.5" or "sw:0.5:0.2"
};

struct EntityMapData {
  enum class SmartConnectionType { None, Road, Fence, Sidewalk };

  Vector2i size;  // in cells, seen from the south-east
  bool isMovable = true;
  bool isStorable = true;
  bool isRotatable = true;
  bool isLocked = false;  // shown, but not usable yet
  bool needRoad = false;
  bool needUnlockedExpansion = true;
  std::optional<int> forbiddenZoneId;
  std::optional<int> forbiddenZoneRadius;
  std::optional<SmartConnectionType> smartConnectionId;  // pieces that join their neighbours
  std::optional<EntityDoorData> doorData;
  std::optional<std::vector<std::string>> locations;  // nothing stands for everywhere

  EntityMapData(const DbEntity& record, bool isMapObject, bool isDecor);

  std::vector<std::string> GetAvailableLocations() const;
  bool IsAllowedInLocation(const std::string& location) const;
  std::string LocationNames() const;           // where it can stand, for the player
  int SmartConnectionVisibilityOrder() const;  // when a location is shown: roads, then sidewalks, fences, everything else
};

// What opens it in the shop.
struct EntityUnlockData {
  std::optional<int> unlockCost;  // cash, to have it at once
  std::optional<int> level;
  std::optional<int> needBuilding;
  std::optional<int> quest;
  std::optional<int> needPopulation;
  std::string needLocation;
};

struct EntityShopData {
  int xmlIndex = 0;  // its place among the records of its table
  ShopPage shopPage = ShopPage::NEW;
  ShopView shopView = ShopView::none;
  int decorTags = 0;  // one bit for each tag
  std::vector<Resource> price;
  bool unique = false;
  std::optional<int> uniqueId;
  std::vector<Loot> onBuyAwards;

  EntityShopData(const DbEntity& record, int xmlIndex);
  bool HasTag(DecorTag tag) const { return decorTags >> int(tag) & 1; }
};

struct DecorBonusData {
  int percent = 0;  // on the income of the houses around it
  int radius = 0;
};

struct EntityDecorData {
  int id = 0;
  DecorType type = DecorType::None;
  bool isStatic = false;
  std::string demolishAnimationModel;
  std::optional<DecorBonusData> bonusData;
  std::vector<Resource> destroyPrice;
  std::vector<Resource> shotPrice;
  std::vector<int> photoShootSegments;
  bool photoShootRespawnable = false;

  explicit EntityDecorData(const DbEntity& record);
};

enum class BuildingStepType { Click, Quest, Time, Price };

struct BuildingStep {
  BuildingStepType type = BuildingStepType::Click;
  std::optional<int> questId;
  std::optional<std::chrono::seconds> time;
  std::optional<std::chrono::seconds> cooldown;  // quest steps: between its start and its end
  std::vector<Resource> price;
};

struct EntityBuildingData {
  BuildingType type = BuildingType::None;
  std::vector<BuildingStep> buildSteps;  // none: finished from the start
  std::optional<UpgradeData> upgrade;
  std::optional<int> upgradesFrom;
  std::optional<int> customBuildKey;
  std::optional<int> populationIncrease;
  std::optional<int> maxPopulationIncrease;
  ::Productions productions;
  std::vector<ProductionSlotData> productionSlots;
  bool isFarm = false;
  bool canFire = true;
  bool isMapObject = false;
  std::string windowPrefix;
  std::optional<int> needExpansionsPerHouse;

  EntityBuildingData(const DbEntity& record, bool isMapObject);

  bool LacksIncome() const;  // a house or a business that has nothing to do

  static std::vector<BuildingStep> GetBuildingSteps(const DbEntity& record);
  static std::optional<Production> GetProduction(const DbEntity& record);
};

// The other looks of a map object.
struct UserData {
  std::string baseModel;
  std::string baseAnimModel;
  std::string alternateModel;
  std::string alternateAnimModel;

  static std::optional<UserData> CreateUserData(const DbEntity& record);
};

// Everything that the configuration says of a building, a piece of decor, a road, an obstacle or a fixed object of a location.
struct EntityData {
  int id = 0;
  EntityType type = EntityType::Building;
  bool isNoTransparent = false;
  bool hiddenMobile = false;
  std::optional<int> buildingCountLimit;
  EntityViewData viewData;
  EntityMapData mapData;
  EntityUnlockData unlockData;
  std::optional<EntityShopData> shopData;          // not for map objects
  std::optional<EntityBuildingData> buildingData;  // buildings and map objects
  std::optional<EntityDecorData> decorData;        // decor
  std::optional<UserData> userData;                // map objects

  EntityData(const DbEntity& record, EntityType type, int xmlIndex);  // map objects have the index -1

  std::string Thumb() const { return viewData.model + "_thumb"; }
  std::string BingoThumb() const { return viewData.model + "_thumb_bingo"; }
  std::string IconSmallPreview() const { return viewData.model + "_preview_small"; }
  std::string BuildKey() const;  // of the word on the button for its next step

  int BaseUpgradeEntityId() const;  // where its chain of upgrades began
  bool IsUpgradeOf(int baseEntityId) const;
  bool IncludeInBuild() const { return !hiddenMobile; }
  std::string ToString() const { return viewData.model + ":" + std::to_string(id); }
};
