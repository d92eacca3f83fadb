#include "game/ui/UIController.h"

#include "game/assets/ResourcesManager.h"
#include "game/city/hud/DefHud.h"
#include "game/city/hud/EconomyDialogs.h"
#include "game/city/map/MapUtils.h"
#include "game/config/DataBaseController.h"
#include "game/rules/records/DbLocations.h"
#include "game/ui/WindowManager.h"

namespace {

constexpr float maxAspect = 1.78f;
constexpr float minimalScaleUp = 0.274f;  // on wider screens, or everything would be too large for their height

std::string HudTemplate(const std::string& location, bool isFriend) {
  if (isFriend) return "Prefabs/UI/HUD/FriendHUD/FriendHUD";
  bool isExpedition = DataBaseController::Instance().GetLocationData(location).isExpedition;
  return isExpedition ? "Prefabs/UI/HUD/AdventuresHUD" : DefHud::TEMPLATE_PATH;
}

}  // namespace

void UIController::OnCreate() {
  SingletonBehaviour::OnCreate();
  Screen::OnResized().On(this, &UIController::FitToScreen);
  FitToScreen();
}

void UIController::FitToScreen() {
  auto* scaler = Object().Find<CanvasScaler>();
  if (!scaler) return;
  float aspect = float(Screen::Width()) / float(Screen::Height());
  scaler->SetMatch(aspect > maxAspect ? minimalScaleUp : 0);
}

void UIController::Init() {
  windowManager->Init();
  economyWindows = std::make_unique<EconomyDialogs>();
}

Routine UIController::LoadHud(std::string location, bool isFriend) {
  auto& resources = *ResourcesManager::Instance();
  std::string path = HudTemplate(location, isFriend);
  if (!resources.IsAssetExist(path)) path = DefHud::TEMPLATE_PATH;  // every place can be left through the home HUD
  auto install = [this, path](SceneObject* copy) {
    copy->name = path.substr(path.rfind('/') + 1);
    auto* loaded = copy->Find<HudBase>();
    if (!loaded) throw std::runtime_error(copy->name + " is no HUD");
    loaded->Init();
    SetHud(*loaded);
  };
  auto request = resources.InstantiateTemplateAsync(path, &ui->Object(), Callback<SceneObject*>(this, install));
  co_await request;
}

void UIController::SetHud(HudBase& loaded) {
  loaded.Object().SetAsFirstSibling();
  if (hud) {
    loaded.SetState(hud->State());
    hud->OnClose();
    hud->Object().Destroy();
  }
  hud = &loaded;
  OnHudLoad.Raise(&loaded);
}

Vector2 UIController::MakeCanvasFromMap(Vector2 mapPixels) const {
  return MapUtils::MakeCanvasFromWorld(mapPixels);
}

DefHud& UIController::ProfileHud() const {
  if (auto* own = dynamic_cast<DefHud*>(hud.Get())) return *own;
  throw std::logic_error("the HUD on show is not the one of the player's city");
}
