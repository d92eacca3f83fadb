#pragma once
#include <filesystem>
#include <mutex>

#include "engine/base/Clock.h"
#include "engine/draw/Window.h"
#include "engine/files/FolderLock.h"
#include "engine/scene/Frame.h"

namespace practice {
class PracticeServer;
}

// The whole program but for its commands: a window, a server to play against, and the frames that follow one another.
class Game : public Living {
 public:
  struct Options {
    Window::Options window;
    std::string server;                // its address; without one the game brings its own
    std::string profile = "newcomer";  // whom a new player of the own server starts as
    bool hasFirstTutorial = true;
    bool hasLessons = true;                     // new things introduce themselves, and scenes play
    std::optional<std::filesystem::path> disk;  // keeps everything below this folder instead of the system's
  };

  explicit Game(const Options& options);
  ~Game();

  void Step(double seconds) { Frame::Step(seconds); }
  bool IsOver() const { return isOver; }

  // In the background no frame runs. The window tells when the player comes back.
  bool IsPaused() const { return isPaused; }
  void SetPaused(bool to);
  void Sleep();
  void DeliverAnswers();  // what the player has done before still reaches the server

  practice::PracticeServer* Server() { return server.get(); }
  std::vector<std::string> TakeRequests();  // what the own server has heard since the last time

 private:
  static std::filesystem::path FindDisk(const Options& options);
  static Window::Options OpenDisk(const Options& options);
  void KeepWindowPlace() const;
  void FindServer(const Options& options);
  void PrintLog(const LogLine& line);
  void NoticeSleep();
  void OnPauseChanged(bool to);
  void AnswerDoor();  // somebody has started the game once more

  // The server writes from its own thread.
  std::mutex lock;
  std::vector<std::string> requests;
  FolderLock ownDisk;  // two games at once would write over each other's city
  std::unique_ptr<practice::PracticeServer> server;
  Window window;
  RoutineHost routines;
  Moment lastFrame = Clock::Now();
  bool isOver = false, isPaused = false;
};
