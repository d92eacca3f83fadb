/*
 * Gathers touches, mouse, wheel, keys and text in a queue and turns it into a state that holds for
 * one frame. SDL events reach Take, which sorts them and makes the same calls a script can make;
 * those calls only append to the queue. In the frame's Input phase, BeginFrame drops what lasted
 * one frame, then takes events in order until one must wait. The readers look at that result, and
 * UseUp can remove keys from it. All share one State without a lock, so the calls belong on the
 * thread that steps the frame.
 */
#include "engine/input/Input.h"

#include <SDL2/SDL.h>

#include <deque>

#include "engine/draw/Window.h"
#include "engine/scene/Frame.h"

namespace {

using Phase = Touch::Phase;

// Which fields count depends on the kind. Kinds without a finger are queued with -1, so MustWait
// finds no touch for them.
struct Incoming {
  enum class Kind { Down, Move, Up, Cancel, Hover, Wheel, Key, Text, Composed } kind;
  int finger = 0;
  Vector2 position{0};
  Vector2 wheel{0};
  KeyPress key;
  std::string text;
};

struct State : Living {
  std::deque<Incoming> incoming;
  // In order of arrival. PointerPosition, IsPressed and their like go by the first entry, so new
  // touches must go to the end.
  std::vector<Touch> touches;
  Vector2 pointer{0};
  std::optional<Vector2> hover;
  Vector2 wheel{0};
  std::vector<KeyPress> keys;
  std::string typed, composed;
  std::map<int64_t, int> fingers;  // the system's numbers and ours
  Event<> onBackKey;

  State() {
    Frame::At(Frame::Phase::Input).On(this, &State::BeginFrame);
    Frame::At(Frame::Phase::BackKey).On(this, &State::RaiseBackKey);
  }

  // The pointer holds only until touches grows or loses an entry, so don't keep it past the next
  // Down or BeginFrame.
  Touch* Find(int finger) {
    auto found = std::ranges::find(touches, finger, &Touch::finger);
    return found == touches.end() ? nullptr : &*found;
  }

  void BeginFrame() {
    // Ended touches must go before the loop: it would set them to Stationary and so bring them
    // back to life.
    std::erase_if(touches, &Touch::IsOver);
    for (auto& touch : touches) {
      touch.phase = Phase::Stationary;
      touch.delta = {0, 0};
    }
    // The composed text isn't cleared with the rest: it stays from frame to frame until the input
    // method changes it, text is typed or typing stops.
    wheel = {0, 0};
    keys.clear();
    typed.clear();
    while (!incoming.empty() && !MustWait(incoming.front())) {
      Take(incoming.front());
      incoming.pop_front();
    }
  }

  // What would hide the beginning or the end of a touch comes a frame later, and so does all that follows.
  bool MustWait(const Incoming& next) {
    if (next.kind == Incoming::Kind::Text) return !keys.empty();  // in a frame, what is typed comes before the keys
    // A Down and an Up queued together: frame 1 takes the Down and stops at the Up, because the
    // touch is at Began. Frame 2 makes it Stationary, then takes the Up and shows Ended. A new
    // Down of the same finger waits for frame 3, when the old touch has been erased.
    Touch* touch = Find(next.finger);
    if (!touch) return false;
    if (next.kind == Incoming::Kind::Down) return touch->IsOver();
    return (next.kind == Incoming::Kind::Up || next.kind == Incoming::Kind::Cancel) && touch->phase == Phase::Began;
  }

  void Take(const Incoming& next) {
    switch (next.kind) {
      case Incoming::Kind::Down:
        // Whether the touch is the mouse's is read from hover, so this has to come before the
        // reset.
        if (!Find(next.finger)) touches.push_back({next.finger, Phase::Began, next.position, Vector2(0), hover.has_value()});
        hover.reset();
        break;
      case Incoming::Kind::Move: Move(next, Phase::Moved); break;
      case Incoming::Kind::Up: Move(next, Phase::Ended); break;
      case Incoming::Kind::Cancel: Move(next, Phase::Canceled); break;
      case Incoming::Kind::Hover: hover = pointer = next.position; break;
      case Incoming::Kind::Wheel:
        wheel += next.wheel;
        pointer = next.position;
        break;
      case Incoming::Kind::Key: keys.push_back(next.key); break;
      case Incoming::Kind::Text:
        typed += next.text;
        composed.clear();
        break;
      case Incoming::Kind::Composed: composed = next.text; break;
    }
    // While a touch is listed, even one that has just ended, it overrides the position a hover or
    // wheel event has set above.
    if (!touches.empty()) pointer = touches.front().position;
  }

  void Move(const Incoming& next, Phase phase) {
    Touch* touch = Find(next.finger);
    if (!touch || touch->IsOver()) return;
    // A cancel brings no position, so the touch keeps its last one. Moves add up: two in one
    // frame, by 3 and by 4 pixels, give a delta of 7.
    if (phase != Phase::Canceled) {
      touch->delta += next.position - touch->position;
      touch->position = next.position;
    }
    // A touch that moves in its first frame stays at Began, or nobody would see it begin; its
    // position and delta still change.
    if (phase != Phase::Moved || touch->phase != Phase::Began) touch->phase = phase;
  }

  void RaiseBackKey() {
    // Keys are asked only now, so whoever called UseUp(Key::Back) earlier in the frame keeps the
    // event from being raised. Several presses in one frame raise it once.
    if (Input::WasPressed(Key::Back)) onBackKey.Raise();
  }
};

State& Now() {
  // Made at the first call, which also joins the frame's phases, and never deleted, so no
  // destructor at exit can find it gone.
  static auto& state = *new State;
  return state;
}

void Add(Incoming next) { Now().incoming.push_back(std::move(next)); }

// From window units, counted from the top, to screen pixels, counted from the bottom. With a
// window 800 wide and a screen of 1600 by 1200, the scale is 2 and (100, 50) becomes (200, 1100).
// If the window is gone, the scale is 1.
Vector2 FromWindow(uint32_t windowId, float x, float y) {
  int width = 0, height = 0;
  if (auto* window = SDL_GetWindowFromID(windowId)) SDL_GetWindowSize(window, &width, &height);
  float scale = width > 0 ? float(Screen::Width()) / float(width) : 1;
  return {x * scale, float(Screen::Height()) - y * scale};
}

// Gives the system's id the lowest number not in use: with 0 and 1 down, lifting 0 makes the next
// new finger 0 again. An unknown id that isn't just going down gets -1, and TakeFinger ignores it.
int FingerOf(int64_t id, bool isNew) {
  auto& fingers = Now().fingers;
  if (auto known = fingers.find(id); known != fingers.end()) return known->second;
  if (!isNew) return -1;
  int free = 0;
  while (std::ranges::any_of(fingers, [&](auto& finger) { return finger.second == free; })) ++free;
  return fingers[id] = free;
}

std::optional<Key> KeyOf(const SDL_Keysym& pressed) {
  bool isCommand = pressed.mod & (KMOD_CTRL | KMOD_GUI);
  switch (pressed.sym) {
    case SDLK_ESCAPE:
    case SDLK_AC_BACK: return Key::Back;
    case SDLK_RETURN:
    case SDLK_KP_ENTER: return Key::Enter;
    case SDLK_BACKSPACE: return Key::Backspace;
    case SDLK_DELETE: return Key::Delete;
    case SDLK_LEFT: return Key::Left;
    case SDLK_RIGHT: return Key::Right;
    case SDLK_UP: return Key::Up;
    case SDLK_DOWN: return Key::Down;
    case SDLK_HOME: return Key::Home;
    case SDLK_END: return Key::End;
    case SDLK_TAB: return Key::Tab;
  }
  // Letters count as keys only with Ctrl or the GUI key held; otherwise they arrive as text.
  if (!isCommand) return {};
  switch (pressed.sym) {
    case SDLK_a: return Key::SelectAll;
    case SDLK_c: return Key::Copy;
    case SDLK_x: return Key::Cut;
    case SDLK_v: return Key::Paste;
  }
  return {};
}

void TakeFinger(const SDL_TouchFingerEvent& event) {
  int finger = FingerOf(event.fingerId, event.type == SDL_FINGERDOWN);
  if (finger < 0) return;
  // SDL gives finger positions as fractions of the window from the top left, hence the flip: 0.25
  // from the top is 0.75 from the bottom.
  Vector2 position = Vector2(event.x, 1 - event.y) * Screen::Size();
  if (event.type == SDL_FINGERDOWN) return Input::TouchDown(finger, position);
  if (event.type == SDL_FINGERMOTION) return Input::TouchMove(finger, position);
  // The number is free at once, though the touch is still listed. If a new finger gets it in the
  // same batch, MustWait holds back its Down.
  Now().fingers.erase(event.fingerId);
  Input::TouchUp(finger, position);
}

}  // namespace

const std::vector<Touch>& Input::Touches() { return Now().touches; }
const Touch* Input::Find(int finger) { return Now().Find(finger); }

Vector2 Input::PointerPosition() { return Now().pointer; }
bool Input::IsPressed() { return !Now().touches.empty() && !Now().touches.front().IsOver(); }
bool Input::WasPressed() { return !Now().touches.empty() && Now().touches.front().phase == Phase::Began; }
bool Input::WasReleased() { return !Now().touches.empty() && Now().touches.front().IsOver(); }
std::optional<Vector2> Input::Hover() { return Now().hover; }

Vector2 Input::Wheel() { return Now().wheel; }
const std::vector<KeyPress>& Input::Keys() { return Now().keys; }
bool Input::WasPressed(Key key) { return std::ranges::find(Now().keys, key, &KeyPress::key) != Now().keys.end(); }
void Input::UseUp(Key key) {
  std::erase_if(Now().keys, [key](const KeyPress& press) { return press.key == key; });
}
const std::string& Input::TypedText() { return Now().typed; }
const std::string& Input::ComposedText() { return Now().composed; }
Event<>& Input::OnBackKey() { return Now().onBackKey; }

void Input::Start() {
  State& state = Now();
  SDL_SetHint(SDL_HINT_IME_SUPPORT_EXTENDED_TEXT, "1");  // else a long composition comes in pieces
  if (auto* window = Window::Current()) window->OnInput.On(&state, [](const SDL_Event& event) { Take(event); });
}

void Input::StartTyping(const Rect& area) {
  if (!SDL_WasInit(SDL_INIT_VIDEO)) return;
  // SDL counts from the top and wants the upper edge: on a screen 1000 high, an area at y 200 with
  // height 50 starts at 750.
  SDL_Rect place{int(area.x), int(float(Screen::Height()) - area.y - area.height), int(area.width), int(area.height)};
  SDL_SetTextInputRect(&place);
  if (!SDL_IsTextInputActive()) SDL_StartTextInput();
}

void Input::StopTyping() {
  if (SDL_WasInit(SDL_INIT_VIDEO)) SDL_StopTextInput();
  Now().composed.clear();
}

void Input::SetClipboard(const std::string& text) {
  if (SDL_WasInit(SDL_INIT_VIDEO)) SDL_SetClipboardText(text.c_str());
}

void Input::TouchDown(int finger, Vector2 position) { Add({.kind = Incoming::Kind::Down, .finger = finger, .position = position}); }
void Input::TouchMove(int finger, Vector2 position) { Add({.kind = Incoming::Kind::Move, .finger = finger, .position = position}); }
void Input::TouchUp(int finger, Vector2 position) { Add({.kind = Incoming::Kind::Up, .finger = finger, .position = position}); }
void Input::TouchCancel(int finger) { Add({.kind = Incoming::Kind::Cancel, .finger = finger}); }
void Input::MouseMove(Vector2 position) { Add({.kind = Incoming::Kind::Hover, .finger = -1, .position = position}); }
void Input::TurnWheel(Vector2 delta, Vector2 position) {
  Add({.kind = Incoming::Kind::Wheel, .finger = -1, .position = position, .wheel = delta});
}
void Input::Press(Key key, bool withShift) { Add({.kind = Incoming::Kind::Key, .finger = -1, .key = {key, withShift}}); }
void Input::Type(std::string text) { Add({.kind = Incoming::Kind::Text, .finger = -1, .text = std::move(text)}); }
void Input::Compose(std::string text) { Add({.kind = Incoming::Kind::Composed, .finger = -1, .text = std::move(text)}); }

void Input::Take(const SDL_Event& event) {
  switch (event.type) {
    case SDL_FINGERDOWN:
    case SDL_FINGERMOTION:
    case SDL_FINGERUP: return TakeFinger(event.tfinger);
    case SDL_MOUSEMOTION: {
      // SDL also makes mouse events out of touches; without this check a finger would be counted
      // twice.
      if (event.motion.which == SDL_TOUCH_MOUSEID) return;
      Vector2 position = FromWindow(event.motion.windowID, float(event.motion.x), float(event.motion.y));
      return event.motion.state & SDL_BUTTON_LMASK ? TouchMove(0, position) : MouseMove(position);
    }
    case SDL_MOUSEBUTTONDOWN:
    case SDL_MOUSEBUTTONUP: {
      if (event.button.which == SDL_TOUCH_MOUSEID || event.button.button != SDL_BUTTON_LEFT) return;
      Vector2 position = FromWindow(event.button.windowID, float(event.button.x), float(event.button.y));
      if (event.type == SDL_MOUSEBUTTONDOWN) return TouchDown(0, position);
      TouchUp(0, position);
      // The press has reset hover, so it is set again here, without waiting for the mouse to move.
      return MouseMove(position);
    }
    case SDL_MOUSEWHEEL: {
      int x = 0, y = 0;
      SDL_GetMouseState(&x, &y);
      return TurnWheel({event.wheel.preciseX, event.wheel.preciseY}, FromWindow(event.wheel.windowID, float(x), float(y)));
    }
    case SDL_KEYDOWN: {
      auto key = KeyOf(event.key.keysym);
      if (!key) return;
      Press(*key, event.key.keysym.mod & KMOD_SHIFT);
      // The pasted text is queued behind its key and therefore waits: the key shows in one frame,
      // the text in the next.
      if (*key != Key::Paste) return;
      char* text = SDL_GetClipboardText();
      Type(text);
      return SDL_free(text);
    }
    case SDL_TEXTINPUT: return Type(event.text.text);
    case SDL_TEXTEDITING: return Compose(event.edit.text);
    // With the extended event the text belongs to the receiver. Compose has copied it into a
    // string by the time it is freed.
    case SDL_TEXTEDITING_EXT: Compose(event.editExt.text); return SDL_free(event.editExt.text);
  }
}
