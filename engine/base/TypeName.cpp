/*
 * Demangles the runtime's name for a type, or returns that name unchanged if demangling fails.
 */
#include "engine/base/TypeName.h"

#include <cxxabi.h>

#include <cstdlib>
#include <memory>

std::string NameOfType(const std::type_info& type) {
  std::unique_ptr<char, decltype(&std::free)> readable(abi::__cxa_demangle(type.name(), nullptr, nullptr, nullptr), std::free);
  return readable ? readable.get() : type.name();
}
