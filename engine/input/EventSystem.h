#pragma once
#include "engine/input/Input.h"
#include "engine/input/PointerHandlers.h"

class Graphic;

// Brings what the fingers do to the elements of the interface, and knows which one is selected.
//
// The interface comes before the map: the map asks whether a finger is over an element before it takes it.
class EventSystem {
 public:
  static void Start();  // after Input::Start()

  static bool IsPointerOverInterface(int finger = 0);
  // The elements that would take a touch there, front first.
  static std::vector<Graphic*> Under(Vector2 screenPoint);

  // Moves with every press, and is empty after one on empty space.
  static SceneObject* Selected();
  static void Select(SceneObject* object);

  // The second tap of a double tap is left out where another object has come under the finger. This says that the same one now does
  // something else.
  static void IgnoreSecondTap();
  // Something has opened that must be read: it takes no quick tap, however many have come before.
  static void IgnoreNextTap();
  // Something has opened by itself: whoever taps within half a second, wherever it is, hasn't seen it yet.
  static void IgnoreTapsForNow();
  // Whether a finger is at a tap that is left out. It means nothing to the map either, unless it rests there or moves on.
  static bool IsLeftOver(int finger);
  static constexpr double slowestDoubleTap = 0.4;  // seconds: half a second apart, somebody buys tree after tree

  static float DragThreshold();  // in pixels
};
