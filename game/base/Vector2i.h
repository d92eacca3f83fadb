/*
 * Integer cells with arithmetic, lengths, a hash for unordered containers and reading from JSON.
 * Sums and products are plain int and must stay in its range, while lengths are worked out in
 * wider types.
 */
#pragma once
#include <climits>
#include <cmath>

#include "engine/base/Chance.h"
#include "engine/base/Describe.h"
#include "engine/base/Vectors.h"

// A cell of the map, or the way from one cell to another. Cells may be negative.
struct Vector2i {
  int x = 0, y = 0;

  static const Vector2i zero, one, up, down, right, left, invalid;

  constexpr Vector2i() = default;
  constexpr Vector2i(int x, int y) : x(x), y(y) {}
  explicit Vector2i(Vector2 cut) : x(int(cut.x)), y(int(cut.y)) {}  // toward zero

  constexpr bool operator==(const Vector2i&) const = default;
  constexpr Vector2i operator+(Vector2i other) const { return {x + other.x, y + other.y}; }
  constexpr Vector2i operator-(Vector2i other) const { return {x - other.x, y - other.y}; }
  constexpr Vector2i operator-() const { return {-x, -y}; }
  constexpr Vector2i operator*(int factor) const { return {x * factor, y * factor}; }
  constexpr Vector2i operator/(int divisor) const { return {x / divisor, y / divisor}; }

  // Widened before multiplying: 50000 * 50000 is 2500000000, more than an int holds.
  float sqrMagnitude() const { return float(int64_t(x) * x + int64_t(y) * y); }
  float Magnitude() const { return std::sqrt(sqrMagnitude()); }
  Vector2 ToVector2() const { return {float(x), float(y)}; }
  std::string ToString() const { return fmt::format("{{ {}, {} }}", x, y); }

  // Subtracts as floats, so far cells can't overflow, and cuts the fraction: from (0, 0) to (1, 1)
  // is 1.
  static int Distance(Vector2i a, Vector2i b) {
    float dx = float(b.x) - float(a.x), dy = float(b.y) - float(a.y);
    return int(std::sqrt(dx * dx + dy * dy));
  }
  // From a, b excluded.
  static Vector2i RandomRange(Vector2i a, Vector2i b) {
    int x = a.x + Chance::Below(b.x - a.x);
    return {x, a.y + Chance::Below(b.y - a.y)};
  }
};

// The parts of invalid must not be negated, since the result doesn't fit an int.
inline constexpr Vector2i Vector2i::zero{0, 0}, Vector2i::one{1, 1}, Vector2i::up{0, 1}, Vector2i::down{0, -1}, Vector2i::right{1, 0},
    Vector2i::left{-1, 0}, Vector2i::invalid{INT_MIN, INT_MIN};

template <>
struct std::hash<Vector2i> {
  // Unsigned, so negative cells wrap around. (1, 2) gives 65538; (0, 65536) and (1, 0) share 65536
  // and are told apart by operator==.
  size_t operator()(Vector2i cell) const { return uint32_t(cell.y) + uint32_t(cell.x) * 65536u; }
};

inline void ReadOwnJson(const Json& json, Vector2i& cell, const Path& path) {
  auto* object = json.As<Json::Object>();
  if (!object) path.Refuse("expected an object with x and y");
  auto read = [&](std::string_view name, int& into) {
    const Json* member = object->Find(name);
    double number = 0;
    // INT_MIN is refused too, its absolute value being one above INT_MAX, so no JSON yields
    // Vector2i::invalid.
    if (!member || !member->Get(number) || std::abs(number) > INT_MAX) Path{&path, name}.Refuse("expected a number");
    into = int(std::nearbyint(number));  // halves to even
  };
  read("x", cell.x);
  read("y", cell.y);
}
