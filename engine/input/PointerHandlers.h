#pragma once
#include "engine/scene/SceneObject.h"

// What a finger, or the mouse, does to the interface.
struct PointerEvent {
  int finger = 0;
  Vector2 position{0};  // in pixels of the screen
  Vector2 delta{0};     // since the last frame
  Vector2 pressPosition{0};
  Vector2 wheel{0};
  bool isDragging = false;
  Ref<SceneObject> pressed;  // the element that took the press
  Ref<SceneObject> dragged;
};

// A component hears what it asks for. If an element has nobody who wants the event, the elements above it are asked.
class PressHandler {
 public:
  virtual void OnPointerDown(const PointerEvent&) {}
  virtual void OnPointerUp(const PointerEvent&) {}  // wherever the finger is by then

 protected:
  ~PressHandler() = default;
};
class ClickHandler {
 public:
  virtual void OnPointerClick(const PointerEvent&) = 0;  // pressed and released here, without a drag

 protected:
  ~ClickHandler() = default;
};
class HoverHandler {
 public:
  virtual void OnPointerEnter(const PointerEvent&) {}
  virtual void OnPointerExit(const PointerEvent&) {}

 protected:
  ~HoverHandler() = default;
};
class DragHandler {
 public:
  virtual bool FollowsWay(Vector2) const { return true; }  // else the elements above are asked, and the nearest if none does
  virtual void OnDragPrepared(const PointerEvent&) {}      // pressed; may or may not become a drag
  virtual void OnDragBegin(const PointerEvent&) {}
  virtual void OnDrag(const PointerEvent&) = 0;
  virtual void OnDragEnd(const PointerEvent&) {}

 protected:
  ~DragHandler() = default;
};
class WheelHandler {
 public:
  virtual void OnWheel(const PointerEvent&) = 0;

 protected:
  ~WheelHandler() = default;
};
class SelectionHandler {
 public:
  virtual void OnSelected() {}
  virtual void OnDeselected() {}

 protected:
  ~SelectionHandler() = default;
};

// Lets a finger through where the element isn't, within its rectangle.
class PointerFilter {
 public:
  virtual bool IsRaycastLocationValid(Vector2 screenPoint) const = 0;

 protected:
  ~PointerFilter() = default;
};

// Adds a listener to any element: presses and clicks as events.
class PointerSignals : public Component, public PressHandler, public ClickHandler {
 public:
  Event<PointerEvent> OnDown, OnUp, OnClick;

  void OnPointerDown(const PointerEvent& event) override { OnDown.Raise(event); }
  void OnPointerUp(const PointerEvent& event) override { OnUp.Raise(event); }
  void OnPointerClick(const PointerEvent& event) override { OnClick.Raise(event); }
};
