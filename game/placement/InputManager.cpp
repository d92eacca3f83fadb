/*
 * Each step settles whether the interface is under the pointer, then goes one of two ways: two
 * living touches outside it go to Pinch, all else ends a pinch and goes to OnePointer. There a
 * press picks an object, a hold grows into a drag or a long press, and the release ends the drag
 * or tries for a tap. The object and the flags dragging, isDragEntity and longClick carry this
 * from frame to frame until Release clears them. oldPointer and oldWorld are written after Hold,
 * because Hold and Drag measure against the frame before.
 */
#include "game/placement/InputManager.h"

#include "engine/base/Clock.h"
#include "engine/draw/Screen.h"
#include "engine/input/Collider.h"
#include "engine/input/EventSystem.h"
#include "engine/scene/Frame.h"
#include "game/assets/AudioController.h"
#include "game/map/MapController.h"
#include "game/map/MapUtils.h"
#include "game/placement/EntityActionManager.h"
#include "game/placement/InputHandlers.h"
#include "game/views/EntityBehaviour.h"

namespace {

constexpr float wheelStep = 0.12f;
constexpr float desktopDensity = 96;  // a mouse trembles less than a finger, and its player drags more slowly
constexpr double wheelRest = 0.3;  // seconds without a turn that end a zoom by wheel

}  // namespace

void InputManager::OnCreate() {
  SingletonBehaviour::OnCreate();
  Frame::At(Frame::Phase::MapInput).On(this, &InputManager::Step);
}

CameraBehaviour& InputManager::TheCamera() const { return *MapController::Instance()->CameraBehaviour; }

BaseInputHandler* InputManager::Pressed() const {
  auto* object = dynamic_cast<IMapObject*>(pressedObject.Get());
  return object ? object->InputHandler() : nullptr;
}

void InputManager::Step() {
  auto* maps = MapController::Instance();
  // While the camera glides back from too far a zoom, the step is skipped whole. The flag is
  // cleared by the callback that EndPinch gives to the tween.
  if (BlockInput || overZoomedInProgress || !maps || !maps->Map || !maps->Map->IsLoaded) return;
  auto& touches = Input::Touches();
  bool isOverInterface = touches.empty() ? EventSystem::IsPointerOverInterface()
                                         : std::any_of(touches.begin(), touches.end(), [](auto& touch) {
                                             return EventSystem::IsPointerOverInterface(touch.finger);
                                           });
  if (isOverInterface) EndPinch();
  else TurnWheel();
  std::vector<const Touch*> living;
  for (auto& touch : touches) {
    // A lifted finger still counts in the interface test above but not here, so lifting one of two
    // ends the pinch in the same frame.
    if (!touch.IsOver()) living.push_back(&touch);
  }
  if (living.size() >= 2 && !isOverInterface) return Pinch(*living[0], *living[1]);
  EndPinch();
  OnePointer(isOverInterface);
}

// A desktop has no second finger: its wheel zooms instead, and counts as the same gesture.
void InputManager::TurnWheel() {
  float turn = Input::Wheel().y;
  if (turn != 0) {
    // wheelUntil is both flag and deadline, and zero means no zoom is going on. Turns at 10.0 and
    // 10.2 seconds raise one start, and the finish comes with the first call after 10.5.
    if (wheelUntil == 0) OnZoomStart.Raise();
    wheelUntil = FrameTime::Unscaled() + wheelRest;
    TheCamera().ZoomByScroll(turn * wheelStep);
  } else if (wheelUntil > 0 && FrameTime::Unscaled() > wheelUntil) {
    wheelUntil = 0;
    OnZoomFinish.Raise();
  }
}

void InputManager::OnePointer(bool isOverInterface) {
  Vector2 pointer = Input::PointerPosition();
  if (Input::IsPressed()) {
    // A press that began on the interface and slides off it starts afresh on the map, with its own
    // object and its own clock.
    if (!pressed || (pressedOverUI && !isOverInterface)) {
      pressedOverUI = isOverInterface;
      if (!isOverInterface) Press(pointer);
      lastPressTime = FrameTime::Now();
      pressed = true;
    } else if (!pressedOverUI) {
      Hold(pointer);
    }
    oldPointer = pointer;
    // Read after Hold, which may have moved the camera, so the next difference starts from the
    // point now under the finger.
    oldWorld = TheCamera().Camera().ScreenToWorld(pointer);
  } else if (pressed) {
    if (!pressedOverUI) Release();
    pressed = pressedOverUI = false;
  }
}

// The front-most object under the pointer. While one is being placed, it comes first wherever it stands.
Component* InputManager::HitTest(Vector2 pointer) const {
  Component* front = nullptr;
  auto key = [](Component* object) {
    auto* onMap = dynamic_cast<IMapObject*>(object);
    // Pairs compare by layer first, and by order only within one layer. On a tie the object found
    // first stays in front.
    return std::pair(onMap->SortingLayerName(), onMap->SortingOrder());
  };
  for (Collider* collider : Collider::Under(TheCamera().Camera().ScreenToWorld(pointer))) {
    auto* behaviour = collider->Object().FindInParents<EntityBehaviour>();
    if (!behaviour) continue;
    // Without the first test, a behaviour that has no entity would match an empty selection.
    if (behaviour->Entity && behaviour->Entity == EntityActionManager::Instance().SelectedEntity()) return behaviour;
    if (!front || key(front) < key(behaviour)) front = behaviour;
  }
  return front;
}

void InputManager::Press(Vector2 pointer) {
  pressedObject = HitTest(pointer);
  bool isPlacing = EntityActionManager::Instance().IsPlacing();
  if (auto* handler = Pressed(); handler && inputMode != InputMode::Building && !isPlacing) handler->Down();
}

// It is the step from one frame to the next that makes a drag: a slow creep stays a long press.
void InputManager::Hold(Vector2 pointer) {
  // In pixels per frame: a density of 64 gives 2, and 96 gives 3, which is also the most, since
  // higher densities are cut to 96.
  float threshold = std::min(Screen::density, desktopDensity) * 5 / 160;
  if (dragging) return Drag(pointer);
  if (glm::distance(pointer, oldPointer) > threshold) return BeginDrag();
  LongPress();
}

// This frame only decides who gets the drag; the movement that crossed the threshold is not
// applied. The cancel goes out first, whether or not a long press had begun.
void InputManager::BeginDrag() {
  dragging = true;
  if (auto* handler = Pressed()) {
    handler->OnLongClickCancel();
    OnLongClickCancelEvent.Raise(pressedObject);
    isDragEntity = handler->OnDragBegin();
  }
  if (!isDragEntity) TheCamera().OnDragBegin();
}

void InputManager::Drag(Vector2 pointer) {
  auto& camera = TheCamera();
  if (!isDragEntity) return camera.Drag(oldWorld - camera.Camera().ScreenToWorld(pointer));

  // Near the edge of the screen the city moves on under what is carried.
  constexpr float field = 0.2f, minSpeed = 500, maxSpeed = 2500;
  Vector2 place = pointer / Screen::Size(), shift(0);
  float speed = FrameTime::Delta() * minSpeed, cap = FrameTime::Delta() * maxSpeed;
  for (int axis : {0, 1}) {
    float fromEdge = std::min(place[axis], 1 - place[axis]);
    if (fromEdge >= field) continue;
    // With a frame of 0.02 seconds the base is 10 and the cap 50. Near one edge, a distance of 0.1
    // gives 10 * 0.2 / 0.1 = 20, and 0.02 would give 100 but is cut to 50. The floor of 0.001
    // keeps a pointer on or beyond the edge from dividing by zero or turning the sign.
    speed *= field / std::max(fromEdge, 0.001f);
    shift[axis] = std::min(speed, cap) * (place[axis] < 0.5f ? -1.f : 1.f);
  }
  if (shift != Vector2(0)) camera.Drag(shift, true);
  // The world point is read after the shift, so what the camera moved in this step counts for the
  // carried object too, even under a still finger.
  if (auto* handler = Pressed()) handler->OnDrag(oldWorld - camera.Camera().ScreenToWorld(pointer));
}

void InputManager::LongPress() {
  auto* handler = Pressed();
  auto* behaviour = dynamic_cast<EntityBehaviour*>(pressedObject.Get());
  if (longClick || !handler || (behaviour && behaviour->Entity == EntityActionManager::Instance().SelectedEntity())) return;
  double held = FrameTime::Now() - lastPressTime;
  if (held <= SHORT_CLICK_TIME) return;
  // True just in the first frame past the limit: with frames of 0.02, held 0.26 gives 0.24 and
  // begins, while held 0.28 gives 0.26 and doesn't.
  if (held - FrameTime::Delta() < SHORT_CLICK_TIME) {
    handler->OnLongClickBegin();
    OnLongClickBeginEvent.Raise(pressedObject);
  }
  // Progress runs from 0 at 0.25 seconds to 1 at 0.57; held 0.41 gives 0.5.
  float progress = float(std::min((held - SHORT_CLICK_TIME) / LONG_CLICK_TIME, 1.0));
  handler->OnLongClick(progress);
  if (progress < 1) return;
  // Stops further progress until the release and spares the handler a cancel there. The map click
  // comes now, since the release will be too late for a tap.
  longClick = true;
  ClickMap();
}

void InputManager::Release() {
  if (dragging) {
    if (!isDragEntity) TheCamera().OnDragEnd();
    else if (auto* handler = Pressed()) handler->OnDragEnd();
  } else {
    // Quick taps get this cancel as well, though no begin was sent for them.
    if (auto* handler = Pressed(); handler && !longClick) {
      handler->OnLongClickCancel();
      OnLongClickCancelEvent.Raise(pressedObject);
    }
    Tap();
  }
  if (auto* handler = Pressed()) handler->Up(false);
  dragging = isDragEntity = longClick = false;
  pressedObject = nullptr;
}

void InputManager::Tap() {
  // A press let go between 0.25 and 0.57 seconds is neither a tap nor a long press, and clicks
  // nothing.
  if (FrameTime::Now() - lastPressTime >= SHORT_CLICK_TIME) return;
  if (!Pressed() || !TapObject()) ClickMap();
  OnAnyClick.Raise();
}

// Whether the tap is used up.
bool InputManager::TapObject() {
  // While something is being placed, a tap on an object is swallowed: neither its handler nor
  // OnMapClick hears of it.
  if (EntityActionManager::Instance().IsPlacing()) return true;
  if (inputMode == InputMode::Building) return Pressed()->OnBuildingModeClick(), true;
  Pressed()->OnClick();
  return false;
}

void InputManager::ClickMap() {
  Vector2 world = TheCamera().Camera().ScreenToWorld(Input::PointerPosition());
  Ref<Component> object = pressedObject;
  OnMapClick.Raise(object, MapUtils::MakeIsometricFromPixels(world));
  if (!object) OnBackgroundClick.Raise({int(std::nearbyint(world.x)), int(std::nearbyint(world.y))});
}

// The point of the city between the fingers stays between them.
void InputManager::Pinch(const Touch& first, const Touch& second) {
  auto& camera = TheCamera();
  if (!camera.canDrag || isDragEntity) return EndPinch();
  float distance = std::max(glm::distance(first.position, second.position), 1.f);
  auto offset = [&] {
    Vector2 between = (first.position + second.position) / 2.f;
    return camera.Camera().ScreenToWorld(Screen::Size() / 2.f) - camera.Camera().ScreenToWorld(between);
  };
  if (!fingerZoom) {
    // Size times finger distance stays constant through the pinch: size 5 at 200 pixels gives
    // 1000, so fingers 400 apart ask for 2.5. The distance is at least 1, which keeps the division
    // below from failing.
    zoomFactor = camera.Camera().OrthographicSize() * distance;
    zoomDeltaCenter = offset();
    fingerZoom = true;
    return OnZoomStart.Raise();
  }
  if (!camera.ZoomByTaps(zoomFactor / distance, overZoomed)) return;
  // Measured again after the zoom: the same screen offset now spans another stretch of the world,
  // and the camera moves by the difference.
  Vector2 now = offset();
  camera.Drag(now - zoomDeltaCenter, true);
  zoomDeltaCenter = now;
}

void InputManager::EndPinch() {
  if (!std::exchange(fingerZoom, false)) return;
  // The finger left over starts a new press with a new oldWorld, so the camera doesn't jump by
  // what happened during the pinch.
  pressed = false;
  if (std::exchange(overZoomed, false)) {
    // Set before the tween starts, so that a callback coming at once would still have the last
    // word.
    overZoomedInProgress = true;
    TheCamera().TweenZoomBack([this] { overZoomedInProgress = false; });
  }
  OnZoomFinish.Raise();
}

void InputManager::SetMode(InputMode to) {
  inputMode = to;
  OnInputModeChanged.Raise(to);
}

void InputManager::OnBuildingModeOn() {
  if (inputMode == InputMode::Building) return;
  AudioController::Instance()->PlaySound(AudioClipType::EditModeEnter);
  SetMode(InputMode::Building);
}

void InputManager::OnBuildingModeOff() {
  if (inputMode == InputMode::Building) AudioController::Instance()->PlaySound(AudioClipType::EditModeExit);
  // Runs from whatever mode was on, so Feeding ends here too, and listeners are told even if the
  // mode was Standard already.
  SetMode(InputMode::Standard);
}
