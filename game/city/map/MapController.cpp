/*
 * Builds the tools that work on the scene's map, starts the map, and turns location ids into map
 * loads. Init must run before the tools are used, because it creates them. The first load takes
 * its id from GetHomeLocation, and LoadLocation then hands that location's data to the map.
 */
#include "game/city/map/MapController.h"

#include "game/city/entities/EntityController.h"
#include "game/city/hud/AwardController.h"
#include "game/city/hud/EconomyDialogs.h"
#include "game/city/loading/FriendProfileController.h"
#include "game/city/placement/CameraBehaviour.h"
#include "game/city/placement/ContinuousPlacing.h"
#include "game/city/placement/ContinuousSelecting.h"
#include "game/city/placement/EntityActionManager.h"
#include "game/config/DataBaseController.h"
#include "game/profile/Player.h"
#include "game/rules/records/DbLocations.h"
#include "game/ui/WindowManager.h"

// Defined here, where the helper classes are complete: a unique_ptr needs the full type to destroy
// what it owns.
MapController::MapController() = default;
MapController::~MapController() = default;

void MapController::Init() {
  AwardController = std::make_unique<::AwardController>();
  EntityActionManager = std::make_unique<::EntityActionManager>();
  economyDialogs = std::make_unique<EconomyDialogs>();
  ContinuousPlacing = std::make_unique<::ContinuousPlacing>(*Map);
  ContinuousSelecting = std::make_unique<::ContinuousSelecting>(*Map);
  Map->Init();
  // The lambda copies the camera reference, so it doesn't reach back into this controller.
  auto stand = [camera = CameraBehaviour] { camera->Stop(); };
  Windows().OnCameraStop.On(CameraBehaviour.Get(), stand);
}

std::string MapController::GetHomeLocation(bool isFriend) const {
  auto& registry = isFriend ? *FriendProfileController::Instance()->EntityController : Player::City();
  Entity* home = registry.Entities.TryGetFirstOrDefaultEntityById(HOME_ENTITY_ID);
  // A home that is missing or stored falls back to "def".
  return home && !home->Stored() ? home->Location : "def";
}

Running MapController::LoadLocation(const std::string& locationId, bool isFriend) {
  auto& location = DataBaseController::Instance().GetLocationData(locationId);
  Windows().CloseAllWindows();
  return Map->Reuse(location, isFriend);
}

bool MapController::IsTraveledToLocation(const std::string& locationId) const {
  // Asks the player's own city, never a friend's.
  return Player::City().Entities.HaveEntity([&](const Entity& entity) { return entity.Location == locationId; });
}
