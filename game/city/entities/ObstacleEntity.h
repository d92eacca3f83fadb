#pragma once
#include "engine/base/Callback.h"
#include "game/base/RequestResult.h"
#include "game/city/entities/ExpeditionEntity.h"

// A wild tree, a boulder: it stands in the way until the player pays to clear it. On an expedition that goes blow by blow
// (ExpeditionDamage.cpp).
class ObstacleEntity : public ExpeditionEntity {
 public:
  const std::vector<Resource>& DestroyPriceFull() const { return Data->decorData->destroyPrice; }
  std::vector<Resource> DestroyPrice() const;  // what is left to pay; energy comes last
  bool IsBeingDemolished() const;
  void Demolish();

  // Those that stand where these will. One that is being cleared already needs nothing more.
  static std::vector<Ref<ObstacleEntity>> Under(const std::vector<Entity*>& entities);
  // All that are in the way of something: one question, one payment, and they are gone. False if the player would rather not.
  static Routine Demolish(std::vector<Ref<ObstacleEntity>> obstacles, RequestResult<bool> answer, std::function<bool()> isWanted = {});

 private:
  void OnPaid();
  void TrackPurchases();  // of what the payment lacks, until it has ended
  void ExpeditionDamage();
  void Damage(int energyCount, Callback<> onDone);
  void OnDamaged(int energyCount, const std::vector<Resource>& awards, const std::vector<Resource>& left);
  void DestroyEntity();
  void SellEntity(std::function<void(const std::vector<Resource>&)> onSold);
  Vector2 MapPixels() const;

  bool isPaying = false;
  Subscription purchases;
};
