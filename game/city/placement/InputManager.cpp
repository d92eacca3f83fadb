/*
 * Reads touches, mouse and wheel once a frame and turns them into taps, long presses, drags and
 * zooms for the map. Step sorts the input: two living fingers go to Pinch, anything less to
 * OnePointer, which follows one press from Press through Hold to Release. What lay under the
 * finger at the press is kept in pressedOn, and its handler receives the gesture until the
 * release, unless a passer-by gives way to what is below. The input mode, the running placement
 * action and the tutorial decide what a gesture may do. One selected object outlives the single
 * press.
 */
#include "game/city/placement/InputManager.h"

#include "engine/base/Clock.h"
#include "engine/draw/Screen.h"
#include "engine/input/Collider.h"
#include "engine/input/EventSystem.h"
#include "engine/scene/Frame.h"
#include "game/assets/AudioController.h"
#include "game/base/MainController.h"
#include "game/city/entities/EntityController.h"
#include "game/city/map/MapController.h"
#include "game/city/map/MapUtils.h"
#include "game/city/placement/CameraBehaviour.h"
#include "game/city/placement/EntityActionManager.h"
#include "game/city/placement/EntityEditModeController.h"
#include "game/city/placement/InputHandlers.h"
#include "game/city/tooltips/FeedingTooltips.h"
#include "game/city/tooltips/TooltipController.h"
#include "game/city/views/EntityBehaviour.h"
#include "game/city/views/EntityView.h"
#include "game/ui/ITutorials.h"

namespace {

constexpr float wheelStep = 0.12f;
constexpr float mouseThreshold = 5;  // pixels: a mouse trembles less than a finger, and its player drags more slowly
constexpr float longestCreep = 4;    // thresholds: whoever has gone that far drags, however slowly
constexpr double stepTime = 0.05;    // seconds in which a finger goes the threshold, however many frames they have
constexpr double wheelRest = 0.3;    // seconds without a turn that end a zoom by wheel

Map& TheMap() { return *MapController::Instance()->Map; }
FeedingTooltipController& FeedingTooltips() { return *TooltipController::Instance()->FeedingTooltipController; }
EntityActionManager& Actions() { return *MapController::Instance()->EntityActionManager; }

bool IsInHand(const Component* object) { return object && object == Actions().SelectedEntity.Get(); }

// A tap means nothing to others while something new is being placed or a row is drawn or selected.
bool IsSwallowingTaps() {
  using enum MoveEntityAction;
  auto action = Actions().EntityAction;
  return action == Placing || action == MovingFromWarehouse || action == ContinuousPlacingCore || action == ContinuousSelecting;
}

}  // namespace

// Step returns early until Init has set the camera, so Init may come later.
void InputManager::OnCreate() { Frame::At(Frame::Phase::MapInput).On(this, &InputManager::Step); }

void InputManager::Init() {
  cameraBehaviour = MapController::Instance()->CameraBehaviour;
  // Scales with the density of the screen: 160 gives 5 pixels, 320 gives 10.
  tapThreshold = Screen::density * 5 / 160;
  TheMap().OnLocationLoaded.On(this, [this](const std::string&, bool) { OnBuildingModeOff(); });
  TheMap().Registry()->OnEntityRemove.On(this, &InputManager::OnEntityRemove);
}

// Null when nothing is pressed or the object has gone. Ask again after calling handlers or
// listeners, since they may have removed it.
BaseInputHandler* InputManager::Pressed() const {
  auto* object = dynamic_cast<IMapObject*>(pressedOn.object.Get());
  return object ? object->InputHandler() : nullptr;
}

Vector2 InputManager::WorldUnder(Vector2 pointer) const { return cameraBehaviour->Camera().ScreenToWorld(pointer); }

bool InputManager::HaveSomethingInHand() const { return pressedOn.object || Actions().SelectedEntity || Input::IsPressed(); }

void InputManager::Step() {
  // Stands before the check of BlockInput, so the back button still answers while the map is
  // blocked.
  if (Input::WasPressed(Key::Back)) OnBackButtonEvent.Raise();
  if (BlockInput || !cameraBehaviour || overZoomedInProgress) return;
  auto& touches = Input::Touches();
  // One such finger makes the whole frame void, for the others too.
  if (std::ranges::any_of(touches, &EventSystem::IsLeftOver, &Touch::finger)) return;
  bool isOverInterface = touches.empty() ? EventSystem::IsPointerOverInterface()
                                         : std::any_of(touches.begin(), touches.end(),
                                                       [](auto& touch) { return EventSystem::IsPointerOverInterface(touch.finger); });
  if (isOverInterface) EndPinch();
  else TurnWheel();
  std::vector<const Touch*> living;
  for (auto& touch : touches) {
    if (!touch.IsOver()) living.push_back(&touch);
  }
  // With two fingers and one of them over the interface nothing happens at all; the single pointer
  // isn't followed either.
  if (living.size() >= 2) return isOverInterface ? void() : Pinch(*living[0], *living[1]);
  // Has to come before OnePointer: it marks the finger that remains as left over, and otherwise
  // that finger would go on with the old press.
  EndPinch();
  OnePointer(isOverInterface);
}

// A desktop has no second finger: its wheel zooms instead, and counts as the same gesture.
void InputManager::TurnWheel() {
  float turn = Input::Wheel().y;
  if (turn != 0) {
    if (wheelUntil == 0) OnZoomStart.Raise();
    // Zero means that no wheel zoom is running. Turns at 10.0 and 10.2 seconds move the end to
    // 10.5, and the first frame without a turn after that raises OnZoomFinish.
    wheelUntil = FrameTime::Unscaled() + wheelRest;
    Vector2 pointer = Input::PointerPosition(), before = WorldUnder(pointer);
    cameraBehaviour->ZoomByScroll(turn * wheelStep);
    // If the pointer was over x = 100 and is over 90 after the zoom, the camera moves by 10 and
    // 100 is under it again.
    Vector2 moved = before - WorldUnder(pointer);  // what lies under the pointer stays there
    if (moved != Vector2(0)) cameraBehaviour->SetLocalPosition(cameraBehaviour->LocalPosition() + moved);
  } else if (wheelUntil > 0 && FrameTime::Unscaled() > wheelUntil) {
    wheelUntil = 0;
    OnZoomFinish.Raise();
  }
}

void InputManager::OnePointer(bool isOverInterface) {
  Vector2 pointer = Input::PointerPosition();
  if (Input::IsPressed()) {
    selectionProcessedByCode = false;
    if (!pressed && !cameraBehaviour->IsScrolling()) cameraBehaviour->Stop();  // a finger holds the city that still glides after a swipe
    // A press that began over the interface and slides off it starts afresh on the map.
    if (!pressed || (pressedOverUI && !isOverInterface)) {
      OnClearSelection();
      pressedOverUI = isOverInterface;
      if (!isOverInterface) Press(pointer);
      // Press compares with the last tap and its time, so both may only be overwritten after it.
      tapped = {};
      lastPressTime = FrameTime::Now();
      pressed = true;
    } else if (!pressedOverUI) {
      Hold(pointer);
    }
    // Taken after the camera has moved in this frame, so the next Drag measures just the finger's
    // new way.
    oldWorld = WorldUnder(pointer);
  } else if (pressed) {
    // Release resets dragging, so it is remembered here. The check after it keeps the selection
    // after a drag, after a pinch, and when SelectObject has already dealt with the tap.
    bool wasDragging = dragging;
    if (!pressedOverUI) Release();
    if (!wasDragging && !isLeftOver && !selectionProcessedByCode) ClearSelectionElsewhere(pointer);
    selectionProcessedByCode = pressed = pressedOverUI = false;
  }
  // The mark lasts until nothing is pressed any more. The finger that remains after a pinch can so
  // scroll the city, but not tap.
  if (!Input::IsPressed()) isLeftOver = false;
}

// Whoever walks by is air for a long press, and for what the player carries.
InputManager::Hit InputManager::HitTest(Vector2 pointer, bool isLongPress) const {
  bool isForGround = isLongPress || Actions().SelectedEntity;
  Hit hit;
  std::vector<std::pair<Component*, Collider*>> candidates;
  for (Collider* collider : Collider::Under(WorldUnder(pointer))) {
    auto* object = collider->Object().FindInParents<IMapObject>();
    bool isWanted = object && !(isForGround && object->InputHandler()->PassesBy());
    if (isWanted) candidates.emplace_back(dynamic_cast<Component*>(object), collider);
    auto* clickable = collider->Object().FindInParents<IClickableObject>();
    if (clickable && !hit.clickable) hit.clickable = dynamic_cast<Component*>(clickable);
  }
  hit.object = Front(std::move(candidates));
  return hit;
}

// What the player holds comes first, wherever it stands. While he carries it, others are touched by the ground they stand on.
Component* InputManager::Front(std::vector<std::pair<Component*, Collider*>> candidates) const {
  bool isActing = Actions().EntityAction != MoveEntityAction::None;
  for (auto& [object, collider] : candidates) {
    if (isActing && IsInHand(object)) return object;
  }
  // Sorts by layer first, then by order within it: in the same layer 7 comes before 3. The sort is
  // stable, so equals keep the order in which the colliders were found.
  std::ranges::stable_sort(candidates, std::greater(), [](auto& candidate) {
    auto* object = dynamic_cast<IMapObject*>(candidate.first);
    return std::pair(object->SortingLayerName(), object->SortingOrder());
  });
  Component* front = candidates.empty() ? nullptr : candidates.front().first;
  auto& editMode = TheMap().EntityEditModeController;
  bool isSchematic = editMode && editMode->IsAlphaModeActivated();
  // Here only a hit on the placement collider counts, so the tall part of a building doesn't hide
  // what stands behind it. Without such a hit the schematic view yields nothing, while during an
  // action the foremost object remains.
  if (isActing || isSchematic) {
    auto onGround = std::ranges::find_if(candidates, [](auto& candidate) {
      auto* behaviour = dynamic_cast<EntityBehaviour*>(candidate.first);
      return behaviour && behaviour->EntityView->PlacementColliderEquals(candidate.second);
    });
    if (onGround != candidates.end()) front = onGround->first;
    else if (isSchematic) front = nullptr;
  }
  auto& tutorial = ITutorials::Current();
  // A step of the tutorial may refuse the object, and the finger then meets empty ground. What is
  // in hand has been returned above without this question.
  bool isAllowed = !tutorial.IsActive() || (tutorial.CurrentMapStep() && tutorial.CurrentMapStep()->CanPassClick(front));
  return isAllowed ? front : nullptr;
}

// Press and TapObject use Pressed() without a check after this has said yes, so null must give
// false. The lock is asked before the exceptions for friends' buildings and for what is in hand,
// so it overrules both.
bool InputManager::IsClickable(const Component* object) const {
  auto* behaviour = dynamic_cast<const EntityBehaviour*>(object);
  if (!behaviour) return object;
  if (!behaviour->Entity) return false;  // it is leaving the city in this frame
  const Entity& entity = *behaviour->Entity;
  if (TheMap().IsLockedByLockController(entity.Data->id)) return false;
  if (TheMap().IsFriend && entity.Data->type == EntityType::Building) return true;
  return IsInHand(object) || CanClickOnMapObject(entity);
}

// Whether the finger is on what hangs over it. Once that has gone, something else may stand there.
bool InputManager::IsSign(const Component* object) const {
  // The finger hit the object but lies outside the outline of its view. It relies on oldWorld, the
  // last point touched while pressed.
  auto* behaviour = dynamic_cast<const EntityBehaviour*>(object);
  auto* outline = behaviour && behaviour->Entity ? behaviour->EntityView->Collider() : nullptr;
  return outline && !outline->Contains(oldWorld);
}

bool InputManager::HaveAbility(MapStepAbility ability) const {
  auto& tutorial = ITutorials::Current();
  if (!tutorial.IsActive()) return true;
  auto* step = tutorial.CurrentMapStep();
  // The ability must match exactly: a step for ClickEntity refuses a long press, even on the right
  // object.
  return step && step->CanPassClick(pressedOn.object.Get()) && step->ability == ability;
}

// Whoever taps there again means the same thing, even if the sign that he has tapped is gone or the camera has moved on to show a price.
void InputManager::Press(Vector2 pointer) {
  using enum MoveEntityAction;
  // After a tap that set the camera moving the player has 2 seconds to tap again, otherwise the
  // time of a double tap. With a threshold of 10 pixels, the second tap must fall within 40 of the
  // first to reuse its object.
  double soon = hasScrolledAway ? 2 : EventSystem::slowestDoubleTap;
  bool isThere = glm::distance(pointer, pressedAt) < longestCreep * tapThreshold;
  bool isAgain = tapped.object && isThere && FrameTime::Now() - lastPressTime < soon;
  // After a pinch pressedOn stays empty, as GiveUpPress left it.
  if (!isLeftOver) pressedOn = isAgain ? tapped : HitTest(pointer);
  pressedAt = pointer;
  trail = {{FrameTime::Now(), pointer}};
  auto action = Actions().EntityAction;
  bool isPlacing = action == Placing || action == MovingFromWarehouse;
  if (IsClickable(pressedOn.object.Get()) && inputMode != ::InputMode::Building && !isPlacing) Pressed()->Down();
}

void InputManager::Hold(Vector2 pointer) {
  if (dragging) return Drag(pointer);
  if (HasSetOut(pointer)) return BeginDrag();
  LongPress();
}

// It is the speed that makes a drag: a finger that creeps a little stays a long press.
bool InputManager::HasSetOut(Vector2 pointer) {
  double now = FrameTime::Now();
  // Old samples go until the first is the latest one at least stepTime old. With frames of 0.02
  // seconds, the samples at 0.08 start from 0.02, and the way of the last 0.06 seconds is
  // compared. Two samples are always kept, so slow frames still give a distance.
  trail.push_back({now, pointer});
  while (trail.size() > 2 && now - trail[1].time >= stepTime) trail.erase(trail.begin());
  float threshold = Input::Touches().front().isMouse ? std::min(tapThreshold, mouseThreshold) : tapThreshold;
  // With a tapThreshold of 10 a finger needs more than 10 pixels and a mouse more than 5 within
  // that time. More than 40 from the press counts at any speed.
  return glm::distance(pointer, trail.front().place) > threshold || glm::distance(pointer, pressedAt) > longestCreep * tapThreshold;
}

void InputManager::BeginDrag() {
  dragging = true;
  // The long press is cancelled before the handler hears of the drag, so its progress ends first.
  if (pressedOn.object) CancelLongPress();
  isDragEntity = Pressed() && Pressed()->OnDragBegin();
  if (isDragEntity) Pressed()->OnDrag(WorldUnder(pressedAt) - WorldUnder(trail.back().place));  // the way until now counts
  else cameraBehaviour->OnDragBegin();
}

void InputManager::Drag(Vector2 pointer) {
  auto* step = ITutorials::Current().CurrentMapStep();
  if (step && step->ability == MapStepAbility::None) return;
  if (isDragEntity) DragEntity(pointer);
  else cameraBehaviour->Drag(oldWorld - WorldUnder(pointer));
}

// Near the edge of the screen the city moves on under what is carried.
void InputManager::DragEntity(Vector2 pointer) {
  Vector2 place = pointer / Screen::Size(), shift(0);
  float speed = FrameTime::Delta() * AutoScrollMinSpeed, cap = FrameTime::Delta() * AutoScrollMaxSpeed;
  for (int axis : {0, 1}) {
    float fromEdge = std::min(place[axis], 1 - place[axis]);
    if (fromEdge >= AutoScrollField) continue;
    // The nearer the edge, the faster: on one axis, half of AutoScrollField away gives twice the
    // lowest speed, up to the cap. The floor of 0.001 avoids dividing by zero at the edge itself
    // and keeps the speed positive beyond it.
    speed *= AutoScrollField / std::max(fromEdge, 0.001f);
    shift[axis] = std::min(speed, cap) * (place[axis] < 0.5f ? -1.f : 1.f);
  }
  if (shift != Vector2(0)) cameraBehaviour->Drag(shift, true);
  // Comes after the scrolling, so the delta includes it. If the camera moved by 3 and the finger
  // rested, the delta is -3 and the object can keep up with the finger.
  if (auto* handler = Pressed()) handler->OnDrag(oldWorld - WorldUnder(pointer));
}

void InputManager::LongPress() {
  if (Pressed() && Pressed()->PassesBy()) PressBelow();
  Ref<Component> object = pressedOn.object;
  // Runs every frame while the finger rests. Once longClick is set, nothing more comes until the
  // release.
  if (longClick || IsSwallowingTaps() || !IsClickable(object.Get()) || IsInHand(object.Get())) return;
  if (!HaveAbility(MapStepAbility::LongClickEntity)) return;
  double held = FrameTime::Now() - lastPressTime;
  // Tap demands less than this time and a long press more, so one press can't be both.
  if (held <= SHORT_CLICK_TIME) return;
  if (!std::exchange(longClickBegun, true)) {
    Pressed()->OnLongClickBegin();
    OnLongClickBeginEvent.Raise(object);
  }
  // Starts at the end of a short click, not at the press. If the two times were 0.2 and 0.6
  // seconds, holding for 0.5 would give 0.5.
  float progress = float(std::min((held - SHORT_CLICK_TIME) / LONG_CLICK_TIME, 1.0));
  if (auto* handler = Pressed()) handler->OnLongClick(progress);
  OnLongClick.Raise(object, progress);
  if (progress < 1) return;
  if (inputMode == ::InputMode::Feeding) OnBuildingModeOff();
  longClick = true;
  ClickMap();
}

// Who passes by doesn't hold the finger that rests on the road.
void InputManager::PressBelow() {
  // Until then the press may still become a tap on the passer-by.
  if (FrameTime::Now() - lastPressTime <= SHORT_CLICK_TIME) return;
  // Ends the press for the passer-by before pressedOn changes, or he would never get his Up.
  Pressed()->Up(false);
  pressedOn = HitTest(trail.back().place, true);
  if (IsClickable(pressedOn.object.Get()) && inputMode != ::InputMode::Building) Pressed()->Down();
}

void InputManager::CancelLongPress() {
  if (auto* handler = Pressed()) handler->OnLongClickCancel();
  OnLongClickCancelEvent.Raise(pressedOn.object);
}

void InputManager::Release() {
  // This and the next line must be read before Tap, which may set the camera moving or remove the
  // object.
  bool rested = !cameraBehaviour->IsScrolling();
  bool onSign = !dragging && !pressedOn.clickable && IsSign(pressedOn.object.Get());  // the plus beside a road has moved on with it
  if (dragging) {
    if (!isDragEntity) cameraBehaviour->OnDragEnd();
    else if (auto* handler = Pressed()) handler->OnDragEnd();
  } else if (!isLeftOver) {
    // A long press that was completed isn't cancelled. A short tap on an object does raise the
    // cancel, even if no progress was shown.
    if (!longClick && pressedOn.object && HaveAbility(MapStepAbility::LongClickEntity)) CancelLongPress();
    Tap();
  }
  if (pressedOn.object) OnMouseUp.Raise(pressedOn.object);
  if (auto* handler = Pressed()) handler->Up(false);
  // The camera rested before the release and moves now, so this release set it going. The next
  // Press reads this together with tapped.
  hasScrolledAway = rested && cameraBehaviour->IsScrolling();
  tapped = hasScrolledAway || onSign ? pressedOn : Hit();
  dragging = isDragEntity = longClickBegun = longClick = false;
  pressedOn = {};
}

// A second finger makes something else of it.
void InputManager::GiveUpPress() {
  if (pressedOn.object && !dragging && !longClick) CancelLongPress();
  if (dragging) cameraBehaviour->Stop();
  dragging = longClickBegun = longClick = false;
  pressedOn = {};
}

void InputManager::Tap() {
  // Comes before the check of the time, so a clickable answers however long the finger was held.
  if (auto* clickable = dynamic_cast<IClickableObject*>(pressedOn.clickable.Get())) clickable->Click();
  if (FrameTime::Now() - lastPressTime >= SHORT_CLICK_TIME) return;
  bool isFeeding = inputMode == ::InputMode::Feeding;
  if (isFeeding && !FeedingTooltips().ContainsEntity(pressedOn.object.Get())) OnBuildingModeOff();
  bool isForLand = HaveAbility(MapStepAbility::ClickEntity);  // whoever taps land in other lessons would take the camera away from them
  // TapObject says whether the tap is used up, and CheckBackgroundClick whether it may go on to
  // the map. An ordinary tap on an object therefore reaches both the object and OnMapClick. Where
  // the tutorial doesn't allow tapping, the object or land is skipped, but OnMapClick still comes.
  bool isOnMap = IsClickable(pressedOn.object.Get()) ? !TapObject() : !isForLand || CheckBackgroundClick();
  if (isOnMap) ClickMap();
  OnAnyClick.Raise();
}

// Whether the tap is used up.
bool InputManager::TapObject() {
  if (!HaveAbility(MapStepAbility::ClickEntity)) return false;
  if (IsSwallowingTaps()) return true;
  if (inputMode == ::InputMode::Building) return Pressed()->OnBuildingModeClick(), true;
  Pressed()->OnClick();
  // An object that can't be selected gives null here, which clears the present selection.
  SelectObject(dynamic_cast<ISelectable*>(Pressed()));
  return false;
}

void InputManager::ClickMap() {
  if (TheMap().IsLockedByLockController(0)) return;
  Vector2 world = WorldUnder(Input::PointerPosition());
  Ref<Component> object = pressedOn.object;
  OnMapClick.Raise(object, MapUtils::MakeIsometricFromPixels(world));
  // Without an object the listeners also get the point in map pixels, rounded to whole ones: 12.6
  // becomes 13.
  if (!object) OnBackgroundClick.Raise({int(std::nearbyint(world.x)), int(std::nearbyint(world.y))});
}

void InputManager::ClearSelectionElsewhere(Vector2 pointer) {
  // Looks again at what lies under the pointer at the release. If that is the selected object, it
  // stays chosen.
  auto* object = dynamic_cast<IMapObject*>(HitTest(pointer).object.Get());
  auto* found = object ? dynamic_cast<ISelectable*>(object->InputHandler()) : nullptr;
  if (selected != found) UnselectObject(UnselectReason::ClearSelection);
}

// The point of the city between the fingers stays between them.
void InputManager::Pinch(const Touch& first, const Touch& second) {
  auto& camera = *cameraBehaviour;
  // Neither a locked camera nor a carried entity allows a zoom. EndPinch does nothing if none had
  // begun.
  if (!camera.canDrag || isDragEntity) return EndPinch();
  // At least 1, since the zoom divides by it.
  float distance = std::max(glm::distance(first.position, second.position), 1.f);
  auto offset = [&] {
    Vector2 between = (first.position + second.position) / 2.f;
    return camera.Camera().ScreenToWorld(Screen::Size() / 2.f) - camera.Camera().ScreenToWorld(between);
  };
  if (!fingerZoom) {
    GiveUpPress();
    // Size times distance stays constant. A size of 400 with fingers 200 apart gives 80000; at 400
    // apart the size becomes 200, and the city looks twice as large. This first frame only records
    // the start.
    zoomFactor = camera.Camera().OrthographicSize() * distance;
    zoomDeltaCenter = offset();
    fingerZoom = true;
    return OnZoomStart.Raise();
  }
  // If the zoom is refused, zoomDeltaCenter stays as it is, so the next move counts from the last
  // one made.
  if (!camera.ZoomByTaps(zoomFactor / distance, overZoomed)) return;
  Vector2 now = offset();
  // The point between the fingers is the camera's centre minus the offset. With the centre at 100
  // and an offset of 60 it is 40; if the zoom makes the offset 30, the centre must move by -30 to
  // 70 to keep it there.
  camera.Drag(now - zoomDeltaCenter, true);
  zoomDeltaCenter = now;
}

void InputManager::EndPinch() {
  if (!std::exchange(fingerZoom, false)) return;
  pressed = false;
  isLeftOver = true;
  if (std::exchange(overZoomed, false)) {
    // Step ignores all but the back button until the camera has glided back and the callback
    // clears this.
    overZoomedInProgress = true;
    cameraBehaviour->TweenZoomBack({this, [this] { overZoomedInProgress = false; }});
  }
  OnZoomFinish.Raise();
}

// A tap too many on what is being cleared away leaves the next one chosen, with its price.
void InputManager::SelectObject(ISelectable* selectable) {
  // Set before the early return, or OnePointer would clear the selection that this return means to
  // keep.
  selectionProcessedByCode = true;
  if (selectable && !selectable->CanBeSelected()) return;
  if (selected == selectable) return selectable ? selectable->SelectAgain() : void();
  // The old object is released before the new one is chosen. Its successor is stored last, so
  // listeners called in between still find the old one in selected.
  if (selected) selected->UnSelect(selectable ? UnselectReason::SelectOther : UnselectReason::ClearSelection);
  if (selectable) {
    selectable->Select();
    Actions().LetGo();
  }
  selected = selectable;
}

void InputManager::UnselectObject(UnselectReason reason) {
  // That reason implies a successor, which this method doesn't know.
  if (reason == UnselectReason::SelectOther) {
    throw std::invalid_argument("InputManager: UnselectObject does not accept reason SelectOther. Use SelectObject for this");
  }
  // Emptied before the call, so a listener that unselects again finds nothing and can't start a
  // loop.
  if (auto old = std::exchange(selected, nullptr)) old->UnSelect(reason);
}

void InputManager::OnEntityRemove(const Ref<Entity>& entity) {
  // While the game unloads nobody needs to hear of it. Otherwise the object must be unselected as
  // it leaves, while its handler can still be reached.
  if (!selected || !entity->EntityBehaviour || MainController::IsUnloading) return;
  if (selected == dynamic_cast<ISelectable*>(entity->EntityBehaviour->InputHandler())) UnselectObject(UnselectReason::Destroy);
}

void InputManager::SetInputMode(::InputMode to) {
  inputMode = to;
  OnInputModeChanged.Raise(to);
}

void InputManager::OnBuildingModeOn() {
  if (inputMode == ::InputMode::Building) return;
  if (inputMode == ::InputMode::Feeding) FeedingTooltips().ClearAll();
  AudioController::Instance()->PlaySound(AudioClipType::EditModeEnter);
  SetInputMode(::InputMode::Building);
}

void InputManager::OnBuildingModeOff() {
  // Leaving works from any mode and raises the change even if the mode was Standard already. Just
  // the tooltips and the sound depend on what is being left.
  if (inputMode == ::InputMode::Feeding) FeedingTooltips().ClearAll();
  if (inputMode == ::InputMode::Building) AudioController::Instance()->PlaySound(AudioClipType::EditModeExit);
  SetInputMode(::InputMode::Standard);
}
