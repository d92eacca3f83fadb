/*
 * Leads the player from an expedition's HUD to the energy window or back home, and shows awards
 * where to fly.
 */
#include "game/features/locations/ExpeditionHUD.h"

#include "game/base/MainController.h"
#include "game/city/loading/LoaderManager.h"
#include "game/city/map/MapController.h"
#include "game/profile/EconomyWindows.h"
#include "game/profile/Player.h"

// Expedition energy has its own icon here; the base finds the target for the other kinds.
RectTransform* ExpeditionHUD::FlightTarget(const ResourceType& kind) const {
  if (kind.type == AwardType::expedition_energy) return ExpeditionEnergyWidget->EnergyIcon.Get();
  return HudBehaviour::FlightTarget(kind);
}

void ExpeditionHUD::OpenExpeditionEnergyWindow() { EconomyWindows::Current().OpenEnergyWindow(Player::ExpeditionEnergy(), 0); }

void ExpeditionHUD::OnHomeClick() {
  MainController::Instance()->LoaderManager().LoadLocationAsync(MapController::Instance()->GetHomeLocation(false), false);
}
