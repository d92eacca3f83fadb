/*
 * Finds an operation by name, first in the class itself, then up its bases; null if none has it.
 */
#include "engine/scene/ComponentClass.h"

std::map<std::string, ComponentClass*, std::less<>> ComponentClass::all;

const std::function<void(Component&)>* ComponentClass::FindOperation(std::string_view name) const {
  auto found = operations.find(name);
  if (found != operations.end()) return &found->second;
  return base ? base->FindOperation(name) : nullptr;
}
