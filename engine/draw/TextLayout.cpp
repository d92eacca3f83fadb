/*
 * Turns text with marks into glyph quads by way of Pango, and tells where its lines and characters
 * lie. Set returns early if nothing has changed. Otherwise it reads the marks, chooses a letter
 * size, breaks the lines, and takes first the lines and then the quads from the same Pango layout,
 * since the quads need the lines' places. Characters are worked out only when asked for. The quads
 * point into the glyph atlas and are taken again once its edition has changed. Pango counts in
 * bytes of the plain text, callers count in characters.
 */
#include "engine/draw/TextLayout.h"

#include <pango/pango.h>

#include <charconv>

#include "engine/draw/Fonts.h"
#include "engine/draw/GlyphAtlas.h"
#include "engine/draw/JapaneseLines.h"

namespace {

// Pango layouts are counted by references, so one is given up with g_object_unref and not with
// delete.
struct FreeLayout {
  void operator()(PangoLayout* layout) const { g_object_unref(layout); }
};
using LayoutPointer = std::unique_ptr<PangoLayout, FreeLayout>;

// The text without its marks, and what they said.
struct MarkedText {
  struct Span {
    uint32_t from;
    Color color;
    bool isBold = false, isItalic = false;
    std::optional<float> size;
  };
  std::string plain;
  std::vector<Span> spans;                             // each until the next one
  std::vector<std::pair<uint32_t, uint32_t>> removed;  // place in the plain text, bytes removed up to there
};

// Our own notation is tried first, then what Pango can read. Pango's channels go up to 65535 and
// its colours come out opaque. Empty if neither understands the name.
std::optional<Color> ColorNamed(std::string_view name) {
  if (auto color = Color::Parse(name)) return color;
  PangoColor named;
  if (!pango_color_parse(&named, std::string(name).c_str())) return {};
  return Color{named.red / 65535.f, named.green / 65535.f, named.blue / 65535.f, 1};
}

// Goes through the text once. A mark that is understood starts a new span and leaves nothing in
// the plain text. Anything else stays as written, so a lone "smaller than" sign does no harm.
MarkedText ReadMarks(std::string_view text, const TextStyle& style) {
  MarkedText read;
  read.spans.push_back({0, style.color});
  std::string mended;  // what comes from outside may be broken
  if (!g_utf8_validate(text.data(), gssize(text.size()), nullptr)) {
    char* made = g_utf8_make_valid(text.data(), gssize(text.size()));
    // The view must look into `mended`, because `made` is freed right after.
    text = mended = made;
    g_free(made);
  }
  if (!style.hasMarks || text.find('<') == text.npos) {
    read.plain = text;
    return read;
  }
  std::vector<std::pair<std::string, MarkedText::Span>> open;  // and what held before it
  for (size_t at = 0; at < text.size();) {
    size_t end = text[at] == '<' ? text.find('>', at) : text.npos;
    std::string_view mark = end == text.npos ? std::string_view() : text.substr(at + 1, end - at - 1);
    MarkedText::Span span = read.spans.back();
    std::string name(mark.substr(0, mark.find('=')));
    std::string_view value = mark.size() > name.size() ? mark.substr(name.size() + 1) : std::string_view();
    if (value.size() > 1 && value.front() == '"' && value.back() == '"') value = value.substr(1, value.size() - 2);
    bool isMark = true;
    if (name == "b") {
      span.isBold = true;
    } else if (name == "i") {
      span.isItalic = true;
    } else if (name == "color" && ColorNamed(value)) {
      // Alphas multiply, so marked words fade along with the style: 0.5 in a style of 0.5 gives
      // 0.25.
      span.color = ColorNamed(value)->WithAlpha(ColorNamed(value)->a * style.color.a);
    } else if (float size = 0; name == "size" && std::from_chars(value.data(), value.data() + value.size(), size).ec == std::errc()) {
      span.size = std::clamp(size, 1.f, 500.f);
    } else if (!open.empty() && name == "/" + open.back().first) {
      // Only the innermost open mark can be closed, and that brings back the span from before it.
      // With b and then i open, a closing b stays in the text.
      span = open.back().second;
      open.pop_back();
      // An empty name keeps the closing mark from being put on the stack below.
      name.clear();
    } else {
      isMark = false;
    }
    if (!isMark) {
      // Only one byte is copied, since a real mark may begin at the very next one.
      read.plain += text[at++];
      continue;
    }
    if (!name.empty()) open.push_back({name, read.spans.back()});
    span.from = uint32_t(read.plain.size());
    read.spans.push_back(span);
    at = end + 1;
    // The second number is the total so far. If a mark of 3 bytes follows one letter, and one of 4
    // bytes follows the next letter, the entries are (1, 3) and (2, 7).
    read.removed.push_back({span.from, uint32_t(at - read.plain.size())});
  }
  return read;
}

// A friend's name may be written otherwise than the text around it.
bool IsMostlyJapanese(std::string_view text) {
  int japanese = 0, others = 0;
  for (const char* at = text.data(); at < text.data() + text.size(); at = g_utf8_next_char(at)) {
    gunichar letter = g_utf8_get_char(at);
    // Whatever stands from the first hiragana on counts as Japanese, kanji included. Digits and
    // punctuation count for neither side, and a tie answers no.
    if (g_unichar_isalpha(letter)) ++(letter >= U'ぁ' ? japanese : others);
  }
  return japanese > others;
}

// The same description is changed and handed out at each call. It must be used before the next
// call and not be freed by the caller.
PangoFontDescription* FontOf(const TextStyle& style, std::string_view text, float pixelSize) {
  static PangoFontDescription* font = pango_font_description_new();
  Fonts::Need(style.font);
  // Between Japanese letters the digits of another font look thin.
  pango_font_description_set_family(font, IsMostlyJapanese(text) ? ("M PLUS 1," + style.font).c_str() : style.font.c_str());
  pango_font_description_set_weight(font, PangoWeight(style.weight));
  pango_font_description_set_absolute_size(font, double(pixelSize) * PANGO_SCALE);
  return font;
}

// `size` is what the style's own letters get, which may differ from the style's size while a
// fitting one is sought. `pixels` is the number of pixels in a unit.
void SetText(PangoLayout* layout, const MarkedText& text, const TextStyle& style, float size, float pixels) {
  pango_layout_set_font_description(layout, FontOf(style, text.plain, size * pixels));
  pango_layout_set_text(layout, text.plain.c_str(), int(text.plain.size()));
  pango_layout_set_line_spacing(layout, style.lineSpacing == 1 ? 0 : style.lineSpacing);
  // One span needs no attributes, but those of an earlier text must go, since layouts are used
  // again.
  if (text.spans.size() == 1) return pango_layout_set_attributes(layout, nullptr);
  PangoAttrList* attributes = pango_attr_list_new();
  for (size_t i = 0; i < text.spans.size(); ++i) {
    auto& span = text.spans[i];
    // The list takes over the attribute, so it isn't freed here.
    auto add = [&](PangoAttribute* attribute) {
      attribute->start_index = span.from;
      attribute->end_index = i + 1 < text.spans.size() ? text.spans[i + 1].from : PANGO_ATTR_INDEX_TO_TEXT_END;
      pango_attr_list_insert(attributes, attribute);
    };
    // A run of glyphs then never holds two colours. Which ones they are is ours to know.
    add(pango_attr_foreground_new(uint16_t(i), 0, 0));
    if (span.isBold) add(pango_attr_weight_new(PangoWeight(std::min(1000, style.weight + 200))));
    if (span.isItalic) add(pango_attr_style_new(PANGO_STYLE_ITALIC));
    // Marked sizes keep their proportion: 40 in a style of 20, laid out at 15, becomes 30.
    if (span.size) add(pango_attr_size_new_absolute(int(*span.size / style.size * size * pixels * PANGO_SCALE)));
  }
  pango_layout_set_attributes(layout, attributes);
  pango_attr_list_unref(attributes);
}

// One more than asked for: what was measured must fit into what was measured.
int PangoWidth(float units, float pixels) { return int(std::ceil(units * pixels * PANGO_SCALE)) + 1; }

// Takes the logical extents, which include line height and spaces, rather than the ink, and turns
// them back into units.
Vector2 SizeOf(PangoLayout* layout, float pixels) {
  PangoRectangle area;
  pango_layout_get_extents(layout, nullptr, &area);
  return Vector2(area.width, area.height) / (pixels * PANGO_SCALE);
}

// A negative width means that lines aren't wrapped. The layout used here is separate from the
// shown one, which therefore stays as it is.
Vector2 Measure(const MarkedText& text, const TextStyle& style, float size, float width, float pixels) {
  static PangoLayout* layout = pango_layout_new(Fonts::Context());
  SetText(layout, text, style, size, pixels);
  pango_layout_set_width(layout, width < 0 ? -1 : PangoWidth(width, pixels));
  pango_layout_set_wrap(layout, PANGO_WRAP_WORD);
  return SizeOf(layout, pixels);
}

// Needs a style with bestFit. If the full size is too large, the range between the two sizes is
// halved until they are neighbours: from 10 and 40 it tries 25, and if that fits, 32. The answer
// is then a whole number.
float BestSize(const MarkedText& text, const TextStyle& style, Vector2 box, float pixels) {
  auto fits = [&](float size) {
    Vector2 taken = Measure(text, style, size, style.wraps ? box.x : -1, pixels);
    return taken.x <= box.x + 0.01f && taken.y <= box.y + 0.01f;
  };
  if (fits(style.size)) return style.size;
  int low = int(std::ceil(*style.bestFit)), high = int(std::ceil(style.size));  // low is taken even if it doesn't fit
  while (high - low > 1) {
    int middle = (low + high) / 2;
    (fits(float(middle)) ? low : high) = middle;
  }
  return float(low);
}

// Lines are wrapped at words, so one gets wider than the layout only if it holds a word that can't
// be broken.
bool HasTooLongWord(PangoLayout* layout) {
  PangoRectangle area;
  pango_layout_get_extents(layout, nullptr, &area);
  return area.width > pango_layout_get_width(layout);
}

// A single short word in the last line looks like a mistake. Then all lines become shorter, as long as they don't become more, or until
// the last one begins with a sentence.
void EvenOut(PangoLayout* layout) {
  int lines = pango_layout_get_line_count(layout), width = pango_layout_get_width(layout), best = width;
  std::string_view text = pango_layout_get_text(layout);
  if (lines < 2 || text.find('\n') != text.npos) return;
  // Fetched anew each time, because a change of width lays the text out again and the earlier line
  // is no longer valid.
  auto last = [&] { return pango_layout_get_line_readonly(layout, lines - 1); };
  PangoRectangle area;
  pango_layout_line_get_extents(last(), nullptr, &area);
  // A last line of more than a third of the width is long enough to stay.
  if (area.width > width / 3) return;
  auto beginsSentence = [&] {
    std::string_view before = text.substr(0, size_t(last()->start_index));
    for (auto end : {". ", "! ", "? ", "。", "！", "？"})
      if (before.ends_with(end)) return true;
    return false;
  };
  // Goes down to half the width in steps of about a fortieth. The 1 keeps the step above zero when
  // the width is tiny.
  for (int narrower = width; narrower > width / 2; narrower -= width / 40 + 1) {
    pango_layout_set_width(layout, narrower);
    if (pango_layout_get_line_count(layout) != lines || HasTooLongWord(layout)) break;
    best = narrower;
    if (beginsSentence()) break;
  }
  // The last width tried may be the one that failed, so the best is set again.
  pango_layout_set_width(layout, best);
}

}  // namespace

struct TextLayout::State {
  struct Quad {
    int page;
    // Where in the plain text the glyph comes from, so that Draw can stop after a number of
    // characters.
    uint32_t byte;
    DrawList::Piece piece;
  };

  std::string text;
  TextStyle style;
  Vector2 box{0};
  float pixels = 0;
  // The atlas edition that the quads were taken from.
  int edition = 0;

  MarkedText marked;
  float size = 0;
  Vector2 textSize{0};
  LayoutPointer layout;
  std::vector<Line> lines;
  std::vector<Quad> quads;  // shadows first
  // This and the characters are worked out in const methods on first demand, and dropped by
  // LayOut.
  mutable std::optional<Vector2> preferred;
  mutable std::vector<Character> characters;
  mutable bool hasCharacters = false;

  void LayOut();
  void TakeLines();
  void TakeQuads();
  void AddQuads(Vector2 offset, float outline, const Color* color);
  void TakeCharacters() const;
};

TextLayout::TextLayout() : state(std::make_unique<State>()) {}
TextLayout::~TextLayout() = default;

void TextLayout::Set(std::string_view text, const TextStyle& style, Vector2 box, float pixels) {
  GlyphAtlas& atlas = GlyphAtlas::Get();
  State& s = *state;
  // The edition is compared too, since equal text may still have quads from an older atlas.
  if (s.edition == atlas.Edition() && s.pixels == pixels && s.box == box && s.text == text && s.style == style) return;
  s.text = text;
  s.style = style;
  s.box = box;
  s.pixels = pixels;
  s.marked = ReadMarks(text, style);
  s.LayOut();
}

void TextLayout::State::LayOut() {
  size = style.bestFit ? BestSize(marked, style, box, pixels) : style.size;
  if (!layout) layout.reset(pango_layout_new(Fonts::Context()));
  // Lays the text out with letters of this size and tells how badly its phrases are broken. The
  // layout stays in that state afterwards.
  auto harmAt = [&](float letters) {
    SetText(layout.get(), marked, style, letters, pixels);
    pango_layout_set_width(layout.get(), style.wraps ? PangoWidth(box.x, pixels) : -1);
    pango_layout_set_wrap(layout.get(), PANGO_WRAP_WORD);
    return JapaneseLines::KeepPhrases(layout.get(), box.y * pixels * PANGO_SCALE);
  };
  if (int least = harmAt(size); least > 2) {  // slightly smaller letters may spare it, or some of it
    // Without bestFit the smallest size is the present one, so nothing is tried. At 30 with a
    // bestFit of 20, the sizes 29 to 26 may be tried.
    float smallest = std::max(size * 0.85f, style.bestFit.value_or(size)), tried = size;
    while (least > 2 && tried - 1 >= smallest) {
      int harm = harmAt(--tried);
      // Only less harm wins, so among equals the larger letters stay.
      if (harm < least) least = harm, size = tried;
    }
    // The layout still holds the last size tried, which needn't be the best.
    if (tried != size) harmAt(size);
  }
  if (style.wraps) {
    EvenOut(layout.get());
    if (HasTooLongWord(layout.get())) pango_layout_set_wrap(layout.get(), PANGO_WRAP_WORD_CHAR);  // only then, since it lays out anew
  }
  preferred.reset();
  hasCharacters = false;
  TakeLines();
  TakeQuads();
}

void TextLayout::State::TakeLines() {
  const float unit = 1 / (pixels * PANGO_SCALE);
  lines.clear();
  PangoLayoutIter* iter = pango_layout_get_iter(layout.get());
  float height = 0, width = 0;
  size_t character = 0;
  int byte = 0;
  do {
    PangoLayoutLine* line = pango_layout_iter_get_line_readonly(iter);
    PangoRectangle area;
    pango_layout_iter_get_line_extents(iter, nullptr, &area);
    float bottom = (area.y + area.height) * unit;
    // The first line is kept even if the box is too low for it.
    if (style.cuts && !lines.empty() && bottom > box.y + 0.01f) break;
    const char* text = marked.plain.c_str();
    // A line break belongs to no line, but it is a character, or two.
    character += size_t(g_utf8_strlen(text + byte, line->start_index - byte));
    byte = line->start_index;
    // Pango gives the length in bytes, while a Line counts characters.
    Line added{character, size_t(g_utf8_strlen(text + byte, line->length))};
    // For now the lower edge, measured downward from the top of the text. It is turned round
    // below, once the whole height is known.
    added.area = {0, bottom, area.width * unit, area.height * unit};
    added.baseline = pango_layout_iter_get_baseline(iter) * unit;
    bool startsRight = line->resolved_dir == PANGO_DIRECTION_RTL;
    float free = box.x - added.area.width;
    // A line of 60 in a box of 100 starts at 20 when centred. Left and right change places for a
    // line that runs from right to left.
    if (style.align == TextAlign::Center) added.area.x = free / 2;
    else if ((style.align == TextAlign::Right) != startsRight) added.area.x = free;
    lines.push_back(added);
    height = bottom;
    width = std::max(width, added.area.width);
  } while (pango_layout_iter_next_line(iter));
  pango_layout_iter_free(iter);
  textSize = {width, height};

  // From here on upward from the box's lower edge.
  float top = box.y;
  // Text 40 high in a box of 100 begins at 70 and ends at 30.
  if (style.place == TextPlace::Middle) top = (box.y + height) / 2;
  if (style.place == TextPlace::Bottom) top = height;
  for (Line& line : lines) {
    line.area.y = top - line.area.y;
    line.baseline = top - line.baseline;
  }
}

void TextLayout::State::TakeQuads() {
  GlyphAtlas& atlas = GlyphAtlas::Get();
  atlas.MakeRoom();
  // Noted after MakeRoom, so that the quads carry the new number if making room begins a new
  // edition.
  edition = atlas.Edition();
  quads.clear();
  for (auto& shadow : style.shadows) AddQuads(shadow.offset, shadow.outline, &shadow.color);
  AddQuads({0, 0}, 0, nullptr);
}

// Without a colour, the glyphs take those of their spans. Shadows bring one for the whole text.
void TextLayout::State::AddQuads(Vector2 offset, float outline, const Color* color) {
  GlyphAtlas& atlas = GlyphAtlas::Get();
  GSList* next = pango_layout_get_lines_readonly(layout.get());
  // Pango's list may be longer than ours when lines were cut, so ours sets the end.
  for (size_t i = 0; i < lines.size(); ++i, next = next->next) {
    float pen = (lines[i].area.x + offset.x) * pixels;
    float baseline = std::round((lines[i].baseline + offset.y) * pixels);
    for (GSList* at = static_cast<PangoLayoutLine*>(next->data)->runs; at; at = at->next) {
      auto* run = static_cast<PangoGlyphItem*>(at->data);
      uint32_t byte = uint32_t(run->item->offset);
      // The search runs from the back, since of several spans that begin at the same byte the last
      // one holds. The first span begins at 0, so one is always found.
      auto span = std::find_if(marked.spans.rbegin(), marked.spans.rend(), [&](auto& one) { return one.from <= byte; });
      for (int g = 0; g < run->glyphs->num_glyphs; ++g) {
        auto& info = run->glyphs->glyphs[g];
        if (info.glyph != PANGO_GLYPH_EMPTY) {
          // Glyphs are placed to a quarter of a pixel: 10.3 becomes 41 quarters, which is pixel 10
          // and the glyph drawn for a shift of one quarter. The shift and mask below also hold
          // left of zero, where -1 gives pixel -1 and quarter 3.
          int quarters = int(std::floor((pen + info.geometry.x_offset / float(PANGO_SCALE)) * 4 + 0.5f));
          auto& glyph = atlas.Find(run->item->analysis.font, info.glyph, quarters & 3, outline * pixels);
          float up = std::round(info.geometry.y_offset / float(PANGO_SCALE));
          Rect at{(quarters >> 2) + glyph.left, baseline - up + glyph.bottom, glyph.width, glyph.height};
          if (glyph.width > 0) {
            // The cluster's byte counts from the start of the run. Glyphs of one cluster share it
            // and so appear together.
            quads.push_back(
                {glyph.page,
                 byte + uint32_t(run->glyphs->log_clusters[g]),
                 {{at.x / pixels, at.y / pixels, at.width / pixels, at.height / pixels}, glyph.corners, color ? *color : span->color}});
          }
        }
        // Empty glyphs move the pen as well.
        pen += info.geometry.width / float(PANGO_SCALE);
      }
    }
  }
}

void TextLayout::Draw(DrawList& list, Vector2 boxCorner, size_t characters) const {
  State& s = *state;
  if (s.quads.empty()) return;
  GlyphAtlas& atlas = GlyphAtlas::Get();
  if (s.edition != atlas.Edition()) s.TakeQuads();
  // Comes after TakeQuads, which may have put new glyphs into the atlas.
  atlas.Upload();
  // Turns the number of characters into a byte: of three hiragana with 3 bytes each, 2 characters
  // end at byte 6.
  uint32_t end = characters < s.marked.plain.size()
                     ? uint32_t(g_utf8_offset_to_pointer(s.marked.plain.c_str(), long(characters)) - s.marked.plain.c_str())
                     : UINT32_MAX;
  static std::vector<DrawList::Piece> pieces;
  Vector2 corner = list.Sharp(boxCorner, s.pixels);
  for (size_t from = 0; from < s.quads.size();) {
    int page = s.quads[from].page;
    pieces.clear();
    // Only neighbours on the same page go into one call. Sorting by page would save calls, but
    // could bring shadows over letters.
    for (; from < s.quads.size() && s.quads[from].page == page; ++from) {
      if (s.quads[from].byte >= end) continue;
      auto& piece = pieces.emplace_back(s.quads[from].piece);
      piece.at.x += corner.x;
      piece.at.y += corner.y;
    }
    list.Pieces(atlas.TextureOf(page), pieces);
  }
}

float TextLayout::ChosenSize() const { return state->size; }
Vector2 TextLayout::TextSize() const { return state->textSize; }

Vector2 TextLayout::PreferredSize() const {
  // Measured with the style's own size and unwrapped, whatever size was chosen for the box.
  if (!state->preferred) state->preferred = Measure(state->marked, state->style, state->style.size, -1, state->pixels);
  return *state->preferred;
}

float TextLayout::PreferredHeight(float width) const {
  return Measure(state->marked, state->style, state->style.size, width, state->pixels).y;
}

const std::vector<TextLayout::Line>& TextLayout::Lines() const { return state->lines; }

const std::vector<TextLayout::Character>& TextLayout::Characters() const {
  if (!state->hasCharacters) state->TakeCharacters();
  return state->characters;
}

void TextLayout::State::TakeCharacters() const {
  hasCharacters = true;
  characters.clear();
  const char* text = marked.plain.c_str();
  const char* at = text;
  GSList* next = pango_layout_get_lines_readonly(layout.get());
  for (auto& line : lines) {
    auto* laidOut = static_cast<PangoLayoutLine*>(next->data);
    next = next->next;
    // A line break goes to the line before it, so each line reaches up to the start of the next.
    // The last has no next one and ends with its own count.
    size_t end = &line == &lines.back() ? line.first + line.count : (&line)[1].first;
    for (size_t i = line.first; i < end; ++i, at = g_utf8_next_char(at)) {
      int from = 0, to = 0, byte = int(at - text);
      pango_layout_line_index_to_x(laidOut, byte, false, &from);
      pango_layout_line_index_to_x(laidOut, byte, true, &to);
      float left = std::min(from, to) / (pixels * PANGO_SCALE), width = std::abs(to - from) / (pixels * PANGO_SCALE);
      // Finds the last mark at or before this byte. What was removed up to there, added to the
      // byte, gives the place in the text with its marks: 1 + 3 = 4 for the letter after the first
      // mark above.
      auto removed = std::upper_bound(marked.removed.begin(), marked.removed.end(), std::pair(uint32_t(byte), UINT32_MAX));
      uint32_t marks = removed == marked.removed.begin() ? 0 : std::prev(removed)->second;
      characters.push_back(
          {g_utf8_get_char(at), {line.area.x + left, line.area.y, width, line.area.height}, uint32_t(byte) + marks, to < from});
    }
  }
}

// A rectangle without width, at the edge where the character begins in its reading direction. Past
// the last character it stands at that one's far edge, or in the last line if the text is empty or
// ends with a line break.
Rect TextLayout::Caret(size_t character) const {
  auto& all = Characters();
  auto& lines = state->lines;
  if (character < all.size()) {
    Rect area = all[character].area;
    return {all[character].isRightToLeft ? area.x + area.width : area.x, area.y, 0, area.height};
  }
  if (all.empty() || all.back().code == '\n') return {lines.back().area.x, lines.back().area.y, 0, lines.back().area.height};
  Rect area = all.back().area;
  return {all.back().isRightToLeft ? area.x : area.x + area.width, area.y, 0, area.height};
}

size_t TextLayout::CharacterAt(Vector2 point) const {
  auto& all = Characters();
  auto& lines = state->lines;
  if (lines.empty()) return 0;
  // Lines come from top to bottom and y is their lower edge, so the first one not above the point
  // is meant. Below the text it is the last line.
  auto line = std::find_if(lines.begin(), lines.end(), [&](auto& one) { return point.y >= one.area.y; });
  if (line == lines.end()) --line;
  size_t best = line->first;
  float distance = INFINITY;
  // One step beyond the last character, so that the caret can also be put at the line's end.
  for (size_t i = line->first; i <= line->first + line->count; ++i) {
    // After a wrapped line's last character the caret already stands in the next line.
    if (i == line->first + line->count && i < all.size() && all[i].code != '\n' && all[i].code != '\r') break;
    float away = std::abs(Caret(i).x - point.x);
    if (away < distance) distance = away, best = i;
  }
  return best;
}
