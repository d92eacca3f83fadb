/*
 * Tells the owner through its callback first, then clears the timer and raises OnTimer.
 */
#include "game/city/entities/states/DisasteringState.h"

void DisasteringState::OnEnd() {
  onEnd();
  TimerState::OnEnd();
}
