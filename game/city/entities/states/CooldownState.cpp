#include "game/city/entities/states/CooldownState.h"

#include "engine/base/Clock.h"

CooldownState::CooldownState(const BuildingStep& buildStep, Moment endTime, Callback<> onComplete)
    : BuildingState(::BuildingStateType::Cooldown, buildStep), onComplete(std::move(onComplete)) {
  MakeTimer(endTime);
}

void CooldownState::OnEnd() {
  onComplete();  // usually puts the next state in our place; we live on until the end of the frame
  BuildingState::OnEnd();
}
