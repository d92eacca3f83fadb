#include "game/ui/UIController.h"

#include <cmath>

#include "game/ui/HudBase.h"
#include "game/ui/WindowManager.h"
#include "game/ui/WindowPlace.h"

namespace {

constexpr float maxAspect = 1.78f;
constexpr float minimalScaleUp = 0.274f;  // on wider screens, or everything would be too large for their height
constexpr float lowestCanvas = 960;       // the large windows need that much, however flat the screen,
constexpr float narrowestCanvas = 1880;   // and however tall; what can be larger then is

// The HUD needs less width than the large windows, so on a screen that is taller than usual its buttons can be larger.
void Fit(HudBase& hud, Vector2 room) {
  constexpr float usualHeight = 1080, largest = 1.4f;
  WindowPlace::Enlarge(RectTransform::Of(hud.Object()), std::clamp(room.y / usualHeight, 1.f, largest));
}

}  // namespace

void UIController::OnCreate() {
  SingletonBehaviour::OnCreate();
  auto fitParts = [this] {
    if (hud) Fit(*hud, ui->Size());
    WindowPlace::Enlarge(*actionTooltips, WindowPlace::ScaleOfPanels());
  };
  ui->OnResized.On(this, fitParts);
  Screen::OnResized().On(this, &UIController::FitToScreen);
  FitToScreen();
  fitParts();
}

void UIController::FitToScreen() {
  auto* scaler = Object().Find<CanvasScaler>();
  if (!scaler) return;
  Vector2 reference = scaler->ReferenceResolution();
  float aspect = float(Screen::Width()) / float(Screen::Height()), usual = reference.x / reference.y;
  float byWidth = reference.x / aspect;  // how high the canvas gets if only the width counts
  float match = aspect > maxAspect ? minimalScaleUp : 0, stretch = std::log(aspect / usual);
  if (byWidth < lowestCanvas) match = std::max(match, std::log(lowestCanvas / byWidth) / stretch);
  if (aspect < usual) match = std::min(std::log(narrowestCanvas / reference.x) / stretch, 1.f);
  scaler->SetMatch(match);
}

void UIController::Init() { windowManager->Init(); }

void UIController::SetHud(HudBase& loaded) {
  loaded.Object().SetAsFirstSibling();
  Fit(loaded, ui->Size());
  if (hud) {
    loaded.SetState(hud->State());
    hud->OnClose();
    hud->Object().Destroy();
  }
  hud = &loaded;
  OnHudLoad.Raise(&loaded);
}
