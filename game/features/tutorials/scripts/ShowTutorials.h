#pragma once
#include "game/features/tutorials/BaseTutorial.h"
#include "game/rules/EntityKinds.h"

class Entity;
struct EntityData;

// Leads to a building: on the map, in the warehouse, in another location, or in the shop if the player has none.
class ShowBuildingTutorial : public BaseTutorial {
 public:
  explicit ShowBuildingTutorial(int entityId);
  explicit ShowBuildingTutorial(Entity& entity) { ShowBuilding(entity); }

 private:
  void ShowBuilding(Entity& entity);
};

class ShowInWarehouseTutorial : public BaseTutorial {
 public:
  explicit ShowInWarehouseTutorial(const EntityData& data);
};

// What the player has, wherever it is; nothing if he has none.
class ShowBuildingWithWarehouseTutorial : public BaseTutorial {
 public:
  explicit ShowBuildingWithWarehouseTutorial(int entityId);
};

// Any building of a kind: here, in the warehouse, or in the shop.
class ShowAnyEntityTutorial : public BaseTutorial {
 public:
  ShowAnyEntityTutorial(BuildingType type, bool finished, bool canBeMapObject);
};

class ShowBuildingsForPopulationTutorial : public BaseTutorial {
 public:
  ShowBuildingsForPopulationTutorial();
};

class ShowExpansionTutorial : public BaseTutorial {
 public:
  explicit ShowExpansionTutorial(int id);
};

class ShowQuestTutorial : public BaseTutorial {
 public:
  explicit ShowQuestTutorial(int questId);
};

class ShowFriendsWindowTutorial : public BaseTutorial {
 public:
  ShowFriendsWindowTutorial();
};

class ShowConnectFB : public BaseTutorial {
 public:
  ShowConnectFB();
};
