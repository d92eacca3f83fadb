/*
 * Shows or hides the snow under the map's background and keeps it over the camera. The player's
 * choice lives in a stored preference that counts as on until it is set.
 */
#include "game/city/map/SnowfallController.h"

#include "game/base/Pref.h"
#include "game/city/map/Background.h"
#include "game/city/map/MapController.h"
#include "game/profile/ProfileController.h"

bool SnowfallController::IsSnowOn() { return Pref<int>(PREF_SNOW, 1) == 1; }

void SnowfallController::CheckForSnow() {
  auto* snow = MapController::Instance()->Map->Background().Object().FindInChildren<SnowfallController>();
  // Both the preference and winter are needed. A background without snow is left alone.
  if (snow) snow->Object().SetActive(IsSnowOn() && ProfileController::Instance()->IsWinter());
}

void SnowfallController::ToggleSnowfall() {
  Pref<int>(PREF_SNOW, 1).Set(IsSnowOn() ? 0 : 1);
  CheckForSnow();
}

void SnowfallController::OnLateUpdate() {
  if (CameraToFollow) Object().transform.SetPosition(Vector2(CameraToFollow->Object().transform.Position()));
}
