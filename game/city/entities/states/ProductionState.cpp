#include "game/city/entities/states/ProductionState.h"

void ProductionState::OnEnd() {
  TimerState::OnEnd();
  ProductionFinished();
}
