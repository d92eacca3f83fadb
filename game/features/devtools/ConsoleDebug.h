#pragma once
#include "game/base/Pref.h"

// The developers' command line: "$setCash(500)" or "/setCash(500)". It remembers what has been typed, also after a restart. The
// commands themselves are those of DeveloperConsole.
class ConsoleDebug {
 public:
  static constexpr size_t MAX_LAST_CHEAT_LIST_INDEX = 20;

  static ConsoleDebug& Instance();

  // What the reply line shows. A command's own failure stands in the log.
  std::string ConvertCheat(const std::string& text);

  std::string CommandLine;  // a command that has run leaves it empty
  const std::string& Reply() const { return reply; }
  const std::vector<std::string>& LastCheats() const { return lastCheats; }  // the oldest first
  void OnNextClick();
  void OnPrevClick();

  // Tell the server, too.
  static void SetCash(int value);
  static void SetMoney(int value);
  static void SetLevel(int value);
  static void AddExperience(int count);

 private:
  ConsoleDebug();
  std::string WrongCheat();
  void Remember(const std::string& text);

  Pref<std::vector<std::string>> stored{"CHEAT_HISTORY_LIST_KEY", {}};
  std::vector<std::string> lastCheats;
  int lastCheatListIndex = -1;
  std::string reply;
};
