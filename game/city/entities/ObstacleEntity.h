#pragma once
#include "game/base/RequestResult.h"
#include "game/city/entities/DecorEntity.h"

// A wild tree, a boulder: it stands in the way until the player pays to clear it.
class ObstacleEntity : public DecorEntity {
 public:
  const std::vector<Resource>& DestroyPrice() const { return Data->decorData->destroyPrice; }
  bool IsBeingDemolished() const;
  void Demolish();

  // Those that stand where these will. One that is being cleared already needs nothing more.
  static std::vector<Ref<ObstacleEntity>> Under(const std::vector<Entity*>& entities);
  // All that are in the way of something: one question, one payment, and they are gone. False if the player would rather not.
  static Routine Demolish(std::vector<Ref<ObstacleEntity>> obstacles, RequestResult<bool> answer,
                          std::function<bool()> isWanted = {});

 private:
  void OnPaid();
  void DestroyEntity();
  void SellEntity(Callback<> callback = {});

  bool isPaying = false;
};
