/*
 * Judges a name by its bytes alone, without asking the disk; the limit of 200 counts bytes, not
 * letters.
 */
#include "engine/files/FileName.h"

#include <algorithm>
#include <cstdint>

bool IsPlainFileName(std::string_view name) {
  if (name.empty() || name.size() > 200 || name == "." || name == "..") return false;
  // The cast keeps bytes above 127, as in UTF-8 letters, from being negative and passing for
  // control characters.
  return std::none_of(name.begin(), name.end(), [](char c) { return uint8_t(c) < ' ' || c == 127 || c == '/' || c == '\\' || c == ':'; });
}
