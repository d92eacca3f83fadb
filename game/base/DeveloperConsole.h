#pragma once
#include <functional>
#include <map>
#include <string>

// Commands for developers, by name. "ftw 2.5" calls "ftw" with the text "2.5". Small and capital letters are the same.
class DeveloperConsole {
 public:
  using Command = std::function<std::string(const std::string& argument)>;

#ifdef BRIMSTEAD_FOR_PLAYERS
  template <class Any>
  static void Register(const char*, const char*, const Any&) {}  // players get no command, and no code of one
#else
  static void Register(const std::string& name, const std::string& help, Command command);
#endif
  // What the command answers. An unknown name is an exception; so is whatever the command throws.
  static std::string Run(const std::string& line);
  static std::string Help();  // a line for each command
  static std::vector<std::string> Names();
  static bool Knows(const std::string& name) { return Commands().contains(name); }

  // Who takes lines that begin with "$" or "/": the console of `features/devtools`.
  static inline std::string (*onCheat)(const std::string& line) = nullptr;

 private:
  struct Entry {
    std::string help;
    Command command;
  };
  struct IgnoringCase {
    bool operator()(const std::string& a, const std::string& b) const;
  };
  static std::map<std::string, Entry, IgnoringCase>& Commands();
};
