/*
 * Turns touches, the mouse's hovering and the wheel into calls on scene components. In the input
 * phase of a frame, Process takes each finger through its Press: Locate finds the front graphic,
 * Begin picks the objects that will hear of it, Move drags and End releases and clicks. Tell
 * delivers to the fitting components of one object. All fingers share `row` and `ignoredUntil`,
 * which keep a quick second tap from clicking something that has just appeared or changed. Input
 * is handled once the state exists, which Start sees to.
 */
#include "engine/input/EventSystem.h"

#include "engine/base/Clock.h"
#include "engine/base/Log.h"
#include "engine/draw/Screen.h"
#include "engine/scene/Frame.h"
#include "engine/ui/CanvasGroup.h"
#include "engine/ui/Graphic.h"
#include "engine/ui/Mask.h"

namespace {

// Climbs from the object itself through its parents to the first that has a switched-on component
// of this kind. Null gives null, which Tell accepts as a target.
template <class Handler>
SceneObject* NearestWith(SceneObject* object) {
  for (; object; object = object->Parent()) {
    for (auto* component : object->FindAll<Component>()) {
      if (component->IsOn() && dynamic_cast<Handler*>(component)) return object;
    }
  }
  return nullptr;
}

// A handler may destroy anything, and an exception in one leaves the others alone.
template <class Handler, class... Args>
void Tell(const Ref<SceneObject>& object, void (Handler::*call)(Args...), std::type_identity_t<Args>... args) {
  if (!object) return;
  // Collected before the first call, because a handler may change the object's components. The
  // references show which have been destroyed meanwhile.
  std::vector<Ref<Component>> hearing;
  for (auto* component : object->FindAll<Component>()) {
    if (component->IsOn() && dynamic_cast<Handler*>(component)) hearing.push_back(component);
  }
  for (auto& component : hearing) {
    if (!component) continue;
    try {
      (dynamic_cast<Handler*>(component.Get())->*call)(args...);
    } catch (...) {
      // The handler may have destroyed its own component before throwing.
      Log::Exception(std::current_exception(), component ? component->Object().PathInScene() : "");
    }
  }
}

// What one finger is doing, from its press to its release.
struct Press {
  PointerEvent event;
  Ref<SceneObject> clickable;
  // Lost when a drag takes the finger from what it pressed.
  bool canClick = true;
  bool isOnButton = false;
  bool isLeftOver = false;  // the second tap on what has gone
  double since = 0;
  std::vector<Ref<SceneObject>> hovered;
};

// Taps that follow each other quickly on one spot.
struct TapsInARow {
  int count = 0;
  Vector2 place{0};
  double time = 0;  // of the last one
  // Kept beside the reference, which is empty both after a tap on no button and after the button's
  // destruction.
  bool isOnButton = false;
  Ref<SceneObject> button;
  bool hasChanged = false;  // what the button does
};
TapsInARow row;
double ignoredUntil = 0;

struct State : Living {
  std::map<int, Press> presses;
  Ref<SceneObject> selected;

  State() { Frame::At(Frame::Phase::Input).On(this, &State::Process); }

  void Process() {
    // Runs over a copy, so that handlers can't disturb the loop by what they do to the input.
    for (auto touch : std::vector(Input::Touches())) Follow(touch);
    if (Input::Touches().empty()) HoverWithMouse();
    if (Input::Wheel() != Vector2(0)) TurnWheel();
  }

  void Follow(const Touch& touch) {
    Press& press = presses[touch.finger];
    Graphic* under = Locate(press.event, touch.position);
    press.event.finger = touch.finger;
    press.event.delta = touch.delta;
    if (touch.phase == Touch::Phase::Began) Begin(press, under);
    Hover(press, under);
    // A finger may move in the very step that ends it; the drag gets that last way before its end.
    if (touch.phase == Touch::Phase::Moved || (touch.IsOver() && touch.delta != Vector2(0))) Move(press);
    // A touch that is over without having ended properly passes no graphic, so it can't click.
    if (touch.IsOver()) End(press, touch.phase == Touch::Phase::Ended ? under : nullptr);
  }

  static Graphic* Locate(PointerEvent& event, Vector2 position) {
    event.position = position;
    auto all = EventSystem::Under(position);
    return all.empty() ? nullptr : all.front();
  }

  void Begin(Press& press, Graphic* under) {
    SceneObject* object = under ? &under->Object() : nullptr;
    // Pressing something that can't be selected clears the selection.
    Select(NearestWith<SelectionHandler>(object));
    press.event.pressPosition = press.event.position;
    press.event.isDragging = false;
    // The three are searched separately and may differ: in a list of buttons, the button can take
    // the press and the list the drag.
    press.event.pressed = NearestWith<PressHandler>(object);
    press.event.dragged = NearestWith<DragHandler>(object);
    press.clickable = NearestWith<ClickHandler>(object);
    press.canClick = true;
    press.isOnButton = bool(press.clickable);
    // Remembered at the press, so that IsLeftOver can answer while the finger is still down.
    press.isLeftOver = WasMeantForAnother(press.event.position);
    press.since = FrameTime::Unscaled();
    Tell(press.event.pressed, &PressHandler::OnPointerDown, press.event);
    Tell(press.event.dragged, &DragHandler::OnDragPrepared, press.event);
  }

  void Move(Press& press) {
    auto& event = press.event;
    if (!event.dragged) return;
    if (!event.isDragging) {
      // Only the start needs this distance. Once dragging, the finger may come back to where it
      // was pressed.
      if (glm::distance(event.position, event.pressPosition) <= EventSystem::DragThreshold()) return;
      event.isDragging = true;
      if (SceneObject* taker = FollowerOf(event); taker != event.dragged) {
        event.dragged = taker;
        // The drag passes to an object that Begin hasn't prepared.
        Tell(event.dragged, &DragHandler::OnDragPrepared, event);
      }
      Tell(event.dragged, &DragHandler::OnDragBegin, event);
      // A list takes the finger from the button that it was pressed on.
      if (event.dragged != event.pressed) Release(press);
    }
    Tell(event.dragged, &DragHandler::OnDrag, event);
  }

  // A strip that runs across a list leaves the list's own way to it.
  static SceneObject* FollowerOf(const PointerEvent& event) {
    Vector2 way = event.position - event.pressPosition;
    // Climbs from the innermost drag handler to the first that follows this direction. If none
    // does, the innermost keeps the drag.
    for (SceneObject* at = event.dragged.Get(); at; at = NearestWith<DragHandler>(at->Parent())) {
      for (auto* component : at->FindAll<Component>()) {
        auto* handler = component->IsOn() ? dynamic_cast<DragHandler*>(component) : nullptr;
        if (handler && handler->FollowsWay(way)) return at;
      }
    }
    return event.dragged.Get();
  }

  void Release(Press& press) {
    press.canClick = false;
    // Emptied before the call, so End doesn't tell the same object a second time that the finger
    // is up.
    Tell(std::exchange(press.event.pressed, nullptr), &PressHandler::OnPointerUp, press.event);
  }

  void End(Press& press, Graphic* under) {
    // The handlers below get a copy, and the finger is already gone from the map when they run.
    // After the erase, `press` must not be touched.
    auto ending = press;
    presses.erase(press.event.finger);
    auto& event = ending.event;
    Tell(event.pressed, &PressHandler::OnPointerUp, event);
    // The finger must come up over the same clickable object that it was pressed on; what it
    // crossed in between doesn't matter.
    bool isClick = ending.canClick && under && ending.clickable && ending.clickable == NearestWith<ClickHandler>(&under->Object());
    bool isTap = isClick || glm::distance(event.position, event.pressPosition) <= EventSystem::DragThreshold();  // also on the map
    if (isTap) {
      // Must come before `row` is overwritten, as it compares this tap with the previous one.
      bool isLeftOver = ending.since < ignoredUntil || WasMeantForAnother(event.position);
      int count = IsInRow(event.position) ? row.count + 1 : 1;
      // Also sets hasChanged back to false. It stands before the click, so that a handler calling
      // IgnoreSecondTap marks this tap and not the one before.
      row = {count, event.position, FrameTime::Unscaled(), ending.isOnButton, ending.clickable};
      if (isClick && !isLeftOver) Tell(ending.clickable, &ClickHandler::OnPointerClick, event);
    }
    if (event.isDragging) Tell(event.dragged, &DragHandler::OnDragEnd, event);
    // With nothing under it, the finger leaves all that it hovered over.
    Hover(ending, nullptr);
  }

  static bool IsInRow(Vector2 tap) {
    float fingertip = Screen::density / 4;
    return FrameTime::Unscaled() - row.time < EventSystem::slowestDoubleTap && glm::distance(tap, row.place) < fingertip;
  }

  // The second tap of a double tap, where something else has come under the finger. Who taps a third time as quickly means it.
  static bool WasMeantForAnother(Vector2 tap) {
    // Only the second tap is judged: after one tap the count is 1, and a third finds 2 and passes.
    if (row.count != 1 || !IsInRow(tap)) return false;
    auto under = EventSystem::Under(row.place);
    SceneObject* button = under.empty() ? nullptr : NearestWith<ClickHandler>(&under.front()->Object());
    // Compares what lies at the first tap's place now with what lay there then. isOnButton tells a
    // destroyed button from none at all.
    return row.hasChanged || row.button != button || row.isOnButton != bool(button);
  }

  bool IsLeftOver(int finger) const {
    auto press = presses.find(finger);
    if (press == presses.end() || !press->second.isLeftOver) return false;
    // A finger that stays down longer than a double tap takes, or moves beyond the drag threshold,
    // is meant for what is there now.
    if (FrameTime::Unscaled() - press->second.since > EventSystem::slowestDoubleTap) return false;
    auto& event = press->second.event;
    return glm::distance(event.position, event.pressPosition) <= EventSystem::DragThreshold();
  }

  // Collects the hover handlers from the inside outwards and tells only the differences. Going
  // from one button to another in the same panel gives an exit and an enter for the buttons and
  // nothing for the panel.
  void Hover(Press& press, Graphic* under) {
    std::vector<Ref<SceneObject>> now;
    for (auto* object = NearestWith<HoverHandler>(under ? &under->Object() : nullptr); object;) {
      now.push_back(object);
      object = NearestWith<HoverHandler>(object->Parent());
    }
    auto before = std::exchange(press.hovered, now);
    auto event = press.event;
    for (auto& object : before) {
      if (std::ranges::find(now, object) == now.end()) Tell(object, &HoverHandler::OnPointerExit, event);
    }
    for (auto& object : now) {
      if (std::ranges::find(before, object) == before.end()) Tell(object, &HoverHandler::OnPointerEnter, event);
    }
  }

  void HoverWithMouse() {
    constexpr int mouse = -1;
    // When the mouse has gone, its old press is still in the map and is used to send the exits.
    if (!Input::Hover() && !presses.contains(mouse)) return;
    Press& press = presses[mouse];
    Hover(press, Input::Hover() ? Locate(press.event, *Input::Hover()) : nullptr);
  }

  void TurnWheel() {
    PointerEvent event;
    event.wheel = Input::Wheel();
    if (Graphic* under = Locate(event, Input::PointerPosition())) {
      Tell(NearestWith<WheelHandler>(&under->Object()), &WheelHandler::OnWheel, event);
    }
  }

  void Select(SceneObject* object) {
    if (selected == object) return;
    // Set before anybody is told, so a handler that asks for the selection sees the new one.
    Ref<SceneObject> before = std::exchange(selected, object);
    Tell(before, &SelectionHandler::OnDeselected);
    Tell(selected, &SelectionHandler::OnSelected);
  }
};

State& Now() {
  static auto& state = *new State;
  return state;
}

// True if the graphic doesn't catch the point: a mask above it cuts the point off, a filter on it
// or above it refuses, or its canvas groups don't block.
bool LetsThrough(const Graphic& graphic, Vector2 world, Vector2 screen) {
  for (const SceneObject* at = &graphic.Object(); at; at = at->Parent()) {
    for (auto& component : at->Components()) {
      if (!component->IsOn()) continue;
      auto* mask = dynamic_cast<Mask*>(component.get());
      // A mask on the graphic itself doesn't count, only those of its parents.
      if (mask && at != &graphic.Object() && !mask->Contains(world)) return true;
      auto* filter = dynamic_cast<PointerFilter*>(component.get());
      if (filter && !filter->IsRaycastLocationValid(screen)) return true;
    }
    auto* canvas = at->Find<Canvas>();
    if (canvas && canvas->IsShown()) break;  // no mask reaches further
  }
  return !CanvasGroup::Blocks(graphic.Object());
}

}  // namespace

void EventSystem::Start() { Now(); }

// While a click handler runs, `row` already holds its tap, so a call from there keeps the next
// quick tap on that spot from clicking.
void EventSystem::IgnoreSecondTap() { row.hasChanged = true; }

void EventSystem::IgnoreNextTap() {
  // The second tap is judged only at a count of 1. Place and time stay those of the last tap, so a
  // later or more distant one clicks as usual.
  row.count = 1;
  row.hasChanged = true;
}

// The time of the press decides: after a call at 10.0, a finger put down at 10.3 doesn't click,
// even if it is lifted at 10.8.
void EventSystem::IgnoreTapsForNow() { ignoredUntil = FrameTime::Unscaled() + 0.5; }

// A density of 320 gives 20.
float EventSystem::DragThreshold() { return Screen::density / 16; }

std::vector<Graphic*> EventSystem::Under(Vector2 screenPoint) {
  std::vector<Graphic*> all;
  for (auto* canvas : Canvas::FrontFirst()) {
    // Each canvas has its own way from the screen to its world, while filters get the point on the
    // screen.
    Vector2 world = canvas->ScreenToWorld(screenPoint);
    for (auto* graphic : canvas->GraphicsFrontFirst()) {
      if (!graphic->IsRaycastTarget() || !graphic->Frame().Contains(world)) continue;
      if (!LetsThrough(*graphic, world, screenPoint)) all.push_back(graphic);
    }
  }
  return all;
}

bool EventSystem::IsPointerOverInterface(int finger) {
  const Touch* touch = Input::Find(finger);
  // For a finger that isn't known, the pointer's position counts.
  return !Under(touch ? touch->position : Input::PointerPosition()).empty();
}

bool EventSystem::IsLeftOver(int finger) { return Now().IsLeftOver(finger); }

SceneObject* EventSystem::Selected() { return Now().selected.Get(); }
void EventSystem::Select(SceneObject* object) { Now().Select(object); }
