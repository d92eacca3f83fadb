/*
 * Moves and zooms the view of the city and keeps it over the land. Drags, inertia, scrolls and
 * following all pass through SetLocalPosition, which corrects the place and tells the listeners.
 * Zooming sets the size first and then checks the borders, because a new size changes what is seen
 * at the same place. The limits depend on the screen and the map, so they are read again for each
 * location and each resize. Drag and inertia share prevPosition and velocity, while curMoveTween
 * marks a running scroll and keeps a drag from beginning.
 */
#include "game/city/placement/CameraBehaviour.h"

#include "engine/audio/Audio.h"
#include "engine/base/Clock.h"
#include "engine/draw/Screen.h"
#include "engine/scene/Frame.h"
#include "game/city/map/Background.h"
#include "game/city/map/MapController.h"
#include "game/city/map/MapUtils.h"
#include "game/city/map/Shore.h"
#include "game/ui/UIController.h"

namespace {

constexpr float DecelerationRate = 0.135f;  // of the speed is left after a second
// Negative, so a positive scroll value comes nearer: 0.1 takes 50 off the size.
constexpr float WheelStep = -500;

// Null while there is no controller or no map, so callers have to check.
Map* TheMap() {
  auto maps = MapController::Instance();
  return maps ? maps->Map.Get() : nullptr;
}

}  // namespace

void CameraBehaviour::OnCreate() {
  camera = Object().Find<::Camera>();
  ReadLimits();
  Screen::OnResized().On(this, &CameraBehaviour::OnResized);
  Frame::At(Frame::Phase::Camera).On(this, &CameraBehaviour::Coast);
}

// The closest view shows one map pixel per pixel of the screen, on a screen of the usual density. A large screen says nothing of its own,
// and would show more of the land than there is room to zoom.
void CameraBehaviour::ReadLimits() {
  constexpr float usualHeight = 1080;
  float height = Screen::Size().y, shorter = std::min(Screen::Size().x, height);
  // A screen of 2560 by 1440 that reports no density counts as 264 * 1440 / 1080 = 352. Its
  // closest size is then 720 / (352 / 264) = 540 instead of 720.
  float density = std::max(Screen::density > 0 ? Screen::density : DefaultDensity, DefaultDensity * shorter / usualHeight);
  CameraSizeMin = height * 0.5f / (density / DefaultDensity);
  CameraRubberSizeMin = height / 2.8f / (density / DefaultDensity);
  // At this size two map pixels fall on one pixel of the screen.
  zoomSmallPoint = height;
  Map* map = TheMap();
  float landHeight = map ? map->Background().Rect.height : 0;
  // An upright screen shows so much from nearby that a quarter of the land would leave no room to zoom.
  float upright = height > shorter ? std::min(CameraSizeMin * 1.5f, landHeight / 2) : 0;
  // CameraSizeMin among the candidates keeps the maximum from falling below the minimum, which
  // std::clamp requires. Without a map the two are equal.
  CameraSizeMax = std::max({landHeight * CAMERA_VIEW_RATIO, CameraSizeMin, upright});
  CameraSizeMid = (CameraSizeMax + CameraSizeMin) / 2;
  CameraRubberSizeMax = CameraSizeMax * RubberRatio;
}

void CameraBehaviour::Initialise() {
  ReadLimits();
  CheckZoom();
  CheckZoomSmall();
  // Taken after the clamping, as ScaleFactor measures every later zoom against this size.
  middleOrthographicSize = camera->OrthographicSize();
}

// As near to the houses as before, so that whoever turns his screen and turns it back finds the same view. A photograph may be taken from
// nearer than the player can go.
void CameraBehaviour::OnResized() {
  // Has to be saved before ReadLimits overwrites it. A size of 810 with a minimum of 540 becomes
  // 1440 when the minimum rises to 960, if the new maximum allows that.
  float nearest = CameraSizeMin;
  ReadLimits();
  SetOrthographicSize(std::min(camera->OrthographicSize() * CameraSizeMin / nearest, CameraSizeMax));
  SetLocalPosition(LocalPosition());
}

float CameraBehaviour::GetCurrentZoom() const { return camera->OrthographicSize() / (Screen::Size().y * 0.5f); }

std::pair<float, float> CameraBehaviour::GetZoomMinMax() const {
  float half = Screen::Size().y * 0.5f;
  return {CameraSizeMin / half, CameraSizeMax / half};
}

Vector2i CameraBehaviour::IsometricPosition() const { return MapUtils::MakeIsometricFromPixels(LocalPosition()); }

bool CameraBehaviour::IsVisibleByCam(Vector2i cell) const {
  Vector2 point(MapUtils::MakePixelsFromIsometric(cell));
  Rect view = View();
  return point.x > view.Min().x && point.x < view.Max().x && point.y > view.Min().y && point.y < view.Max().y;
}

void CameraBehaviour::SetLocalPosition(Vector2 to) {
  // Set twice on purpose: ShiftOntoLand measures the view where the camera already stands, so the
  // wanted place must be applied before it can be corrected.
  Object().transform.SetLocalPosition(to);
  Object().transform.SetLocalPosition(to + ShiftOntoLand());
  Audio::listener = Vector3(LocalPosition(), 0);
  if (Map* map = TheMap(); map && map->Culling) map->Culling->Drag(false);
  OnPositionChanged.Raise();
}

void CameraBehaviour::CheckLimits() {
  // Moves only if a correction is due, so OnPositionChanged isn't raised for nothing.
  if (ShiftOntoLand() != Vector2(0)) SetLocalPosition(LocalPosition());
}

// The middle of the view stays over the land, and all of it within the location. A larger one stays at the left and lower edge. While two
// fingers show more than there is, the place stays where it will be afterwards.
Vector2 CameraBehaviour::ShiftOntoLand() const {
  Map* map = TheMap();
  if (!map) return Vector2(0);
  Rect view = View(), location = map->Background().Rect;
  // Beyond the maximum the view is measured as if it were at the maximum: a size of 1536 with a
  // limit of 1024 counts two thirds of its extent.
  Vector2 half = view.Size() / 2.f * std::min(1.f, CameraSizeMax / camera->OrthographicSize());
  view = Rect::Between(view.Center() - half, view.Center() + half);
  Vector2 shift = Shore::current ? Shore::current->NearestLand(view.Center(), half.x > half.y) - view.Center() : Vector2(0);
  for (int axis : {0, 1}) {
    float below = location.Min()[axis] - view.Min()[axis], above = location.Max()[axis] - view.Max()[axis];
    // The shift must lie between below and above. For a location from 0 to 1000 and a view from
    // 200 to 1400 they are -200 and -400; no shift can satisfy both, so the view starts at 0.
    if (shift[axis] < below || below > above) shift[axis] = below;
    else if (shift[axis] > above) shift[axis] = above;
  }
  return shift;
}

void CameraBehaviour::CheckZoom() { camera->SetOrthographicSize(std::clamp(camera->OrthographicSize(), CameraSizeMin, CameraSizeMax)); }

bool CameraBehaviour::CheckZoomSmall() {
  float size = camera->OrthographicSize();
  // Exactly on the point the former answer stands. The result tells whether the flag has changed,
  // not what it is.
  bool isSmall = size == zoomSmallPoint ? zoomSmall : size > zoomSmallPoint;
  return std::exchange(zoomSmall, isSmall) != isSmall;
}

void CameraBehaviour::OnDragBegin() {
  if (IsScrolling() || !canDrag) return;
  dragging = true;
  prevPosition = LocalPosition();
  velocity = Vector2(0);
}

void CameraBehaviour::Drag(Vector2 delta, bool force) {
  if (!dragging && !force) return;
  // Remembered at every step, so OnDragEnd gets the speed of the last movement and not the average
  // of the whole drag.
  prevPosition = LocalPosition();
  SetLocalPosition(prevPosition + delta);
}

void CameraBehaviour::OnDragEnd() {
  if (!std::exchange(dragging, false)) return;
  // 20 pixels in a frame of 0.02 seconds give 1000 a second. In a frame without duration the
  // velocity stays at the zero set by OnDragBegin.
  if (FrameTime::Delta() > 0) velocity = (LocalPosition() - prevPosition) / FrameTime::Delta();
}

void CameraBehaviour::Coast() {
  if (dragging || velocity == Vector2(0)) return;
  // The power makes the slowdown independent of the frame rate: half a second leaves about 0.37 of
  // the speed, however many frames it took.
  velocity *= std::pow(DecelerationRate, FrameTime::Delta());
  for (int axis : {0, 1}) {
    // Decay alone would only approach zero; this ends it, so that the early return above can
    // apply.
    if (std::abs(velocity[axis]) < 1) velocity[axis] = 0;
  }
  Vector2 before = LocalPosition();
  SetLocalPosition(before + velocity * FrameTime::Delta());
  // Measured after the correction onto the land, so an axis that was held back stops while the
  // other glides on.
  Vector2 moved = LocalPosition() - before;
  for (int axis : {0, 1}) {
    if (std::abs(moved[axis]) < 1e-4f) velocity[axis] = 0;  // the edge of the land
  }
}

void CameraBehaviour::SetOrthographicSize(float size) {
  camera->SetOrthographicSize(size);
  bool changed = CheckZoomSmall();
  if (Map* map = TheMap(); map && map->Culling) map->Culling->Drag(changed);
  OnZoomChanged.Raise(GetCurrentZoom());
}

void CameraBehaviour::SetOrthographicSizeWithCheckBorder(float size) {
  SetOrthographicSize(size);
  CheckLimits();
}

// With LockZoom set, overZoomed is left as the caller had it.
bool CameraBehaviour::ZoomByTaps(float size, bool& overZoomed) {
  if (LockZoom) return false;
  overZoomed = size < CameraSizeMin || size > CameraSizeMax;
  float held = std::clamp(size, CameraRubberSizeMin, CameraRubberSizeMax);
  SetOrthographicSize(held);
  OnCameraOversized.Raise(held >= CameraSizeMax);
  CheckLimits();
  return held == size;
}

void CameraBehaviour::TweenZoomBack(Callback<> callback) {
  float size = camera->OrthographicSize();
  if (size >= CameraSizeMin && size <= CameraSizeMax) return callback();
  if (size > CameraSizeMax) OnCameraOversized.Raise(true);
  ZoomCameraTo(std::clamp(size, CameraSizeMin, CameraSizeMax), 0.3f).OnComplete(std::move(callback));
}

void CameraBehaviour::ZoomByScroll(float value) {
  if (LockZoom) return;
  float size = camera->OrthographicSize();
  // Without canDrag the wheel doesn't zoom, but the borders are still checked.
  if (canDrag) {
    OnCameraOversized.Raise(size >= CameraSizeMax);
    float target = std::clamp(size + value * WheelStep, CameraSizeMin, CameraSizeMax);
    if (target != size) SetOrthographicSize(target);
  }
  CheckLimits();
}

Tween CameraBehaviour::ZoomCameraTo(float size, float duration) {
  return Tween::Value<float>(camera->OrthographicSize(), size, duration, [this](float now) { SetOrthographicSizeWithCheckBorder(now); })
      .SetEase(Ease::InOutCubic)
      .BindTo(this);
}

void CameraBehaviour::ZoomCameraToValidZoom() {
  float size = camera->OrthographicSize(), valid = std::clamp(size, CameraSizeMin, CameraSizeMax);
  if (valid != size) ZoomCameraTo(valid, 0.5f);
}

Tween CameraBehaviour::ScrollCameraTo(Vector2 world, float duration, Callback<> callback) {
  // While an object is attached no scroll starts, and the callback isn't called.
  if (attachmentObject) return {};
  if (duration < 1e-4f) {
    SetLocalPosition(world);
    callback();
    OnScrollComplete.Raise();
    return {};
  }
  curMoveTween = Tween::Value<Vector2>(LocalPosition(), world, duration, [this](Vector2 now) { SetLocalPosition(now); })
                     .SetEase(Ease::InOutQuad)
                     .BindTo(this)
                     .OnComplete([this, callback = std::move(callback)] {
                       // Cleared before the callback, so that a scroll started from there isn't
                       // wiped out afterwards.
                       curMoveTween = {};
                       callback();
                       OnScrollComplete.Raise();
                     });
  return curMoveTween;
}

Tween CameraBehaviour::ScrollCameraTo(Vector2i cell, float duration, Callback<> callback) {
  return ScrollCameraTo(Vector2(MapUtils::MakePixelsFromIsometric(cell)), duration, std::move(callback));
}

Tween CameraBehaviour::ConstSpeedScrollCameraTo(Vector2 world, Callback<> callback) {
  // 2800 map pixels take two seconds. A distance of zero gives no duration, and ScrollCameraTo
  // then finishes at once.
  return ScrollCameraTo(world, glm::distance(LocalPosition(), world) / ScrollSpeed, std::move(callback));
}

Tween CameraBehaviour::ConstSpeedScrollCameraTo(Vector2i cell, Callback<> callback) {
  return ConstSpeedScrollCameraTo(Vector2(MapUtils::MakePixelsFromIsometric(cell)), std::move(callback));
}

void CameraBehaviour::ScrollToScreen(const Rect& entity, const RectTransform& toolTip, float border, bool worldCanvas) {
  Canvas& canvas = UIController::Instance()->Canvas();
  float unit = canvas.ScaleFactor() * GetCurrentZoom();  // of the canvas, in map pixels
  Vector2 reach = (RectTransform::Of(canvas.Object()).Size() / 2.f - border) * unit;
  Vector2 position = LocalPosition();

  float top = toolTip.WorldBounds().Max().y;
  // On a screen canvas the top is taken as measured from the middle of the view, so it is scaled
  // to map pixels and moved to the camera.
  if (!worldCanvas) top = top * unit + position.y;
  Vector2 target = ScrollTarget(position, reach, entity, top);
  if (target != position) ConstSpeedScrollCameraTo(target);
}

// The corner that is farthest away comes to the edge of what is seen. An axis on which all is seen stays.
Vector2 CameraBehaviour::ScrollTarget(Vector2 camera, Vector2 reach, const Rect& entity, float toolTipTop) {
  float top = std::max(entity.Max().y, toolTipTop);
  Vector2 low = entity.Min(), high(entity.Max().x, top);
  bool isWide = low.x < camera.x - reach.x || high.x > camera.x + reach.x;
  bool isHigh = low.y < camera.y - reach.y || high.y > camera.y + reach.y;

  // With the camera at (0, 0), a reach of (500, 300), and an entity with its tooltip from (400,
  // -50) to (700, 200), the farthest corner is (700, 200) and the target (200, -100). Only the
  // width doesn't fit, so the result is (200, 0), which puts 700 right at the edge.
  Vector2 farthest(low.x, high.y);
  for (Vector2 corner : {high, low, Vector2(high.x, low.y)}) {
    if (glm::distance(corner, camera) > glm::distance(farthest, camera)) farthest = corner;
  }
  Vector2 inwards(camera.x < farthest.x ? -1 : 1, camera.y < farthest.y ? -1 : 1);
  Vector2 target = farthest + reach * inwards;
  return {isWide ? target.x : camera.x, isHigh ? target.y : camera.y};
}

Routine CameraBehaviour::ZoomCameraToRoutine(float size, float duration) {
  Tween zoom = ZoomCameraTo(size, duration);
  co_await zoom;
}

Routine CameraBehaviour::ScrollCameraToRoutine(Vector2 world, float duration, Callback<> callback) {
  Tween scroll = ScrollCameraTo(world, duration, std::move(callback));
  co_await scroll;
}

void CameraBehaviour::Stop() { Stop(curMoveTween); }

void CameraBehaviour::Stop(const Tween& scroll) {
  velocity = Vector2(0);
  dragging = false;
  // Inertia and drag have ended by now in any case; a scroll that has since been replaced must not
  // kill its successor.
  if (scroll != curMoveTween) return;
  curMoveTween.Kill();
  curMoveTween = {};
}

void CameraBehaviour::SetAttachmentObject(SceneObject* object) {
  attachmentObject = object;
  // One routine serves all objects: a running one picks up the new target by itself, and null ends
  // it.
  if (object && following.IsOver()) following = Start(Follow());
}

Routine CameraBehaviour::Follow() {
  while (attachmentObject) {
    co_await EndOfFrame();
    // Asked again because the object may have been detached during the wait.
    if (!attachmentObject) break;
    Vector2 here = LocalPosition(), there(attachmentObject->transform.Position());
    if (here == there) break;
    // A frame of 0.02 seconds covers 2 percent of the remaining way. The cap keeps a frame longer
    // than a second from overshooting.
    SetLocalPosition(glm::mix(here, there, std::min(1.f, FrameTime::Delta())));
  }
}
