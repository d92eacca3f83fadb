#pragma once
#include "game/city/entities/Entity.h"

class SimpleEntity;

// Trees, fences, roads, statues. Some make the houses around them richer, some stand only for a while.
class DecorEntity : public Entity {
 public:
  using Entity::Entity;
  void Init(const Place& place, const EntityData& data, const Json::Object* adInfo) override;

  void UpdateBonus();
  void AddToAffectedList(SimpleEntity& house);
  void RemoveFromAffectedList(SimpleEntity& house);

  void SetStored(bool isStored) override;
  bool CanMoveToWarehouse() const override { return !HasState(EntityStateType::Disabled) && Entity::CanMoveToWarehouse(); }
  void SetEnabled(bool) override { Entity::SetEnabled(true); }  // decor is never switched off

  void SetDieTime(Moment endTime);
  void RestoreDieTime();  // of one that the player has set down before
  const IReadOnlyTimer* Timer() const { return timer.get(); }

  void Destroy() override;

 private:
  void ClearBonus();
  void Activate();

  std::vector<Ref<SimpleEntity>> affectedEntities;
  TimerPtr timer;
};
