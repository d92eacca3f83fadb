#pragma once
#include "game/city/entities/BuildingEntity.h"
#include "game/city/entities/states/ProductionQueueState.h"

struct CraftData;

// A workshop. The player lays recipes on its benches, and can buy more benches.
class CraftEntity : public BuildingEntity {
 public:
  Event<> OnSlotsChanged;  // also when a bench was bought

  CraftEntity() : BuildingEntity(std::make_unique<EntityState>(EntityStateType::Waiting)) {}
  void Init(const Place& place, const EntityData& data, const Json::Object* adInfo) override;

  struct Saved {
    int productionId = 0;
    Moment endTime;
  };
  void InitState(const std::vector<Saved>& productions);
  void SetProductionSlotsCount(int count) { productionSlotsCount = count; }

  int ProductionSlotsCount() const { return productionSlotsCount; }                             // that the player owns
  ProductionQueueState* Queue() const { return dynamic_cast<ProductionQueueState*>(State()); }  // null if all benches are free
  bool CanStartProduction() const;                                                              // a bench is free
  static std::string WindowPath(const EntityData& workshop);                                    // some have one of their own

  // Each pays first. Nothing is taken if it has become pointless meanwhile.
  void TryToCraft(const CraftData& recipe, Callback<PayResult> callback = {});
  void TryToSpeedUp(Callback<PayResult> callback = {});
  void TryToBuySlot(Callback<PayResult> callback = {});

  // What was done on that bench; null if nothing was.
  std::optional<std::vector<Resource>> LootProductionSlot(int slotIndex);

 protected:
  void SetFirstState() override;

 private:
  std::unique_ptr<ProductionQueueState> MakeQueue();
  void StartProduction(const CraftData& recipe);

  int productionSlotsCount = 1;
};
