/*
 * Describes the things that can stand on the map: decorations, buildings and map objects. All
 * three use the same wide DbEntity record, and the containers at the end differ in the file they
 * name, so a field added to DbEntity is there for all of them. The visitor starts at a container,
 * enters its items and from there the nested records for limits, steps, upgrades, slots and user
 * data. Optional members keep a value that was not given apart from a real zero or false.
 */
#pragma once
#include "engine/base/Describe.h"
#include "game/rules/ConfigFile.h"
#include "game/rules/EntityKinds.h"
#include "game/rules/records/DbResource.h"

/* One build step. An empty optional means the step states no such value, which is not the same as
   a cooldown or build time of 0. */
struct DbNeedStep {
  int id = 0;
  std::optional<int> cooldown;
  std::optional<int> quest;
  std::optional<int> buildTime;
  std::vector<DbResource> resources;

  template <class Fields>
  void Describe(Fields& f) {
    f("id", id, Attribute);
    f("cooldown", cooldown);
    f("quest", quest);
    f("buildTime", buildTime);
    f("resources", resources, Items("resource"));
  }
};

/* One entry of an entity's buildingLimits list: a count together with the conditions that go with
   it. Conditions left out stay empty, so test each before comparing; a plain 0 would read as a
   real requirement. */
struct DbBuildingLimit {
  int count = 0;
  std::optional<int> unlockCost;
  std::optional<int> needPopulation;
  std::optional<int> level;
  std::optional<int> needBuilding;
  std::string locationType;
  std::optional<int> placeTimer;
  std::optional<int> buildTimer;

  template <class Fields>
  void Describe(Fields& f) {
    f("count", count);
    f("unlockCost", unlockCost);
    f("needPopulation", needPopulation);
    f("level", level);
    f("needBuilding", needBuilding);
    f("location", locationType);
    f("placeTimer", placeTimer);
    f("buildTimer", buildTimer);
  }
};

struct DbEntity {
  struct DbUserData {
    struct DbModelDescr {
      std::string model;
      std::string animation;

      template <class Fields>
      void Describe(Fields& f) {
        f("model", model);
        f("animation", animation);
      }
    };

    bool noBuildingStepsTooltip = false;
    bool unmovable = false;
    bool unstorable = false;
    bool unrotatable = false;
    /* Has three states: true, false and not given. The plain flags around it cannot tell the last
       two apart, so check has_value() before falling back to a default. */
    std::optional<bool> needRoad;
    bool needUnlockedExpansion = false;
    std::optional<int> customBuildKeys;
    bool farm = false;
    bool noFire = false;
    std::optional<DbModelDescr> baseModelDescr;
    std::optional<DbModelDescr> alternateModelDescr;

    template <class Fields>
    void Describe(Fields& f) {
      f("noBuildingStepsTooltip", noBuildingStepsTooltip);
      f("unmovable", unmovable);
      f("unstorable", unstorable);
      f("unrotatable", unrotatable);
      f("needRoad", needRoad);
      f("needUnlockedExpansion", needUnlockedExpansion);
      f("customBuildKeys", customBuildKeys);
      f("farm", farm);
      f("noFire", noFire);
      f("base", baseModelDescr);
      f("alternate", alternateModelDescr);
    }
  };

  struct DbTag {
    /* A freshly built tag already reads as roadfence, but enabled starts as false, so look at both
       members. */
    DecorTag id = DecorTag::roadfence;
    bool enabled = false;

    template <class Fields>
    void Describe(Fields& f) {
      f("id", id, Attribute);
      /* Marked Text, so the flag is the content of the tag element itself, next to its id
         attribute, and not a child element named enabled. */
      f("enabled", enabled, Text);
    }
  };

  struct DbUpgradeData {
    int id = 0;
    std::string event;
    std::string data;
    std::optional<int> needQuest;

    template <class Fields>
    void Describe(Fields& f) {
      f("id", id, Attribute);
      f("event", event);
      f("data", data);
      f("needQuest", needQuest);
    }
  };

  struct DbSurroundBonus {
    int percent = 0;
    int radius = 0;

    template <class Fields>
    void Describe(Fields& f) {
      f("percent", percent);
      f("radius", radius);
    }
  };

  /* One place in the production queue with its own price; DbEntity lists these under the config
     name productionQueue. */
  struct DbProductionSlot {
    int id = 0;
    std::vector<DbResource> priceResources;

    template <class Fields>
    void Describe(Fields& f) {
      f("id", id, Attribute);
      f("price", priceResources, Items("resource"));
    }
  };

  int id = 0;
  std::optional<bool> noTransparent;
  std::optional<bool> hiddenMobile;
  std::optional<int> forbiddenZoneId;
  std::optional<int> forbiddenZoneRadius;
  std::string alias;
  std::string model;
  std::string animation;
  std::string stepAnimation;
  std::string locations;
  std::optional<int> smartConnectionId;
  std::string door;
  int width = 0;
  int height = 0;
  std::optional<DbUserData> userData;
  BuildingViewType buildingViewType = BuildingViewType::none;
  RenderType renderType = RenderType::render2d;
  DecorType subType = DecorType::None;
  bool lockedMobile = false;
  std::vector<DbBuildingLimit> buildingLimits;
  ShopPage shopPage = ShopPage::NEW;
  ShopView shopViewMobile = ShopView::none;
  bool unique = false;
  std::vector<DbTag> tags;
  std::vector<DbResource> priceResources;
  std::vector<DbResource> onBuyItemsResources;
  BuildingType buildingType = BuildingType::None;
  int buildingSteps = 0;
  std::vector<DbNeedStep> needStepResources;
  std::optional<int> upgradesFrom;
  std::vector<DbUpgradeData> upgradeData;
  std::optional<int> populationInc;
  std::optional<int> maxPopulationInc;
  std::vector<DbResource> productionItems;
  int productionTime = 0;
  std::optional<int> needExpansionsPerHouse;
  std::optional<int> buildingCountLimit;
  std::optional<DbSurroundBonus> surroundBonus;
  std::string windowPrefix;
  std::vector<DbProductionSlot> productionSlots;
  std::vector<DbResource> destroyPrice;
  std::vector<DbResource> destroyBonus;
  bool isStatic = false;
  std::string demolishType;
  std::vector<int> photoShootSegments;
  bool photoShootRespawnable = false;
  std::vector<DbResource> shootPrice;
  /* From here to needLocation the entity carries unlock conditions of its own; DbBuildingLimit has
     similar ones for each of its counts. */
  std::optional<int> unlockCost;
  std::optional<int> level;
  std::optional<int> needBuilding;
  std::optional<int> quest;
  std::optional<int> needPopulation;
  std::string needLocation;

  template <class Fields>
  void Describe(Fields& f) {
    f("id", id, Attribute);
    f("noTransparent", noTransparent);
    f("hiddenMobile", hiddenMobile);
    f("forbiddenZoneId", forbiddenZoneId);
    f("forbiddenZoneRadius", forbiddenZoneRadius);
    f("alias", alias);
    f("model", model);
    f("animation", animation);
    f("stepAnimation", stepAnimation);
    f("location", locations);
    f("smartConnectionId", smartConnectionId);
    f("door", door);
    f("width", width);
    f("height", height);
    f("userData", userData);
    f("optimized", buildingViewType);
    f("renderType", renderType);
    f("subtype", subType);
    f("lockedMobile", lockedMobile);
    f("buildingLimits", buildingLimits, Items("buildingLimit"));
    f("shopPage", shopPage);
    f("shopViewMobile", shopViewMobile);
    f("unique", unique);
    f("tags", tags, Items("tag"));
    f("price", priceResources, Items("resource"));
    f("onBuyItems", onBuyItemsResources, Items("resource"));
    f("buildingType", buildingType);
    f("buildingSteps", buildingSteps);
    f("needStepResources", needStepResources, Items("step"));
    f("upgradesFrom", upgradesFrom);
    f("upgrades", upgradeData, Items("building"));
    f("populationInc", populationInc);
    f("maxPopulationInc", maxPopulationInc);
    f("productionItems", productionItems, Items("resource"));
    f("productionTime", productionTime);
    f("needExpansionsPerHouse", needExpansionsPerHouse);
    f("buildingCountLimit", buildingCountLimit);
    f("surroundBonus", surroundBonus);
    f("windowPrefix", windowPrefix);
    f("productionQueue", productionSlots, Items("slot"));
    f("destroyPrice", destroyPrice, Items("resource"));
    /* Its entries are named bonus, unlike those of destroyPrice, although both lists hold
       DbResource; the entry name has to match the data. */
    f("destroyBonus", destroyBonus, Items("bonus"));
    /* static is a C++ keyword, hence the different member name. */
    f("static", isStatic);
    f("demolishType", demolishType);
    /* Plain ints are listed the same way as records: seg entries 4 and 9 give {4, 9}. */
    f("photoShootSegments", photoShootSegments, Items("seg"));
    f("photoShootRespawnable", photoShootRespawnable);
    f("shootPrice", shootPrice, Items("resource"));
    f("unlockCost", unlockCost);
    f("level", level);
    f("needBuilding", needBuilding);
    f("quest", quest);
    f("needPopulation", needPopulation);
    f("needLocation", needLocation);
  }
};

/* Differs from BuildingsDbEntities and MapObjectsDbEntities in its file. They are separate types
   because configFile is a static member, one per type. */
struct DecorDbEntities {
  static constexpr ConfigFile configFile{"decor.xml", "items"};

  std::vector<DbEntity> items;

  template <class Fields>
  void Describe(Fields& f) {
    f("item", items, Repeated);
  }
};

struct BuildingsDbEntities {
  static constexpr ConfigFile configFile{"buildings.xml", "items"};

  std::vector<DbEntity> items;

  template <class Fields>
  void Describe(Fields& f) {
    f("item", items, Repeated);
  }
};

struct MapObjectsDbEntities {
  static constexpr ConfigFile configFile{"mapobjects.xml", "items"};

  std::vector<DbEntity> items;

  template <class Fields>
  void Describe(Fields& f) {
    f("item", items, Repeated);
  }
};
