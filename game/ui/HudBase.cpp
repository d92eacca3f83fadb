/*
 * Fits the HUD's panels to the window on top and places signs clear of them. Init subscribes to
 * changes of the active window; each change goes through SetState to OnStateChange, which switches
 * the panels. Appear starts a group of elements and calls back after the one that takes longest.
 */
#include "game/ui/HudBase.h"

#include "game/assets/ResourcesManager.h"
#include "game/config/Localization.h"
#include "game/ui/MessageWindow.h"
#include "game/ui/UIController.h"
#include "game/ui/WindowManager.h"
#include "game/ui/WindowPlace.h"

void HudBase::Init() {
  hudState = HudState::Show;
  activeWindow = Windows().OnActiveWindowChanged.On(this, &HudBase::OnActiveWindowChanged);
}

void HudBase::OnClose() { activeWindow.End(); }

void HudBase::OnStateChange(HudState newHudState) {
  // A question over a window that shows the player's money itself doesn't bring the counters back.
  bool isCovered = std::ranges::any_of(UIController::Instance()->UI().Object().Children(), [](auto& child) {
    auto* place = child->template Find<WindowPlace>();
    auto* window = place ? place->Window() : nullptr;
    // A window that is closing no longer counts as a cover.
    return window && window->Object().IsActive() && window->HudState == ::HudState::Hide && window->IsOpeningOrOpened();
  });
  // A state that is neither Show nor Hide leaves the top panel and takes the bottom one away.
  TopPanel->Object().SetActive(newHudState != HudState::Hide && !isCovered);
  BottomPanel->Object().SetActive(newHudState == HudState::Show);
}

Vector2 HudBase::PlaceForSign(Vector2 place, const Rect& frame, float columns) const {
  constexpr float margin = 16;
  Vector2 edge = UIController::Instance()->UI().Size() / 2.f, inView = glm::clamp(place, -edge, edge);
  // On a canvas 1200 wide, with scale 1 and a frame of 100, this is 600 - 172 - 16 - 50 = 362. The
  // 0 keeps the bounds of the clamp below in order on a narrow screen, where the sign then stands
  // in the middle.
  float half = frame.width / 2, reach = std::max(edge.x - columns * Object().transform.LocalScale().x - margin - half, 0.f);
  float middle = std::clamp(inView.x + frame.Center().x, -reach, reach);
  float highest = EdgeOfTopPanel(middle - half, middle + half) - margin - frame.Max().y;
  // place - inView is 0 while the place is on the canvas. Beyond it, the excess carries the sign
  // along: with the edge at 600, a place at 650 adds 50.
  return Vector2(middle - frame.Center().x, std::min(inView.y, highest)) + place - inView;
}

// How far down the upper row reaches between two places: below a counter may hang a button.
float HudBase::EdgeOfTopPanel(float left, float right) const {
  auto graphics = TopPanel->Object().FindAllInChildren<Graphic>(false);
  // With nothing shown in the row, the limit is the top of the canvas.
  if (graphics.empty()) return UIController::Instance()->UI().LocalRect().Max().y;
  float edge = graphics.front()->Frame().WorldBounds().Min().y;  // of the row, also between two counters
  for (auto* graphic : graphics) {
    Rect bounds = graphic->Frame().WorldBounds();
    // Only what overlaps the given width can lower the edge; bounds that merely touch it don't.
    if (bounds.Max().x > left && bounds.Min().x < right) edge = std::min(edge, bounds.Min().y);
  }
  return edge;
}

void HudBase::SetState(HudState to) {
  // Comes before the field changes, so an override can still read the former state from State().
  OnStateChange(to);
  hudState = to;
}

void HudBase::OpenWindow(const std::string& path, bool onTop) {
  if (!ResourcesManager::Instance()->IsAssetExist(path)) return MessageWindow::MakeOkMessage(Localization::Loc("#NOT_OPEN_YET"));
  auto& windows = Windows();
  if (onTop) windows.OpenWindowOnTop(path);
  else windows.AddWindowToQueue(path);
}

void HudBase::OpenWarehouse() { OpenWindow("Prefabs/UI/Windows/Warehouse/WarehouseWindow"); }

void HudBase::Appear(const Elements& elements, bool isAppear, Callback<> endCallback) {
  HUDAnimElement* last = nullptr;
  for (auto& element : elements) {
    if (!element) continue;
    if (isAppear) element->Show();
    else element->Hide();
    // Delay and duration count together: 0.5 + 1 ends after 0 + 1.2. Among equals the first one is
    // kept.
    if (!last || element->EndsAfter() > last->EndsAfter()) last = element.Get();
  }
  // Set only once the elements have started, since SetCallback runs the callback at once if
  // nothing moves. Without elements there is nothing to wait for.
  if (last) last->SetCallback(std::move(endCallback));
  else endCallback();
}
