#pragma once
#include "engine/base/Event.h"
#include "engine/base/Vectors.h"

union SDL_Event;

struct Touch {
  enum class Phase { Began, Moved, Stationary, Ended, Canceled };

  int finger = 0;
  Phase phase = Phase::Began;
  Vector2 position{0};  // in pixels, from the lower left corner
  Vector2 delta{0};     // since the last frame

  bool IsOver() const { return phase == Phase::Ended || phase == Phase::Canceled; }
};

enum class Key { Back, Enter, Backspace, Delete, Left, Right, Up, Down, Home, End, Tab, SelectAll, Copy, Cut, Paste, Undo, Other };

// What the player's hands do, frame by frame. The mouse is finger 0 while its button is down.
//
// Everything comes in as one of the calls under "from outside", whether the window or a script makes it, and counts from the
// next frame on. A touch lives for at least two frames, so that even the quickest tap is seen to begin and to end.
class Input {
 public:
  static const std::vector<Touch>& Touches();
  static const Touch* Find(int finger);

  // The first finger or the mouse, whichever there is.
  static Vector2 PointerPosition();
  static bool IsPressed();    // now
  static bool WasPressed();   // began in this frame
  static bool WasReleased();  // ended in this frame

  static Vector2 Wheel();
  static bool WasKeyPressed(Key key);
  static const std::vector<Key>& Keys();      // pressed in this frame, in order; held ones repeat
  static const std::string& TypedText();
  static const std::string& ComposedText();   // what the input method shows but has not finished
  static bool IsShiftHeld();

  // Listens to the window; without one only scripts are heard.
  static void Start();

  // The system's input method, near the text that is typed.
  static void StartTyping(const Rect& screenArea);
  static void StopTyping();

  // The back key, once a frame and after everything else of the frame. Handlers run in the order of subscription.
  static Event<>& OnBackKey();
  static Event<>& OnAnyClick();  // a tap anywhere, raised by the event system and the map

  // From outside.
  static void TouchDown(int finger, Vector2 position);
  static void TouchMove(int finger, Vector2 position);
  static void TouchUp(int finger, Vector2 position);
  static void TouchCancel(int finger);
  static void MouseMove(Vector2 position);  // with no button down
  static void TurnWheel(Vector2 delta, Vector2 position);
  static void PressKey(Key key, bool withShift = false);
  static void Type(std::string text);
  static void Compose(std::string text);
  static void Take(const SDL_Event& event);
  static void Reset();
};
