/*
 * Draws trees of interface elements and converts between their units and the pixels of the screen.
 * The topmost canvas decides for all nested in it whether they stand in the world and how large a
 * unit is. Drawing goes by a cached list of steps: ContentChanged marks it stale, Steps() rebuilds
 * it by walking the tree when next asked, and Draw plays it back with clips, tints and effects.
 * Alpha and places are not cached there, so they may change without a new walk.
 */
#include "engine/ui/Canvas.h"

#include <ranges>

#include "engine/draw/Camera.h"
#include "engine/scene/World.h"
#include "engine/ui/CanvasGroup.h"
#include "engine/ui/Graphic.h"
#include "engine/ui/Mask.h"

namespace {

std::vector<Canvas*> canvases;  // those that are on

// Letters and round corners are made for a size on the screen. Whatever grows or shrinks goes through few of them on its way.
float InSteps(float scale) { return scale == 1 || scale <= 0 ? 1 : std::exp2(std::round(std::log2(scale) * 2) / 2); }

Camera* MapCamera() {
  static Ref<Camera> camera;
  if (camera && camera->Object().IsActiveInTree()) return camera.Get();  // also while a window that covers the map has switched it off
  // This searches all scenes, so it is done only when the camera found before is gone or inactive.
  // Without any, callers use a scale of 1 and leave points as they are.
  auto all = World::FindAll<Camera>();
  camera = all.empty() ? nullptr : all.front();
  return camera.Get();
}

}  // namespace

void CanvasScaler::SetReferenceResolution(Vector2 to) {
  referenceResolution = to;
  Changed();
}

void CanvasScaler::SetMatch(float to) {
  match = to;
  Changed();
}

void CanvasScaler::Changed() {
  if (auto* canvas = Object().Find<Canvas>()) canvas->Fit();
}

float CanvasScaler::ScaleFactorFor(Vector2 screen) const {
  // Between the two as a factor, not as a length: half way between 1/2 and 2 lies 1.
  Vector2 scales = glm::log2(screen / referenceResolution);
  // With a reference of 2048 by 1536, a screen of 1024 by 1536 has the logarithms -1 and 0: match
  // 0 gives 0.5, match 1 gives 1, and match 0.5 about 0.71.
  return std::exp2(glm::mix(scales.x, scales.y, match));
}

const Canvas& Canvas::TopCanvas() const {
  const Canvas* top = this;
  for (SceneObject* above = Object().Parent(); above; above = above->Parent()) {
    // The climb doesn't stop at the first, so the highest one wins, even if it is switched off.
    if (auto* canvas = above->Find<Canvas>()) top = canvas;
  }
  return *top;
}

bool Canvas::StandsAlone() const { return overridesSorting || &TopCanvas() == this; }

float Canvas::ScaleFactor() const {
  const Canvas& top = TopCanvas();
  if (top.kind == Kind::World) {
    Camera* camera = MapCamera();
    return camera ? camera->PixelsPerUnit() : 1;
  }
  auto* scaler = top.Object().Find<CanvasScaler>();
  return scaler ? scaler->ScaleFactorFor(Screen::Size()) : 1;
}

Vector2 Canvas::ScreenToWorld(Vector2 screen) const {
  // Overlay units count from the middle: on a screen 1000 wide at a factor of 0.5, x = 750 becomes
  // 500.
  if (!IsInWorld()) return (screen - Screen::Size() * 0.5f) / ScaleFactor();
  Camera* camera = MapCamera();
  return camera ? camera->ScreenToWorld(screen) : screen;
}

Vector2 Canvas::WorldToScreen(Vector2 world) const {
  if (!IsInWorld()) return world * ScaleFactor() + Screen::Size() * 0.5f;
  Camera* camera = MapCamera();
  return camera ? camera->WorldToScreen(world) : world;
}

Matrix Canvas::View() const {
  Matrix view(1);
  if (IsInWorld()) return view;
  view[0].x = view[1].y = ScaleFactor();
  view[3] = Vector4(Screen::Size() * 0.5f, 0, 1);
  return view;
}

void Canvas::Fit() {
  if (&TopCanvas() != this || kind == Kind::World || Object().IsTemplate()) return;
  auto& frame = RectTransform::Of(Object());
  frame.SetAnchors({});
  frame.SetPivot(Vector2(0.5f));
  // Scaled by the factor, this fills the screen: 1024 pixels at 0.5 make 2048 units.
  frame.SetSize(Screen::Size() / ScaleFactor());
  Place().SetPosition(Vector2(0));
}

void Canvas::SetOverridesSorting(bool to) {
  overridesSorting = to;
  if (IsOn()) ShowOrHide();
  ContentChanged(RectTransform::Of(Object()));
}

void Canvas::ShowOrHide() {
  // Hidden first, so that it is shown anew in the right space. A nested canvas without an order of
  // its own stays hidden here, and its graphics are listed by the canvas above.
  Hide();
  if (StandsAlone()) Show(IsInWorld() ? Space::World : Space::Screen);
}

void Canvas::OnCreate() {
  // Of() and ContentChanged() find canvases through this pointer, so OnDestroy has to clear it.
  RectTransform::Of(Object()).canvas = this;
  Screen::OnResized().On(this, &Canvas::Fit);
  Place().Follow(*this);
  Fit();
}

void Canvas::OnEnable() {
  canvases.push_back(this);
  ShowOrHide();
  ContentChanged(RectTransform::Of(Object()));
}

void Canvas::OnDisable() {
  std::erase(canvases, this);
  Hide();
  ContentChanged(RectTransform::Of(Object()));
}

void Canvas::OnDestroy() {
  RectTransform::Of(Object()).canvas = nullptr;
  Place().Unfollow(*this);
}

Canvas* Canvas::Of(const RectTransform& element) {
  for (auto* at = &element; at; at = at->Parent()) {
    if (at->canvas) return at->canvas;
  }
  return nullptr;
}

void Canvas::ContentChanged(RectTransform& element) {
  for (auto* at = &element; at; at = at->Parent()) {
    // Goes on past the nearest canvas, since an outer one may list the same graphics.
    if (at->canvas) at->canvas->areStepsKnown = false;
  }
}

std::vector<Canvas*> Canvas::FrontFirst() {
  std::vector<std::pair<std::tuple<bool, SortingLayer, int>, Canvas*>> places;
  for (auto* canvas : canvases) {
    if (canvas->IsShown()) places.push_back({{!canvas->IsInWorld(), canvas->Layer(), canvas->Order()}, canvas});
  }
  // Ascending, with the world before overlays, then by layer and order. Only the tuple is
  // compared, so equals keep the order of enabling, and once reversed the one enabled last is in
  // front.
  std::ranges::stable_sort(places, {}, [](auto& place) { return place.first; });
  std::vector<Canvas*> all;
  for (auto& place : std::views::reverse(places)) all.push_back(place.second);
  return all;
}

// Walks the tree below a canvas and notes its graphics in the order of drawing.
struct Canvas::Listing {
  const Canvas& canvas;
  // Masks begun, and the number ended, since the last graphic was noted. The next graphic takes
  // both into its step.
  std::vector<Ref<Mask>> begins;
  int ends = 0;

  void Add(SceneObject& object, CanvasGroup* group) {
    if (!object.IsActive()) return;
    auto* nested = object.Find<Canvas>();
    if (nested && nested != &canvas && nested->IsOn() && nested->overridesSorting) return;  // draws itself

    if (auto* own = object.Find<CanvasGroup>(); own && own->IsOn()) group = own;
    for (auto* graphic : object.FindAll<Graphic>()) {
      if (graphic->IsOn()) canvas.steps.push_back({graphic, group, std::exchange(begins, {}), std::exchange(ends, 0)});
    }
    // The object's own graphics are noted by now, so its mask clips only what lies below it.
    auto* mask = object.Find<Mask>();
    bool isMasked = mask && mask->IsOn();
    if (isMasked) begins.push_back(mask);
    for (auto& child : object.Children()) Add(*child, group);
    if (!isMasked) return;
    // If a graphic was noted below, it has taken this mask along, and the end must be counted for
    // a later step. Otherwise the mask is still the last in begins, because inner ones have
    // removed themselves.
    if (begins.empty()) ++ends;
    else begins.pop_back();  // there was nothing to mask
  }
};

const std::vector<Canvas::Step>& Canvas::Steps() const {
  if (areStepsKnown) return steps;
  areStepsKnown = true;
  steps.clear();
  Listing{*this}.Add(Object(), nullptr);
  return steps;
}

std::vector<Graphic*> Canvas::GraphicsFrontFirst() const {
  std::vector<Graphic*> all;
  for (auto& step : Steps()) {
    if (step.graphic) all.push_back(step.graphic.Get());
  }
  std::ranges::reverse(all);
  return all;
}

// On the map, what is out of view isn't drawn. Elements may stand out of their canvas, but not far.
std::optional<Rect> Canvas::Area() const {
  // Added on each side: a canvas 100 wide reports 700.
  constexpr float beyond = 300;
  if (!IsInWorld()) return {};
  Rect rect = RectTransform::Of(Object()).WorldBounds();
  return Rect{rect.x - beyond, rect.y - beyond, rect.width + 2 * beyond, rect.height + 2 * beyond};
}

void Canvas::Draw(DrawList& list) {
  Matrix view = View();
  float pixels = ScaleFactor();
  bool isInWorld = IsInWorld();
  int masks = 0;
  SceneObject* parent = Object().Parent();
  // The walk starts at this canvas, so steps without a group of their own fall under the nearest
  // one above it.
  const CanvasGroup* above = parent ? parent->FindInParents<CanvasGroup>() : nullptr;
  const CanvasGroup* group = above;
  float alpha = above ? above->TotalAlpha() : 1;
  for (auto& step : Steps()) {
    // Ends come before begins: a mask still waiting for its first graphic was begun after those
    // others had ended.
    for (int i = 0; i < step.ends; ++i, --masks) list.PopClip();
    for (auto& mask : step.begins) {
      list.SetPlace(view * mask->Place().ToWorld());
      list.PushClip(mask->LocalRect());
      ++masks;
    }
    // TotalAlpha climbs through the parents, so it is asked only when the group changes.
    if (const CanvasGroup* nearest = step.group ? step.group.Get() : above; nearest != group) {
      group = nearest;
      alpha = group ? group->TotalAlpha() : 1;
    }
    Graphic* graphic = step.graphic.Get();
    // Skipped only after the clips are handled, or later steps would pop clips that were never
    // pushed.
    if (!graphic || alpha <= 0) continue;
    const Matrix& place = graphic->Place().ToWorld();
    float scale = std::max(glm::length(Vector2(place[0])), glm::length(Vector2(place[1])));
    // In the world the camera's zoom is rounded too; on an overlay the screen's factor stays
    // exact. With pixels 1.5 and scale 1.1, the world gets about 1.41 and an overlay 1.5.
    graphic->pixelsPerUnit = isInWorld ? InSteps(pixels * scale) : pixels * InSteps(scale);
    list.SetPlace(view * place);
    list.SetTint(graphic->StateColor() * Color::White.WithAlpha(alpha));
    list.SetEffect(graphic->Effect().value_or(ColorEffect()));
    graphic->Draw(list);
  }
  while (masks-- > 0) list.PopClip();
  list.SetTint(Color::White);
  list.SetEffect({});
}
