#include "game/ui/UIController.h"

#include "game/ui/HudBase.h"
#include "game/ui/WindowManager.h"

namespace {

constexpr float maxAspect = 1.78f;
constexpr float minimalScaleUp = 0.274f;  // on wider screens, or everything would be too large for their height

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

void UIController::Init() { windowManager->Init(); }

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
