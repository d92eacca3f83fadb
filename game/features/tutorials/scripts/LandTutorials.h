#pragma once
#include "game/city/entities/EntitySearchEngine.h"
#include "game/features/tutorials/BaseTutorial.h"

// To the nearest thing that can be cleared away, or to the land below it, if that isn't the player's.
class ObstacleTutorial : public BaseTutorial {
 public:
  explicit ObstacleTutorial(int obstacleId = 0);
  explicit ObstacleTutorial(EntitySearchEngine filter) { Plan(std::move(filter)); }
  static EntitySearchEngine CreateSearchFilter();

 private:
  void Plan(EntitySearchEngine filter);
};

// To one that the map's author has put somewhere.
class RemoveSpecificObstacleTutorial : public BaseTutorial {
 public:
  RemoveSpecificObstacleTutorial(int obstacleEditorId, const std::string& locationId);
};

// To the next land that can be bought.
class ShowManyExpansionsTutorial : public BaseTutorial {
 public:
  explicit ShowManyExpansionsTutorial(int needExpansionsCount);

 private:
  std::vector<int> GetExpansionsToUnlock(const std::string& location);
  void CheckNeighbors(int expansionId, std::vector<int>& list);
  void TravelWhereLandIsForSale(const std::string& here, bool canBeLocked);

  size_t needExpansionsCount;
  std::optional<int> expansionLockedByLevelOrBuilding;  // the last one met
};
