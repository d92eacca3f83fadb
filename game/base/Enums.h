#pragma once
#include <strings.h>

#include <algorithm>
#include <stdexcept>

#include "engine/base/Describe.h"

// The value with this name, in any letter case unless told otherwise.
template <Enumeration E>
E ParseEnum(std::string_view text, bool ignoreCase = true) {
  for (auto& [name, value] : NamesOf(E())) {
    bool isIt = ignoreCase ? name.size() == text.size() && strncasecmp(name.data(), text.data(), text.size()) == 0 : name == text;
    if (isIt) return value;
  }
  throw std::invalid_argument("no value is named \"" + std::string(text) + "\"");
}

// Every value, in the order of their numbers.
template <Enumeration E>
std::vector<E> ValuesOf() {
  std::vector<E> values;
  for (auto& named : NamesOf(E())) values.push_back(named.value);
  std::ranges::sort(values);
  return values;
}
