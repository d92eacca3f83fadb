#pragma once
#include <cstdint>

#include "engine/base/Vectors.h"

// Values above 1 make a picture brighter than it was drawn.
struct Color {
  float r = 1, g = 1, b = 1, a = 1;

  static const Color White, Clear;

  Color WithAlpha(float alpha) const { return {r, g, b, alpha}; }
  Color operator*(const Color& other) const { return {r * other.r, g * other.g, b * other.b, a * other.a}; }
  Color operator*(float factor) const { return {r * factor, g * factor, b * factor, a * factor}; }
  Color operator+(const Color& other) const { return {r + other.r, g + other.g, b + other.b, a + other.a}; }
  bool operator==(const Color&) const = default;

  // "#f2b632" or "#f2b63280"; nothing if it is none.
  static std::optional<Color> Parse(std::string_view text);
};
inline const Color Color::White{1, 1, 1, 1};
inline const Color Color::Clear{0, 0, 0, 0};

void ReadOwnJson(const Json& json, Color& color, const Path& path);

// What a graphic does to its colours: each becomes matrix * colour + offset, with alpha as the fourth part.
struct ColorEffect {
  Matrix matrix{1};
  Vector4 offset{0};

  bool operator==(const ColorEffect&) const = default;
};
