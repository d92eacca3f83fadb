#include "game/city/units/TurnedPicture.h"

#include <cmath>

// The first picture looks to the lower left, the next ones turn by way of the upper left.
std::string TurnedPicture(const std::string& look, Vector2 course) {
  constexpr int pictures = 24;
  float turn = std::atan2(course.y, course.x) / (2 * float(M_PI)) - 0.25f;
  int picture = (int(std::lround(turn * pictures)) + 2 * pictures) % pictures;
  return fmt::format("Units/{}_{:02}", look, picture);
}
