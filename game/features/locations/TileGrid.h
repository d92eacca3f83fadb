#pragma once
#include <vector>

#include "game/base/Vector2i.h"

// One value for each place of a square grid, which may have a border of further places around it. Outside of it there is nothing.
template <class T = uint8_t>
class TileGrid {
 public:
  TileGrid() = default;
  explicit TileGrid(int size, int border = 0) : first(-border), end(size + border), tiles(size_t(end - first) * (end - first)) {}

  int Size() const { return first + end; }  // without the border
  bool Contains(Vector2i place) const { return place.x >= first && place.y >= first && place.x < end && place.y < end; }
  T At(Vector2i place) const { return Contains(place) ? tiles[IndexOf(place)] : T{}; }
  void Set(Vector2i place, T value) {
    if (Contains(place)) tiles[IndexOf(place)] = value;
  }

  // Row by row.
  template <class Call>
  void ForEach(Call call) const {
    for (int y = first; y < end; ++y) {
      for (int x = first; x < end; ++x) call(Vector2i{x, y}, tiles[IndexOf({x, y})]);
    }
  }

  // Marks all that is so near to a marked tile, on both axes.
  TileGrid Widened(int by) const {
    auto spread = [this, by](const TileGrid& from, auto place) {
      TileGrid wide = from;
      for (int line = first; line < end; ++line) {
        int marked = 0;
        for (int i = first - by; i < end; ++i) {
          if (from.At(place(line, i + by))) ++marked;
          if (from.At(place(line, i - by - 1))) --marked;
          if (i >= first) wide.Set(place(line, i), marked > 0);
        }
      }
      return wide;
    };
    auto along = spread(*this, [](int line, int i) { return Vector2i{i, line}; });
    return spread(along, [](int line, int i) { return Vector2i{line, i}; });
  }

 private:
  size_t IndexOf(Vector2i place) const { return size_t(place.y - first) * (end - first) + (place.x - first); }

  int first = 0, end = 0;  // on both axes
  std::vector<T> tiles;
};
