#include "tools/pack/Atlas.h"

#include <algorithm>
#include <numeric>
#include <stdexcept>

namespace {

// The upper edge of what a page holds, as steps from left to right.
class Skyline {
 public:
  explicit Skyline(int width) : width(width), heights(size_t(width / Step) + 1) {}

  // The lowest place for this width, or -1 for x.
  Atlas::Place Find(int w, int h) const {
    Atlas::Place best{0, -1, 0};
    int steps = (w + Step - 1) / Step, last = width / Step - steps;
    for (int from = 0; from <= last; ++from) {
      int y = *std::max_element(heights.begin() + from, heights.begin() + from + steps);
      if (y + h <= Atlas::LargestPage && (best.x < 0 || y < best.y)) best = {0, from * Step, y};
    }
    return best;
  }
  void Take(Atlas::Place place, int w, int h) {
    int from = place.x / Step, to = from + (w + Step - 1) / Step;
    std::fill(heights.begin() + from, heights.begin() + to, place.y + h);
    top = std::max(top, place.y + h);
  }
  int Top() const { return top; }

 private:
  static constexpr int Step = 8;
  int width, top = 0;
  std::vector<int> heights;
};

}  // namespace

Atlas::Atlas(const std::vector<Size>& pictures) : places(pictures.size()) {
  std::vector<size_t> order(pictures.size());
  std::iota(order.begin(), order.end(), 0);
  std::stable_sort(order.begin(), order.end(), [&](size_t a, size_t b) { return pictures[a].height > pictures[b].height; });

  // Few small pictures need no big page.
  double area = 0;
  int widest = 0;
  for (auto& size : pictures)
    area += double(size.width + Gap) * (size.height + Gap), widest = std::max(widest, size.width + 2 * Gap);
  int pageWidth = LargestPage;
  while (pageWidth > 128 && widest <= pageWidth / 2 && area * 1.15 < double(pageWidth) * pageWidth / 4) pageWidth /= 2;

  std::vector<Skyline> skylines;
  for (size_t index : order) {
    int w = pictures[index].width + Gap, h = pictures[index].height + Gap;
    if (w + Gap > LargestPage || h + Gap > LargestPage) throw std::runtime_error("a picture is larger than a page");
    Place place{0, -1, 0};
    for (size_t page = 0; place.x < 0; ++page) {
      if (page == skylines.size()) skylines.emplace_back(pageWidth - Gap);
      place = skylines[page].Find(w, h + Gap);
      if (place.x < 0) continue;
      place.page = int(page);
      skylines[page].Take(place, w, h);
    }
    places[index] = {place.page, place.x + Gap, place.y + Gap};
  }
  for (auto& skyline : skylines) pages.push_back({pageWidth, (skyline.Top() + Gap + 63) / 64 * 64});
}
