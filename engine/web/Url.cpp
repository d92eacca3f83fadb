#include "engine/web/Url.h"

#include <fmt/format.h>

std::string Url::Escape(std::string_view text) {
  constexpr std::string_view plain = "-._~";
  std::string escaped;
  for (unsigned char c : text) {
    bool isPlain = c < 0x80 && (std::isalnum(c) || plain.find(char(c)) != plain.npos);
    if (isPlain) escaped += char(c);
    else escaped += fmt::format("%{:02X}", c);
  }
  return escaped;
}
