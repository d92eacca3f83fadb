#pragma once
#include "engine/input/Input.h"
#include "engine/input/PointerHandlers.h"

class Graphic;

// Brings what the fingers do to the elements of the interface, and knows which one is selected.
//
// The interface comes before the map: the map asks whether a finger is over an element before it takes it.
class EventSystem {
 public:
  struct Hit {
    Ref<Graphic> graphic;
    Vector2 world;  // in the space of its canvas
  };

  static void Start();  // after Input::Start

  static bool IsPointerOverInterface(int finger = 0);
  static std::vector<Hit> Under(Vector2 screenPoint);  // all that would take a touch there, front first

  // Moves with every press, and is empty after one on empty space.
  static SceneObject* Selected();
  static void Select(SceneObject* object);
  static Event<Ref<SceneObject>>& OnSelectionChanged();

  static inline float dragThreshold = 0;  // in pixels; 0: a twelfth of an inch

  // Takes the finger from whoever has it: its press ends without a click.
  static void CancelPress(int finger);
};
