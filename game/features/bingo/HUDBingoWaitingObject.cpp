/*
 * Shows the wait for the next card in a tooltip beside the HUD button, with the timer and the
 * price of skipping it. The price is worked out once, when the tooltip is created. Any change of
 * the main status removes it, as does a click on speeding up.
 */
#include "game/features/bingo/HUDBingoWaitingObject.h"

#include "game/assets/AudioController.h"
#include "game/assets/ResourcesManager.h"
#include "game/features/bingo/BingoController.h"

void HUDBingoWaitingObject::Create(const TimerPtr& timer, Button& openButton) {
  auto* tooltip = ResourcesManager::Instance()->InstantiateTemplate<HUDBingoWaitingObject>(TEMPLATE_PATH, openButton.Object().Parent());
  if (!tooltip) return;
  tooltip->Init({&openButton});
  tooltip->TimerBehaviour->SetTimer(timer);
  BingoController::Current()->OnMainStatusChanged.On(tooltip, [tooltip](MainBingoStatus) { tooltip->Object().Destroy(); });
  tooltip->Cost->SetPrice({AwardType::cash, BingoController::Current()->SpeedUpCost(*timer)});
  AudioController::TryPlaySound(AudioClipType::BuildingSpeedUpOpen);
}

void HUDBingoWaitingObject::OnSpeedUpClick() {
  BingoController::Current()->SpeedUpGetTable();
  Object().Destroy();
}
