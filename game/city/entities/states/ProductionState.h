/*
 * Carries the id of the running production together with its timer, and passes that id on at the
 * end.
 */
#pragma once
#include "game/city/entities/states/TimerState.h"

// A factory at work.
class ProductionState : public TimerState {
 public:
  Event<int> OnProductionEnd;  // productionId

  ProductionState(int currentProductionId, Moment endTime)
      : TimerState(endTime, EntityStateType::Timer), currentProductionId(currentProductionId) {}

  int CurrentProductionId() const { return currentProductionId; }
  std::optional<TooltipType> Tooltip(const Entity&) const override;
  std::string WorkAnimation(const Entity& factory) const override;
  // Only raises the event and leaves the timer alone; OnEnd calls it after the timer has been
  // cleared.
  void ProductionFinished() { OnProductionEnd.Raise(currentProductionId); }

 protected:
  void OnEnd() override;

 private:
  int currentProductionId;
};
