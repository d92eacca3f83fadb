/*
 * Adds a developer console command that queues the building window for a building the city already
 * has, and answers with that building's location.
 */
#include <sstream>

#include "game/base/AtStart.h"
#include "game/base/DeveloperConsole.h"
#include "game/city/entities/BuildingEntity.h"
#include "game/city/entities/EntityController.h"
#include "game/city/loading/LocationBuildingData.h"
#include "game/profile/Player.h"
#include "game/ui/WindowManager.h"

namespace {

std::string ShowPreview(const std::string& text) {
  std::istringstream words(text);
  int id = 0;
  std::string mode;
  // If the id can't be read, it is 0 and the mode stays empty.
  words >> id >> mode;
  auto* building = dynamic_cast<BuildingEntity*>(Player::City().GetEntityByEntityId(id, false));
  if (!building) throw std::invalid_argument("there is no such building");
  using enum LocationBuildingMode;
  // Any other word, or none, means Build, so "preview 25 skins" shows the same as "preview 25".
  LocationBuildingData data{building, mode == "quest" ? Quest : mode == "skin" ? NewSkin : Build};
  Windows().AddWindowToQueue(LocationBuildingData::TEMPLATE_PATH, data);
  return building->Location;
}

}  // namespace

static const AtStart commands([] {
  DeveloperConsole::Register("preview", "shows a building in its location: preview 25, preview 25 quest, preview 25 skin", ShowPreview);
});
