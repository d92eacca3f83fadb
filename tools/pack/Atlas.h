#pragma once
#include <vector>

// Where pictures lie on pages that they share. Big ones go first; each finds the lowest place that is free.
struct Atlas {
  struct Place {
    int page = 0, x = 0, y = 0;
  };
  struct Size {
    int width, height;
  };

  static constexpr int LargestPage = 2048;
  static constexpr int Gap =
      8;  // so much stays clear around a picture, also when its page is shown at an eighth of its size

  explicit Atlas(const std::vector<Size>& pictures);

  std::vector<Place> places;  // one for each picture
  std::vector<Size> pages;
};
