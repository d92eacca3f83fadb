#pragma once
#include "game/features/tutorials/BaseTutorial.h"
#include "game/ui/ExtButton.h"

// Where can I get this? Leads to the best source at this moment.
class ResourceTutorial : public BaseTutorial {
 public:
  explicit ResourceTutorial(const Resource& wanted);  // also by the award of a quest
  ResourceTutorial(ResourceType wanted, bool ignoreCraft);

 private:
  void Plan(const ResourceType& wanted, bool ignoreCraft);
  bool TryItem(int itemId, bool ignoreCraft);
  bool TryBuildings(const ResourceType& wanted);
  void TrySourceOf(int itemId);
  void TryQuestAwards(const ResourceType& wanted);
  bool TakeOver(const std::shared_ptr<BaseTutorial>& script);
};
