/*
 * Registers the developer console's commands through a static AtStart object. Most go through a
 * small adapter that ignores the typed text and gives the console a string back, while "ftw" reads
 * its argument itself. The two "-auto" commands each switch a Periodic on and off, which runs its
 * task in a coroutine between the two calls.
 */
#include <malloc.h>

#include <csignal>
#include <fstream>

#include "engine/base/Waits.h"
#include "game/assets/AssetDestroyer.h"
#include "game/base/AtStart.h"
#include "game/base/DeveloperConsole.h"
#include "game/base/Exceptions.h"
#include "game/base/Logger.h"
#include "game/base/MainController.h"
#include "game/base/PlatformServicesInitializer.h"
#include "game/net/DelayedLogSender.h"
#include "game/net/NetworkController.h"

namespace {

bool IsDebugged() {
  std::ifstream status("/proc/self/status");
  for (std::string line; std::getline(status, line);) {
    // The prefix is 10 characters long, and stoi skips the blank after it: "TracerPid:" followed
    // by a tab and 4321 gives true, and by 0 gives false. Without such a line the answer is false.
    if (line.starts_with("TracerPid:")) return std::stoi(line.substr(10)) != 0;
  }
  return false;
}

std::string Break() {
  // With no debugger to catch it, SIGTRAP would by default end the process, so the command throws
  // instead.
  if (!IsDebugged()) throw std::logic_error("b: fail, debugger not attached");
  std::raise(SIGTRAP);
  return "";
}

Routine Repeat(std::function<void()> task, float seconds) {
  // The wait comes first, so the task doesn't run at the moment of switching on. The loop has no
  // end of its own; Toggle stops it.
  while (true) {
    co_await Seconds(seconds);
    task();
  }
}

// A task that runs every few seconds, until the command is given again.
class Periodic {
 public:
  Periodic(std::function<void()> task, float seconds) : task(std::move(task)), seconds(seconds) {}

  std::string Toggle() {
    if (!running.IsOver()) return running.Stop(), "off";
    running = host.Start(Repeat(task, seconds));
    return "on";
  }

 private:
  std::function<void()> task;
  float seconds;
  RoutineHost host;
  Running running;
};

}  // namespace

static const AtStart commands([] {
  using Text = const std::string&;
  auto add = [](const char* name, const char* help, auto call) {
    DeveloperConsole::Register(name, help, [call](Text) -> std::string {
      // Lets one adapter take both kinds of call: a void one answers with an empty string, the
      // others with their own result.
      if constexpr (std::is_void_v<decltype(call())>) return call(), "";
      else return call();
    });
  };
  // Both live in statics, so the lambdas below can use them without a capture, and they are never
  // deleted, so no destructor runs at exit.
  static auto& collecting = *new Periodic([] { malloc_trim(0); }, 1);
  static auto& unloading = *new Periodic(&AssetDestroyer::UnloadUnusedAssets, 2);

  add("fl", "Save current log as file in cache", &Logger::LogToFile);
  add("sl", "Send current log as file to slack channel", &Logger::LogToSlack);
  add("rerror", "Test an error report through the crash reporter and the remote log", [] { Report::Error("Test report error", 1); });
  add("sdl", "Schedule delayed error log", [] { DelayedLogSender::Instance().AddLog("delayed error", LogLevel::error); });
  add("sdlw", "Schedule delayed warning log", [] { DelayedLogSender::Instance().AddLog("delayed warning", LogLevel::warning); });
  // Needs its argument, so it doesn't go through add. stof throws when the text doesn't begin with
  // a number.
  DeveloperConsole::Register("ftw", "Set the minimum wait before the platform services count as started", [](Text seconds) {
    PlatformServicesInitializer::SetInitMinWaitTime(std::stof(seconds));
    return "";
  });
  add("b", "Break if debugger attached", &Break);
  add("reload", "Test the end of a session, as if the server had failed", [] { NetworkController::Instance()->CheatForceReload(); });
  add("neversleep", "Make device never sleep", [] { MainController::SetScreenSleepEnabled(false); });
  add("gc-auto", "Force Gc each second (slows down game)", [] { return collecting.Toggle(); });
  add("fu-auto", "Force UnloadUnusedAssets periodically (slows down game)", [] { return unloading.Toggle(); });
  add("throw", "Test throw exception", [] { throw std::runtime_error("test"); });
  add("ass", "Test assert", [] {});
  add("report", "Test report", [] { Report::Error("test", 1); });
  add("error", "Test error", [] { Logger::LogError("test"); });
});
