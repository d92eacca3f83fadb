#pragma once
#include "engine/base/Vectors.h"

// A picture that shares a page with others, as asset files describe it. See `Sprite` for the meaning of the fields.
struct SpriteFile {
  std::string page;  // the address of the page
  Rect area;
  Vector2 size{0};
  Vector2 pivot{0.5f, 0.5f};
  Vector4 border{0};

  template <class Fields>
  void Describe(Fields& f) {
    f("page", page, Required);
    f("area", area, Required);
    f("size", size, Required);
    f("pivot", pivot);
    f("border", border);
  }
};
