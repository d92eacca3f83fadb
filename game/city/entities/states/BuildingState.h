/*
 * Joins a construction step with the phase it is in: the workers depend on the phase alone, the
 * sign also on the step and the entity.
 */
#pragma once
#include "game/city/entities/states/TimerState.h"
#include "game/config/EntityData.h"

enum class BuildingStateType { NoCooldown, Cooldown, CooldownComplete };

// A construction step that waits for the player, for its cooldown, or for its time.
class BuildingState : public TimerState {
 public:
  BuildingState(::BuildingStateType type, const BuildingStep& buildStep)
      : TimerState(EntityStateType::Building), buildingStateType(type), buildStep(buildStep) {}

  ::BuildingStateType BuildingStateType() const { return buildingStateType; }
  const BuildingStep& BuildStep() const { return buildStep; }
  std::optional<TooltipType> Tooltip(const Entity&) const override;
  bool HasWorkers() const override { return buildingStateType == ::BuildingStateType::Cooldown; }

 private:
  ::BuildingStateType buildingStateType;
  // A copy, so the caller's step may go away; the reference from BuildStep lasts only as long as
  // this state.
  BuildingStep buildStep;
};
