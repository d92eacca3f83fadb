/*
 * Wraps a cairo surface and its context as a canvas for filled shapes, lines and ovals, and parses
 * and shades the colours they take. Each shape is laid down as a path, given a source and then
 * filled or stroked, which empties the path for the next one. A finished canvas can be laid over
 * another or, as a mask, colour a shadow on it. The drawing calls share the pen's path and source,
 * so code that uses the pen directly must leave no path behind.
 */
#include "tools/art/Paint.h"

#include <algorithm>
#include <charconv>

// Up to 1 the colour darkens, blue more slowly: at light 0.5 red and green are halved while blue
// keeps 0.55. Above 1 it moves towards a warm white, which it reaches at 2 with {1, 0.98, 0.88}.
// Both branches meet at 1.
Tint Tint::Lit(double light) const {
  auto hold = [](double value) { return std::clamp(value, 0.0, 1.0); };
  if (light <= 1) return {hold(r * light), hold(g * light), hold(b * (light * 0.9 + 0.1))};
  double share = light - 1;
  return {hold(r + (1 - r) * share), hold(g + (0.98 - g) * share), hold(b + (0.88 - b) * share)};
}

// Share 0 gives this tint and 1 the other. Nothing is clamped, so a share outside 0 to 1
// overshoots.
Tint Tint::Mixed(Tint other, double share) const {
  return {r + (other.r - r) * share, g + (other.g - g) * share, b + (other.b - b) * share};
}

void ReadOwnJson(const Json& json, Tint& tint, const Path& path) {
  auto* text = json.As<std::string>();
  unsigned value = 0;
  // The length is checked first so that the six digits are there to read. Comparing the end
  // pointer refuses text like "#12xy34", where parsing stops early.
  if (!text || text->size() != 7 || (*text)[0] != '#' ||
      std::from_chars(text->data() + 1, text->data() + 7, value, 16).ptr != text->data() + 7)
    path.Refuse("expected a colour such as \"#f2b632\"");
  tint = {(value >> 16) / 255.0, (value >> 8 & 255) / 255.0, (value & 255) / 255.0};
}

// The pen is made from the sheet, so the sheet must stay declared before it; the pen is then also
// destroyed first.
Paint::Paint(int width, int height, cairo_format_t format)
    : width(width),
      height(height),
      sheet(cairo_image_surface_create(format, width, height), cairo_surface_destroy),
      pen(cairo_create(sheet.get()), cairo_destroy) {
  cairo_set_line_join(pen.get(), CAIRO_LINE_JOIN_ROUND);
  cairo_set_line_cap(pen.get(), CAIRO_LINE_CAP_ROUND);
}

// On an empty path cairo takes the first line_to as a move, so no separate start is needed.
void Paint::Trace(const std::vector<Dot>& outline) {
  for (auto& dot : outline) cairo_line_to(pen.get(), dot.x, dot.y);
}

void Paint::Use(Tint tint, double alpha) { cairo_set_source_rgba(pen.get(), tint.r, tint.g, tint.b, alpha); }

void Paint::Fill(const std::vector<Dot>& outline, Tint tint, double alpha) {
  Trace(outline);
  cairo_close_path(pen.get());
  Use(tint, alpha);
  // A see-through fill gets no rim, as the stroke would cover the edge a second time and show as a
  // darker line.
  if (alpha < 1) return cairo_fill(pen.get());
  cairo_fill_preserve(pen.get());
  cairo_set_line_width(pen.get(), 0.8);
  cairo_stroke(pen.get());
}

void Paint::FillDown(const std::vector<Dot>& outline, Tint top, Tint bottom) {
  // Y grows downwards, so the smallest y is the top. The outline needs at least one dot, as both
  // results are dereferenced.
  auto [high, low] = std::minmax_element(outline.begin(), outline.end(), [](Dot a, Dot b) { return a.y < b.y; });
  std::unique_ptr<cairo_pattern_t, decltype(&cairo_pattern_destroy)> run(cairo_pattern_create_linear(0, high->y, 0, low->y),
                                                                         cairo_pattern_destroy);
  cairo_pattern_add_color_stop_rgb(run.get(), 0, top.r, top.g, top.b);
  cairo_pattern_add_color_stop_rgb(run.get(), 1, bottom.r, bottom.g, bottom.b);
  Trace(outline);
  cairo_close_path(pen.get());
  // Cairo takes its own reference to the pattern, so run may let go of it at the end.
  cairo_set_source(pen.get(), run.get());
  cairo_fill_preserve(pen.get());
  cairo_set_line_width(pen.get(), 0.8);
  cairo_stroke(pen.get());
}

void Paint::Line(const std::vector<Dot>& way, double lineWidth, Tint tint, double alpha) {
  Trace(way);
  Use(tint, alpha);
  cairo_set_line_width(pen.get(), lineWidth);
  cairo_stroke(pen.get());
}

void Paint::Oval(Dot middle, double rx, double ry, Tint tint, double alpha) {
  if (rx <= 0 || ry <= 0) return;  // after a scale of nothing cairo draws no more at all
  cairo_save(pen.get());
  cairo_translate(pen.get(), middle.x, middle.y);
  cairo_scale(pen.get(), rx, ry);
  cairo_arc(pen.get(), 0, 0, 1, 0, 2 * 3.14159265358979);
  // The path survives the restore, so the fill still sees the stretched circle while later shapes
  // keep their scale.
  cairo_restore(pen.get());
  Use(tint, alpha);
  cairo_fill(pen.get());
}

void Paint::Draw(const Paint& other, double alpha) {
  cairo_set_source_surface(pen.get(), other.sheet.get(), 0, 0);
  cairo_paint_with_alpha(pen.get(), alpha);
}

void Paint::DrawAsShadow(const Paint& mask, Tint tint, double alpha) {
  Use(tint, alpha);
  cairo_mask_surface(pen.get(), mask.sheet.get(), 0, 0);
}

// Two passes of a running mean along each axis look as soft as a true blur.
void Paint::Blur(int radius) {
  // Cairo must finish its drawing before the bytes are touched, and be told of the change
  // afterwards.
  cairo_surface_flush(sheet.get());
  uint8_t* pixels = cairo_image_surface_get_data(sheet.get());
  int stride = cairo_image_surface_get_stride(sheet.get());
  std::vector<uint8_t> line(std::max(width, height));
  auto smooth = [&](uint8_t* first, int step, int count) {
    int sum = 0;
    // Sum holds the window from i - radius to i + radius. Starting at -radius fills it before the
    // first result. Pixels past the edge count as 0, so with radius 1 the row 0, 90, 0 becomes 30,
    // 30, 30 and on the second pass 20, 30, 20.
    for (int i = -radius; i < count; ++i) {
      if (i + radius < count) sum += first[(i + radius) * step];
      if (i - radius - 1 >= 0) sum -= first[(i - radius - 1) * step];
      if (i >= 0) line[i] = uint8_t(sum / (2 * radius + 1));
    }
    // Results wait in line until the end, because the window still subtracts old values behind i.
    for (int i = 0; i < count; ++i) first[i * step] = line[i];
  };
  for (int pass = 0; pass < 2; ++pass) {
    for (int y = 0; y < height; ++y) smooth(pixels + y * stride, 1, width);
    for (int x = 0; x < width; ++x) smooth(pixels + x, stride, height);
  }
  cairo_surface_mark_dirty(sheet.get());
}

// The place must lie on the canvas. In the four-byte format alpha is the top byte of a native
// word, which is byte 3 on little-endian machines.
uint8_t Paint::AlphaAt(int x, int y) const {
  const uint8_t* row = cairo_image_surface_get_data(sheet.get()) + y * cairo_image_surface_get_stride(sheet.get());
  return cairo_image_surface_get_format(sheet.get()) == CAIRO_FORMAT_A8 ? row[x] : row[x * 4 + 3];
}
