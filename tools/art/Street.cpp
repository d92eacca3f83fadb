/*
 * Paints what belongs to streets, building sites and open places. Each Put function reads a part,
 * fills in sizes that the recipe leaves out, and hands the stage closures, for solids together
 * with a box to sort them by. The closures run later, when the stage is developed, and keep a
 * reference to it, so pixel places are worked out inside them and the stage must outlive them.
 * Small things such as lamps, benches and people turn their place with the building; roads,
 * highways, viaducts, race tracks, ropes and boats use theirs as written.
 */
#include <algorithm>
#include <cmath>

#include "tools/art/Parts.h"
#include "tools/art/Walls.h"

namespace {

constexpr Tint Night{0.09, 0.2, 0.34}, White{1, 1, 1};
constexpr Tint Asphalt{0.56, 0.59, 0.65}, Kerb{0.87, 0.84, 0.76}, Marking{0.98, 0.96, 0.89};

// A picture of the ground reaches over its cells by a hair, or the meadow would shine through the joints of a street.
constexpr double Lap = 0.03;
constexpr double Walk = 0.17;  // beside the asphalt

// The sides are edges of the cell area: ne is y = 0, nw is x = 0, sw is the greatest y and se the
// greatest x. Names may be run together, as in "walknesw": each ends in e or w and begins with n
// or s, so no false name arises where two of them meet.
struct Sides {
  bool ne, nw, se, sw;
  explicit Sides(const std::string& names)
      : ne(names.find("ne") != names.npos),
        nw(names.find("nw") != names.npos),
        se(names.find("se") != names.npos),
        sw(names.find("sw") != names.npos) {}
  int Count() const { return ne + nw + se + sw; }
};

// The four corners of an area of the ground.
std::vector<Dot> Flat(const Stage& stage, double x0, double y0, double x1, double y1) {
  // The corners go round the area in order; crosswise, the filled shape would cross itself. Places
  // have no height here, so they lie on the ground.
  return stage.At({{x0, y0}, {x1, y0}, {x1, y1}, {x0, y1}});
}

// What a piece of road needs to know of its place.
struct RoadPiece {
  const Stage& stage;
  double width;
  Sides open;  // where it goes on

  std::vector<Dot> Area(double x0, double y0, double x1, double y1) const { return Flat(stage, x0, y0, x1, y1); }
};

void DrawSidewalk(Paint& paint, const RoadPiece& road) {
  double unit = road.stage.Unit(), w = road.width, rim = 0.06;
  Tint slab{0.9, 0.86, 0.77}, edge = slab.Lit(1.4), dark = slab.Lit(0.8);
  paint.Fill(road.Area(-Lap, -Lap, w + Lap, w + Lap), slab);
  // Always four slabs a side, whatever the width. The line at the far end, t = 1, is left to the
  // next piece, which draws its own at 0.
  for (double t : {0.0, 0.25, 0.5, 0.75}) {
    paint.Line(road.stage.At({{w * t, 0}, {w * t, w}}), 0.014 * unit, slab.Lit(0.85), 0.7);
    paint.Line(road.stage.At({{0, w * t}, {w, w * t}}), 0.014 * unit, slab.Lit(0.85), 0.7);
  }
  // Only closed sides get a rim. The two far ones are light and the two near ones dark, which
  // makes the slab look raised. The dark ones come last and win at the corners that they share
  // with light ones.
  if (!road.open.ne) paint.Fill(road.Area(-Lap, -Lap, w + Lap, rim), edge);
  if (!road.open.nw) paint.Fill(road.Area(-Lap, -Lap, rim, w + Lap), edge);
  if (!road.open.sw) paint.Fill(road.Area(-Lap, w - rim, w + Lap, w + Lap), dark);
  if (!road.open.se) paint.Fill(road.Area(w - rim, -Lap, w + Lap, w + Lap), dark);
}

void DrawKerb(Paint& paint, const RoadPiece& road) {
  double unit = road.stage.Unit(), w = road.width;
  // Covers the whole piece; DrawSurface then lays the asphalt over it, and what stays uncovered
  // along a closed side is the pavement, 0.17 wide.
  paint.Fill(road.Area(-Lap, -Lap, w + Lap, w + Lap), Kerb);
  // Here the joints have a fixed distance, unlike those of the sidewalk: a piece of width 2 gets
  // seven lines each way, from 0.25 to 1.75.
  for (double t = 0.25; t < w; t += 0.25) {
    paint.Line(road.stage.At({{t, -Lap}, {t, w + Lap}}), 0.012 * unit, Kerb.Lit(0.86), 0.6);
    paint.Line(road.stage.At({{-Lap, t}, {w + Lap, t}}), 0.012 * unit, Kerb.Lit(0.86), 0.6);
  }
}

// The asphalt, round where the road bends or ends.
void DrawSurface(Paint& paint, const RoadPiece& road, double grow, Tint tint) {
  // The asphalt lies between a and b on both axes, for a width of 2 from 0.17 to 1.83. `grow`
  // pushes both edges outwards, so a first, larger coat leaves a rim around the second.
  double w = road.width, a = Walk - grow, b = w - Walk + grow;
  Sides open = road.open;
  std::vector<Dot> shape;
  // Adds a quarter circle to the shape, starting at `from` quarter turns. A sharp corner takes the
  // same way with a radius of almost nothing. Comparing cx and cy with == works because the calls
  // pass a and b themselves. Two round corners next to each other need 1.24 between a and b, so a
  // piece should be at least 1.58 wide.
  auto corner = [&](double cx, double cy, double from, bool isRound) {
    double radius = isRound ? 0.62 : 0.001;
    double mx = cx == a ? cx + radius : cx - radius, my = cy == a ? cy + radius : cy - radius;
    for (int i = 0; i <= 8; ++i) {
      double angle = (from + i / 8.0) * M_PI / 2;
      shape.push_back(road.stage.At({mx + std::cos(angle) * radius, my + std::sin(angle) * radius}));
    }
  };
  // The calls follow the angle round the shape, so that the quarter circles join without crossing.
  // A corner is round only if both sides that meet there are closed: a road that goes on only to
  // the ne has its two corners at the sw rounded.
  corner(b, b, 0, !open.se && !open.sw);
  corner(a, b, 1, !open.nw && !open.sw);
  corner(a, a, 2, !open.nw && !open.ne);
  corner(b, a, 3, !open.se && !open.ne);
  paint.Fill(shape, tint);
  // Arms from the middle to the open edges, and a little beyond, so that the asphalt meets that of
  // the next piece.
  if (open.nw) paint.Fill(road.Area(-Lap, a, w / 2, b), tint);
  if (open.se) paint.Fill(road.Area(w / 2, a, w + Lap, b), tint);
  if (open.ne) paint.Fill(road.Area(a, -Lap, b, w / 2), tint);
  if (open.sw) paint.Fill(road.Area(a, w / 2, b, w + Lap), tint);
}

// For those on foot, where a road begins.
void DrawCrossings(Paint& paint, const RoadPiece& road) {
  double w = road.width, a = 0.05, b = 0.3;
  // The stripes begin 0.14 inside the asphalt and are as wide as the gaps between them, 0.12. A
  // width of 2 gives six, the first at 0.31 and the last ending at 1.63.
  for (double t = Walk + 0.14; t < w - Walk - 0.1; t += 0.24) {
    if (road.open.nw) paint.Fill(road.Area(a, t, b, t + 0.12), Marking);
    if (road.open.se) paint.Fill(road.Area(w - b, t, w - a, t + 0.12), Marking);
    if (road.open.ne) paint.Fill(road.Area(t, a, t + 0.12, b), Marking);
    if (road.open.sw) paint.Fill(road.Area(t, w - b, t + 0.12, w - a), Marking);
  }
}

void DrawMiddleLine(Paint& paint, const RoadPiece& road) {
  double middle = road.width / 2, line = 0.05 * road.stage.Unit();
  Sides open = road.open;
  if (open.Count() == 2 && (open.nw || open.se) && (open.ne || open.sw)) {  // a bend
    // The centre is the corner where the two open sides meet. With a radius of half the width, the
    // arc leaves through the middle of both edges, where the straight lines of the neighbours run.
    double cx = open.se ? road.width : 0, cy = open.sw ? road.width : 0;
    for (int i = 0; i < 3; ++i) {
      std::vector<Dot> arc;
      for (int k = 0; k <= 5; ++k) {
        // Three dashes share the quarter turn. Each covers its third from 0.18 to 0.83, so the
        // gaps between them are even, and half a gap or so is left at both ends.
        double angle = (i + 0.18 + k * 0.13) / 3 * M_PI / 2;
        double x = cx + (open.se ? -1 : 1) * std::cos(angle) * middle, y = cy + (open.sw ? -1 : 1) * std::sin(angle) * middle;
        arc.push_back(road.stage.At({x, y}));
      }
      paint.Line(arc, line, Marking);
    }
    return;
  }
  // One dash for each cell of a piece that is 2 wide. From 0.74 to 1.28 and from 1.74 to the next
  // piece's 0.28 the gap is 0.54, so the rhythm holds across the joint.
  for (double t : {0.28, 1.28}) {
    if (open.nw || open.se) paint.Line(road.stage.At({{t, middle}, {t + 0.46, middle}}), line, Marking);
    if (open.ne || open.sw) paint.Line(road.stage.At({{middle, t}, {middle, t + 0.46}}), line, Marking);
  }
}

}  // namespace

// A piece of road, or of a sidewalk if its style begins with "walk". The rest of the style names the sides where it goes on.
void PutRoad(Stage& stage, const Part& part) {
  bool isWalk = part.style.starts_with("walk");
  // The piece lies at the origin of the stage: `at` is not read. RoadPiece is copied into the
  // closure, but its stage is still a reference. The coats must go on in this order, as each
  // covers the middle of the one before.
  stage.Ground([road = RoadPiece{stage, part.Size(0, 2), Sides(part.style)}, isWalk](Paint& paint) {
    if (isWalk) return DrawSidewalk(paint, road);
    DrawKerb(paint, road);
    DrawSurface(paint, road, 0.045, Kerb.Lit(1.45));
    DrawSurface(paint, road, 0, Asphalt);
    if (road.open.Count() > 2) DrawCrossings(paint, road);
    else DrawMiddleLine(paint, road);
  });
}

// A post in the middle of its cell, and boards to the sides that the style names; "hedge" and "iron" are other fences.
void PutFence(Stage& stage, const Part& part) {
  Sides open(part.style);
  bool isIron = part.style.starts_with("iron"), isHedge = part.style.starts_with("hedge"), isWall = part.style.starts_with("wall");
  double x = part.At(0) + 0.5, y = part.At(1) + 0.5;
  Tint color = part.color.value_or(isIron    ? Tint{0.25, 0.31, 0.39}
                                   : isHedge ? Tint{0.4, 0.68, 0.32}
                                   : isWall  ? Tint{0.84, 0.78, 0.68}
                                             : Tint{0.99, 0.97, 0.92});
  if (isHedge || isWall) {
    double half = 0.13, high = isHedge ? 0.42 : 0.36;
    // A hedge goes through PutBush with a part of its own, which carries on the seed and the
    // colour; a wall is a plain box.
    auto piece = [&](double x0, double y0, double x1, double y1) {
      if (!isHedge) {
        Box box{{x0, y0}, {x1, y1, high}};
        stage.CastShadow(box);
        stage.Add(box, [&stage, box, color](Paint& paint) { DrawBox(paint, stage, box, color); });
        return;
      }
      Part hedge;
      hedge.style = "hedge", hedge.at = {x0, y0, 0}, hedge.size = {x1 - x0, y1 - y0, high}, hedge.color = color, hedge.seed = part.seed;
      PutBush(stage, hedge);
    };
    // The run along x takes in the middle of the cell, and the other two arms only touch it, so
    // the boxes never overlap and can be sorted. Open to the nw alone, it goes from 0 to 0.63;
    // with no side open, a block of 0.26 by 0.26 remains.
    piece(open.nw ? 0 : x - half, y - half, open.se ? 1 : x + half, y + half);
    if (open.ne) piece(x - half, 0, x + half, y - half);
    if (open.sw) piece(x - half, y + half, x + half, 1);
    return;
  }

  auto run = [&](double x0, double y0, double x1, double y1) {
    // The fence itself is a line without thickness; 0.02 on each side gives its box some.
    Box box{{std::min(x0, x1) - 0.02, std::min(y0, y1) - 0.02}, {std::max(x0, x1) + 0.02, std::max(y0, y1) + 0.02, 0.4}};
    stage.CastShadow(box, 0.6);
    stage.Add(box, [&stage, x0, y0, x1, y1, color, isIron](Paint& paint) {
      bool isLeft = y0 == y1;  // its broad side looks to the lower left
      Tint lit = color.Lit(isLeft ? Light::Left : Light::Right);
      double unit = stage.Unit();
      for (double z : {0.12, 0.27}) paint.Line(stage.At({{x0, y0, z}, {x1, y1, z}}), (isIron ? 0.02 : 0.045) * unit, lit.Lit(0.9));
      int posts = isIron ? 7 : 4;
      for (int i = 0; i < posts; ++i) {
        // Half a gap is left at both ends. An arm is half a cell long, so four posts stand 0.125
        // apart, and 0.0625 on either side of a cell's edge makes the same 0.125 to the next
        // fence.
        double t = (i + 0.5) / posts, px = x0 + (x1 - x0) * t, py = y0 + (y1 - y0) * t;
        Dot foot = stage.At({px, py, 0.02}), head = stage.At({px, py, 0.37});
        double half = (isIron ? 0.011 : 0.035) * unit;
        paint.Fill({{foot.x - half, foot.y},
                    {foot.x + half, foot.y},
                    {head.x + half, head.y},
                    {head.x, head.y - half * 1.5},
                    {head.x - half, head.y}},
                   lit);
      }
    });
  };
  // The boxes of the arms and the post overlap, so the stage finds none behind another and keeps
  // the order in which they were added. Hence the far arms come first, then the post, then the
  // near arms.
  if (open.ne) run(x, 0, x, y);
  if (open.nw) run(0, y, x, y);
  Box post{{x - 0.05, y - 0.05}, {x + 0.05, y + 0.05, 0.46}};
  stage.CastShadow(post);
  stage.Add(post, [&stage, post, color](Paint& paint) {
    DrawBox(paint, stage, post, color);
    paint.Oval(stage.At({post.low.x + 0.05, post.low.y + 0.05, 0.49}), 0.055 * stage.Unit(), 0.05 * stage.Unit(), color.Lit(1.1));
  });
  if (open.se) run(x, y, 1, y);
  if (open.sw) run(x, y, x, 1);
}

void PutLamp(Stage& stage, const Part& part) {
  Spot foot = stage.Turn(Spot{part.At(0), part.At(1), part.At(2)});
  double high = part.Size(2, 1.15);
  // The shadow's box is thinner than the one for sorting, so that the post casts a narrow streak.
  stage.CastShadow({{foot.x - 0.02, foot.y - 0.02}, {foot.x + 0.02, foot.y + 0.02, high}}, 0.6);
  stage.Add(
      {{foot.x - 0.05, foot.y - 0.05, foot.z}, {foot.x + 0.05, foot.y + 0.05, foot.z + high}}, [&stage, foot, high, part](Paint& paint) {
        double unit = stage.Unit();
        Tint iron = part.color.value_or(Tint{0.25, 0.33, 0.42});
        Dot low = stage.At(foot), top = stage.At({foot.x, foot.y, foot.z + high});
        paint.Oval(low, 0.07 * unit, 0.04 * unit, iron.Lit(0.9));
        paint.Line({low, top}, 0.045 * unit, iron);
        paint.Line({{low.x - 0.008 * unit, low.y}, {top.x - 0.008 * unit, top.y}}, 0.015 * unit, iron.Lit(1.3));
        // The glow, the glass, the gleam and last the cap are laid over each other in pixels
        // around the top of the post, so they look the same whichever way the building faces.
        paint.Oval({top.x, top.y - 0.06 * unit}, 0.2 * unit, 0.2 * unit, {1, 0.93, 0.66}, 0.25);
        paint.Oval({top.x, top.y - 0.06 * unit}, 0.1 * unit, 0.11 * unit, {1, 0.95, 0.75});
        paint.Oval({top.x - 0.03 * unit, top.y - 0.09 * unit}, 0.035 * unit, 0.04 * unit, White);
        paint.Fill({{top.x - 0.11 * unit, top.y - 0.13 * unit}, {top.x + 0.11 * unit, top.y - 0.13 * unit}, {top.x, top.y - 0.24 * unit}},
                   iron);
      });
}

void PutBench(Stage& stage, const Part& part) {
  Box box = stage.Turn(part.Bounds(0.6, 0.22, 0.3));
  // Cut off at the height of the seat, so that the open back casts no shadow of a solid block.
  stage.CastShadow({box.low, {box.high.x, box.high.y, 0.15}});
  stage.Add(box, [&stage, box, part](Paint& paint) {
    Tint wood = part.color.value_or(Tint{0.8, 0.54, 0.31}), iron{0.3, 0.34, 0.4};
    auto [x0, y0, z0] = box.low;
    auto [x1, y1, z1] = box.high;
    // Decided after the turn, since a quarter turn swaps the long and the short side. The back
    // goes to the far edge and the legs to the near one, so the player always looks at the front
    // of the bench.
    bool alongX = x1 - x0 > y1 - y0;
    for (double t : {0.12, 0.88}) {
      Spot leg = alongX ? Spot{x0 + (x1 - x0) * t, y1, z0} : Spot{x1, y0 + (y1 - y0) * t, z0};
      paint.Line(stage.At({leg, {leg.x, leg.y, z0 + 0.13}}), 0.035 * stage.Unit(), iron);
    }
    // The back is painted before the seat, which stands nearer and covers its foot.
    Box back = alongX ? Box{{x0, y0, z0 + 0.15}, {x1, y0 + 0.04, z1 + 0.04}} : Box{{x0, y0, z0 + 0.15}, {x0 + 0.04, y1, z1 + 0.04}};
    DrawBox(paint, stage, back, wood);
    DrawBox(paint, stage, {{x0, y0, z0 + 0.12}, {x1, y1, z0 + 0.17}}, wood.Lit(1.05));
  });
}

void PutFountain(Stage& stage, const Part& part) {
  double s = part.scale;
  Spot foot = stage.Turn(Spot{part.At(0), part.At(1), 0});
  stage.CastRoundShadow(foot, 0.62 * s, 0.4);
  stage.Add({{foot.x - 0.6 * s, foot.y - 0.6 * s}, {foot.x + 0.6 * s, foot.y + 0.6 * s, 1.1 * s}},
            [&stage, foot, s, isDry = part.style == "dry"](Paint& paint) {
              // The scale is folded into the unit, so all that is drawn below grows with it; only
              // the box and the shadow outside need `s` themselves.
              double unit = stage.Unit() * s;
              Dot dot = stage.At(foot);
              Tint stone{0.9, 0.86, 0.78}, water{0.47, 0.8, 0.91};
              auto basin = [&](double radius, double from, double to) {
                // A circle on the ground becomes an oval whose half width is the radius times the
                // root of 2: 0.58 gives about 0.82 units. Its half height is half of that.
                double wide = radius * 1.41 * unit;
                for (int i = 0; i < 18; ++i) {
                  double a = -1 + i / 9.0, b = -1 + (i + 1) / 9.0;
                  // How far the near edge of the oval hangs below its middle, for t from -1 on the
                  // left to 1 on the right. The max keeps rounding from handing sqrt a negative
                  // number.
                  auto sag = [&](double t) { return std::sqrt(std::max(0.0, 1 - t * t)) * wide / 2; };
                  paint.Fill({{dot.x + a * wide, dot.y - from * unit + sag(a)},
                              {dot.x + b * wide, dot.y - from * unit + sag(b)},
                              {dot.x + b * wide, dot.y - to * unit + sag(b)},
                              {dot.x + a * wide, dot.y - to * unit + sag(a)}},
                             stone.Lit(1.05 - 0.35 * i / 18));
                }
                paint.Oval({dot.x, dot.y - to * unit}, wide, wide / 2, stone.Lit(1.3));
                // The darker water is larger and sits a bit higher than the clear one, so a strip
                // of it remains under the far rim as its shade.
                paint.Oval({dot.x, dot.y - to * unit}, wide * 0.88, wide * 0.44, water.Lit(0.86));
                paint.Oval({dot.x, dot.y - to * unit + wide * 0.03}, wide * 0.84, wide * 0.4, water);
              };
              basin(0.58, 0, 0.2);
              for (double r : {0.55, 0.38}) {
                cairo_save(paint.Pen());
                cairo_translate(paint.Pen(), dot.x, dot.y - 0.19 * unit);
                cairo_scale(paint.Pen(), 1, 0.5);
                cairo_arc(paint.Pen(), 0, 0, r * unit, 0.4, 2.4);
                // The path keeps the flattening it was made with, but the stroke comes after the
                // restore, so the line is equally thick all round. The angles from 0.4 to 2.4 lie
                // on the near side, as y grows downwards.
                cairo_restore(paint.Pen());
                cairo_set_source_rgba(paint.Pen(), 1, 1, 1, 0.6);
                cairo_set_line_width(paint.Pen(), 0.025 * unit);
                cairo_stroke(paint.Pen());
              }
              paint.Fill({{dot.x - 0.09 * unit, dot.y - 0.2 * unit},
                          {dot.x + 0.09 * unit, dot.y - 0.2 * unit},
                          {dot.x + 0.06 * unit, dot.y - 0.62 * unit},
                          {dot.x - 0.06 * unit, dot.y - 0.62 * unit}},
                         stone.Lit(0.95));
              // Comes after the pillar, whose top at 0.62 it hides: the upper basin reaches from
              // 0.56 to 0.66.
              basin(0.24, 0.56, 0.66);
              if (isDry) return;
              for (int i = -3; i <= 3; ++i) {
                std::vector<Dot> jet;
                for (int k = 0; k <= 8; ++k) {
                  double t = k / 8.0;
                  // A jet leaves at 0.73, is highest at t = 0.36 with about 0.92, and comes down
                  // to 0.31 at t = 1. PutSpray uses the same curve for its drops, so a change here
                  // belongs there too.
                  jet.push_back({dot.x + i * 0.13 * t * unit, dot.y - (0.68 + 1.5 * t * (0.72 - t) + 0.05) * unit});
                }
                paint.Line(jet, 0.03 * unit, water.Lit(1.6), 0.85);
              }
              paint.Oval({dot.x, dot.y - 0.9 * unit}, 0.06 * unit, 0.1 * unit, White, 0.7);
            });
}

// The water over a fountain: drops that follow its jets, and rings where they fall.
void PutSpray(Stage& stage, const Part& part) {
  double s = part.scale;
  Spot foot = stage.Turn(Spot{part.At(0), part.At(1), 0});
  stage.Add({{foot.x - 0.6 * s, foot.y - 0.6 * s}, {foot.x + 0.6 * s, foot.y + 0.6 * s, 1.2 * s}}, [&stage, foot, s,
                                                                                                    turn = part.turn](Paint& paint) {
    double unit = stage.Unit() * s;
    Dot dot = stage.At(foot);
    Tint water{0.75, 0.93, 1};
    // The curve of the jets in PutFountain; if the two differ, the drops leave the water.
    auto onJet = [&](int jet, double t) { return Dot{dot.x + jet * 0.13 * t * unit, dot.y - (0.73 + 1.5 * t * (0.72 - t)) * unit}; };
    auto ring = [&](Dot middle, double life, double reach) {
      paint.Oval(middle, reach * life * unit, reach * life * 0.5 * unit, White, 0.45 * (1 - life));
    };
    for (double phase : {0.0, 0.5}) {
      // Two rings, half a round apart. A ring starts with no size and ends with no colour, so its
      // jump from 1 back to 0 can't be seen.
      double life = turn + phase - std::floor(turn + phase);
      ring({dot.x - 0.42 * unit, dot.y - 0.12 * unit}, life, 0.2);
      // This one grows and shrinks again within a round: a life of 0.25 gives 0.5, 0.5 gives 1 and
      // 0.75 gives 0.5 once more.
      ring({dot.x + 0.3 * unit, dot.y - 0.02 * unit}, 1 - std::abs(1 - 2 * life), 0.16);
    }
    for (int i = -3; i <= 3; ++i) {
      std::vector<Dot> jet;
      for (int k = 0; k <= 8; ++k) jet.push_back(onJet(i, k / 8.0));
      paint.Line(jet, 0.03 * unit, water, 0.8);
      for (int k = 0; k < 4; ++k) {
        // In one round of `turn` a drop moves a quarter of its jet, to where the next one began,
        // so the places of the drops repeat. The square of i shifts the jets against each other,
        // but alike on the left and the right.
        double t = (k + turn + i * i * 0.3) / 4, size = (0.022 + 0.02 * t) * unit;
        t -= std::floor(t);
        // Going on to 1.08 takes a drop below the end of the drawn jet, to a height of about 0.15,
        // which is lower than the rim of the basin.
        paint.Oval(onJet(i, t * 1.08), size, size, White, 0.95);
      }
    }
    double top = (0.9 + 0.05 * std::sin(turn * 2 * M_PI)) * unit;
    paint.Oval({dot.x, dot.y - top}, 0.06 * unit, 0.1 * unit, White, 0.8);
  });
}

// Walks to the lower left, or to the upper right if the style is "north". `turn` is how far a pair of steps has come. A
// "builder" stands and hammers, a "dancer" has both hands in the air.
void PutPerson(Stage& stage, const Part& part) {
  Spot foot = stage.Turn(Spot{part.At(0), part.At(1), part.At(2)});
  double s = part.scale;
  stage.CastRoundShadow(foot, 0.1 * s, 0.3 * s);
  stage.Add({{foot.x - 0.08, foot.y - 0.08, foot.z}, {foot.x + 0.08, foot.y + 0.08, foot.z + 0.75 * s}}, [&stage, foot, part,
                                                                                                          s](Paint& paint) {
    bool isStatue = part.style == "statue", isBuilder = part.style == "builder", isStill = isStatue || isBuilder || part.style == "idle";
    double unit = stage.Unit() * s * 0.92, swing = isStill ? 0 : std::sin(part.turn * 2 * M_PI);
    // Twice in a round the body rises. At a turn of 0 the legs are together and it is highest; at
    // 0.25 they are furthest apart and it is lowest.
    double bob = isStill ? 0 : std::abs(std::cos(part.turn * 2 * M_PI)) * 0.02;
    bool isNorth = part.style == "north";
    Dot dot = stage.At(foot);
    // Offsets from the foot in units, with y upwards. They belong to the picture and not to the
    // cells, so a turned building moves the person but doesn't make it look another way; only the
    // style "north" does.
    auto at = [&](double x, double y) { return Dot{dot.x + x * unit, dot.y - (y + bob) * unit}; };
    Tint shirt = part.color.value_or(Tint{0.35, 0.65, 0.84}), legs = part.trim.value_or(Tint{0.28, 0.36, 0.5}),
         hair = part.roof.value_or(Tint{0.42, 0.27, 0.18}), skin{0.98, 0.8, 0.66};
    // A statue is all of one material, so every colour comes from the shirt's.
    if (isStatue) legs = shirt.Lit(0.92), hair = shirt.Lit(0.85), skin = shirt.Lit(1.12);
    double way = isNorth ? 1 : -1;  // where it walks on the picture
    // Arms swing against the legs of their side. A dancer's hands stay near 0.63, about as high as
    // the head, and go up and down in turn.
    auto hand = [&, isDancer = part.style == "dancer"](double side) {
      return isDancer ? at(side * 0.19 + swing * 0.05, 0.63 + side * swing * 0.09) : at(side * (0.11 + way * swing * 0.07), 0.28);
    };
    // The order is from far to near: the darker leg and arm, the body over them, and the other arm
    // last.
    paint.Line({at(0.03, 0.27), at(0.03 - way * swing * 0.09, 0.02)}, 0.075 * unit, legs.Lit(0.8));
    paint.Line({at(-0.03, 0.27), at(-0.03 + way * swing * 0.09, 0.02)}, 0.075 * unit, legs);
    paint.Line({at(0.09, 0.45), hand(1)}, 0.055 * unit, shirt.Lit(0.75));
    paint.Line({at(0, 0.29), at(0, 0.43)}, 0.18 * unit, shirt);
    paint.Line({at(0.045, 0.29), at(0.045, 0.43)}, 0.09 * unit, shirt.Lit(0.88));
    if (isBuilder) {
      // At a turn of 0 the arm points 1.2 radians above the level, at 0.5 it is 0.5 below.
      // Squaring the lift keeps the hammer low for longer than it is high: halfway, at 0.25, the
      // arm is already just under the level.
      double lift = 0.5 + 0.5 * std::cos(part.turn * 2 * M_PI), angle = -0.5 + 1.7 * lift * lift;
      Dot shoulder = at(-0.08, 0.44), hand = shoulder + Dot{-std::cos(angle) * 0.2 * unit, -std::sin(angle) * 0.2 * unit};
      // The handle is bent 0.8 radians further than the arm, and `across` is at a right angle to
      // it, for the head of the hammer. `hand` is a dot here and hides the function of that name.
      Dot head = hand + Dot{-std::cos(angle + 0.8) * 0.2 * unit, -std::sin(angle + 0.8) * 0.2 * unit},
          across{std::sin(angle + 0.8) * 0.06 * unit, -std::cos(angle + 0.8) * 0.06 * unit};
      paint.Line({hand, head}, 0.03 * unit, {0.72, 0.5, 0.3});
      paint.Line({head - across, head + across}, 0.065 * unit, {0.45, 0.5, 0.58});
      paint.Line({shoulder, hand}, 0.055 * unit, shirt.Lit(1.1));
    } else {
      paint.Line({at(-0.09, 0.45), hand(-1)}, 0.055 * unit, shirt.Lit(1.1));
    }
    // Seen from behind, the whole head has the colour of the hair and gets no face.
    paint.Oval(at(0, 0.62), 0.1 * unit, 0.11 * unit, isNorth ? hair : skin);
    if (!isNorth) {
      paint.Fill({at(-0.11, 0.64), at(-0.09, 0.73), at(0, 0.76), at(0.09, 0.73), at(0.115, 0.6), at(0.07, 0.67)}, hair);
      for (double x : {-0.05, 0.02}) paint.Oval(at(x, 0.61), 0.013 * unit, 0.018 * unit, {0.25, 0.18, 0.16});
      if (isBuilder) paint.Line({at(-0.13, 0.67), at(0.12, 0.67)}, 0.03 * unit, hair.Lit(0.88));
    } else {
      paint.Oval(at(0.04, 0.6), 0.06 * unit, 0.08 * unit, hair.Lit(0.85));
    }
  });
}

// Poles and boards around what is being built.
void PutScaffold(Stage& stage, const Part& part) {
  Box box = stage.Turn(part.Bounds(2, 2, 1.2));
  Tint wood{0.86, 0.66, 0.4}, pole{0.68, 0.72, 0.78};
  for (bool isLeft : {true, false}) {
    Box front = box;
    (isLeft ? front.low.y : front.low.x) = (isLeft ? box.high.y : box.high.x) - 0.01;
    stage.Add(front, [&stage, box, isLeft, wood, pole](Paint& paint) {
      Side side(stage, box, isLeft);
      double unit = stage.Unit(), light = side.Light();
      // Bays are about 0.8 wide but fill the side evenly: a length of 3 gives four of 0.75. At
      // least one is needed, as the poles below divide by the number.
      int bays = std::max(1, int(std::lround(side.length / 0.8)));
      // A height of 1.2 gets floors at 0.45 and 1.
      for (double up = 0.45; up < side.height; up += 0.55) {
        paint.Fill({side.At(0, up, -0.12), side.At(side.length, up, -0.12), side.At(side.length, up), side.At(0, up)},
                   wood.Lit(1.15 * light));
        paint.Fill(side.Area(0, up - 0.05, side.length, 0.05), wood.Lit(light));
        paint.Line({side.At(0, up + 0.22), side.At(side.length, up + 0.22)}, 0.025 * unit, pole.Lit(light));
      }
      for (int i = 0; i <= bays; ++i)
        paint.Line({side.At(side.length * i / bays, 0), side.At(side.length * i / bays, side.height)}, 0.035 * unit, pole.Lit(light));
      paint.Line({side.At(0, 0), side.At(side.length / bays, side.height * 0.8)}, 0.022 * unit, pole.Lit(light * 0.9));
    });
  }
}

void PutCrane(Stage& stage, const Part& part) {
  Spot foot = stage.Turn(Spot{part.At(0), part.At(1), 0});
  double high = part.Size(2, 3), reach = part.Size(0, 1.7);
  stage.CastShadow({{foot.x - 0.1, foot.y - 0.1}, {foot.x + 0.1, foot.y + 0.1, high * 0.6}}, 0.5);
  // The box holds only the mast, so what the arm passes over is sorted by where the crane stands.
  stage.Add({{foot.x - 0.1, foot.y - 0.1}, {foot.x + 0.1, foot.y + 0.1, high}}, [&stage, foot, high, reach, part](Paint& paint) {
    Tint yellow = part.color.value_or(Tint{0.97, 0.75, 0.22});
    double unit = stage.Unit(), half = 0.08 * unit;
    Dot low = stage.At(foot), top = stage.At({foot.x, foot.y, high});
    DrawBox(paint, stage, {{foot.x - 0.18, foot.y - 0.18}, {foot.x + 0.18, foot.y + 0.18, 0.1}}, {0.72, 0.7, 0.68});
    // Two beams at a distance of `out` on either side of the line from a to b, with braces in a
    // zigzag between them. Each brace starts where the last one ended, because odd ones run the
    // other way. With no bays the loop doesn't run, so nothing is divided by 0.
    auto girder = [&](Dot a, Dot b, Dot out, int bays) {
      paint.Line({a - out, b - out}, 0.03 * unit, yellow.Lit(1.1));
      paint.Line({a + out, b + out}, 0.03 * unit, yellow.Lit(0.8));
      for (int i = 0; i < bays; ++i) {
        Dot from = a + (b - a) * (double(i) / bays), to = a + (b - a) * (double(i + 1) / bays);
        paint.Line({i % 2 ? from + out : from - out, i % 2 ? to - out : to + out}, 0.018 * unit, yellow.Lit(0.92));
      }
    };
    girder(low, top, {half, 0}, int(high * 5));
    // Half as much down as to the left is the way of the y axis on the picture, so the arm points
    // to the lower left in every facing, and the tail goes the opposite way.
    Dot end{top.x - reach * unit, top.y + reach * unit * 0.5}, tail{top.x + 0.6 * unit, top.y - 0.3 * unit},
        tip{top.x, top.y - 0.42 * unit};
    girder(tail, end, {0, half * 0.8}, int(reach * 7));
    paint.Line({tail, tip, end}, 0.014 * unit, {0.35, 0.38, 0.45});
    paint.Line({top, tip}, 0.04 * unit, yellow);
    paint.Fill({{tail.x - 0.12 * unit, tail.y + 0.06 * unit},
                {tail.x + 0.12 * unit, tail.y - 0.06 * unit},
                {tail.x + 0.12 * unit, tail.y + 0.18 * unit},
                {tail.x - 0.12 * unit, tail.y + 0.3 * unit}},
               {0.55, 0.57, 0.62});
    // The load hangs from three quarters of the arm, 0.7 units below it.
    Dot hook = top + (end - top) * 0.75;
    paint.Line({hook, {hook.x, hook.y + 0.7 * unit}}, 0.014 * unit, {0.35, 0.38, 0.45});
    paint.Fill({{hook.x - 0.14 * unit, hook.y + 0.7 * unit},
                {hook.x + 0.14 * unit, hook.y + 0.7 * unit},
                {hook.x + 0.14 * unit, hook.y + 0.82 * unit},
                {hook.x - 0.14 * unit, hook.y + 0.82 * unit}},
               {0.86, 0.52, 0.36});
  });
}

// The bare wood of a roof to come.
void PutRafters(Stage& stage, const Part& part) {
  Box box = stage.Turn(part.Bounds(2, 2, 0.8));
  stage.Add(box, [&stage, box](Paint& paint) {
    Tint wood{0.9, 0.71, 0.45};
    // The ridge runs along x after the turn, halfway between the two eaves, whichever way the
    // building faces.
    double thick = 0.06 * stage.Unit(), middle = (box.low.y + box.high.y) / 2;
    // A roof 2 wide gets five gaps and so six pairs of rafters; a narrow one still gets three
    // gaps.
    int count = std::max(3, int((box.high.x - box.low.x) / 0.38));
    for (int i = 0; i <= count; ++i) {
      double x = box.low.x + (box.high.x - box.low.x) * i / count;
      // The far slope goes first and darker, as the near one stands before it.
      paint.Line(stage.At({{x, box.low.y, box.low.z}, {x, middle, box.high.z}}), thick, wood.Lit(0.72));
      paint.Line(stage.At({{x, box.high.y, box.low.z}, {x, middle, box.high.z}}), thick, wood.Lit(1.02));
    }
    paint.Line(stage.At({{box.low.x, middle, box.high.z}, {box.high.x, middle, box.high.z}}), thick * 1.1, wood.Lit(1.15));
    // Going the same share inwards and upwards keeps the battens on the near slope: for a depth of
    // 2 and a height of 0.8, the lower one is at y = 1.67 and 0.264 up.
    for (double t : {0.33, 0.66})
      paint.Line(stage.At({{box.low.x, box.high.y + (middle - box.high.y) * t, box.low.z + (box.high.z - box.low.z) * t},
                           {box.high.x, box.high.y + (middle - box.high.y) * t, box.low.z + (box.high.z - box.low.z) * t}}),
                 thick * 0.6, wood.Lit(0.92));
  });
}

// A striped cone that says: not here.
void PutCone(Stage& stage, const Part& part) {
  Spot foot = stage.Turn(Spot{part.At(0), part.At(1), 0});
  stage.CastRoundShadow(foot, 0.07, 0.2);
  stage.Add({{foot.x - 0.06, foot.y - 0.06}, {foot.x + 0.06, foot.y + 0.06, 0.25}}, [&stage, foot](Paint& paint) {
    double unit = stage.Unit();
    Dot dot = stage.At(foot);
    // `from` and `to` are shares of the full height of 0.3. The width shrinks to nothing at 1, so
    // the white band fits the edges of the orange one; that one stops at 0.9 and leaves a blunt
    // tip.
    auto band = [&](double from, double to, Tint tint) {
      double a = 0.085 * (1 - from) * unit, b = 0.085 * (1 - to) * unit, low = dot.y - from * 0.3 * unit, high = dot.y - to * 0.3 * unit;
      paint.Fill({{dot.x - a, low}, {dot.x + a, low}, {dot.x + b, high}, {dot.x - b, high}}, tint);
    };
    paint.Oval({dot.x, dot.y + 0.01 * unit}, 0.12 * unit, 0.06 * unit, {0.85, 0.4, 0.2});
    band(0, 0.9, {0.96, 0.5, 0.24});
    band(0.25, 0.5, {1, 0.97, 0.9});
  });
}

// Four lanes that run to the lower left, on the ground or on columns.
void PutHighway(Stage& stage, const Part& part) {
  double width = part.Size(0, 4), length = part.Size(1, 4), high = part.Size(2, 0.3);
  bool hasColumns = part.style == "columns";
  stage.CastShadow({{0.3, 0}, {width - 0.3, length, high * 0.6}}, 0.7);
  if (hasColumns) {
    // The columns lie alike from both edges: for a width of 4 from 0.7 to 1.1 and from 2.9 to 3.3.
    // They end where the deck begins, 0.25 below its top, so the stage puts them behind it.
    for (double x : {0.7, width - 1.1}) {
      Box column{{x, length / 2 - 0.25}, {x + 0.4, length / 2 + 0.25, high - 0.25}};
      stage.Add(column, [&stage, column](Paint& paint) { DrawBox(paint, stage, column, {0.8, 0.8, 0.8}); });
    }
  }
  stage.Add({{0, 0, hasColumns ? high - 0.25 : 0}, {width, length, high}}, [&stage, width, length, high, hasColumns](Paint& paint) {
    Tint concrete{0.84, 0.83, 0.8};
    double unit = stage.Unit(), a = -Lap, b = length + Lap;
    // Only the long side to the lower right is painted; the ends of the deck get no face. The
    // paint goes a little past both ends, while the box for sorting keeps to the cells.
    Side side(stage, {{0, a, hasColumns ? high - 0.25 : 0}, {width, b, high}}, false);
    paint.Fill(side.Area(0, 0, side.length, side.height), concrete.Lit(Light::Right));
    paint.Fill(stage.At({{0, a, high}, {width, a, high}, {width, b, high}, {0, b, high}}), concrete.Lit(1.1));
    paint.Fill(stage.At({{0.2, a, high}, {width - 0.2, a, high}, {width - 0.2, b, high}, {0.2, b, high}}), Asphalt);
    for (double x : {0.32, width - 0.32}) paint.Line(stage.At({{x, a, high}, {x, b, high}}), 0.05 * unit, Marking);
    // With the rail in the middle these dashed lines part the lanes, at 1.12 and 2.88 for a width
    // of 4. Three steps of 1.333 make almost exactly 4, so in a piece of that length the dashes go
    // on evenly into the next.
    for (double x : {width * 0.28, width * 0.72}) {
      for (double y = 0.3; y < length; y += 1.333) paint.Line(stage.At({{x, y, high}, {x, y + 0.65, high}}), 0.05 * unit, Marking);
    }
    // From the far rail to the near one, since a later rail may cover part of an earlier one.
    for (double x : {0.08, width / 2, width - 0.08}) {
      Box rail{{x - 0.05, a, high}, {x + 0.05, b, high + 0.18}};
      Side outer(stage, rail, false);
      paint.Fill(outer.Area(0, 0, outer.length, outer.height), concrete.Lit(Light::Right));
      paint.Fill(stage.At({{x - 0.05, a, high + 0.18}, {x + 0.05, a, high + 0.18}, {x + 0.05, b, high + 0.18}, {x - 0.05, b, high + 0.18}}),
                 concrete.Lit(1.25));
    }
  });
}

// Rails that run to the lower right, on a bridge of stone.
void PutViaduct(Stage& stage, const Part& part) {
  double length = part.Size(0, 4), width = part.Size(1, 1.6), high = part.Size(2, 1.5);
  constexpr double deck = 0.3;
  stage.CastShadow({{0, 0.3}, {length, width + 0.2, high * 0.4}}, 0.5);
  Tint stone{0.86, 0.8, 0.7}, iron{0.5, 0.54, 0.6}, wood{0.6, 0.44, 0.32};
  // Ends at the underside of the deck, so that the deck sorts before it and covers its top.
  Box pier{{length / 2 - 0.3, 0.25}, {length / 2 + 0.3, width - 0.25, high - deck}};
  stage.Add(pier, [&stage, pier, stone](Paint& paint) {
    DrawBox(paint, stage, pier, stone.Lit(0.95));
    DrawBox(paint, stage, {{pier.low.x - 0.1, pier.low.y - 0.1}, {pier.high.x + 0.1, pier.high.y + 0.1, 0.15}}, stone.Lit(0.85));
  });
  stage.Add({{0, 0, high - deck}, {length, width, high}}, [&stage, length, width, high, stone, iron, wood](Paint& paint) {
    double unit = stage.Unit(), a = -Lap, b = length + Lap;
    Side side(stage, {{a, 0, high - deck}, {b, width, high}}, true);
    paint.Fill(side.Area(0, 0, side.length, side.height), stone);
    paint.Fill(side.Area(0, side.height - 0.08, side.length, 0.08), stone.Lit(1.15));
    paint.Fill(stage.At({{a, 0, high}, {b, 0, high}, {b, width, high}, {a, width, high}}), stone.Lit(1.12));
    // The first sleeper lies half a step from the end, so a length of 4 holds eight, and the
    // distance of 0.5 stays the same across the joint to the next piece.
    for (double x = 0.25; x < length; x += 0.5) paint.Line(stage.At({{x, width * 0.2, high}, {x, width * 0.8, high}}), 0.1 * unit, wood);
    for (double y : {width * 0.32, width * 0.68}) paint.Line(stage.At({{a, y, high + 0.03}, {b, y, high + 0.03}}), 0.05 * unit, iron);
  });
}

// A course for small cars: a ring, and two ways across it.
void PutRaceTrack(Stage& stage, const Part& part) {
  double middle = part.Size(0, 4) / 2;
  stage.Ground([&stage, middle](Paint& paint) {
    double wide = middle * 0.76, narrow = middle * 0.38;
    // Eight corners around the middle; for a size of 4, wide is 1.52 and narrow 0.76. The first is
    // added again to close the ring. Corners 0 and 4, and 2 and 6, lie opposite each other, and
    // the empty spot between them in the other two lanes is the middle itself.
    std::vector<Spot> ring{{-wide, -narrow}, {-narrow, -wide}, {narrow, -wide}, {wide, -narrow},
                           {wide, narrow},   {narrow, wide},   {-narrow, wide}, {-wide, narrow}};
    ring.push_back(ring.front());
    std::vector<std::vector<Spot>> lanes{ring, {ring[0], {}, ring[4]}, {ring[2], {}, ring[6]}};
    auto at = [&](double x, double y) { return stage.At({middle + x, middle + y}); };
    // Lays all the lanes in one width and colour: a disc on each corner, which rounds the bends,
    // and a strip between two of them. The size must be above 0, or a strip has no length to
    // divide by.
    auto lay = [&](double half, Tint tint) {
      for (auto& lane : lanes) {
        for (size_t i = 0; i < lane.size(); ++i) {
          std::vector<Dot> round;
          for (int k = 0; k < 24; ++k)
            round.push_back(at(lane[i].x + half * std::cos(k * M_PI / 12), lane[i].y + half * std::sin(k * M_PI / 12)));
          paint.Fill(round, tint);
          if (i == 0) continue;
          Spot a = lane[i - 1], b = lane[i];
          // x and y are at a right angle to the strip and `half` long, so it gets the same width
          // as the discs.
          double length = std::hypot(b.x - a.x, b.y - a.y), x = (b.y - a.y) / length * half, y = (a.x - b.x) / length * half;
          paint.Fill({at(a.x + x, a.y + y), at(b.x + x, b.y + y), at(b.x - x, b.y - y), at(a.x - x, a.y - y)}, tint);
        }
      }
    };
    // From wide to narrow, each time over all lanes. Finishing one lane before the next would draw
    // the borders of the second across the asphalt of the first.
    lay(0.37, {0.91, 0.41, 0.31});
    lay(0.33, White);
    lay(0.27, Asphalt);
    // Lies across the straight at the least y and is just as long as the asphalt is wide, 0.27 to
    // both sides.
    paint.Fill({at(-0.06, -wide - 0.27), at(0.06, -wide - 0.27), at(0.06, -wide + 0.27), at(-0.06, -wide + 0.27)},
               White);  // where a race begins
  });
}

// Posts with a rope between them.
void PutRope(Stage& stage, const Part& part) {
  double width = part.Size(0, 12), depth = part.Size(1, 0), high = part.Size(2, 0.4), length = std::max(width, depth);
  stage.Add({{-0.1, -0.1}, {width + 0.1, depth + 0.1, high}}, [&stage, width, depth, high, length](Paint& paint) {
    // The rope follows the longer of the two sides, from the origin of the stage.
    auto at = [&](double along, double up) { return stage.At(width > depth ? Spot{along, 0, up} : Spot{0, along, up}); };
    double unit = stage.Unit();
    // A length of 12 gets eight stretches, with posts from 0 to 10.5 and none at the end. A
    // stretch is always 1.5, so the length should be a multiple of that; the 0.01 keeps a hair too
    // much from adding another.
    for (double along = 0; along < length - 0.01; along += 1.5) {
      std::vector<Dot> rope;
      // At the posts the rope hangs at 0.86 of their height, in the middle at 0.46.
      for (int i = 0; i <= 8; ++i) rope.push_back(at(along + i * 1.5 / 8, high * (0.86 - 0.4 * std::sin(M_PI * i / 8))));
      paint.Line(rope, 0.035 * unit, {0.95, 0.88, 0.72});
      Dot foot = at(along, 0), head = at(along, high);
      paint.Line({foot, head}, 0.08 * unit, {0.66, 0.45, 0.3});
      paint.Oval(head, 0.05 * unit, 0.05 * unit, {0.93, 0.42, 0.32});
    }
  });
}

void PutBoat(Stage& stage, const Part& part) {
  // The box is fixed while the boat is drawn at `at`, so it sorts rightly only if the recipe keeps
  // the boat around the cell corner {1, 1}.
  stage.Add({{0.4, 0.4}, {1.6, 1.6, 1.6}}, [&stage, part](Paint& paint) {
    double unit = stage.Unit();
    Dot dot = stage.At({part.At(0), part.At(1)});
    Tint hull = part.color.value_or(White), sail = part.trim.value_or(White);
    auto at = [&](double x, double y) { return Dot{dot.x + x * unit, dot.y - y * unit}; };
    paint.Oval(at(0.05, -0.12), 0.85 * unit, 0.22 * unit, White, 0.35);
    // The whole hull goes on dark, then the lighter left part over it, which makes the edge at the
    // bow. Deck, mast and sails follow from the bottom up.
    paint.Fill({at(-0.72, 0.16), at(0.78, 0.2), at(0.52, -0.16), at(-0.5, -0.18)}, hull.Lit(0.86));
    paint.Fill({at(-0.72, 0.16), at(0.02, 0.06), at(0.02, -0.2), at(-0.5, -0.18)}, hull);
    paint.Fill({at(-0.72, 0.16), at(0.02, 0.06), at(0.78, 0.2), at(0.1, 0.26)}, {0.78, 0.56, 0.34});
    paint.Line({at(0.06, 0.15), at(0.06, 1.62)}, 0.05 * unit, {0.62, 0.42, 0.27});
    paint.Fill({at(0, 0.32), at(0, 1.55), at(-0.62, 0.36)}, sail.Lit(1.05));
    paint.Fill({at(0.13, 0.34), at(0.13, 1.42), at(0.6, 0.42)}, sail.Lit(0.88));
    paint.Fill({at(0.06, 1.62), at(0.06, 1.74), at(0.28, 1.68)}, {0.91, 0.41, 0.31});
  });
}
