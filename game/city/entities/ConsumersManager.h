#pragma once
#include "engine/base/Event.h"
#include "game/profile/OfPlayer.h"
#include "game/rules/Resource.h"

class Entity;

// By what kind of goal something is wanted.
enum class CashSpendType { NotSpecified, RandomBingo, RandomPromotion, Regular, Orderboard, SeaOrderBoard, BuildingStepPrice };

// What somebody waits for, and in whose name it is paid for.
struct NeededItem {
  Resource item;
  CashSpendType cashSpendType = CashSpendType::NotSpecified;
  int questId = 0, exerciseIndex = 0, promotionId = 0;
  int entityId = 0;  // of the building site that needs it

  bool IsFulfilledBy(const Entity& entity) const;  // the building makes it
};
struct NeededProduction {
  int entityId = 0, productionId = 0;
  CashSpendType cashSpendType = CashSpendType::NotSpecified;
  int questId = 0, exerciseIndex = 0, promotionId = 0;

  bool IsFulfilledBy(const Entity& entity) const;
};

// A quest, a promotion, a building site: whoever waits for things.
class IConsumer {
 public:
  Event<> OnNeedsUpdated;

  virtual const std::vector<NeededItem>& NeededItems() const = 0;
  virtual const std::vector<NeededProduction>& NeededProductions() const;

 protected:
  ~IConsumer() = default;
};

// Adds up what all of them need. Who asks whether an item is still awaited, asks here.
class ConsumersManager : public OfPlayer<ConsumersManager> {
 public:
  struct Needs {
    std::vector<NeededItem> items;
    std::vector<NeededProduction> productions;
    bool IsAny() const { return !items.empty() || !productions.empty(); }
  };

  Event<> OnNeedsUpdated;

  void AddConsumers(const std::vector<IConsumer*>& added);  // answers come in the order in which they were added
  void RemoveConsumers(const std::vector<IConsumer*>& removed);
  void UpdateNeeds();

  std::vector<NeededItem> NeededItems() const;
  std::vector<NeededItem> GetNeededItems(int itemId) const;
  std::vector<NeededProduction> NeededProductions() const;
  std::vector<NeededProduction> GetNeededProductions(int entityId, int productionId) const;
  static std::vector<Resource> MergeResources(const std::vector<NeededItem>& needs);  // one for each item

  int GetNeededItemCount(int itemId) const;  // beyond what the player has; below zero if he has more
  bool IsWaitingForItem(int itemId) const { return GetNeededItemCount(itemId) > 0; }
  Needs NeedsFulfilledBy(const Entity& entity, bool currentProductionOnly) const;

 private:
  std::vector<std::pair<IConsumer*, Subscription>> consumers;
  std::vector<Resource> neededItemResources;
};
