/*
 * Finds a location's record by its id and hands it to the map to load, and answers questions about
 * locations from the player's entities.
 */
#include "game/map/MapController.h"

#include "game/config/DataBaseController.h"
#include "game/entities/EntityController.h"
#include "game/profile/ProfileController.h"
#include "game/purchases/AwardController.h"
#include "game/shell/MainController.h"

MapController::MapController() = default;
MapController::~MapController() = default;

void MapController::Init() { AwardController = std::make_unique<::AwardController>(); }

std::string MapController::GetHomeLocation() const {
  Entity* home = ProfileController::Instance()->entityController->Entities.TryGetFirstOrDefaultEntityById(HOME_ENTITY_ID);
  // A home that is missing or in storage counts as being in "def".
  return home && !home->Stored() ? home->Location : "def";
}

Running MapController::LoadLocation(const std::string& locationId, bool isFriend) {
  auto& locations = DataBaseController::Instance().locationsDB->db.locations;
  auto location = std::find_if(locations.begin(), locations.end(), [&](auto& one) { return one.id == locationId; });
  // An unknown id throws before screen sleep is turned off and before the map gives up its current
  // load.
  if (location == locations.end()) throw std::invalid_argument("there is no location \"" + locationId + "\"");
  MainController::SetScreenSleepEnabled(false);
  // The map gets a reference to the element itself, so the list has to stay in place while the
  // location is in use.
  return Map->Reuse(*location, isFriend);
}

// One entity there is enough, and a stored one counts too.
bool MapController::IsTraveledToLocation(const std::string& locationId) const {
  return ProfileController::Instance()->entityController->Entities.HaveEntity(
      [&](const Entity& entity) { return entity.Location == locationId; });
}
