#include "game/city/entities/states/PreparingState.h"

void PreparingState::Prepare() {
  prepared = true;
  if (!Timer()) OnPrepared.Raise();
}

void PreparingState::OnEnd() {
  TimerState::OnEnd();
  if (prepared) OnPrepared.Raise();
}
