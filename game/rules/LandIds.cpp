/*
 * Converts between map cells and land numbers by arithmetic alone; IdAt goes one way and PlaceOf
 * the other, so a change to the order within a ring must be made in both.
 */
#include "game/rules/LandIds.h"

#include <algorithm>
#include <cmath>
#include <cstdlib>

#include "game/rules/Ids.h"

namespace {

// Rounds down, not towards zero: cells -12 to -1 are square -1, where plain division would put -1
// into square 0.
int SquareOf(int cell) { return cell >= 0 ? cell / LandIds::side : -((-cell + LandIds::side - 1) / LandIds::side); }

}  // namespace

// An unknown location gets 0, the same as "def".
int LandIds::OrderOf(std::string_view location) {
  auto found = std::ranges::find(locations, location);
  return found == locations.end() ? 0 : int(found - locations.begin());
}

int LandIds::IdAt(int x, int y, std::string_view location) {
  int column = SquareOf(x), row = SquareOf(y);
  int ring = std::abs(column) + std::abs(row);
  // Ring 2 has the numbers 6 to 13: column 2, row 0 gives 4 + 2 + 0 + 2 = 8, column -2, row 0
  // gives 12 + 2 - 2 = 12.
  int number = ring == 0 ? 1 : column >= 0 ? 2 * ring * (ring - 1) + ring + row + 2 : 2 * ring * (ring + 1) + 2 - (ring + row);
  return OrderOf(location) * mostPerLocation + number;
}

std::pair<int, int> LandIds::PlaceOf(int id) {
  int number = id % mostPerLocation;
  if (number <= 1) return {0, 0};
  // Each ring's first number makes the root whole: 6 gives sqrt(9) = 3, so ring 2. Number 1 would
  // need the root of -1, hence the return before.
  int ring = int((std::sqrt(2.0 * number - 3) + 1) / 2);
  int step = number - (2 * ring * (ring - 1) + 2);
  int column = step <= ring ? step : step <= 3 * ring ? 2 * ring - step : step - 4 * ring;
  int row = step <= 2 * ring ? step - ring : 3 * ring - step;
  return {column, row};
}

std::optional<int> LandIds::WayTo(int group) {
  constexpr int bridge = 3, railway = 4, airport = 5;
  switch (group) {
    case bridge: return EntityID::BRIDGE;
    case railway: return EntityID::TRAIN_DEF;
    case airport: return EntityID::AIRPORT;
    default: return {};
  }
}
