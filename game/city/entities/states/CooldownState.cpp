#include "game/city/entities/states/CooldownState.h"

#include "engine/base/Clock.h"

CooldownState::CooldownState(const BuildingStep& buildStep, Moment endTime, Callback<> onComplete)
    : BuildingState(::BuildingStateType::Cooldown, buildStep), onComplete(std::move(onComplete)) {
  MakeTimer(endTime);
}

CooldownState::CooldownState(const BuildingStep& buildStep, Callback<> onComplete)
    : CooldownState(buildStep, Clock::Now() + buildStep.cooldown.value_or(std::chrono::seconds(0)), std::move(onComplete)) {}

void CooldownState::OnEnd() {
  onComplete();  // usually puts the next state in our place; we live on until the end of the frame
  BuildingState::OnEnd();
}
