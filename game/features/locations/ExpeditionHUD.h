#pragma once
#include "game/city/hud/DefHud.h"

// The HUD of an expedition, with its energy and the way home.
class ExpeditionHUD : public HudBehaviour {
 public:
  static constexpr const char* TEMPLATE_PATH = "Prefabs/UI/HUD/AdventuresHUD";

  RectTransform* FlightTarget(const ResourceType& kind) const override;
  void OpenExpeditionEnergyWindow();
  void OnHomeClick();
};
