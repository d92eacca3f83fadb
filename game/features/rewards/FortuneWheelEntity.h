#pragma once
#include "game/base/TimerManager.h"
#include "game/city/entities/BuildingEntity.h"
#include "game/city/placement/BuildingInputHandlers.h"

// The wheel of fortune in the city. A sign over it says that a turn, or a film, costs nothing right now.
class FortuneWheelEntity : public BuildingEntity {
 public:
  static constexpr auto checkTime = std::chrono::seconds(10);

  ~FortuneWheelEntity() override;
  void Init(const Place& place, const EntityData& data, const Json::Object* adInfo) override;
  void ShowSign();

 protected:
  void SetFirstState() override;

 private:
  TimerPtr timer;
};

class FortuneWheelInputHandler : public BuildingInputHandler {
 public:
  using BuildingInputHandler::BuildingInputHandler;
  bool Interact() override;
};
