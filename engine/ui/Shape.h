#pragma once
#include "engine/ui/Graphic.h"

// A rectangle with round corners, a gradient, a border and a shadow, drawn without any picture.
class Shape : public Graphic {
 public:
  void Draw(DrawList& list) override;

  template <class Fields>
  void Describe(Fields& f) {
    Graphic::Describe(f);
    f("corners", corners);
    f("bottomColor", bottomColor);
    f("border", border);
    f("borderColor", borderColor);
    f("shadow", shadow);
  }

  // Radii: upper left, upper right, lower right, lower left. Larger ones than fit make a pill or a circle.
  Vector4 corners{0};
  std::optional<Color> bottomColor;  // a gradient from the colour at the top
  float border = 0;
  Color borderColor;

  struct Shadow {
    Vector2 offset{0, -6};
    float blur = 0;
    Color color{0, 0, 0, 0.3f};

    template <class Fields>
    void Describe(Fields& f) {
      f("offset", offset);
      f("blur", blur);
      f("color", color);
    }
  };
  std::optional<Shadow> shadow;
};
