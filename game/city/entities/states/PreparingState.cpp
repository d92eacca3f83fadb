/*
 * Brings together two things that come in either order, the end of the timer and the server's
 * answer. Whichever is second raises OnPrepared.
 */
#include "game/city/entities/states/PreparingState.h"

#include "game/city/tooltips/TooltipType.h"
#include "game/net/NetworkController.h"

void PreparingState::Prepare() {
  prepared = true;
  // With a span ending at second 10 and a call sent at second 13, doneAt becomes 13; a call sent
  // at second 9 leaves it at 10.
  doneAt = std::max(doneAt, NetworkController::Instance()->SentAt());  // the call may have had to wait for others
  if (!Timer()) OnPrepared.Raise();
}

void PreparingState::OnEnd() {
  TimerState::OnEnd();
  // Without an answer nothing is raised here; Prepare does it later, when it finds no timer.
  if (prepared) OnPrepared.Raise();
}

std::optional<TooltipType> PreparingState::Tooltip(const Entity&) const {
  if (preparingType == ::PreparingType::Demolishing) return {};
  return TooltipType::slider;
}

const char* PreparingState::ProgressText() const {
  using enum ::PreparingType;
  switch (preparingType) {
    case Resolving: return "#EXTINGUISHING";
    case Building: return "#PROGRESS_BAR_BUILDING";
    case BuildingFinish: return "#PROGRESS_BAR_BUILDING_3016_11";
    case Looting: return "#PROGRESS_BAR_COLLECTING";
    case Starting: return "#PROGRESS_BAR_STARTING_PRODUCTIOIN";
    case Helping: return "#HELPING";
    case Demolishing: break;
  }
  return "";
}
