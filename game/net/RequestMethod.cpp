/*
 * Cuts a method's name out of its group's text by counting separators.
 */
#include "game/net/RequestMethod.h"

const RequestMethod& RequestMethod::LogRequestMethod() {
  static const RequestMethod log(NetworkRequetsSimple::Log);
  return log;
}

std::string RequestMethod::NameIn(MethodGroup group, int member) {
  constexpr std::string_view between = ", ";
  std::string_view name = group.members;
  for (; member > 0; --member) name.remove_prefix(name.find(between) + between.size());
  // After the last name no separator follows; find then gives npos and substr keeps the whole
  // rest.
  name = name.substr(0, name.find(between));
  return group.prefix.empty() ? std::string(name) : std::string(group.prefix) + SPLIT + std::string(name);
}
