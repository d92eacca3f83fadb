#pragma once
#include <vector>

#include "game/base/Vector2i.h"

// One value for each place of a square grid. Outside of it there is nothing.
template <class T = uint8_t>
class TileGrid {
 public:
  TileGrid() = default;
  explicit TileGrid(int size) : size(size), tiles(size_t(size) * size) {}

  int Size() const { return size; }
  bool Contains(Vector2i place) const { return place.x >= 0 && place.y >= 0 && place.x < size && place.y < size; }
  T At(Vector2i place) const { return Contains(place) ? tiles[IndexOf(place)] : T{}; }
  void Set(Vector2i place, T value) {
    if (Contains(place)) tiles[IndexOf(place)] = value;
  }

  // Row by row.
  template <class Call>
  void ForEach(Call call) const {
    for (int y = 0; y < size; ++y) {
      for (int x = 0; x < size; ++x) call(Vector2i{x, y}, tiles[size_t(y) * size + x]);
    }
  }

  // Marks all that is so near to a marked tile, on both axes.
  TileGrid Widened(int by) const {
    auto spread = [this, by](const TileGrid& from, auto place) {
      TileGrid wide(size);
      for (int line = 0; line < size; ++line) {
        int marked = 0;
        for (int i = -by; i < size; ++i) {
          if (i + by < size && from.At(place(line, i + by))) ++marked;
          if (i - by - 1 >= 0 && from.At(place(line, i - by - 1))) --marked;
          if (i >= 0 && marked) wide.Set(place(line, i), 1);
        }
      }
      return wide;
    };
    auto along = spread(*this, [](int line, int i) { return Vector2i{i, line}; });
    return spread(along, [](int line, int i) { return Vector2i{line, i}; });
  }

 private:
  size_t IndexOf(Vector2i place) const { return size_t(place.y) * size + place.x; }

  int size = 0;
  std::vector<T> tiles;
};
