#pragma once
#include <cairo/cairo.h>

#include <memory>
#include <vector>

#include "engine/base/DescribeJson.h"

// A place on the canvas, in pixels from its upper left corner.
struct Dot {
  double x = 0, y = 0;
  Dot operator+(Dot other) const { return {x + other.x, y + other.y}; }
  Dot operator-(Dot other) const { return {x - other.x, y - other.y}; }
  Dot operator*(double factor) const { return {x * factor, y * factor}; }
};

struct Tint {
  double r = 1, g = 1, b = 1;

  // Shadows lean to blue, lights to the sun. 1 is the colour itself.
  Tint Lit(double light) const;
  Tint Mixed(Tint other, double share) const;
};

// "#f2b632"
void ReadOwnJson(const Json& json, Tint& tint, const Path& path);

using Surface = std::unique_ptr<cairo_surface_t, decltype(&cairo_surface_destroy)>;

// What recipes draw on.
class Paint {
 public:
  Paint(int width, int height, cairo_format_t format = CAIRO_FORMAT_ARGB32);

  // Neighbouring faces overlap by a hair, or the ground would shine through between them.
  void Fill(const std::vector<Dot>& outline, Tint tint, double alpha = 1);
  // A soft run of colour from the first to the last corner's height.
  void FillDown(const std::vector<Dot>& outline, Tint top, Tint bottom);
  void Line(const std::vector<Dot>& way, double width, Tint tint, double alpha = 1);
  void Oval(Dot middle, double rx, double ry, Tint tint, double alpha = 1);

  void Draw(const Paint& other, double alpha = 1);
  void DrawAsShadow(const Paint& mask, Tint tint, double alpha);
  void Blur(int radius);  // of an A8 canvas

  uint8_t AlphaAt(int x, int y) const;
  int Width() const { return width; }
  int Height() const { return height; }
  cairo_t* Pen() const { return pen.get(); }
  cairo_surface_t* Sheet() const { return sheet.get(); }

 private:
  void Trace(const std::vector<Dot>& outline);
  void Use(Tint tint, double alpha);

  int width, height;
  Surface sheet;
  std::unique_ptr<cairo_t, decltype(&cairo_destroy)> pen;
};
