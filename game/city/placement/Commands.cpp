#include "game/base/AtStart.h"
#include "game/base/DeveloperConsole.h"
#include "game/city/map/MapController.h"
#include "game/city/placement/EntityPlaceManager.h"
#include "game/config/DataBaseController.h"

namespace {

EntityPlaceManager& PlaceManager() { return *MapController::Instance()->Map->EntityPlaceManager; }

}  // namespace

static const AtStart commands([] {
  DeveloperConsole::Register("buy", "takes something from the shop in hand: buy 1", [](const std::string& id) {
    PlaceManager().PlaceEntityFromShop(DataBaseController::Instance().GetNonNullEntityData(std::stoi(id)));
    return id;
  });
  DeveloperConsole::Register("unstore", "takes something from the warehouse in hand: unstore 1", [](const std::string& id) {
    PlaceManager().PlaceEntityFromWarehouse(std::stoi(id), false);
    return id;
  });
});
