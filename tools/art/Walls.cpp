/*
 * Paints the parts of a building: walls, windows, doors, awnings and several kinds of roof.
 * Nothing here tests depth, so what is painted later covers what came before, and far faces must
 * precede near ones. The viewer stands towards high x, y and z, so the walls drawn are those at
 * high x and high y. Whatever lies on a wall goes through a Side, which turns distances along, up
 * and out from it into dots. Roofs build on the top of the box they are given, and the tiled ones
 * share DrawSlope, which leaves out slopes that face away.
 */
#include "tools/art/Walls.h"

#include <algorithm>
#include <cmath>
#include <random>

namespace {

constexpr Tint Cream{1, 0.973, 0.91}, Night{0.09, 0.2, 0.34}, White{1, 1, 1};
constexpr Tint GlassHigh{0.38, 0.7, 0.89}, GlassLow{0.68, 0.88, 0.95};

// The camera looks down along (-1, -1, -1).
bool IsSeen(Spot normal) { return normal.x + normal.y + normal.z > 1e-9; }

Spot Between(Spot a, Spot b, double share) { return {a.x + (b.x - a.x) * share, a.y + (b.y - a.y) * share, a.z + (b.z - a.z) * share}; }

// A roof's face: from the left end of its eave to the right one, and back along the ridge.
struct Slope {
  // The edge from eaveStart leads up to ridgeStart, and that from eaveEnd to ridgeEnd. On a
  // triangular face both ridge ends are the same spot.
  Spot eaveStart, eaveEnd, ridgeEnd, ridgeStart;
  Spot normal;
};

void DrawSlope(Paint& paint, const Stage& stage, const Slope& slope, Tint color) {
  if (!IsSeen(slope.normal)) return;
  double light = Light::On(slope.normal);
  Tint lit = color.Lit(light);
  paint.FillDown(stage.At({slope.eaveStart, slope.eaveEnd, slope.ridgeEnd, slope.ridgeStart}), color.Lit(light + 0.07),
                 color.Lit(light - 0.04));

  // Rows of tiles, the joints of each row between those of the one below.
  double high =
      std::hypot(slope.ridgeStart.x - slope.eaveStart.x, slope.ridgeStart.y - slope.eaveStart.y, slope.ridgeStart.z - slope.eaveStart.z);
  // Rows are about 0.17 high, measured along the slope's starting edge: 1.2 gives 7 rows. Small
  // roofs still get 3.
  int rows = std::max(3, int(high / 0.17));
  // The seed comes from the slope's own size, so the same roof gets the same pattern in every
  // picture.
  std::minstd_rand chance(unsigned(high * 1000) + 7);
  for (int row = 0; row < rows; ++row) {
    double low = double(row) / rows, up = double(row + 1) / rows;
    Spot a = Between(slope.eaveStart, slope.ridgeStart, low), b = Between(slope.eaveEnd, slope.ridgeEnd, low);
    Spot c = Between(slope.eaveEnd, slope.ridgeEnd, up), d = Between(slope.eaveStart, slope.ridgeStart, up);
    double wide = std::hypot(b.x - a.x, b.y - a.y);
    // Counted anew for each row, since the rows of a hipped roof grow shorter towards the ridge.
    int tiles = std::max(2, int(wide / 0.2));
    for (int tile = 0; tile < tiles; ++tile) {
      // Two of nine remainders pass, so roughly that share of the tiles gets a faint lighter or
      // darker tint.
      if (chance() % 9 > 1) continue;
      // Odd rows shift by half a tile, and the last one is cut at the edge. With 5 tiles, tile 4
      // of an odd row runs from 0.9 to 1 instead of 1.1.
      double from = (tile + row % 2 * 0.5) / tiles, to = std::min(1.0, from + 1.0 / tiles);
      paint.Fill(stage.At({Between(a, b, from), Between(a, b, to), Between(d, c, to), Between(d, c, from)}), chance() % 2 ? White : Night,
                 0.07);
    }
    // The line lies at the foot of the row; row 0 has none, as its foot is the eave.
    if (row) paint.Line(stage.At({a, b}), 0.022 * stage.Unit(), lit.Lit(0.8), 0.55);
  }
}

// The board along the edge of a roof.
void DrawBoard(Paint& paint, const Stage& stage, Spot from, Spot to, double light, Tint color = Cream) {
  constexpr double Thick = 0.075;
  // Only the height changes, so the board hangs straight down from a sloping edge as well as from
  // a level one.
  Spot under = from, underEnd = to;
  under.z -= Thick, underEnd.z -= Thick;
  paint.Fill(stage.At({from, to, underEnd, under}), color.Lit(light));
}

}  // namespace

// The left wall is the one at high y, the right wall the one at high x. The Side keeps a pointer
// to the stage, which must outlive it.
Side::Side(const Stage& stage, const Box& box, bool isLeft)
    : stage(&stage),
      corner(isLeft ? Spot{box.low.x, box.high.y, box.low.z} : Spot{box.high.x, box.high.y, box.low.z}),
      isLeft(isLeft),
      length(isLeft ? box.high.x - box.low.x : box.high.y - box.low.y),
      height(box.high.z - box.low.z) {}

// Along runs from left to right in the picture on both walls. For a box from (0, 0) to (4, 3), the
// left wall goes from (0, 3) to (4, 3) and the right one on from there to (4, 0). Out moves away
// from the wall towards the viewer.
Dot Side::At(double along, double up, double out) const {
  if (isLeft) return stage->At({corner.x + along, corner.y + out, corner.z + up});
  return stage->At({corner.x + out, corner.y - along, corner.z + up});
}

// Corners go around from the lower left one, so the result can be filled as it is.
std::vector<Dot> Side::Area(double along, double up, double width, double h, double out) const {
  return {At(along, up, out), At(along + width, up, out), At(along + width, up + h, out), At(along, up + h, out)};
}

// The plan must be convex, but its corners may run either way around. The color of the sides is
// lit here, while top is used as given, so callers light it themselves.
void DrawPrism(Paint& paint, const Stage& stage, const std::vector<Spot>& plan, double low, double high, Tint color, Tint top) {
  Spot middle;
  for (auto& spot : plan) middle.x += spot.x / double(plan.size()), middle.y += spot.y / double(plan.size());
  for (size_t i = 0; i < plan.size(); ++i) {
    Spot a = plan[i], b = plan[(i + 1) % plan.size()];
    Spot normal{b.y - a.y, a.x - b.x, 0};
    // A normal that points to the middle is turned around. For the unit square's edge from (1, 1)
    // to (1, 0) it starts as (-1, 0) and becomes (1, 0).
    if (normal.x * (a.x - middle.x) + normal.y * (a.y - middle.y) < 0) normal = {-normal.x, -normal.y, 0};
    // Sides that face away are skipped. Those left cannot cover each other on a convex plan, so
    // they need no sorting.
    if (normal.x + normal.y <= 0) continue;
    paint.Fill(stage.At({{a.x, a.y, low}, {b.x, b.y, low}, {b.x, b.y, high}, {a.x, a.y, high}}), color.Lit(Light::On(normal)));
  }
  std::vector<Dot> lid;
  for (auto& spot : plan) lid.push_back(stage.At({spot.x, spot.y, high}));
  paint.Fill(lid, top);
}

void DrawBox(Paint& paint, const Stage& stage, const Box& box, Tint color, std::optional<Tint> top) {
  auto [x0, y0, z0] = box.low;
  auto [x1, y1, z1] = box.high;
  for (bool isLeft : {true, false}) {
    Side side(stage, box, isLeft);
    paint.FillDown(side.Area(0, 0, side.length, side.height), color.Lit(side.Light() + 0.02), color.Lit(side.Light() - 0.05));
  }
  // Without a color of its own the top takes that of the walls.
  paint.Fill(stage.At({{x0, y0, z1}, {x1, y0, z1}, {x1, y1, z1}, {x0, y1, z1}}), top.value_or(color).Lit(Light::Top));
}

// The spot (u, v) is the lower left corner of the glass, and w and h are its size. Frame, sill and
// shutters reach beyond that, so the wall needs free room around it.
void DrawWindow(Paint& paint, const Side& side, double u, double v, double w, double h, WindowStyle style) {
  using enum WindowStyle::Kind;
  if (style.kind == none) return;
  double light = side.Light(), unit = side.stage->Unit();
  Tint frame = Cream.Lit(light * 1.02), bar = frame;
  double edge = style.kind == office || style.kind == factory ? 0.022 : 0.04;
  if (style.kind == factory) frame = bar = Tint{0.44, 0.5, 0.6}.Lit(light);

  auto area = side.Area(u, v, w, h);
  auto around = side.Area(u - edge, v - edge, w + 2 * edge, h + 2 * edge);
  if (style.kind == arch) {  // a round head on a straight window
    // Once for the frame and once for the glass. The half circle starts at the right shoulder and
    // ends at the left one, closing the shape with the two lower corners. With v 1, w 0.4 and h
    // 0.9 the glass has its shoulder at 1.7 and its top at 1.9. The height must be at least half
    // the width, or the shoulder falls below the sill.
    for (double out : {edge, 0.0}) {
      std::vector<Dot> shape{side.At(u - out, v - out), side.At(u + w + out, v - out)};
      double middle = u + w / 2, radius = w / 2 + out, shoulder = v + h - w / 2;
      for (int i = 0; i <= 12; ++i) {
        double angle = i * M_PI / 12;
        shape.push_back(side.At(middle + std::cos(angle) * radius, shoulder + std::sin(angle) * radius));
      }
      (out > 0 ? around : area) = shape;
    }
  }
  paint.Fill(around, frame);
  paint.FillDown(area, GlassHigh.Lit(light), GlassLow.Lit(light));
  // The gleam stops lower in an arch, where the upper corners are rounded away.
  paint.Fill({side.At(u, v + h * 0.4), side.At(u + w * 0.6, v + h * (style.kind == arch ? 0.8 : 1)),
              side.At(u + w * 0.3, v + h * (style.kind == arch ? 0.8 : 1)), side.At(u, v + h * 0.68)},
             White, 0.4);
  // An arch gets no shade here, since a straight band would stick out past its round head.
  paint.Fill(side.Area(u, v + h * 0.93, w, h * 0.07), Night, style.kind == arch ? 0 : 0.16);

  double thin = 0.02 * unit;
  // The number of panes, one more than the upright bars. A shop window 0.8 wide has a single pane
  // and no bar, one 1 wide has two panes.
  int panes = style.kind == shop                              ? std::max(1, int(w / 0.45))
              : style.kind == factory || style.kind == office ? std::max(2, int(w / 0.16))
                                                              : 2;
  for (int i = 1; i < panes; ++i) paint.Line({side.At(u + w * i / panes, v), side.At(u + w * i / panes, v + h)}, thin, bar);
  if (style.kind == factory) paint.Line({side.At(u, v + h / 2), side.At(u + w, v + h / 2)}, thin, bar);
  if (style.kind == cottage || style.kind == shutters || style.kind == flowers || style.kind == tall)
    paint.Line({side.At(u, v + h * 0.6), side.At(u + w, v + h * 0.6)}, thin, bar);

  if (style.kind == shutters) {
    Tint color = style.trim.Lit(light);
    // Each shutter is 0.42 of the window's width and begins at the frame, so a window 0.5 wide
    // needs 0.25 of wall on either side.
    for (double x : {u - edge - w * 0.42, u + w + edge}) {
      paint.Fill(side.Area(x, v - edge, w * 0.42, h + 2 * edge, 0.02), color);
      for (int i = 1; i < 6; ++i)
        paint.Line({side.At(x + w * 0.07, v + h * i / 6, 0.02), side.At(x + w * 0.35, v + h * i / 6, 0.02)}, thin * 0.7, color.Lit(0.78));
    }
  }
  if (style.kind != office && style.kind != factory && style.kind != shop) {
    paint.Fill(side.Area(u - edge * 2, v - edge * 2.2, w + edge * 4, edge * 1.3, 0.04), frame.Lit(1.2));
    paint.Fill(side.Area(u - edge * 1.5, v - edge * 3.6, w + edge * 3, edge * 1.4), Night, 0.12);
  }
  if (style.kind == flowers) {
    paint.Fill(side.Area(u - edge * 2, v - 0.13, w + edge * 4, 0.1, 0.07), Tint{0.72, 0.43, 0.28}.Lit(light));
    // Seeded by the window's place, so that neighbours differ. The sum must not be negative, as it
    // is turned into an unsigned number.
    std::minstd_rand chance(unsigned(u * 97 + v * 31) + 5);
    constexpr Tint Blossoms[] = {{0.93, 0.35, 0.4}, {1, 0.78, 0.3}, {0.97, 0.6, 0.75}};
    for (double x = u - edge; x < u + w + edge; x += 0.055) {
      paint.Oval(side.At(x, v - 0.02, 0.07), 0.045 * unit, 0.04 * unit, Tint{0.36, 0.66, 0.3}.Lit(light));
    }
    // Blossoms follow the leaves and stand 0.01 further out, so they lie on top of them.
    for (double x = u - edge * 0.6; x < u + w + edge; x += 0.075)
      paint.Oval(side.At(x, v - 0.01 + chance() % 4 * 0.01, 0.08), 0.026 * unit, 0.026 * unit, Blossoms[chance() % 3].Lit(light));
  }
}

// The door stands on the wall's foot, at height 0, with its left edge at u. The frame adds 0.05 on
// both sides and above.
void DrawDoor(Paint& paint, const Side& side, double u, double w, double h, Tint color) {
  double light = side.Light(), unit = side.stage->Unit();
  paint.Fill(side.Area(u - 0.05, 0, w + 0.1, h + 0.05), Cream.Lit(light));
  paint.FillDown(side.Area(u, 0, w, h), color.Lit(light), color.Lit(light * 0.9));
  paint.Fill(side.Area(u + w * 0.2, h * 0.55, w * 0.6, h * 0.33), GlassLow.Lit(light * 0.92));
  paint.Fill(side.Area(u + w * 0.2, h * 0.12, w * 0.6, h * 0.32), color.Lit(light * 0.82));
  paint.Oval(side.At(u + w * 0.86, h * 0.48), 0.02 * unit, 0.02 * unit, {0.98, 0.8, 0.35});
  // A step and a small roof of its own.
  Tint stone{0.82, 0.79, 0.72};
  // The step's top is level with the wall's foot and reaches out 0.16; its front then goes down
  // 0.06 below that foot.
  paint.Fill({side.At(u - 0.09, 0), side.At(u + w + 0.09, 0), side.At(u + w + 0.09, 0, 0.16), side.At(u - 0.09, 0, 0.16)}, stone.Lit(1.2));
  paint.Fill(
      {side.At(u - 0.09, 0, 0.16), side.At(u + w + 0.09, 0, 0.16), side.At(u + w + 0.09, -0.06, 0.16), side.At(u - 0.09, -0.06, 0.16)},
      stone.Lit(light));
  // The small roof falls from h + 0.14 at the wall to h + 0.07 at its front edge, where the board
  // below it takes over. It comes last because it hangs over the door.
  paint.Fill({side.At(u - 0.08, h + 0.14), side.At(u + w + 0.08, h + 0.14), side.At(u + w + 0.08, h + 0.07, 0.17),
              side.At(u - 0.08, h + 0.07, 0.17)},
             color.Lit(light + 0.15));
  paint.Fill(side.Area(u - 0.08, h + 0.03, w + 0.16, 0.04, 0.17), Cream.Lit(light));
}

// The cloth leaves the wall at height v and falls 0.2 over the distance reach.
void DrawAwning(Paint& paint, const Side& side, double u, double v, double width, double reach, Tint color) {
  double light = side.Light();
  paint.Fill(side.Area(u, v - 0.34, width, 0.3), Night, 0.13);  // the shade below it
  // Stripes are close to 0.17 wide but always fill the width: 1 gives 6 stripes of 0.167. There
  // are never fewer than 4.
  int stripes = std::max(4, int(std::lround(width / 0.17)));
  for (int i = 0; i < stripes; ++i) {
    double a = u + width * i / stripes, b = u + width * (i + 1) / stripes;
    Tint tint = (i % 2 ? Cream : color).Lit(light + 0.1);
    paint.Fill({side.At(a, v), side.At(b, v), side.At(b, v - 0.2, reach), side.At(a, v - 0.2, reach)}, tint);
    // Each stripe ends in a round flap.
    std::vector<Dot> flap{side.At(b, v - 0.2, reach), side.At(a, v - 0.2, reach)};
    for (int k = 0; k <= 6; ++k) {
      double angle = M_PI * k / 6;
      // The curve runs from a to b, and at k = 3 hangs lowest, at v - 0.29.
      flap.push_back(side.At((a + b) / 2 - std::cos(angle) * (b - a) / 2, v - 0.22 - std::sin(angle) * 0.07, reach));
    }
    paint.Fill(flap, tint.Lit(0.92));
  }
}

void DrawGable(Paint& paint, const Stage& stage, const Box& box, const Roof& roof) {
  double z = box.high.z, o = roof.over;
  // Written for a ridge along x; `at` exchanges the axes for the other one.
  Spot a = box.low, b = box.high;
  // After the swap x follows the ridge and y crosses it, whichever way the roof lies. What is
  // worked out below must go back through `at`, the normals too.
  if (!roof.alongX) std::swap(a.x, a.y), std::swap(b.x, b.y);
  auto at = [&](double x, double y, double height) { return roof.alongX ? Spot{x, y, height} : Spot{y, x, height}; };
  double half = (b.y - a.y) / 2, middle = (a.y + b.y) / 2, end = o * 0.5;  // it stands out less at the gables
  // The slope goes on past the wall at the same pitch, so the eave lies lower than the wall's top.
  // With half 1, rise 0.8 and over 0.25 it is 0.2 lower. The box must have some width, as half
  // divides here.
  double top = z + roof.rise, low = z - o * roof.rise / half;
  auto slope = [&](double y, double away) {
    return Slope{at(a.x - end, y, low), at(b.x + end, y, low), at(b.x + end, middle, top), at(a.x - end, middle, top),
                 at(0, away * roof.rise, half)};
  };
  // The far slope comes first, so the gable and near slope can cover it. It is seen only while the
  // rise is less than half the width.
  DrawSlope(paint, stage, slope(a.y - o, -1), roof.color);

  double gableLight = roof.alongX ? Light::Right : Light::Left;
  paint.Fill(stage.At({at(b.x, a.y, z), at(b.x, b.y, z), at(b.x, middle, top)}), roof.wall.Lit(gableLight));
  // Grows with the gable until half reaches 0.65, then stays at 0.13. Narrow gables get no window
  // at all.
  double window = std::min(0.13, half * 0.2);
  if (half > 0.55) {
    Dot eye = stage.At(at(b.x, middle - 0.05, z + roof.rise * 0.34));
    paint.Oval(eye, (window + 0.035) * stage.Unit(), (window + 0.055) * stage.Unit(), Cream.Lit(gableLight));
    paint.Oval(eye, window * stage.Unit(), (window + 0.02) * stage.Unit(), GlassHigh.Lit(gableLight));
  }
  // Shade of the roof on the gable, then its boards.
  for (double side : {a.y, b.y}) {
    double in = side < middle ? 0.14 : -0.14;
    paint.Fill(stage.At({at(b.x, side, z), at(b.x, middle, top), at(b.x, middle, top - 0.16), at(b.x, side + in, z)}), Night, 0.13);
  }
  DrawBoard(paint, stage, at(b.x + end, a.y - o, low), at(b.x + end, middle, top), gableLight);
  // The near slope follows the gable because it stands out over it.
  DrawSlope(paint, stage, slope(b.y + o, 1), roof.color);
  DrawBoard(paint, stage, at(b.x + end, b.y + o, low), at(b.x + end, middle, top), gableLight);
  DrawBoard(paint, stage, at(a.x - end, b.y + o, low), at(b.x + end, b.y + o, low), roof.alongX ? Light::Left : Light::Right);
  paint.Line(stage.At({at(a.x - end, middle, top), at(b.x + end, middle, top)}), 0.055 * stage.Unit(), roof.color.Lit(1.22));
}

void DrawHip(Paint& paint, const Stage& stage, const Box& box, const Roof& roof) {
  double o = roof.over, x0 = box.low.x - o, y0 = box.low.y - o, x1 = box.high.x + o, y1 = box.high.y + o;
  // Half of the shorter side sets how far each face runs in, so all four have the same pitch. With
  // overhang, 6 by 4 gives half 2 and a ridge 2 long; a square gives a point. The eaves lie 0.03
  // below the wall's top, which leaves no gap there.
  double z = box.high.z - 0.03, top = z + roof.rise, half = std::min(x1 - x0, y1 - y0) / 2;
  Spot back{x0 + half, y0 + half, top}, front{x1 - half, y1 - half, top};  // the ends of the ridge
  Spot corner00{x0, y0, z}, corner10{x1, y0, z}, corner11{x1, y1, z}, corner01{x0, y1, z};
  bool isWide = x1 - x0 > y1 - y0;
  // One of these always falls on an end of the ridge. That makes the faces at the short sides
  // triangles, while the long ones get the whole ridge.
  Spot right = isWide ? Spot{front.x, back.y, top} : back, left = isWide ? back : Spot{back.x, front.y, top};
  // The two far faces come before the two near ones. Each lists its eave first and then the ridge
  // from the eave's end back to its start, as Slope needs.
  DrawSlope(paint, stage, {corner00, corner10, isWide ? right : back, back, {0, -roof.rise, half}}, roof.color);
  DrawSlope(paint, stage, {corner01, corner00, back, left, {-roof.rise, 0, half}}, roof.color);
  DrawSlope(paint, stage, {corner01, corner11, front, left, {0, roof.rise, half}}, roof.color);
  DrawSlope(paint, stage, {corner11, corner10, right, front, {roof.rise, 0, half}}, roof.color);
  double line = 0.045 * stage.Unit();
  paint.Line(stage.At({corner11, front, back}), line, roof.color.Lit(1.24));
  paint.Line(stage.At({corner01, left}), line, roof.color.Lit(1.2));
  paint.Line(stage.At({corner10, right}), line, roof.color.Lit(1.05));
  DrawBoard(paint, stage, corner01, corner11, Light::Left);
  DrawBoard(paint, stage, corner11, corner10, Light::Right);
}

void DrawFlat(Paint& paint, const Stage& stage, const Box& box, const Roof& roof) {
  double o = roof.over * 0.5, z = box.high.z, rim = 0.1;
  // The slab stands out by only half of roof.over and is 0.16 thick.
  Box slab{{box.low.x - o, box.low.y - o, z}, {box.high.x + o, box.high.y + o, z + 0.16}};
  DrawBox(paint, stage, slab, roof.color);
  double x0 = slab.low.x + rim, y0 = slab.low.y + rim, x1 = slab.high.x - rim, y1 = slab.high.y - rim, top = slab.high.z;
  Tint floor = roof.color.Mixed({0.86, 0.84, 0.8}, 0.55);
  // The floor is painted at the height of the rim and leaves 0.1 of the slab's top around it. Only
  // the two strips that follow make it look sunken.
  paint.Fill(stage.At({{x0, y0, top}, {x1, y0, top}, {x1, y1, top}, {x0, y1, top}}), floor.Lit(1.05));
  // The rim's inner sides: the far ones are seen, and the left one throws a shadow.
  paint.Fill(stage.At({{x0, y0, top}, {x1, y0, top}, {x1, y0 + 0.1, top}, {x0, y0 + 0.1, top}}), roof.color.Lit(0.9), 0.8);
  paint.Fill(stage.At({{x0, y0, top}, {x0 + 0.1, y0, top}, {x0 + 0.1, y1, top}, {x0, y1, top}}), roof.color.Lit(0.72), 0.8);
}

void DrawSaw(Paint& paint, const Stage& stage, const Box& box, const Roof& roof) {
  Spot a = box.low, b = box.high;
  if (!roof.alongX) std::swap(a.x, a.y), std::swap(b.x, b.y);
  auto at = [&](double x, double y, double height) { return roof.alongX ? Spot{x, y, height} : Spot{y, x, height}; };
  double z = b.z, light = roof.alongX ? Light::Right : Light::Left, endLight = roof.alongX ? Light::Left : Light::Right;
  // Teeth are about 0.95 long but fill the box evenly: a length of 4 gives 4 teeth of 1.
  int teeth = std::max(2, int(std::lround((b.x - a.x) / 0.95)));
  // Teeth go towards the viewer, so each one covers the foot of the upright face behind it.
  for (int i = 0; i < teeth; ++i) {
    double from = a.x + (b.x - a.x) * i / teeth, to = a.x + (b.x - a.x) * (i + 1) / teeth, top = z + roof.rise;
    // The slope climbs from the tooth's start to its end, where the upright glazed face drops back
    // to the wall's top.
    DrawSlope(paint, stage, {at(from, a.y, z), at(from, b.y, z), at(to, b.y, top), at(to, a.y, top), at(-roof.rise, 0, to - from)},
              roof.color);
    paint.Fill(stage.At({at(from, b.y, z), at(to, b.y, z), at(to, b.y, top)}), roof.wall.Lit(endLight));
    paint.Fill(stage.At({at(to, b.y, z), at(to, a.y, z), at(to, a.y, top), at(to, b.y, top)}), roof.wall.Lit(light));
    double in = 0.12, low = z + roof.rise * 0.18, high = top - roof.rise * 0.14;
    paint.FillDown(stage.At({at(to, b.y - in, low), at(to, a.y + in, low), at(to, a.y + in, high), at(to, b.y - in, high)}),
                   GlassHigh.Lit(light), GlassLow.Lit(light));
    int panes = std::max(2, int((b.y - a.y) / 0.3));
    // Counts to panes inclusive, so there are bars at both ends of the glass too.
    for (int k = 0; k <= panes; ++k) {
      double y = a.y + in + (b.y - a.y - 2 * in) * k / panes;
      paint.Line(stage.At({at(to, y, low), at(to, y, high)}), 0.025 * stage.Unit(), Cream.Lit(light));
    }
    paint.Line(stage.At({at(from, b.y, z), at(to, b.y, top), at(to, a.y, top)}), 0.05 * stage.Unit(), roof.color.Lit(1.2));
  }
}

void DrawDome(Paint& paint, const Stage& stage, const Box& box, const Roof& roof) {
  Spot middle{(box.low.x + box.high.x) / 2, (box.low.y + box.high.y) / 2, box.high.z};
  // A length in the picture: a box 2 wide with over 0.1 gives 1.1 * 1.41 = 1.55 stage units.
  double radius = (std::min(box.high.x - box.low.x, box.high.y - box.low.y) / 2 + roof.over) * 1.41 * stage.Unit();
  Dot foot = stage.At(middle);
  cairo_t* pen = paint.Pen();
  std::unique_ptr<cairo_pattern_t, decltype(&cairo_pattern_destroy)> shine(cairo_pattern_create_radial(-0.4, -0.75, 0.1, 0, -0.2, 1.25),
                                                                           cairo_pattern_destroy);
  Tint light = roof.color.Lit(1.35), dark = roof.color.Lit(0.72);
  cairo_pattern_add_color_stop_rgb(shine.get(), 0, light.r, light.g, light.b);
  cairo_pattern_add_color_stop_rgb(shine.get(), 1, dark.r, dark.g, dark.b);
  cairo_save(pen);
  cairo_translate(pen, foot.x, foot.y);
  cairo_scale(pen, radius, radius);
  // The pen is scaled by the radius, so the rise is divided by it to come out at its true height:
  // 1.2 over 1.55 is 0.77. The rise must not be 0, since cairo cannot work with a scale of 0.
  double lift = roof.rise / (radius / stage.Unit());
  cairo_save(pen);
  cairo_scale(pen, 1, lift);
  // The upper half is stretched to the rise, the lower one flattened to half a circle's depth.
  // Restoring the pen keeps the path, so both arcs join at the sides into one outline.
  cairo_arc(pen, 0, 0, 1, M_PI, 0);
  cairo_restore(pen);
  cairo_save(pen);
  cairo_scale(pen, 1, 0.5);
  cairo_arc(pen, 0, 0, 1, 0, M_PI);
  cairo_restore(pen);
  // Set after the inner scales are undone, so the shine is laid over the unit circle and not
  // squeezed with either half. Cairo keeps its own reference to the pattern while it is in use.
  cairo_set_source(pen, shine.get());
  cairo_fill(pen);
  cairo_restore(pen);
}
