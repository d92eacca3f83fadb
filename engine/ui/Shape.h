#pragma once
#include "engine/ui/Graphic.h"

// Radii: upper left, upper right, lower right, lower left. In templates one number is all of them. What doesn't fit makes a pill
// or a circle.
struct Corners {
  Vector4 radii{0};

  bool operator==(const Corners&) const = default;
};
void ReadOwnJson(const Json& json, Corners& corners, const Path& path);

struct ShapeShadow {
  Vector2 offset{0, -6};
  float blur = 0;
  float spread = 0;  // beyond the shape
  Color color{0, 0, 0, 0.3f};

  bool operator==(const ShapeShadow&) const = default;
  template <class Fields>
  void Describe(Fields& f) {
    f("offset", offset);
    f("blur", blur);
    f("spread", spread);
    f("color", color);
  }
};

// A rectangle with round corners, a gradient, a border and a shadow, drawn without any picture.
class Shape : public Graphic {
 public:
  using Shadow = ShapeShadow;
  struct Style {
    Corners corners;
    std::optional<Color> bottomColor;  // a gradient from the colour at the top
    float border = 0;
    Color borderColor;
    std::optional<Shadow> shadow;

    bool operator==(const Style&) const = default;
  };

  const Style& GetStyle() const { return style; }
  void SetStyle(const Style& to) { style = to; }

  void Draw(DrawList& list) override;

  template <class Fields>
  void Describe(Fields& f) {
    Graphic::Describe(f);
    f("corners", style.corners);
    f("bottomColor", style.bottomColor);
    f("border", style.border);
    f("borderColor", style.borderColor);
    f("shadow", style.shadow);
  }

 private:
  // What the triangles were made for; they are kept until it changes.
  struct Made {
    Style style;
    Color color;
    Rect rect;
    float pixel = 0;

    bool operator==(const Made&) const = default;
  };
  void Make();
  Rect DrawnRect() const;  // with its shadow

  Style style;
  Made made;
  std::vector<DrawList::Vertex> vertices;
  std::vector<uint16_t> triangles;
};
