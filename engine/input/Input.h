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
  bool isMouse = false;

  bool IsOver() const { return phase == Phase::Ended || phase == Phase::Canceled; }
};

enum class Key { Back, Enter, Backspace, Delete, Left, Right, Up, Down, Home, End, Tab, SelectAll, Copy, Cut, Paste };
struct KeyPress {
  Key key{};
  bool withShift = false;
};

// What the player's hands do, frame by frame. The mouse is finger 0 while its button is down.
//
// Everything comes in through the calls "from outside", whether the window or a script makes them, and counts from the next frame
// on. Even the quickest tap is seen to begin in one frame and to end in another.
class Input {
 public:
  static const std::vector<Touch>& Touches();  // one that has ended stays for one frame
  static const Touch* Find(int finger);

  // The first finger, or the mouse.
  static Vector2 PointerPosition();
  static bool IsPressed();
  static bool WasPressed();  // in this frame
  static bool WasReleased();
  static std::optional<Vector2> Hover();  // the mouse, while no button is down

  static Vector2 Wheel();
  static const std::vector<KeyPress>& Keys();  // of this frame, in order; a held one repeats
  static bool WasPressed(Key key);
  static void UseUp(Key key);  // who comes later in this frame doesn't see it
  static const std::string& TypedText();
  static const std::string& ComposedText();  // what the system's input method shows but has not finished

  // Raised once in the frame's phase for it, after everything else of the frame.
  static Event<>& OnBackKey();

  // Joins the frame, and the window if there is one. Call it after the window is open.
  static void Start();

  // Opens the system's input method beside what is typed.
  static void StartTyping(const Rect& screenArea);
  static void StopTyping();
  static void SetClipboard(const std::string& text);

  // From outside.
  static void TouchDown(int finger, Vector2 position);
  static void TouchMove(int finger, Vector2 position);
  static void TouchUp(int finger, Vector2 position);
  static void TouchCancel(int finger);
  static void MouseMove(Vector2 position);
  static void TurnWheel(Vector2 delta, Vector2 position);
  static void Press(Key key, bool withShift = false);
  static void Type(std::string text);
  static void Compose(std::string text);
  static void Take(const SDL_Event& event);
};
