/*
 * Turns the places of a recipe into an isometric picture. A caller leaves closures in three lists,
 * for the ground, the shadows and the solids, and nothing is painted until Develop runs them.
 * Develop also sets the origin that At counts from, so pixel places taken earlier are of no use.
 * The shadow closures hold `this`, so the stage must stay at its address until then.
 */
#include "tools/art/Stage.h"

#include <algorithm>
#include <cmath>

// The squares of a unit normal add up to 1, so this is a weighted mean of the light on the axes:
// {1, 0, 1} gives 0.5 * 0.8 + 0.5 * 1.2 = 1. The normal may have any length but 0.
double Light::On(Spot normal) {
  double length = std::hypot(normal.x, normal.y, normal.z);
  double x = normal.x / length, y = normal.y / length, z = normal.z / length;
  return x * x * (x > 0 ? Right : 1.05) + y * y * (y > 0 ? Left : 0.9) + z * z * Top;
}

Stage::Stage(double width, double depth, Facing facing, double scale) : width(width), depth(depth), facing(facing), scale(scale) {}

// Counts with the recipe's own width and depth. With a width of 3 and facing se, {1, 2} goes to
// {2, 2}: the front, at the greatest y, comes to the greatest x.
Spot Stage::Turn(Spot spot) const {
  switch (facing) {
    case Facing::sw: return spot;
    case Facing::se: return {spot.y, width - spot.x, spot.z};
    case Facing::ne: return {width - spot.x, depth - spot.y, spot.z};
    case Facing::nw: return {depth - spot.y, spot.x, spot.z};
  }
  return spot;
}

// A turn can swap the low and the high corner, so they are sorted anew; heights stay as they are.
Box Stage::Turn(Box box) const {
  Spot a = Turn(box.low), b = Turn(box.high);
  return {{std::min(a.x, b.x), std::min(a.y, b.y), a.z}, {std::max(a.x, b.x), std::max(a.y, b.y), b.z}};
}

Dot Stage::At(Spot spot) const {
  return {origin.x + (spot.x - spot.y) * CellWidth / 2 * scale, origin.y + (spot.x + spot.y) * CellHeight / 2 * scale - spot.z * Unit()};
}

std::vector<Dot> Stage::At(std::initializer_list<Spot> spots) const {
  std::vector<Dot> dots;
  for (auto& spot : spots) dots.push_back(At(spot));
  return dots;
}

// To the right, and a little towards the player.
void Stage::CastShadow(Box box, double strength) {
  shadows.push_back([this, box, strength](Paint& paint) {
    // The shadow moves 0.42 to the right for each unit of height. A box that floats from 1 to 2
    // has its shadow begin 0.42 away and reach 0.42 further.
    double reach = (box.high.z - box.low.z) * 0.42, lift = box.low.z * 0.42;
    auto [x0, y0, z0] = box.low;
    auto [x1, y1, z1] = box.high;
    x0 += lift, x1 += lift, y0 += lift * 0.2, y1 += lift * 0.2;
    paint.Fill(
        At({{x0, y0}, {x1, y0}, {x1 + reach, y0 + reach * 0.2}, {x1 + reach, y1 + reach * 0.2}, {x0 + reach, y1 + reach * 0.2}, {x0, y1}}),
        {}, strength);
  });
}

void Stage::CastRoundShadow(Spot spot, double radius, double height) {
  shadows.push_back([this, spot, radius, height](Paint& paint) {
    Dot foot = At({spot.x + height * 0.1, spot.y - height * 0.02});
    paint.Oval(foot, (radius + height * 0.12) * Unit(), radius * Unit() * 0.5, {}, 0.9);
  });
}

std::vector<const Stage::Solid*> Stage::FromBackToFront() const {
  constexpr double Touch = 1e-6;
  // One axis that parts the boxes is enough. If two axes part them in opposite ways, each is
  // behind the other, but then they don't overlap on the picture and need no order.
  auto isBehind = [](const Box& a, const Box& b) {
    return a.high.x <= b.low.x + Touch || a.high.y <= b.low.y + Touch || a.high.z <= b.low.z + Touch;
  };
  std::vector<const Solid*> sorted;
  std::vector<char> state(solids.size());
  std::function<void(size_t)> place = [&](size_t i) {
    // Marked before the search goes deeper, so a ring of solids that hide each other ends instead
    // of running forever.
    state[i] = 1;
    for (size_t j = 0; j < solids.size(); ++j) {
      if (!state[j] && isBehind(solids[j].box, solids[i].box) && !isBehind(solids[i].box, solids[j].box)) place(j);
    }
    sorted.push_back(&solids[i]);
  };
  for (size_t i = 0; i < solids.size(); ++i) {
    if (!state[i]) place(i);
  }
  return sorted;
}

// The silhouette as one shape: its upper edge from left to right, and its lower edge back.
static std::vector<Dot> OutlineOf(const Paint& paint) {
  constexpr int Step = 16;
  std::vector<Dot> upper, lower;
  for (int x = 0; x < paint.Width(); x += Step) {
    int top = paint.Height(), bottom = -1;
    for (int column = x; column < std::min(x + Step, paint.Width()); column += 3) {
      for (int y = 0; y < paint.Height(); ++y) {
        if (paint.AlphaAt(column, y) < 128) continue;
        top = std::min(top, y);
        bottom = std::max(bottom, y);
      }
    }
    if (bottom < 0) continue;
    upper.push_back({x + Step / 2.0, double(top)});
    lower.push_back({x + Step / 2.0, double(bottom + 1)});
  }
  upper.insert(upper.end(), lower.rbegin(), lower.rend());

  // Corners that hardly bend go.
  std::vector<Dot> outline;
  for (size_t i = 0; i < upper.size(); ++i) {
    if (!outline.empty() && i + 1 < upper.size()) {
      Dot along = upper[i + 1] - outline.back(), here = upper[i] - outline.back();
      // The cross product over the length is the distance from the straight line. Between {0, 0}
      // and {32, 0}, {16, 3} goes (96 < 160) and {16, 6} stays.
      if (std::abs(along.x * here.y - along.y * here.x) < 5 * std::hypot(along.x, along.y)) continue;
    }
    outline.push_back(upper[i]);
  }
  return outline;
}

Picture Stage::Develop(Spot at) {
  constexpr Tint Blue{0.09, 0.2, 0.34};
  constexpr double Around = 1.5, Above = 1.7;  // room for shadows, and for the roofs on the highest walls
  double sky = 0, w = width, d = depth;
  for (auto& solid : solids) sky = std::max(sky, solid.box.high.z);
  // The solids are turned already, but width and depth are still those of the recipe.
  if (IsTurned()) std::swap(w, d);
  origin = {(d + Around) * CellWidth / 2 * scale, (sky + Above) * Unit()};
  int sheetWidth = int((w + d + 2 * Around) * CellWidth / 2 * scale);
  int sheetHeight = int(origin.y + (w + d + 2 * Around) * CellHeight / 2 * scale);
  Paint shade(sheetWidth, sheetHeight, CAIRO_FORMAT_A8), standing(sheetWidth, sheetHeight);
  Paint things(sheetWidth, sheetHeight), whole(sheetWidth, sheetHeight);
  for (auto& draw : shadows) draw(shade);
  shade.Blur(int(3 * scale));
  for (auto& draw : ground) draw(things);
  for (auto* solid : FromBackToFront()) solid->draw(standing);
  // Shadows go between the ground and the solids, so they darken the ground but not what stands on
  // it.
  whole.Draw(things);
  whole.DrawAsShadow(shade, Blue, 0.26);
  whole.Draw(standing);
  things.Draw(standing);  // without shadows: what a finger can meet

  // Only the part with something on it is kept.
  int left = sheetWidth, right = 0, top = sheetHeight, bottom = 0;
  for (int y = 0; y < sheetHeight; ++y) {
    for (int x = 0; x < sheetWidth; ++x) {
      if (whole.AlphaAt(x, y) < 4) continue;
      left = std::min(left, x), right = std::max(right, x + 1), top = std::min(top, y), bottom = std::max(bottom, y + 1);
    }
  }
  if (left >= right) return {};
  Picture picture{Paint(right - left, bottom - top), At(at) - Dot{double(left), double(top)}, OutlineOf(things)};
  for (auto& dot : picture.outline) dot = dot - Dot{double(left), double(top)};
  cairo_set_source_surface(picture.paint.Pen(), whole.Sheet(), -left, -top);
  cairo_paint(picture.paint.Pen());
  return picture;
}
