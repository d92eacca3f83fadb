#pragma once
#include "engine/input/Input.h"
#include "engine/input/PointerHandlers.h"

enum class SwipeDir { Up, Right, Down, Left };

// Tells of touches that went somewhere. The two below feed it.
class SwipeListener : public Component {
 public:
  Event<> OnTouchBegan;
  Event<bool> OnTouchEnded;  // whether no other is left
  Event<SwipeDir> OnSwipe;

  bool Interactable() const { return interactable; }
  void SetInteractable(bool to);  // a change forgets the touches

  void BeginTouch(int id, Vector2 position);
  void EndTouch(int id, Vector2 position);
  void CancelTouch(int id) { positionsById.erase(id); }

  void OnDisable() override { positionsById.clear(); }

  template <class Fields>
  void Describe(Fields& f) {
    f("threshold", swipeThreshold);
    f("interactable", interactable);
  }

 private:
  float swipeThreshold = 25;  // in pixels
  bool interactable = true;
  std::optional<double> lastSwipeTime;
  std::map<int, Vector2> positionsById;  // where each touch began
};

// Hears every touch on the screen.
class ScreenSwipeListener : public SwipeListener {
 public:
  void OnUpdate() override;
};

// Hears those that press its own element.
class UISwipeListener : public SwipeListener, public PressHandler {
 public:
  void OnPointerDown(const PointerEvent& event) override { BeginTouch(event.finger, event.position); }
  void OnPointerUp(const PointerEvent& event) override { EndTouch(event.finger, event.position); }
};
