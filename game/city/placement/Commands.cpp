#include "game/assets/ResourcesManager.h"
#include "game/base/AtStart.h"
#include "game/base/DeveloperConsole.h"
#include "game/city/map/MapController.h"
#include "game/city/placement/EntityActionManager.h"
#include "game/city/placement/EntityPlaceManager.h"
#include "game/city/placement/GridRenderer.h"
#include "game/city/views/EntityBehaviour.h"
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
  DeveloperConsole::Register("overlay", "covers the map but for what is in hand, or uncovers it", [](const std::string&) {
    auto& maps = *MapController::Instance();
    auto* overlay = maps.Map->Object().FindInChildren<GridRenderer>();
    if (!overlay) overlay = ResourcesManager::Instance()->InstantiateTemplate<GridRenderer>(GridRenderer::TEMPLATE_PATH, &maps.Map->Object());
    auto& inHand = maps.EntityActionManager->SelectedEntity;
    if (overlay->IsActivated()) overlay->Deactivate();
    else overlay->Activate(inHand ? inHand->Entity.Get() : nullptr);
    return overlay->IsActivated() ? "on" : "off";
  });
});
