#pragma once
#include <array>
#include <optional>
#include <string>
#include <string_view>
#include <utility>

// Land comes in squares. Their numbers run in rings around the middle of each location.
struct LandIds {
  static constexpr int side = 12;                // cells
  static constexpr int mostPerLocation = 10000;  // a location's numbers begin with that many times its place in this order
  static constexpr std::array<std::string_view, 5> locations = {"def", "winter", "highland", "valley", "dunes"};

  static int OrderOf(std::string_view location);
  static int IdAt(int x, int y, std::string_view location);  // whether there is such land or not
  static std::pair<int, int> PlaceOf(int id);                // its column and row
  static std::optional<int> WayTo(int group);                // the building that leads to land which can't be reached otherwise
};
