#pragma once
#include "game/city/entities/states/TimerState.h"
#include "game/config/Loot.h"

class BaseRequest;

enum class ProductionSlotStateType { InQueue, Prepare, InProgress, Complete };

// What lies on one bench of a workshop.
struct ProductionSlotState : Living {
  int productionId = 0;
  ::Duration duration{};
  std::optional<Moment> endTime;  // none before its turn is known
  ProductionSlotStateType type = ProductionSlotStateType::InQueue;

  ProductionSlotState(int productionId, ::Duration duration, std::optional<Moment> endTime);
};

// A workshop with something on its benches. They are served one after the other; what is done keeps its place until it is collected.
class ProductionQueueState : public TimerState {
 public:
  Event<> OnSlotsChanged;

  ProductionQueueState() : TimerState(EntityStateType::ProductionQueue) {}

  int SlotsCount() const { return int(slots.size()); }
  const ProductionSlotState* GetSlotState(int index) const;  // null for a free bench
  const ProductionSlotState* Running() const { return First(ProductionSlotStateType::InProgress); }
  std::optional<int> CurrentProductionId() const;
  std::vector<int> CompleteProductionIds() const;
  int LastCompleteSlotIndex() const;  // -1 if nothing is done
  bool IsAnyComplete() const { return LastCompleteSlotIndex() >= 0; }
  int SpeedUpCost() const;

  // Each `request` has just told the server; what follows waits for its answer.
  void Add(int productionId, ::Duration duration, BaseRequest& request);
  void SpeedUp(BaseRequest& request);
  void Restore(int productionId, ::Duration duration, Moment endTime);
  void StartNext();
  std::optional<int> Loot(int index);  // the production that was done there

  std::optional<TooltipType> Tooltip(const Entity&) const override { return {}; }

 protected:
  void OnEnd() override;

 private:
  ProductionSlotState* First(ProductionSlotStateType type) const;
  void Prepare(BaseRequest& request);
  void BeginNotBefore(const ProductionSlotState& added, Moment told);
  void EndPreparing();

  std::vector<std::unique_ptr<ProductionSlotState>> slots;
  Moment startsAt;  // of the one that is being prepared
  bool isAnswered = false;
};
