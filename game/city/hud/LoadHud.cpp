/*
 * Chooses a HUD template for the place, loads it asynchronously and makes it the current HUD once
 * the copy exists. The routine ends only after the request does.
 */
#include "game/city/hud/LoadHud.h"

#include "game/assets/ResourcesManager.h"
#include "game/city/hud/DefHud.h"
#include "game/config/DataBaseController.h"
#include "game/rules/records/DbLocations.h"
#include "game/ui/UIController.h"

namespace {

std::string HudTemplate(const std::string& location, bool isFriend) {
  // A friend's city is decided before the location data is asked for.
  if (isFriend) return "Prefabs/UI/HUD/FriendHUD/FriendHUD";
  bool isExpedition = DataBaseController::Instance().GetLocationData(location).isExpedition;
  return isExpedition ? "Prefabs/UI/HUD/AdventuresHUD" : DefHud::TEMPLATE_PATH;
}

}  // namespace

Routine LoadHud(std::string location, bool isFriend) {
  auto& ui = *UIController::Instance();
  auto& resources = *ResourcesManager::Instance();
  std::string path = HudTemplate(location, isFriend);
  if (!resources.IsAssetExist(path)) path = DefHud::TEMPLATE_PATH;  // every place can be left through the home HUD
  auto install = [path](SceneObject* copy) {
    // The copy is named after the last part of its path, such as FriendHUD.
    copy->name = path.substr(path.rfind('/') + 1);
    auto* loaded = copy->Find<HudBase>();
    if (!loaded) throw std::runtime_error(copy->name + " is no HUD");
    // The HUD is initialised before it is handed over as the current one.
    loaded->Init();
    UIController::Instance()->SetHud(*loaded);
  };
  auto request = resources.InstantiateTemplateAsync(path, &ui.UI().Object(), Callback<SceneObject*>(&ui, install));
  co_await request;
}
