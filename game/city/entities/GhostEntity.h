#pragma once
#include "game/city/entities/ExpeditionEntity.h"

// A ghost on the map of an expedition. It comes out when its time has come, and stays until it has been photographed often enough.
class GhostEntity : public ExpeditionEntity {
 public:
  bool WasSeen = false;               // the player has been on its map since it was called
  std::vector<int> ShootsDamage;      // what the coming shots will do, as the server has drawn it
  size_t CurrentShoot = 0;            // the next one of them
  std::optional<Moment> RespawnTime;  // when it comes out, or came; none while it is at home

  void Init(const Place& place, const EntityData& data, const Json::Object* adInfo) override;

  bool IsActive() const { return isActive; }  // it is out
  bool IsRespawnable() const { return Data->decorData->photoShootRespawnable; }
  std::optional<int> NextDamage() const;
  void Call(Moment endTime);  // at once if that has passed
  void GoHome();

 private:
  void MakeActiveState(bool active);

  bool isActive = false;
};
