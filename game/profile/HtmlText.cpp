/*
 * Writes five special signs as entities and turns entities back into UTF-8. Decode understands
 * more than Encode writes: apos, nbsp and numeric entities too. What it can't read stays in the
 * text as it was, so a stray ampersand is kept.
 */
#include "game/profile/HtmlText.h"

#include <charconv>
#include <utility>

namespace {

constexpr std::pair<char, std::string_view> entities[] = {{'&', "amp"}, {'<', "lt"}, {'>', "gt"}, {'"', "quot"}, {'\'', "#39"}};

void AppendUtf8(std::string& text, uint32_t sign) {
  // Each following byte carries six bits under the marker 0x80. The sign 0xa0 becomes 0xc2 0xa0:
  // 0xa0 >> 6 is 2, and its low six bits are 0x20.
  auto rest = [&](int shift) { text += char(0x80 | (sign >> shift & 0x3f)); };
  if (sign < 0x80) text += char(sign);
  else if (sign < 0x800) text += char(0xc0 | sign >> 6), rest(0);
  else if (sign < 0x10000) text += char(0xe0 | sign >> 12), rest(6), rest(0);
  else text += char(0xf0 | sign >> 18), rest(12), rest(6), rest(0);
}

// The sign that "amp", "#39" or "#x27" stands for; 0 if it is none.
uint32_t SignOf(std::string_view entity) {
  for (auto& [sign, name] : entities) {
    if (entity == name) return uint8_t(sign);
  }
  if (entity == "apos") return '\'';
  if (entity == "nbsp") return 0xa0;
  if (!entity.starts_with('#')) return 0;
  entity.remove_prefix(1);
  int base = entity.starts_with('x') || entity.starts_with('X') ? 16 : 10;
  if (base == 16) entity.remove_prefix(1);
  uint32_t sign = 0;
  auto [end, error] = std::from_chars(entity.data(), entity.data() + entity.size(), sign, base);
  // The number must fill the whole entity, so "#12a" fails, and surrogates and values past
  // Unicode's end are refused. As 0 means none, "#0" stays text as well.
  bool isSign = error == std::errc() && end == entity.data() + entity.size() && sign < 0x110000 && (sign < 0xd800 || sign > 0xdfff);
  return isSign ? sign : 0;
}

}  // namespace

std::string HtmlText::Encode(std::string_view text) {
  std::string encoded;
  for (char sign : text) {
    auto entity = std::find_if(std::begin(entities), std::end(entities), [sign](auto& one) { return one.first == sign; });
    if (entity == std::end(entities)) encoded += sign;
    else ((encoded += '&') += entity->second) += ';';
  }
  return encoded;
}

std::string HtmlText::Decode(std::string_view text) {
  std::string decoded;
  for (size_t i = 0; i < text.size(); ++i) {
    size_t end = text[i] == '&' ? text.find(';', i) : text.npos;
    // A semicolon 12 or more bytes away is not taken for the end of an entity.
    uint32_t sign = end != text.npos && end - i < 12 ? SignOf(text.substr(i + 1, end - i - 1)) : 0;
    if (!sign) {
      decoded += text[i];
      continue;
    }
    AppendUtf8(decoded, sign);
    // The loop's own step then passes the semicolon. Decoded text is not read again, so "&amp;lt;"
    // gives "&lt;" and not "<".
    i = end;
  }
  return decoded;
}
