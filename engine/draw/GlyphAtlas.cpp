#include "engine/draw/GlyphAtlas.h"

#include <pango/pangofc-font.h>

#include <algorithm>
#include <stdexcept>

#include FT_FREETYPE_H

// Pango's successor of its own font lock gives no FreeType face.
#pragma GCC diagnostic ignored "-Wdeprecated-declarations"

void GlyphAtlas::AddQuads(PangoLayout* layout, std::vector<Quad>& quads) {
  PangoLayoutIter* iter = pango_layout_get_iter(layout);
  do {
    PangoLayoutRun* run = pango_layout_iter_get_run_readonly(iter);
    if (!run) continue;  // the end of a line
    PangoRectangle area;
    pango_layout_iter_get_run_extents(iter, nullptr, &area);
    int pen = area.x;
    int baseline = pango_layout_iter_get_baseline(iter);
    for (int i = 0; i < run->glyphs->num_glyphs; ++i) {
      auto& info = run->glyphs->glyphs[i];
      if (info.glyph != PANGO_GLYPH_EMPTY) {
        const Glyph& glyph = Find(run->item->analysis.font, info.glyph);
        // Whole pixels keep small text sharp.
        float x = PANGO_PIXELS(pen + info.geometry.x_offset) + glyph.left;
        float y = PANGO_PIXELS(baseline + info.geometry.y_offset) - glyph.top;
        if (glyph.width > 0) quads.push_back({x, y, &glyph});
      }
      pen += info.geometry.width;
    }
  } while (pango_layout_iter_next_run(iter));
  pango_layout_iter_free(iter);
}

const GlyphAtlas::Glyph& GlyphAtlas::Find(PangoFont* font, PangoGlyph id) {
  auto found = glyphs.find({font, id});
  if (found != glyphs.end()) return found->second;
  g_object_ref(font);  // its address is our key, so it must not be given to another font
  return glyphs[{font, id}] = Draw(font, id);
}

GlyphAtlas::Glyph GlyphAtlas::Draw(PangoFont* font, PangoGlyph id) {
  if (id & PANGO_GLYPH_UNKNOWN_FLAG) return {};  // no font has this character
  FT_Face face = pango_fc_font_lock_face(PANGO_FC_FONT(font));
  FT_Load_Glyph(face, id, FT_LOAD_RENDER | FT_LOAD_TARGET_LIGHT);
  const FT_GlyphSlot slot = face->glyph;
  const FT_Bitmap& bitmap = slot->bitmap;
  int width = int(bitmap.width), height = int(bitmap.rows);
  if (penX + width + 1 > size) {
    penX = 0;
    penY += rowHeight + 1;
    rowHeight = 0;
  }
  if (penY + height > size) throw std::runtime_error("the glyph atlas is full");
  for (int y = 0; y < height; ++y) {
    std::copy_n(bitmap.buffer + y * bitmap.pitch, width, &pixels[(penY + y) * size + penX]);
  }
  Glyph glyph{int16_t(penX), int16_t(penY), int16_t(width), int16_t(height), int16_t(slot->bitmap_left), int16_t(slot->bitmap_top)};
  pango_fc_font_unlock_face(PANGO_FC_FONT(font));
  changedFrom = std::min(changedFrom, penY);
  changedTo = std::max(changedTo, penY + height);
  penX += width + 1;
  rowHeight = std::max(rowHeight, height);
  return glyph;
}

bool GlyphAtlas::TakeChange(int& firstRow, int& rowCount) {
  firstRow = changedFrom;
  rowCount = changedTo - changedFrom;
  changedFrom = size;
  changedTo = 0;
  return rowCount > 0;
}
