#include "game/city/entities/states/DisasteringState.h"

#include "game/city/tooltips/TooltipType.h"
#include "game/net/NetworkRequest.h"

void DisasteringState::OnEnd() {
  onEnd();
  TimerState::OnEnd();
}

std::optional<TooltipType> DisasteringState::Tooltip(const Entity&) const {
  if (!disaster) return {};
  return disaster->Type() == DisasterType::fire ? TooltipType::fire : TooltipType::flood;
}
