#pragma once
#include "game/features/tutorials/BaseTutorial.h"
#include "game/features/tutorials/scripts/BuildTutorials.h"

// Starts the work of a factory, or ends it if that is what is wanted.
class StartProductionTutorial : public BaseTutorial {
 public:
  StartProductionTutorial(int entityId, int productId, bool isComplete);
};

// To a building that brings this, or to another source of it.
class ProduceEarnTutorial : public BaseTutorial {
 public:
  explicit ProduceEarnTutorial(AwardType type);
  explicit ProduceEarnTutorial(int itemId);
};

// A first production, with a few words.
class ProductionWithHelpTutorial : public BaseTutorial {
 public:
  ProductionWithHelpTutorial(int entityId, int productId);
};

// 0 stands for any.
class CollectFromBuildingTutorial : public BaseBuildingTutorial {
 public:
  explicit CollectFromBuildingTutorial(int entityId);
};

class CollectFromHousesTutorial : public BaseTutorial {
 public:
  explicit CollectFromHousesTutorial(int entityId);
};
