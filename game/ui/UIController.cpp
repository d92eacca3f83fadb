#include "game/ui/UIController.h"

#include <cmath>

#include "game/ui/HudBase.h"
#include "game/ui/WindowManager.h"

namespace {

constexpr float maxAspect = 1.78f;
constexpr float minimalScaleUp = 0.274f;  // on wider screens, or everything would be too large for their height
constexpr float lowestCanvas = 960;       // the large windows need that much, however flat the screen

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
  Vector2 reference = scaler->ReferenceResolution();
  float byWidth = reference.x / aspect;  // how high the canvas gets if only the width counts
  float needed = byWidth < lowestCanvas ? std::log(lowestCanvas / byWidth) / std::log(reference.y / byWidth) : 0;
  scaler->SetMatch(std::max(aspect > maxAspect ? minimalScaleUp : 0, needed));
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
