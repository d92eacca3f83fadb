/*
 * Draws glyphs with FreeType into pages of coverage and remembers where each one lies. Find()
 * looks a glyph up by font, id, quarter of a pixel and outline, and has it drawn at its first use
 * into the place that PageFor() picks. The pixels reach the textures only with Upload(), which
 * sends the rows that have changed. Once there are too many pages, MakeRoom() drops everything and
 * raises the edition, and glyphs found before must not be used any more.
 */
#include "engine/draw/GlyphAtlas.h"

#include <pango/pangofc-font.h>

#include FT_FREETYPE_H
#include FT_GLYPH_H
#include FT_OUTLINE_H
#include FT_STROKER_H

namespace {

// Pango would open the file anew for each size, and a window that is dragged has hundreds of them.
FT_Face FaceOf(PangoFont* font) {
  static FT_Library library = nullptr;
  static auto& opened = *new std::map<std::pair<std::string, int>, FT_Face>;
  if (!library) FT_Init_FreeType(&library);
  FcPattern* pattern = pango_fc_font_get_pattern(PANGO_FC_FONT(font));
  FcChar8* file = nullptr;
  int index = 0;
  double size = 0;
  FcPatternGetString(pattern, FC_FILE, 0, &file);
  FcPatternGetInteger(pattern, FC_INDEX, 0, &index);
  FcPatternGetDouble(pattern, FC_PIXEL_SIZE, 0, &size);
  auto* name = reinterpret_cast<const char*>(file);
  FT_Face& face = opened[{name, index}];
  if (!face && FT_New_Face(library, name, index, &face) != 0) return nullptr;
  // FreeType counts in 64ths, so 12.5 pixels become 800. Fonts of different sizes share the face,
  // hence the size is set on each call.
  FT_Set_Char_Size(face, std::lround(size * 64), 0, 0, 0);
  return face;
}

}  // namespace

GlyphAtlas& GlyphAtlas::Get() {
  static auto& atlas = *new GlyphAtlas;
  return atlas;
}

const GlyphAtlas::Glyph& GlyphAtlas::Find(PangoFont* font, PangoGlyph id, int quarter, float outline) {
  Key key{font, id, quarter, int(outline * 64 + 0.5f)};
  auto found = glyphs.find(key);
  if (found != glyphs.end()) return found->second;
  g_object_ref(font);  // its address is our key, so it must not be given to another font
  // Empty results are kept too, so a glyph that can't be drawn isn't tried again until MakeRoom()
  // clears them.
  return glyphs[key] = Draw(key);
}

GlyphAtlas::Glyph GlyphAtlas::Draw(const Key& key) {
  if (key.id & PANGO_GLYPH_UNKNOWN_FLAG) return {};  // no font has this character
  FT_Face face = FaceOf(key.font);
  FT_Glyph shape = nullptr;
  bool isLoaded =
      face && FT_Load_Glyph(face, key.id, FT_LOAD_TARGET_LIGHT | FT_LOAD_NO_BITMAP) == 0 && FT_Get_Glyph(face->glyph, &shape) == 0;
  Glyph glyph;
  if (isLoaded) {
    if (key.outline > 0) {
      FT_Stroker stroker;
      FT_Stroker_New(face->glyph->library, &stroker);
      FT_Stroker_Set(stroker, key.outline, FT_STROKER_LINECAP_ROUND, FT_STROKER_LINEJOIN_ROUND, 0);
      // Takes the outer border only, and frees the old shape that it replaces.
      FT_Glyph_StrokeBorder(&shape, stroker, false, true);
      FT_Stroker_Done(stroker);
    }
    // A quarter of a pixel is 16 of FreeType's 64ths: quarter 3 shifts by 48, or 0.75 pixels.
    FT_Vector inPixel{key.quarter * 16, 0};
    if (FT_Glyph_To_Bitmap(&shape, FT_RENDER_MODE_NORMAL, &inPixel, true) == 0) {
      auto* drawn = reinterpret_cast<FT_BitmapGlyph>(shape);
      int width = int(drawn->bitmap.width), height = int(drawn->bitmap.rows);
      if (width > 0 && height > 0 && width < size && height < size) {
        Page& page = PageFor(width, height);
        for (int y = 0; y < height; ++y) {
          std::copy_n(drawn->bitmap.buffer + y * drawn->bitmap.pitch, width, &page.pixels[(page.penY + y) * size + page.penX]);
        }
        auto part = [](int pixel) { return pixel / float(size); };
        glyph.page = int(pages.size()) - 1;
        glyph.corners = {part(page.penX), part(page.penY + height), part(page.penX + width), part(page.penY)};
        glyph.left = drawn->left;
        glyph.bottom = drawn->top - height;
        glyph.width = width;
        glyph.height = height;
        page.penX += width + 1;
      }
    }
    FT_Done_Glyph(shape);
  }
  return glyph;
}

// Fills the last page in rows, each as high as its highest glyph. If the width doesn't fit, a new
// row begins, and if the height doesn't fit then, a new page. The pen stays at the place for the
// glyph, and the caller moves it on after copying. Both sizes must be below the page's.
GlyphAtlas::Page& GlyphAtlas::PageFor(int width, int height) {
  Page* page = pages.empty() ? nullptr : pages.back().get();
  if (page && page->penX + width + 1 > size) {
    page->penX = 0;
    page->penY += page->rowHeight + 1;
    page->rowHeight = 0;
  }
  if (!page || page->penY + height + 1 > size) {
    page = pages.emplace_back(std::make_unique<Page>()).get();
    page->texture = Texture::MakeCoverage(size, size, page->pixels.data());
  }
  page->rowHeight = std::max(page->rowHeight, height);
  page->changedFrom = std::min(page->changedFrom, page->penY);
  page->changedTo = std::max(page->changedTo, page->penY + height);
  return *page;
}

void GlyphAtlas::Upload() {
  for (auto& page : pages) {
    // Zero means unchanged, since a glyph has at least one row and so sets this to one or more.
    if (page->changedTo == 0) continue;
    page->texture->UpdateCoverage(page->changedFrom, page->changedTo - page->changedFrom);
    page->changedFrom = size;
    page->changedTo = 0;
  }
}

void GlyphAtlas::MakeRoom() {
  if (pages.size() <= mostPages) return;
  // Gives back the reference that Find() took for this key.
  for (auto& [key, glyph] : glyphs) g_object_unref(key.font);
  glyphs.clear();
  pages.clear();
  ++edition;
}
