/*
 * Estimates the largest font size at which a text fits its box, treating the characters as an area
 * poured into full lines. The layout needs at least one line.
 */
#include "game/config/TextFitting.h"

#include <cmath>

std::optional<float> GetMaxFontSizeAllowingNoSpacesWrap(const TextLayout& layout, Vector2 box, float maxSize) {
  float fontSize = layout.ChosenSize();
  float lineHeight = layout.Lines().front().area.height;
  float area = 0;
  for (auto& character : layout.Characters()) area += character.area.width * lineHeight;

  float heightPerSize = lineHeight / fontSize;
  float margin = 2 * (lineHeight - fontSize);
  // An area of 1250 at size 10 in a box of 100 by 50 starts at sqrt(5000 / 1250) * 10 = 20.
  float size = std::min(maxSize, std::round(std::sqrt(box.x * box.y / area) * fontSize));
  // Goes down in steps of one, no lower than the present size rounded down; if nothing fits, there
  // is no result.
  for (; size >= std::floor(fontSize); --size) {
    float height = size * heightPerSize;
    float scaledArea = area * (height / lineHeight) * (height / lineHeight);
    float lines = std::ceil(scaledArea / (box.x * height));
    if (height * lines + margin <= box.y) return size;
  }
  return {};
}
