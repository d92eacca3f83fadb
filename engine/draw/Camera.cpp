/*
 * Works out which rectangle of the world a camera shows and draws it to the screen or a texture.
 * Enabled cameras stand in one shared list; DrawAll goes through them by depth, and Draw fills a
 * DrawList from the world's DrawOrder and hands it to Graphics. The point conversions are built on
 * View, and OnChanged tells listeners that this rectangle may have changed.
 */
#include "engine/draw/Camera.h"

#include "engine/draw/DrawOrder.h"
#include "engine/draw/Graphics.h"

namespace {

std::vector<Camera*>& Cameras() {
  static auto& cameras = *new std::vector<Camera*>;
  return cameras;
}

// What a camera sees on a canvas of so many pixels.
Rect ViewOn(Vector2 pixels, const Camera& camera) {
  // The height is fixed and the width follows the canvas: size 450 on 1920 by 1080 pixels shows
  // 1600 by 900 units.
  float height = 2 * camera.OrthographicSize();
  Vector2 size(height * pixels.x / pixels.y, height), center = camera.Object().transform.Position();
  return {center.x - size.x / 2, center.y - size.y / 2, size.x, size.y};
}

}  // namespace

void Camera::OnCreate() {
  Object().transform.Follow(*this);
  Screen::OnResized().On(this, [this] { OnChanged.Raise(); });
}
void Camera::OnDestroy() { Object().transform.Unfollow(*this); }
void Camera::OnEnable() { Cameras().push_back(this); }
void Camera::OnDisable() { std::erase(Cameras(), this); }

void Camera::OnMoved() {
  Object().transform.ToWorld();
  OnChanged.Raise();
}

void Camera::SetOrthographicSize(float size) {
  if (size == orthographicSize) return;
  orthographicSize = size;
  OnChanged.Raise();
}

void Camera::SetTarget(std::shared_ptr<Texture> texture) {
  target = std::move(texture);
  OnChanged.Raise();
}

Vector2 Camera::PixelSize() const { return target ? target->Size() : Screen::Size(); }

Rect Camera::View() const { return ViewOn(PixelSize(), *this); }

Vector2 Camera::WorldToViewport(Vector2 world) const {
  Rect view = View();
  return (world - view.Min()) / view.Size();
}
Vector2 Camera::ViewportToWorld(Vector2 viewport) const {
  Rect view = View();
  return view.Min() + viewport * view.Size();
}
Vector2 Camera::WorldToScreen(Vector2 world) const { return WorldToViewport(world) * PixelSize(); }
Vector2 Camera::ScreenToWorld(Vector2 screen) const { return ViewportToWorld(screen / PixelSize()); }

bool Camera::DrawAll(Texture* into) {
  // Sorted in a copy, so that the shared list keeps the order of enabling, which decides between
  // equal depths.
  auto cameras = Cameras();
  std::stable_sort(cameras.begin(), cameras.end(), [](Camera* a, Camera* b) { return a->depth < b->depth; });
  bool hasDrawn = false;
  for (Camera* camera : cameras) {
    if (camera->target) {
      // A camera with its own texture paints its background each time and doesn't count for
      // `into`, whose first camera still has to paint one.
      camera->Draw(camera->target.get(), true);
    } else {
      camera->Draw(into, !hasDrawn);
      hasDrawn = true;
    }
  }
  return hasDrawn;
}

void Camera::RenderOnce(Texture& into) const { Draw(&into, true); }

void Camera::Draw(Texture* into, bool withBackground) const {
  // One list serves the cameras in turn and keeps its memory; a Draw started inside another would
  // empty it.
  static auto& list = *new DrawList;
  Vector2 canvas = into ? into->Size() : Screen::Size();
  Rect view = ViewOn(canvas, *this);
  // On whole pixels pictures stay as sharp as they were drawn.
  float pixels = canvas.y / view.height;
  // At 1.2 pixels to the unit, -799.5 is pixel -959.4 and becomes -959 / 1.2, about -799.17. View
  // answers the unrounded rectangle.
  view.x = std::round(view.x * pixels) / pixels;
  view.y = std::round(view.y * pixels) / pixels;
  list.Begin(view, pixels);
  DrawOrder::Of(Drawable::Space::World).Draw(list);
  Graphics::Draw(list, into, withBackground ? std::optional(background) : std::nullopt);
}
