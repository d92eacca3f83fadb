/*
 * Lays a full-size layer around a window and scales that layer so that the window suits the
 * screen. AddTo makes the layer and Hold then ties a window to it. From there on a resize of the
 * parent layer or of the window runs Fit again; before Hold, Fit does nothing.
 */
#include "game/ui/WindowPlace.h"

#include "game/assets/ResourcesManager.h"
#include "game/ui/BaseWindow.h"
#include "game/ui/UIController.h"

namespace {

float ScaleIn(Vector2 room, Vector2 size, Vector2 aside) {
  constexpr float usualHeight = 1152;
  constexpr Vector2 edge(80, 120);  // what stands out of a window, and some air
  auto fits = [room](Vector2 size) { return std::min(room.x / size.x, room.y / size.y); };
  // The first term keeps the edge free and grows with a tall room; the second gives up the edge
  // before anything shrinks below 1. In a room of 1080 by 2340, a window of 900 by 1000 gets
  // max(1080 / 980, 1), about 1.1.
  return std::max(fits(glm::max(size + aside + edge, Vector2(0, usualHeight))), std::min(fits(size), 1.f));
}

}  // namespace

SceneObject& WindowPlace::AddTo(RectTransform& layer) {
  auto& object = layer.Object().AddChild("Window");
  auto& frame = RectTransform::Of(object);
  frame.SetAnchors({Vector2(0), Vector2(1)});
  frame.SetSizeDelta(Vector2(0));
  auto& place = object.Add<WindowPlace>();
  layer.OnResized.On(&place, &WindowPlace::Fit);
  return object;
}

WindowPlace& WindowPlace::Of(const BaseWindow& window) { return *window.Object().Parent()->Find<WindowPlace>(); }

SceneObject& WindowPlace::Above(const SceneObject& element) {
  auto* place = element.FindInParents<WindowPlace>();
  return place ? place->Object() : UIController::Instance()->UI().Object();
}

void WindowPlace::Hold(BaseWindow& window) {
  frame = &RectTransform::Of(window.Object());
  frame->OnResized.On(this, &WindowPlace::Fit);
  Fit();
}

BaseWindow* WindowPlace::Window() const { return frame ? frame->Object().Find<BaseWindow>() : nullptr; }

bool WindowPlace::IsUpright() { return Screen::Height() > Screen::Width(); }

std::string WindowPlace::TemplateFor(const std::string& path) const {
  std::string upright = path + "Upright";
  return isUpright && ResourcesManager::Instance()->IsAssetExist(upright) ? upright : path;
}

float WindowPlace::ScaleFor(Vector2 size) { return ScaleIn(UIController::Instance()->UI().Size(), size, Vector2(0)); }

void WindowPlace::Enlarge(RectTransform& element, float scale) {
  element.Object().transform.SetLocalScale(scale);
  // Needs anchors stretched over the parent: at scale 1.5 in a width of 1200 the delta is -400,
  // and the remaining 800 are drawn as 1200.
  element.SetSizeDelta(element.Parent()->Size() * (1 / scale - 1));
}

void WindowPlace::Fit() {
  if (!frame) return;
  auto& own = RectTransform::Of(Object());
  if (frame->GetAnchors().min != frame->GetAnchors().max) return Enlarge(own, 1);  // it covers all
  // The parent is measured because Enlarge changes the layer's own size. An offset takes room on
  // one side only, so it counts twice.
  Enlarge(own, ScaleIn(own.Parent()->Size(), frame->Size(), glm::abs(frame->AnchoredPosition()) * 2.f));
}
