#include "engine/draw/JapaneseLines.h"

#include <algorithm>
#include <cstdint>
#include <string>
#include <string_view>
#include <utility>
#include <vector>

namespace {

constexpr std::u32string_view SENTENCE_ENDS = U"。！？", MARKS = U" \n、。！？…：";

// Japanese has no spaces, and a line may end anywhere in it. How much that harms the reader: not at all (0) after a mark, hardly (1) after the
// kana that lead over to the next word, most within a word or before the last few kana of a sentence.
constexpr int WITHIN_WORD = 5, NEVER = 6;

int HarmOfBreak(std::u32string_view text, size_t end) {
  auto at = [&](size_t place) { return place < text.size() ? text[place] : U' '; };
  auto isKana = [](char32_t c) { return c >= U'ぁ' && c <= U'ゟ'; };
  auto isOneOf = [](std::u32string_view all, char32_t c) { return all.find(c) != all.npos; };
  char32_t before = at(end - 2), last = at(end - 1), next = at(end);
  if (isOneOf(MARKS, last)) return 0;
  if (isOneOf(U"「（", next)) return 1;
  if (isOneOf(U"おご", last) && !isKana(next)) return WITHIN_WORD;  // お店
  if (isKana(next) && !(isOneOf(U"おご", next) && !isKana(at(end + 1)))) {
    bool isParticle = isOneOf(U"のにはへ", last) && !isOneOf(U"のにはもとで", next);
    if (last == U'を' || (isParticle && !isKana(before) && !isOneOf(MARKS, before))) return 1;
    if (std::min(text.find_first_of(MARKS, end), text.size()) - end < 4) return WITHIN_WORD;
    // ん begins no word, and ても is one, but not て|もう
    if (next == U'ん' || (isOneOf(U"てで", last) && next == U'も' && at(end + 1) != U'う')) return WITHIN_WORD;
    if (isKana(before) && isOneOf(U"てで", last)) return 2;
    return isKana(before) && last == U'に' ? 3 : 4;
  }
  if (isOneOf(U"ひあ", before) && last == U'と') return WITHIN_WORD;  // ひと山, あと2回
  if (!isKana(last)) return isOneOf(U"」）", last) ? 1 : WITHIN_WORD;
  return isKana(before) ? (last == U'っ' ? WITHIN_WORD : 1) : isOneOf(U"のをにはがとでもへ", last) ? 1 : 4;  // 家の|前, but not 受け|取る
}

double WidthOf(PangoLayout* layout, int line) {
  PangoRectangle area;
  pango_layout_line_get_extents(pango_layout_get_line_readonly(layout, line), nullptr, &area);
  return area.width;
}

double Unevenness(PangoLayout* layout) {
  double sum = 0;
  for (int i = 0; i < pango_layout_get_line_count(layout); ++i) sum += WidthOf(layout, i) * WidthOf(layout, i);
  return sum;
}

}  // namespace

int JapaneseLines::KeepPhrases(PangoLayout* layout, float height) {
  std::string_view text = pango_layout_get_text(layout);
  int lines = pango_layout_get_line_count(layout), width = pango_layout_get_width(layout);
  if (lines < 2 || width < 0) return 0;
  std::u32string characters;
  std::vector<uint32_t> bytes;
  for (const char* at = text.data(); *at; at = g_utf8_next_char(at)) {
    characters += g_utf8_get_char(at);
    bytes.push_back(uint32_t(at - text.data()));
  }
  bytes.push_back(uint32_t(text.size()));
  if (std::ranges::none_of(characters, [](char32_t c) { return c >= U'ぁ' && c <= U'ヿ'; })) return 0;
  std::vector<int> harms(characters.size() + 1);
  for (size_t end = 1; end < characters.size(); ++end) harms[end] = HarmOfBreak(characters, end);
  PangoAttrList* plain = pango_layout_get_attributes(layout);
  if (plain) pango_attr_list_ref(plain);
  auto keep = [&](int harm) {
    PangoAttrList* phrases = plain ? pango_attr_list_copy(plain) : pango_attr_list_new();
    for (size_t from = 0, end = 1; end <= characters.size(); ++end) {
      if (harms[end] > harm) continue;
      PangoAttribute* phrase = pango_attr_allow_breaks_new(false);
      phrase->start_index = bytes[from];
      phrase->end_index = bytes[end];
      pango_attr_list_insert(phrases, phrase);
      from = end;
    }
    pango_layout_set_attributes(layout, phrases);
    pango_attr_list_unref(phrases);
    PangoRectangle area;
    pango_layout_get_extents(layout, nullptr, &area);
    return area.width <= width && (pango_layout_get_line_count(layout) <= lines || area.height <= height);
  };
  int harm = 1;
  while (!keep(harm) && harm < WITHIN_WORD) ++harm;
  // Whole sentences are better still, then their parts, as many as there can be without one more line.
  lines = pango_layout_get_line_count(layout);
  height = 0;
  for (auto& ends : {SENTENCE_ENDS, MARKS}) {
    for (size_t from = 0, end = 1; end <= characters.size(); ++end) {
      if (end < characters.size() && (harms[end] > 0 || ends.find(characters[end - 1]) == ends.npos)) continue;
      auto broken = harms;
      std::fill(harms.begin() + from + 1, harms.begin() + end, NEVER);
      if (!keep(harm)) harms = broken;
      from = end;
    }
  }
  keep(harm);
  // A sentence shares its words among its lines: none has a single short one while the line before is full.
  double least = Unevenness(layout);
  for (int i = 1; i < pango_layout_get_line_count(layout); ++i) {
    auto start = uint32_t(pango_layout_get_line_readonly(layout, i)->start_index);
    int& broken = harms[size_t(std::ranges::lower_bound(bytes, start) - bytes.begin())];
    if (broken == 0 || WidthOf(layout, i) > width * 0.45) continue;
    int before = std::exchange(broken, NEVER);
    double shared = keep(harm) ? Unevenness(layout) : least;
    if (shared < least) {
      least = shared;
    } else {
      broken = before;
      keep(harm);
    }
  }
  if (plain) pango_attr_list_unref(plain);
  return harm;
}
