#pragma once
#include <SDL2/SDL_events.h>

#include "engine/draw/Screen.h"

struct SDL_Window;

// The program's window with its graphics context, or the same without a display, for tests and scripts. It draws at the end
// of each frame.
class Window : public Living {
 public:
  struct Options {
    std::string title = "Brimstead";
    std::string icon;  // a picture's file
    int width = 1600, height = 900;
    std::optional<Vector2> corner;  // the upper left one; else it opens in the middle
    bool isMaximized = false;
    bool offScreen = false;
    bool fullScreen = false;  // F11 changes it
  };

  // Throws std::runtime_error if there is no display, and names the way that needs none.
  explicit Window(const Options& options);
  ~Window();

  static Window* Current() { return current; }

  Event<SDL_Event> OnInput;  // touches, mouse, wheel, keys, text: raised in the frame's input phase
  Event<bool> OnFocusChanged;
  Event<bool> OnPauseChanged;  // minimised or sent to the background
  Event<> OnQuitAsked;

  Options Place() const;  // to open it there again

  void Resize(int width, int height);
  void ComeToFront();
  void WaitForEvents(double seconds);  // while no frames run
  bool drawsUnseen = false;            // each frame also off screen; else only the pictures that are asked for
  void MakeContext();                  // a script that looks at nothing needs none, and starts sooner
  void RebuildContext();               // with everything in it, after it was lost

 private:
  static inline Window* current = nullptr;

  void Open();
  uint32_t FitOntoScreen();
  void ShowIcon();
  void ToggleFullScreen();
  void NotePlace();
  void DropContext();
  void TakeEvents();
  void TakeWindowEvent(const SDL_WindowEvent& event);
  void Draw();
  void KeepPace();

  Options options, restored;
  SDL_Window* window = nullptr;
  void* context = nullptr;
  void* display = nullptr;  // off screen
  std::shared_ptr<Texture> surface;
  std::chrono::steady_clock::time_point lastFrame{};
  bool isPaused = false;
};
