#include "game/base/DeveloperConsole.h"

#include <stdexcept>

std::map<std::string, DeveloperConsole::Entry>& DeveloperConsole::Commands() {
  static std::map<std::string, Entry> commands;
  return commands;
}

void DeveloperConsole::Register(const std::string& name, const std::string& help, Command command) {
  Commands()[name] = {help, std::move(command)};
}

std::string DeveloperConsole::Run(const std::string& line) {
  size_t blank = line.find(' ');
  std::string name = line.substr(0, blank);
  auto found = Commands().find(name);
  if (found == Commands().end()) throw std::invalid_argument("no command \"" + name + "\"; there are:\n" + Help());
  return found->second.command(blank == line.npos ? "" : line.substr(blank + 1));
}

std::string DeveloperConsole::Help() {
  std::string text;
  for (auto& [name, entry] : Commands()) text += name + ": " + entry.help + "\n";
  return text;
}
