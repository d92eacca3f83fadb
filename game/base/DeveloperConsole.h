#pragma once
#include <functional>
#include <map>
#include <string>

// Commands for developers, by name. "ftw 2.5" calls "ftw" with the text "2.5".
class DeveloperConsole {
 public:
  using Command = std::function<std::string(const std::string& argument)>;

  static void Register(const std::string& name, const std::string& help, Command command);
  // What the command answers. An unknown name is an exception; so is whatever the command throws.
  static std::string Run(const std::string& line);
  static std::string Help();  // a line for each command

 private:
  struct Entry {
    std::string help;
    Command command;
  };
  static std::map<std::string, Entry>& Commands();
};
