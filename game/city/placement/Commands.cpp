/*
 * Registers console commands that put a piece in hand, scroll the map and switch the plan view and
 * the grid overlay. The handlers look up the map when they are called, not when they are
 * registered. They answer with a short text, and the two that put something in hand throw in a
 * friend's city before the place manager is reached.
 */
#include "game/assets/ResourcesManager.h"
#include "game/base/AtStart.h"
#include "game/base/DeveloperConsole.h"
#include "game/city/entities/EntityController.h"
#include "game/city/map/MapController.h"
#include "game/city/placement/CameraBehaviour.h"
#include "game/city/placement/EntityActionManager.h"
#include "game/city/placement/EntityEditModeController.h"
#include "game/city/placement/EntityPlaceManager.h"
#include "game/city/placement/GridRenderer.h"
#include "game/city/views/EntityBehaviour.h"
#include "game/config/DataBaseController.h"
#include "game/profile/Player.h"

namespace {

EntityPlaceManager& PlaceManager() { return *MapController::Instance()->Map->EntityPlaceManager; }

}  // namespace

static const AtStart commands([] {
  DeveloperConsole::Register("buy", "takes something from the shop in hand: buy 1", [](const std::string& id) {
    auto& thing = DataBaseController::Instance().GetNonNullEntityData(std::stoi(id));
    auto& city = Player::City();
    // Only a thing whose shop data marks it as unique is looked up in the city; without shop data
    // the test ends at false.
    bool isTheOnlyOne = thing.shopData && thing.shopData->unique && city.HaveEntity(thing.id, false, true, 1);
    if (MapController::Instance()->Map->IsFriend || !city.IsEntityUnlocked(thing) || !city.CanBuildMore(thing) || isTheOnlyOne)
      throw std::runtime_error("the shop doesn't sell that to this player now");
    PlaceManager().PlaceEntityFromShop(thing);
    return id;
  });
  DeveloperConsole::Register("unstore", "takes something from the warehouse in hand: unstore 1", [](const std::string& id) {
    if (MapController::Instance()->Map->IsFriend) throw std::runtime_error("nothing can be set down in a friend's city");
    PlaceManager().PlaceEntityFromWarehouse(std::stoi(id), false);
    return id;
  });
  DeveloperConsole::Register("look", "moves the map until a cell lies in the middle: look 49 85", [](const std::string& cell) {
    auto maps = MapController::Instance();
    if (!maps) return std::string("there is no city yet");
    size_t gap = cell.find(' ');
    // std::stoi stops at the first character that isn't part of the number, so "49 85" gives 49,
    // and the part after the space gives 85. Without a space, find returns npos, npos + 1 wraps to
    // 0, and the one number serves for both axes.
    maps->CameraBehaviour->ScrollCameraTo(Vector2i(std::stoi(cell), std::stoi(cell.substr(gap + 1))), 0.5f);
    return cell;
  });
  DeveloperConsole::Register("plan", "shows the city as a plan, or as it is", [](const std::string&) {
    auto& mode = MapController::Instance()->Map->EntityEditModeController;
    if (!mode) return "there is no city yet";
    mode->ActivateAlphaMode(!mode->IsAlphaModeActivated());
    return mode->IsAlphaModeActivated() ? "on" : "off";
  });
  DeveloperConsole::Register(
      "overlay", "draws a grid around what is in hand, or over the whole map, or takes it away", [](const std::string&) {
        auto& maps = *MapController::Instance();
        auto* overlay = maps.Map->Object().FindInChildren<GridRenderer>();
        // A new overlay is made only if the search under the map's object finds none, so switching
        // it off and on again reuses the old one.
        if (!overlay)
          overlay = ResourcesManager::Instance()->InstantiateTemplate<GridRenderer>(GridRenderer::TEMPLATE_PATH, &maps.Map->Object());
        // With nothing selected Activate gets null, which is the whole-map case of the help text.
        auto& inHand = maps.EntityActionManager->SelectedEntity;
        if (overlay->IsActivated()) overlay->Deactivate();
        else overlay->Activate(inHand ? inHand->Entity.Get() : nullptr);
        return overlay->IsActivated() ? "on" : "off";
      });
});
