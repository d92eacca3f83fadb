/*
 * Reads the command line and plays the game in one of four ways. With a display the game runs in a
 * window, frame by frame; without one a Pilot starts it, lets five seconds pass and saves a
 * picture. After --pilot a script from a file or from standard input drives the game, and
 * --continue takes up such a script in the new process that a restart has begun. main catches what
 * these throw, prints it and returns 1.
 */
#include <fcntl.h>
#include <unistd.h>

#include <cstring>
#include <iostream>

#include "app/parts/Pilot.h"
#include "engine/audio/Audio.h"
#include "engine/base/Clock.h"
#include "engine/draw/Graphics.h"
#include "engine/files/AppFolders.h"
#include "engine/files/Doorbell.h"
#include "engine/files/FolderLock.h"
#include "game/base/LaunchLink.h"

namespace {

int Help() {
  std::cout << "./play                 plays the game against its own practice server\n"
               "./play --server URL    plays against another server\n"
               "./play LINK            follows a friend's invitation, or fetches a gift\n"
               "./pilot [FILE]         plays it by script, off screen\n\n"
               "Commands of the pilot:\n";
  for (auto& command : Pilot::Commands()) std::cout << fmt::format("  {:<34}{}\n", command.usage, command.effect);
  return 0;
}

int PlayByScript(const Game::Options& options, const char* script) {
  int file = script ? open(script, O_RDONLY) : STDIN_FILENO;
  if (file < 0) throw std::runtime_error(std::string(script) + ": " + strerror(errno));
  // Pilot reads its lines from standard input. The open file and its position there outlive execv,
  // so the process after a restart goes on with the next line.
  if (script) dup2(file, STDIN_FILENO);
  return Pilot(options).Play() ? 0 : 1;
}

// The rest of a script whose last process has ended with "restart".
int GoOnByScript(const Game::Options& options, char** past) {
  // Takes the words in the order in which Pilot::Restart writes them. What follows the fourth, up
  // to the null that ends argv, are the expected errors.
  Pilot::Past before{.disk = past[0], .clock = std::stoll(past[1]), .profile = past[2], .hasFailed = past[3] == std::string("failed")};
  for (char** words = past + 4; *words; ++words) before.expected.emplace_back(*words);
  Pilot pilot(options, std::move(before));
  return pilot.GoOn() ? 0 : 1;
}

bool HasDisplay() { return getenv("DISPLAY") || getenv("WAYLAND_DISPLAY"); }

int PlayAlone(const Game::Options& options) {
  std::cout << "There is no display, so the game plays by itself for a moment." << std::endl;
  Pilot pilot(options);
  Json::Object start = pilot.Do("start");
  pilot.Do("run 5");
  pilot.Do("picture city.png");
  // Pilot::AwaitLoaded adds "screen" only when an end screen shows, so finding it means that the
  // city has not come up.
  if (auto* screen = start.Find("screen")) throw std::runtime_error("It did not get far: city.png shows the " + *screen->As<std::string>());
  std::cout << "city.png shows what a player would see.\n";
  return 0;
}

int Play(const Game::Options& options) {
  Game game(options);
  auto last = Clock::Real();
  while (!game.IsOver()) {
    if (game.IsPaused()) {
      game.Sleep();
      continue;
    }
    auto now = Clock::Real();
    // After a pause or a stall of three seconds this frame moves on by 0.1 seconds, not by three.
    game.Step(std::min(std::chrono::duration<double>(now - std::exchange(last, now)).count(), 0.1));
  }
  return 0;
}

// Who starts the game while it runs gets its window. One that is just closing doesn't answer, and leaves its place.
int PlayOrCallRunning(const Game::Options& options) {
  for (int tries = 5;;) {
    try {
      return Play(options);
    } catch (const FolderLock::Taken&) {
      if (Doorbell::Ring(AppFolders::Data(), LaunchLink::Given)) return 0;
      // The fifth try that finds the folder taken and the door unanswered passes the exception on
      // to main.
      if (--tries == 0) throw;
    }
  }
}

}  // namespace

int main(int argc, char** argv) {
  Game::Options options;
  bool isScripted = false;
  const char* script = nullptr;
  char** past = nullptr;
  for (int i = 1; i < argc; ++i) {
    std::string_view word = argv[i];
    if (word == "--help") return Help();
    if (word == "--pilot") isScripted = true;
    else if (word == "--continue" && i + 4 < argc) past = argv + std::exchange(i, argc) + 1;  // and all that follows
    else if (word == "--server" && i + 1 < argc) options.server = argv[++i];
    else if (word.starts_with("http://")) LaunchLink::Given = word;
    else if (isScripted && !script && !word.starts_with("--")) script = argv[i];
    else {
      std::cerr << "What is \"" << word << "\"? ./play --help tells what there is.\n";
      return 1;
    }
  }
  Graphics::isUnwatched = Audio::isUnheard = past || isScripted;
  try {
    if (past) return GoOnByScript(options, past);
    return isScripted ? PlayByScript(options, script) : HasDisplay() ? PlayOrCallRunning(options) : PlayAlone(options);
  } catch (const std::exception& error) {
    std::cerr << error.what() << '\n';
    return 1;
  }
}
