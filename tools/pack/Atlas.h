#pragma once
#include <string>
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
  static constexpr int Gap = 8;  // so much stays clear around a picture, also when its page is shown at an eighth of its size

  explicit Atlas(const std::vector<Size>& pictures);
  // Small pages of neighbours that belong to one group. Who needs a few of very many pictures reads little else, and no page
  // holds up a frame for long.
  Atlas(const std::vector<Size>& pictures, const std::vector<std::string>& groups);

  std::vector<Place> places;  // one for each picture
  std::vector<Size> pages;

 private:
  void Add(const std::vector<Size>& pictures, int side);
};
