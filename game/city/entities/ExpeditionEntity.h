#pragma once
#include "game/city/entities/DecorEntity.h"

// What can be cleared away on an expedition, bit by bit, for the energy of expeditions.
class ExpeditionEntity : public DecorEntity {
 public:
  int Health = 0;                      // energy still needed
  std::vector<Resource> DestroyBonus;  // still to be found in it

  void Init(const Place& place, const EntityData& data, const Json::Object* adInfo) override;
  int GetOriginalHealth() const;
  void OnEnergyHealthChanged() { energyHealthChangedSubject.Next(Health); }
  Stream<int> EnergyHealthChangedObservable() const { return energyHealthChangedSubject; }

 private:
  Subject<int> energyHealthChangedSubject;
};
