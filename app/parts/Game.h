#pragma once
#include "engine/draw/Window.h"
#include "engine/scene/Frame.h"

// The whole program but for its commands: the window, and the frames that follow one another in it.
class Game : public Living {
 public:
  struct Options {
    Window::Options window;
    std::string server;  // its address; without one the game brings its own
    std::string disk;    // where it keeps its files
  };

  explicit Game(const Options& options);
  ~Game();

  void Step(double seconds) { Frame::Step(seconds); }
  bool IsOver() const { return isOver; }

 private:
  void PrintLog(const LogLine& line);

  Window window;
  bool isOver = false;
};
