/*
 * Builds one Pango context over a font map that knows only the fonts of one folder, and answers
 * which families and characters it has. The context is made at the first call of Context() and
 * kept; Need() and CanShow() both go through it.
 */
#include "engine/draw/Fonts.h"

#include <pango/pangoft2.h>

#include <filesystem>
#include <set>

#include "engine/base/Log.h"

static const std::string folder = "content/builtin/fonts";

PangoContext* Fonts::Context() {
  static PangoContext* context = [] {
    FcConfig* config = FcConfigCreate();
    const char* settings = "<fontconfig><cachedir prefix=\"xdg\">brimstead/fonts</cachedir></fontconfig>";
    FcConfigParseAndLoadFromMemory(config, reinterpret_cast<const FcChar8*>(settings), true);
    if (!std::filesystem::is_directory(folder) || !FcConfigAppFontAddDir(config, reinterpret_cast<const FcChar8*>(folder.c_str()))) {
      Log::Error("There are no fonts in \"{}\"", folder);
    }
    PangoFontMap* map = pango_ft2_font_map_new();
    // Without a configuration of its own the map would use the system's fonts.
    pango_fc_font_map_set_config(PANGO_FC_FONT_MAP(map), config);
    // Letters keep their true widths, so a text breaks into the same lines at every size of the screen.
    auto plain = [](FcPattern* pattern, void*) {
      // Adding appends to the values already there, and the first one counts, so the old value has
      // to go.
      FcPatternDel(pattern, FC_HINTING);
      FcPatternAddBool(pattern, FC_HINTING, false);
    };
    pango_fc_font_map_set_default_substitute(PANGO_FC_FONT_MAP(map), plain, nullptr, nullptr);
    PangoContext* made = pango_font_map_create_context(map);
    pango_context_set_round_glyph_positions(made, false);
    return made;
  }();
  return context;
}

void Fonts::Need(const std::string& family) {
  static std::set<std::string> known;
  if (known.contains(family)) return;
  // Noted before the check, so a missing family is logged once.
  known.insert(family);
  if (!pango_font_map_get_family(pango_context_get_font_map(Context()), family.c_str())) {
    Log::Error("There is no font \"{}\"", family);
  }
}

bool Fonts::CanShow(char32_t character) {
  if (pango_is_zero_width(character)) return false;
  // Six bytes are the most that g_unichar_to_utf8() writes. It adds no final zero, so the length
  // goes along.
  char letter[6];
  int length = g_unichar_to_utf8(character, letter);
  PangoLayout* layout = pango_layout_new(Context());
  pango_layout_set_text(layout, letter, length);
  bool isKnown = pango_layout_get_unknown_glyphs_count(layout) == 0;
  g_object_unref(layout);
  return isKnown;
}
