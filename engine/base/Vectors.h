#pragma once
#include <functional>
#include <glm/common.hpp>
#include <glm/mat4x4.hpp>
#include <glm/vec2.hpp>
#include <glm/vec3.hpp>
#include <glm/vec4.hpp>
#include <optional>

#include "engine/base/Describe.h"

// In the world, on canvases and on the screen y grows upward, and a screen begins at its lower left corner.
using Vector2 = glm::vec2;
using Vector3 = glm::vec3;
using Vector4 = glm::vec4;
using Matrix = glm::mat4;

struct Rect {
  float x = 0, y = 0, width = 0, height = 0;

  static Rect Between(Vector2 low, Vector2 high) { return {low.x, low.y, high.x - low.x, high.y - low.y}; }

  Vector2 Min() const { return {x, y}; }
  Vector2 Max() const { return {x + width, y + height}; }
  Vector2 Size() const { return {width, height}; }
  Vector2 Center() const { return {x + width / 2, y + height / 2}; }
  bool Contains(Vector2 point) const { return point.x >= x && point.y >= y && point.x < x + width && point.y < y + height; }
  bool Overlaps(const Rect& other) const {
    return x < other.x + other.width && other.x < x + width && y < other.y + other.height && other.y < y + height;
  }
  bool operator==(const Rect&) const = default;
};

// The smallest rectangle around these points, or around what `where` finds in each item.
template <class Items, class Where = std::identity>
Rect BoundsOf(const Items& items, Where where = {}) {
  if (std::begin(items) == std::end(items)) return {};
  Vector2 low(std::invoke(where, *std::begin(items))), high = low;
  for (auto& item : items) {
    Vector2 point(std::invoke(where, item));
    low = glm::min(low, point);
    high = glm::max(high, point);
  }
  return Rect::Between(low, high);
}

// Vectors are lists of numbers in JSON. A 3D vector may leave out its depth.
template <int count, glm::qualifier kind>
void ReadOwnJson(const Json& json, glm::vec<count, float, kind>& vector, const Path& path) {
  auto* numbers = json.As<Json::Array>();
  int given = numbers ? int(numbers->size()) : 0;
  if (given != count && !(count == 3 && given == 2)) path.Refuse("expected a list of " + std::to_string(count) + " numbers");
  for (int i = 0; i < given; ++i) {
    if (!(*numbers)[i].Get(vector[i])) Path{&path, "", size_t(i)}.Refuse("expected a number");
  }
}
inline void ReadOwnJson(const Json& json, Rect& rect, const Path& path) {
  Vector4 numbers;
  ReadOwnJson(json, numbers, path);
  rect = {numbers.x, numbers.y, numbers.z, numbers.w};
}
