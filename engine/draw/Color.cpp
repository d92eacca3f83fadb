/*
 * Reads colours written as # and six or eight hex digits; JSON goes through the same Parse, and
 * other text is refused.
 */
#include "engine/draw/Color.h"

#include <charconv>

std::optional<Color> Color::Parse(std::string_view text) {
  if ((text.size() != 7 && text.size() != 9) || text[0] != '#') return {};
  uint32_t value = 0;
  auto [end, error] = std::from_chars(text.data() + 1, text.data() + text.size(), value, 16);
  if (error != std::errc() || end != text.data() + text.size()) return {};
  // Six digits get full alpha: f2b632 becomes f2b632ff, with red 0xf2 / 255, about 0.95.
  if (text.size() == 7) value = value << 8 | 0xff;
  auto part = [&](int shift) { return float(value >> shift & 0xff) / 255; };
  return Color{part(24), part(16), part(8), part(0)};
}

void ReadOwnJson(const Json& json, Color& color, const Path& path) {
  auto* text = json.As<std::string>();
  auto parsed = text ? Color::Parse(*text) : std::nullopt;
  // Relies on Refuse not returning, since the next line reads the value.
  if (!parsed) path.Refuse("expected a colour such as \"#f2b632\" or \"#f2b63280\"");
  color = *parsed;
}
