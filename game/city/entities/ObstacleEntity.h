#pragma once
#include "game/city/entities/DecorEntity.h"

// A wild tree, a boulder: it stands in the way until the player pays to clear it.
class ObstacleEntity : public DecorEntity {
 public:
  const std::vector<Resource>& DestroyPrice() const { return Data->decorData->destroyPrice; }
  bool IsBeingDemolished() const;
  void Demolish();

 private:
  void OnPaid();
  void SellEntity(Callback<> callback);

  bool isPaying = false;
};
