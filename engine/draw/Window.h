#pragma once
#include <SDL2/SDL_events.h>

#include "engine/draw/Screen.h"

struct SDL_Window;

// The program's window with its graphics context, or the same without a display, for tests and scripts.
class Window {
 public:
  struct Options {
    std::string title = "Brimstead";
    int width = 1600, height = 900;
    bool offScreen = false;
    bool fullScreen = false;
  };

  // Throws std::runtime_error if there is no display, and names the way that needs none.
  explicit Window(const Options& options);
  ~Window();
  Window(const Window&) = delete;

  static Window* Current() { return current; }

  void Resize(int width, int height);
  void Minimise();

  Event<SDL_Event> OnInput;     // touches, mouse, wheel, keys, text: raised in the frame's input phase
  Event<bool> OnFocusChanged;
  Event<bool> OnPauseChanged;   // minimised or sent to the background
  Event<> OnQuitAsked;

 private:
  friend class Graphics;
  static inline Window* current = nullptr;

  SDL_Window* window = nullptr;
  void* context = nullptr;
};
