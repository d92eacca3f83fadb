/*
 * Keeps the developers' commands in one map from name to help text and function, and splits a
 * typed line at its first blank to run one. Registering, running and listing share that map.
 */
#include "game/base/DeveloperConsole.h"

#include <strings.h>

#include <stdexcept>

bool DeveloperConsole::IgnoringCase::operator()(const std::string& a, const std::string& b) const {
  return strcasecmp(a.c_str(), b.c_str()) < 0;
}

std::map<std::string, DeveloperConsole::Entry, DeveloperConsole::IgnoringCase>& DeveloperConsole::Commands() {
  // Made at first use, so it is ready even for a registration during static initialization.
  static std::map<std::string, Entry, IgnoringCase> commands;
  return commands;
}

#ifndef BRIMSTEAD_FOR_PLAYERS
void DeveloperConsole::Register(const std::string& name, const std::string& help, Command command) {
  // A name registered again gets the new help and command, but keeps its first spelling as key.
  Commands()[name] = {help, std::move(command)};
}
#endif

std::string DeveloperConsole::Run(const std::string& line) {
  if (onCheat && (line.starts_with("$") || line.starts_with("/"))) return onCheat(line);
  size_t blank = line.find(' ');
  std::string name = line.substr(0, blank);
  auto found = Commands().find(name);
  if (found == Commands().end()) throw std::invalid_argument("no command \"" + name + "\"; there are:\n" + Help());
  // npos + 1 wraps to 0, so without this check a lone name would receive itself as its argument.
  return found->second.command(blank == line.npos ? "" : line.substr(blank + 1));
}

std::string DeveloperConsole::Help() {
  std::string text;
  for (auto& [name, entry] : Commands()) text += name + ": " + entry.help + "\n";
  return text;
}

std::vector<std::string> DeveloperConsole::Names() {
  std::vector<std::string> names;
  for (auto& [name, entry] : Commands()) names.push_back(name);
  return names;
}
