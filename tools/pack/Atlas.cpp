/*
 * Packs rectangles onto shared pages. Each page is tracked by the upper edge of what it holds, and
 * every picture, tallest first, goes to the lowest spot on the first page with room. The whole
 * packing is repeated for each page width in steps of 64 and the cheapest result is kept. Pictures
 * in groups are first cut into runs that should fill a small page, and each run is packed on its
 * own, its pages numbered after those already there.
 */
#include "tools/pack/Atlas.h"

#include <algorithm>
#include <numeric>
#include <optional>
#include <stdexcept>

namespace {

// The upper edge of what a page holds, as steps from left to right.
class Skyline {
 public:
  Skyline(int width, int most) : width(width), most(most), heights(size_t(width / Step) + 1) {}

  // The lowest place for this width, or -1 for x.
  Atlas::Place Find(int w, int h) const {
    Atlas::Place best{0, -1, 0};
    // Widths are rounded up to whole steps: 20 takes 3 of them. If the picture is too wide, last
    // is negative and the loop doesn't run.
    int steps = (w + Step - 1) / Step, last = width / Step - steps;
    for (int from = 0; from <= last; ++from) {
      // A picture rests on the highest step beneath it. Of equally low places the leftmost wins,
      // as only a lower one replaces it.
      int y = *std::max_element(heights.begin() + from, heights.begin() + from + steps);
      if (y + h <= most && (best.x < 0 || y < best.y)) best = {0, from * Step, y};
    }
    return best;
  }
  void Take(Atlas::Place place, int w, int h) {
    int from = place.x / Step, to = from + (w + Step - 1) / Step;
    // Hollows under the picture count as filled from now on.
    std::fill(heights.begin() + from, heights.begin() + to, place.y + h);
    top = std::max(top, place.y + h);
  }
  int Top() const { return top; }

 private:
  static constexpr int Step = 8;
  int width, most, top = 0;
  std::vector<int> heights;
};

struct Sheets {
  std::vector<Atlas::Place> places;
  std::vector<Atlas::Size> pages;

  // Pairs compare their first part first, so fewer pages beat any saving of area.
  std::pair<size_t, int> Cost() const {
    int area = 0;
    for (auto& page : pages) area += page.width * page.height;
    return {pages.size(), area};
  }
};

// Nothing if one of them is too wide.
std::optional<Sheets> Fill(const std::vector<Atlas::Size>& pictures, int width, int most) {
  constexpr int gap = Atlas::Gap;
  std::vector<size_t> order(pictures.size());
  std::iota(order.begin(), order.end(), 0);
  // Stable, so pictures of equal height keep their order.
  std::stable_sort(order.begin(), order.end(), [&](size_t a, size_t b) { return pictures[a].height > pictures[b].height; });

  Sheets sheets{std::vector<Atlas::Place>(pictures.size()), {}};
  std::vector<Skyline> skylines;
  for (size_t index : order) {
    // Holds the gap on one side only; the other is the margin of the page, added when the place is
    // stored. A picture 100 wide takes 108 here and needs a page of at least 116.
    int w = pictures[index].width + gap, h = pictures[index].height + gap;
    if (w + gap > width) return {};
    Atlas::Place place{0, -1, 0};
    // Opens pages until one has room. This ends only because Add has refused pictures that don't
    // fit an empty page.
    for (size_t page = 0; place.x < 0; ++page) {
      if (page == skylines.size()) skylines.emplace_back(width - gap, most);
      place = skylines[page].Find(w, h + gap);
      if (place.x < 0) continue;
      place.page = int(page);
      skylines[page].Take(place, w, h);
    }
    sheets.places[index] = {place.page, place.x + gap, place.y + gap};
  }
  // Heights are rounded up to 64: a top of 100 and the gap make 108, hence 128.
  for (auto& skyline : skylines) sheets.pages.push_back({width, (skyline.Top() + gap + 63) / 64 * 64});
  return sheets;
}

}  // namespace

Atlas::Atlas(const std::vector<Size>& pictures) { Add(pictures, LargestPage); }

Atlas::Atlas(const std::vector<Size>& pictures, const std::vector<std::string>& groups) {
  constexpr int side = 640;
  constexpr double filled = 0.9;  // of a page, as a rule
  for (size_t first = 0, end; first < pictures.size(); first = end) {
    double area = 0;
    int needed = side;
    for (end = first; end < pictures.size() && groups[end] == groups[first]; ++end) {
      auto& size = pictures[end];
      area += double(size.width + Gap) * (size.height + Gap);
      // Stops before needed grows for a picture that goes to the next run. The first is always
      // accepted, however large, so every round advances.
      if (end > first && area > filled * side * side) break;
      needed = std::max({needed, size.width + 2 * Gap, size.height + 2 * Gap});
    }
    Add({pictures.begin() + ptrdiff_t(first), pictures.begin() + ptrdiff_t(end)}, (needed + 63) / 64 * 64);
  }
}

void Atlas::Add(const std::vector<Size>& pictures, int side) {
  int largest = 0;
  for (auto& size : pictures) largest = std::max({largest, size.width + 2 * Gap, size.height + 2 * Gap});
  if (largest > side) throw std::runtime_error("a picture is larger than a page");

  // On as few pages as possible, and then on the smallest.
  std::optional<Sheets> best;
  // Callers pass a side that is a multiple of 64, so the last width is the side itself. There
  // everything fits after the test above, and best is set.
  for (int width = 64; width <= side; width += 64) {
    auto sheets = Fill(pictures, width, side);
    if (sheets && (!best || sheets->Cost() < best->Cost())) best = std::move(sheets);
  }
  // Must precede the insertion below, since the number of pages so far is the offset.
  for (auto& place : best->places) places.push_back({int(pages.size()) + place.page, place.x, place.y});
  pages.insert(pages.end(), best->pages.begin(), best->pages.end());
}
