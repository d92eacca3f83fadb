/*
 * Turns the parts of buildings, from whole houses to signs and flags, into things a stage can
 * paint. A Put function reads measures from its part, falls back on defaults, has the stage turn
 * the place, and hands over a box with a closure that paints it. The closures copy what they need
 * but hold the stage by reference, so the stage has to outlive them. PutHouse hands over walls and
 * roof as two entries, and PutDormer uses the same roof code. Inside a closure the order of calls
 * matters, since later paint covers earlier paint.
 */
#include "tools/art/Parts.h"

#include <algorithm>
#include <cmath>

#include "tools/art/Walls.h"

namespace {

constexpr Tint Stone{0.79, 0.76, 0.7}, Night{0.09, 0.2, 0.34};

// A stretch along a wall, in the units of side.length. One whose `from` lies above its `to`, such
// as {9e9, -9e9}, is empty and overlaps no window.
struct Opening {
  double from, to;
};

// A row of windows that fills a wall evenly and leaves out what the door takes.
void DrawWindows(Paint& paint, const Side& side, double up, double floor, int columns, WindowStyle style, Opening taken) {
  using enum WindowStyle::Kind;
  bool isWide = style.kind == shop || style.kind == office || style.kind == factory;
  double room = side.length / columns;
  // Broad kinds fill 76% of their column. The others take 42% but stop at 0.32, so a column of
  // 0.72 gives 0.30, and one of 0.98 gives 0.32 instead of 0.41.
  double width = isWide ? room * 0.76 : std::min(0.32, room * 0.42);
  double height = style.kind == shop ? floor * 0.56 : style.kind == tall || style.kind == arch ? floor * 0.62 : floor * 0.46;
  double foot = up + (style.kind == shop ? floor * 0.16 : floor * 0.3);
  for (int i = 0; i < columns; ++i) {
    // Centres the window in its column: a cottage side of 2.1 with three columns has a room of 0.7
    // and a width of 0.294, so the first window starts at 0.35 - 0.147 = 0.203.
    double from = room * (i + 0.5) - width / 2;
    // A partial overlap drops the whole window; one that merely touches the edge of the opening
    // stays.
    if (from < taken.to && from + width > taken.from) continue;
    DrawWindow(paint, side, from, foot, width, height, style);
  }
}

// Paints both visible faces in layers: wall, texture, beams, base, bands, the shade under the
// roof, then door and windows. Openings come last, or bricks and beams would run across them.
void DrawWalls(Paint& paint, const Stage& stage, const Box& box, const Part& part) {
  Tint wall = part.color.value_or(Tint{1, 0.94, 0.81}), trim = part.trim.value_or(Tint{0.64, 0.33, 0.23});
  WindowStyle style{ValueNamed<WindowStyle::Kind>(part.windows, {}), trim};
  double floor = (box.high.z - box.low.z) / part.floors;
  // The inner faces at x0 and y0 and the floor go first, because the near walls painted below have
  // to hide part of them.
  if (part.top == "none") {  // one looks inside
    auto [x0, y0, z0] = box.low;
    auto [x1, y1, z1] = box.high;
    paint.Fill(stage.At({{x0, y0, z0}, {x1, y0, z0}, {x1, y0, z1}, {x0, y0, z1}}), wall.Lit(0.82));
    paint.Fill(stage.At({{x0, y0, z0}, {x0, y1, z0}, {x0, y1, z1}, {x0, y0, z1}}), wall.Lit(0.66));
    paint.Fill(stage.At({{x0, y0, z0}, {x1, y0, z0}, {x1, y1, z0}, {x0, y1, z0}}), Stone.Lit(0.85));
  }
  for (bool isLeft : {true, false}) {
    Side side(stage, box, isLeft);
    double light = side.Light();
    paint.FillDown(side.Area(0, 0, side.length, side.height), wall.Lit(light + 0.03), wall.Lit(light - 0.05));
    if (part.style == "brick") {
      // Courses start one step up, so none falls on the ground line: a wall of 1.1 gets twelve,
      // from 0.09 to 1.08.
      for (double up = 0.09; up < side.height; up += 0.09)
        paint.Line({side.At(0, up), side.At(side.length, up)}, 0.012 * stage.Unit(), wall.Lit(light * 0.86), 0.6);
    }
    if (part.style == "wood") {
      for (double up = 0.15; up < side.height; up += 0.15)
        paint.Line({side.At(0, up), side.At(side.length, up)}, 0.016 * stage.Unit(), wall.Lit(light * 0.82), 0.5);
    }
    if (part.style == "timber") {
      Tint beam = trim.Lit(light);
      // Five posts share the width. The last would begin where the wall ends, so it is drawn back
      // by its own thickness: on a side of 2 they start at 0, 0.5, 1, 1.5 and 1.95.
      for (int i = 0; i <= 4; ++i) {
        double u = std::min(side.length - 0.05, side.length * i / 4);
        paint.Fill(side.Area(u, 0, 0.05, side.height), beam);
      }
      // One beam more than there are floors, since both foot and top get one; the top one is
      // lowered by its thickness to stay on the wall.
      for (int i = 0; i <= part.floors; ++i) paint.Fill(side.Area(0, std::min(side.height - 0.06, floor * i), side.length, 0.06), beam);
    }
    // Quoins and a base that the rain has darkened.
    paint.Fill(side.Area(0, 0, side.length, 0.1), Stone.Lit(light));
    // Bands mark the joints between storeys, hence the count from 1 to floors - 1. A single storey
    // has no joint.
    if (part.floors > 1 && part.style.empty()) {
      for (int i = 1; i < part.floors; ++i) paint.Fill(side.Area(0, floor * i - 0.03, side.length, 0.045, 0.02), wall.Lit(light * 1.1));
    }
    if (part.top != "none") paint.Fill(side.Area(0, side.height - 0.13, side.length, 0.13), Night, 0.13);

    // Maps the drawn side to the part's own numbering, in which 0 is the front. Door and column
    // count thus follow the front as the stage turns, and are left out when it faces away.
    int seen = stage.SideSeen(isLeft ? 0 : 1);
    bool isFront = seen == 0;
    // A missing door becomes -1 and fails the test below. A given one is a fraction of the side's
    // length, so 0 is still a door.
    double door = part.door.value_or(-1);
    Opening taken{9e9, -9e9};
    // Rounds to the nearest count and keeps at least one: a side of 2.1 gets 3 columns, or 2 with
    // shutters, which need more room.
    int columns = std::max(1, int(std::lround(side.length / (part.windows == "shutters" ? 0.98 : 0.72))));
    if (isFront && part.columns) columns = *part.columns;
    if (isFront && door >= 0) {
      // Centres the door on its fraction but keeps it 0.1 away from both corners. std::clamp needs
      // its lower bound to be no greater than the upper, which asks for a side of at least 0.5.
      double width = 0.3, from = std::clamp(side.length * door - width / 2, 0.1, side.length - width - 0.1);
      // Adds 0.1 on both sides of the door. At 0.5 on a side of 2.1 the door spans 0.9 to 1.2 and
      // takes 0.8 to 1.3, which removes the middle one of three windows.
      taken = {from - 0.1, from + width + 0.1};
      DrawDoor(paint, side, from, width, std::min(0.66, floor * 0.8), trim);
    }
    // The door blocks windows on the ground floor alone; higher floors get the empty opening.
    for (int i = 0; i < part.floors; ++i) DrawWindows(paint, side, floor * i, floor, columns, style, i ? Opening{9e9, -9e9} : taken);
  }
}

// Collects colours and measures in a Roof and picks the painter by `top`, where an empty name
// means a gable. An unknown name throws while the closure runs, not in the Put function itself.
void DrawRoof(Paint& paint, const Stage& stage, const Box& box, const Part& part) {
  Roof roof;
  roof.color = part.roof.value_or(Tint{0.89, 0.41, 0.3});
  // The default has to match the one in DrawWalls, or the roof's wall parts would differ from the
  // walls below.
  roof.wall = part.color.value_or(Tint{1, 0.94, 0.81});
  double width = box.high.x - box.low.x, depth = box.high.y - box.low.y;
  // The shorter side sets the height: a house of 2.1 by 1.9 rises 1.9 * 0.42 = 0.798.
  roof.rise = part.rise.value_or(std::min(width, depth) * 0.42);
  roof.over = part.over.value_or(0.14);
  // `ridge` speaks of the part's own axes, while the box is already turned. Without it the ridge
  // follows the longer side, and x wins a tie. For 2.1 by 1.9 on a turned stage the box is 1.9
  // wide and 2.1 deep, so this is true, and the next line flips it to run along the box's y.
  bool alongRecipeX = part.ridge.empty() ? (stage.IsTurned() ? depth >= width : width >= depth) : part.ridge == "x";
  roof.alongX = alongRecipeX != stage.IsTurned();
  // PutHouse adds no roof for "none", but PutDormer calls this function whatever its top.
  if (part.top == "none") return;
  if (part.top.empty() || part.top == "gable") DrawGable(paint, stage, box, roof);
  else if (part.top == "hip") DrawHip(paint, stage, box, roof);
  else if (part.top == "flat") DrawFlat(paint, stage, box, roof);
  else if (part.top == "saw") DrawSaw(paint, stage, box, roof);
  else if (part.top == "dome") DrawDome(paint, stage, box, roof);
  else throw DataError("top", "\"" + part.top + "\" is none of gable, hip, flat, saw, dome, none");
}

}  // namespace

// Walls with a roof; several of them make a bigger house.
void PutHouse(Stage& stage, const Part& part) {
  Box box = stage.Turn(part.Bounds(2.1, 1.9, 1.1));
  // A part with hardly any height serves as a bare roof, and its walls throw no shadow.
  bool isRoofAlone = box.high.z - box.low.z < 0.05;
  // The shadow uses a fixed allowance for the roof, 0.4 or 0.1, and not its actual rise.
  double top = box.high.z + (part.top == "flat" || part.top == "none" ? 0.1 : 0.4);
  if (!isRoofAlone) stage.CastShadow({box.low, {box.high.x, box.high.y, top}});
  stage.Add(box, [&stage, box, part](Paint& paint) { DrawWalls(paint, stage, box, part); });
  // The roof's entry starts where the walls end and is 0.2 high, whatever the rise.
  Box above{{box.low.x, box.low.y, box.high.z}, {box.high.x, box.high.y, box.high.z + 0.2}};
  if (part.top != "none") stage.Add(above, [&stage, box, part](Paint& paint) { DrawRoof(paint, stage, box, part); });
}

// A box without windows: crates, steps, machines on a roof.
void PutBox(Stage& stage, const Part& part) {
  Box box = stage.Turn(part.Bounds(0.4, 0.4, 0.4));
  Tint color = part.color.value_or(Tint{0.79, 0.56, 0.29});
  // Boxes set on top of something else have a low.z above 0 and cast no shadow on the ground.
  if (box.low.z == 0) stage.CastShadow(box);
  stage.Add(box, [&stage, box, part, color](Paint& paint) {
    DrawBox(paint, stage, box, color, part.roof);
    if (part.style != "crate") return;
    for (bool isLeft : {true, false}) {
      Side side(stage, box, isLeft);
      double edge = 0.05;
      Tint slat = color.Lit(side.Light() * 0.84);
      // A frame 0.05 inside the edge and one diagonal brace, in a darker tone of the lit face.
      paint.Line(side.Area(edge, edge, side.length - 2 * edge, side.height - 2 * edge), 0.03 * stage.Unit(), slat);
      paint.Line({side.At(edge, edge), side.At(side.length - edge, side.height - edge)}, 0.03 * stage.Unit(), slat);
    }
  });
}

void PutChimney(Stage& stage, const Part& part) {
  Box box = stage.Turn(part.Bounds(0.2, 0.2, 0.55));
  Tint color = part.color.value_or(Tint{0.73, 0.45, 0.35});
  stage.Add(box, [&stage, box, color](Paint& paint) {
    DrawBox(paint, stage, box, color);
    Box cap = box;
    // The cap is the top 0.09 of the chimney, widened by 0.03 all round, so the total height stays
    // as given.
    cap.low.z = box.high.z - 0.09;
    cap.low.x -= 0.03, cap.low.y -= 0.03, cap.high.x += 0.03, cap.high.y += 0.03;
    DrawBox(paint, stage, cap, color.Lit(1.1));
    double in = 0.05;
    // The mouth goes on last, or the cap's top would cover it. On the default width of 0.2 it is
    // 0.1 wide.
    paint.Fill(stage.At({{box.low.x + in, box.low.y + in, box.high.z},
                         {box.high.x - in, box.low.y + in, box.high.z},
                         {box.high.x - in, box.high.y - in, box.high.z},
                         {box.low.x + in, box.high.y - in, box.high.z}}),
               {0.25, 0.2, 0.22});
  });
}

// A round one: factory stacks, silos, tanks and columns.
void PutDrum(Stage& stage, const Part& part) {
  double radius = part.Size(0, 0.3) / 2, height = part.Size(2, 1.6);
  // The part's place is a corner, so the radius is added before turning: a turned centre is still
  // the centre, but a turned corner may become another one.
  Spot foot = stage.Turn(Spot{part.At(0) + radius, part.At(1) + radius, part.At(2)});
  Box box{{foot.x - radius, foot.y - radius, foot.z}, {foot.x + radius, foot.y + radius, foot.z + height}};
  Tint color = part.color.value_or(Tint{0.8, 0.78, 0.74});
  if (foot.z == 0) stage.CastShadow(box);
  stage.Add(box, [&stage, part, foot, radius, height, color](Paint& paint) {
    // Half the width and half the height of the oval that a level circle makes in the picture.
    double wide = radius * 1.41 * stage.Unit(), flat = wide / 2;
    // Paints a band of the drum between two heights as upright strips from left to right, whose
    // ends follow the near half of the oval. `grow` widens it.
    auto ring = [&](double from, double to, double grow, Tint tint, bool hasLid = true) {
      Dot low = stage.At({foot.x, foot.y, foot.z + from}), high = stage.At({foot.x, foot.y, foot.z + to});
      constexpr int Strips = 14;
      for (int i = 0; i < Strips; ++i) {  // light runs round it
        double a = -1 + 2.0 * i / Strips, b = -1 + 2.0 * (i + 1) / Strips;
        // How far the near rim hangs below the centre at t: `flat` in the middle, 0 at both ends.
        // The max keeps a rounding error from reaching sqrt as a negative number.
        auto sag = [&](double t) { return std::sqrt(std::max(0.0, 1 - t * t)) * flat * grow; };
        paint.Fill({{low.x + a * wide * grow, low.y + sag(a)},
                    {low.x + b * wide * grow, low.y + sag(b)},
                    {high.x + b * wide * grow, high.y + sag(b)},
                    {high.x + a * wide * grow, high.y + sag(a)}},
                   tint.Lit(1.08 - 0.42 * std::pow(double(i) / Strips, 1.4)));
      }
      if (hasLid) paint.Oval(high, wide * grow, flat * grow, tint.Lit(Light::Top));
    };
    ring(0, height, 1, color);
    // A band halfway up gets no lid, which would lie across the wall above it.
    if (part.trim) ring(height * 0.56, height * 0.76, 1, *part.trim, false);
    if (part.roof) ring(height - 0.12, height, 1.12, *part.roof);
    if (part.top == "open") paint.Oval(stage.At({foot.x, foot.y, foot.z + height}), wide * 0.78, flat * 0.78, {0.28, 0.27, 0.32});
    if (part.top == "dome" || part.top == "cone") {
      Box top{{foot.x - radius, foot.y - radius, foot.z}, {foot.x + radius, foot.y + radius, foot.z + height}};
      // Without a rise of its own, a dome or cone stands 1.2 times the radius high.
      Roof roof{part.roof.value_or(color), color, part.rise.value_or(radius * 1.2), 0.02, true};
      if (part.top == "dome") return DrawDome(paint, stage, top, roof);
      Dot tip = stage.At({foot.x, foot.y, foot.z + height + roof.rise}), base = stage.At({foot.x, foot.y, foot.z + height});
      constexpr int Strips = 14;
      for (int i = 0; i < Strips; ++i) {
        // The eaves reach 12% past the drum, so t runs from -1.12 to 1.12, and 1.2544 below is
        // 1.12 squared.
        double a = -1.12 + 2.24 * i / Strips, b = -1.12 + 2.24 * (i + 1) / Strips;
        auto sag = [&](double t) { return std::sqrt(std::max(0.0, 1.2544 - t * t)) * flat; };
        paint.Fill({{base.x + a * wide, base.y + sag(a)}, {base.x + b * wide, base.y + sag(b)}, tip},
                   roof.color.Lit(1.14 - 0.42 * std::pow(double(i) / Strips, 1.3)));
      }
    }
  });
}

// Stripes over a shop's window, on the front of what stands at the same place.
void PutAwning(Stage& stage, const Part& part) {
  Box box = part.Bounds(1, 0.3, 0.9);
  // With the front turned away there is nothing to show, so nothing is added.
  if (stage.SideSeen(0) != 0 && stage.SideSeen(1) != 0) return;
  bool isLeft = stage.SideSeen(0) == 0;
  Box turned = stage.Turn(box);
  stage.Add(turned, [&stage, turned, part, isLeft](Paint& paint) {
    // Flattening the box along the way it faces puts its visible side on the back plane: with y
    // from 1.9 to 2.2, the left side moves to 1.9.
    Box wall = turned;  // it hangs on the back of its box
    (isLeft ? wall.high.y : wall.high.x) = isLeft ? turned.low.y : turned.low.x;
    Side side(stage, wall, isLeft);
    DrawAwning(paint, side, 0, turned.high.z - turned.low.z, side.length, part.Size(1, 0.3), part.color.value_or(Tint{0.91, 0.41, 0.31}));
  });
}

void PutFlag(Stage& stage, const Part& part) {
  Spot foot = stage.Turn(Spot{part.At(0), part.At(1), part.At(2)});
  double height = part.Size(2, 0.9);
  Box box{{foot.x - 0.03, foot.y - 0.03, foot.z}, {foot.x + 0.03, foot.y + 0.03, foot.z + height}};
  stage.Add(box, [&stage, foot, height, part](Paint& paint) {
    double unit = stage.Unit();
    Dot low = stage.At(foot), high = stage.At({foot.x, foot.y, foot.z + height});
    paint.Line({low, high}, 0.035 * unit, {0.93, 0.9, 0.84});
    paint.Oval(high, 0.035 * unit, 0.035 * unit, {0.95, 0.75, 0.25});
    Tint color = part.color.value_or(Tint{0.91, 0.41, 0.31});
    std::vector<Dot> cloth, back;
    for (int i = 0; i <= 8; ++i) {
      // The root of t holds the cloth still at the pole and lets it swing at the free end. One
      // whole `turn` is one full wave, so 0 and 1 give the same picture and a loop closes.
      double t = i / 8.0, wave = std::sin(t * 5 - part.turn * 2 * M_PI) * 0.045 * std::sqrt(t) * unit;
      cloth.push_back({high.x + t * 0.45 * unit, high.y + 0.04 * unit + wave});
      back.push_back({high.x + t * 0.45 * unit, high.y + 0.3 * unit + wave});
    }
    // The lower edge is added backwards, so the outline runs round the cloth without crossing
    // itself.
    cloth.insert(cloth.end(), back.rbegin(), back.rend());
    paint.Fill(cloth, color);
  });
}

// A clock on both visible sides of a tower.
void PutClock(Stage& stage, const Part& part) {
  Box box = stage.Turn(part.Bounds(0.6, 0.6, 0.5));
  stage.Add(box, [&stage, box](Paint& paint) {
    for (bool isLeft : {true, false}) {
      Side side(stage, box, isLeft);
      double r = side.length * 0.36 * stage.Unit();
      Dot middle = side.At(side.length / 2, side.height / 2);
      paint.Oval(middle, r * 0.94, r * 1.12, Tint{0.71, 0.55, 0.29}.Lit(side.Light()));
      paint.Oval(middle, r * 0.76, r * 0.92, Tint{1, 0.99, 0.95}.Lit(side.Light()));
      paint.Line({middle, {middle.x, middle.y - r * 0.62}}, r * 0.14, {0.35, 0.27, 0.2});
      // The short hand tilts down on the left wall and up on the right one, to follow the slant of
      // each.
      paint.Line({middle, {middle.x + r * 0.38, middle.y + (isLeft ? 0.2 : -0.2) * r}}, r * 0.14, {0.35, 0.27, 0.2});
    }
  });
}

// A small gable with a window, to set into a roof.
void PutDormer(Stage& stage, const Part& part) {
  // Works on a copy, because the roof code reads ridge, over and rise from the part it is given.
  Part small = part;
  if (small.size.empty()) small.size = {0.46, 0.5, 0.36};
  small.columns = 1;
  small.ridge = "y";
  small.over = part.over.value_or(0.07);
  small.rise = part.rise.value_or(0.2);
  Box box = stage.Turn(small.Bounds(0.46, 0.5, 0.36));
  stage.Add({box.low, {box.high.x, box.high.y, box.high.z + 0.2}}, [&stage, box, small](Paint& paint) {
    Tint wall = small.color.value_or(Tint{1, 0.94, 0.81});
    for (bool isLeft : {true, false}) {
      Side side(stage, box, isLeft);
      paint.Fill(side.Area(0, 0, side.length, side.height), wall.Lit(side.Light()));
      // The window goes on a side with an even number, such as the front, and the other visible
      // side stays plain.
      if (stage.SideSeen(isLeft ? 0 : 1) % 2 == 0)
        DrawWindow(paint, side, side.length / 2 - 0.11, 0.07, 0.22, 0.25, {WindowStyle::Kind::cottage, wall});
    }
    DrawRoof(paint, stage, box, small);
  });
}

// Letters say what a shop sells; a picture does too, and needs no translation.
void PutSign(Stage& stage, const Part& part) {
  Box box = stage.Turn(part.Bounds(0.9, 0.08, 0.28));
  stage.Add(box, [&stage, box, part](Paint& paint) {
    Tint board = part.color.value_or(Tint{0.25, 0.5, 0.57}), mark = part.trim.value_or(Tint{1, 0.95, 0.85});
    DrawBox(paint, stage, box, board);
    // An even side carries the picture, so the sign shows it from behind as well.
    bool isLeft = stage.SideSeen(0) % 2 == 0;
    Side side(stage, box, isLeft);
    paint.Line(side.Area(0.035, 0.035, side.length - 0.07, side.height - 0.07), 0.02 * stage.Unit(), mark.Lit(side.Light()));
    // `r` is in wall units, as At and Area expect; Oval takes its radii in picture units, hence
    // the factor `unit`. The default board of 0.9 by 0.28 gives r = 0.084.
    double middle = side.length / 2, up = side.height / 2, unit = stage.Unit(), r = std::min(side.height, side.length) * 0.3;
    Tint lit = mark.Lit(side.Light());
    if (part.style == "bread") {
      paint.Oval(side.At(middle, up), r * 1.9 * unit, r * 0.85 * unit, Tint{0.93, 0.66, 0.33}.Lit(side.Light()));
      for (double x : {-0.8, 0.0, 0.8})
        paint.Line({side.At(middle + x * r - 0.02, up - r * 0.4), side.At(middle + x * r + 0.03, up + r * 0.5)}, 0.03 * unit, lit);
    } else if (part.style == "flower") {
      for (int i = 0; i < 6; ++i) {
        double angle = i * M_PI / 3;
        paint.Oval(side.At(middle + std::cos(angle) * r * 0.75, up + std::sin(angle) * r * 0.75), r * 0.5 * unit, r * 0.5 * unit,
                   Tint{1, 0.6, 0.7}.Lit(side.Light()));
      }
      paint.Oval(side.At(middle, up), r * 0.42 * unit, r * 0.42 * unit, {1, 0.82, 0.35});
    } else if (part.style == "cup") {
      paint.Fill(side.Area(middle - r * 0.8, up - r * 0.8, r * 1.5, r * 1.5), lit);
      paint.Oval(side.At(middle + r * 0.9, up), r * 0.4 * unit, r * 0.45 * unit, lit);
    } else if (part.style == "cross") {
      paint.Fill(side.Area(middle - r * 0.3, up - r, r * 0.6, r * 2), lit);
      paint.Fill(side.Area(middle - r, up - r * 0.3, r * 2, r * 0.6), lit);
    } else if (part.style == "star") {
      std::vector<Dot> star;
      for (int i = 0; i < 10; ++i) {
        // Ten corners, 36 degrees apart from straight up, alternate between the tips at 1.15 r and
        // the notches at 0.5 r.
        double angle = M_PI / 2 + i * M_PI / 5, reach = i % 2 ? r * 0.5 : r * 1.15;
        star.push_back(side.At(middle + std::cos(angle) * reach, up + std::sin(angle) * reach));
      }
      paint.Fill(star, Tint{1, 0.82, 0.35}.Lit(side.Light()));
    } else if (part.style == "book") {
      for (double way : {-1.0, 1.0}) {
        paint.Fill({side.At(middle, up - r * 0.9), side.At(middle + way * r * 1.7, up - r * 0.6), side.At(middle + way * r * 1.7, up + r),
                    side.At(middle, up + r * 0.7)},
                   mark.Lit(side.Light() * (way < 0 ? 0.86 : 1)));
      }
    } else if (part.style == "coin") {
      paint.Oval(side.At(middle, up), r * 1.25 * unit, r * 1.35 * unit, Tint{0.9, 0.6, 0.15}.Lit(side.Light()));
      paint.Oval(side.At(middle, up), r * 1.05 * unit, r * 1.15 * unit, Tint{1, 0.8, 0.3}.Lit(side.Light()));
      paint.Fill(side.Area(middle - r * 0.12, up - r * 0.6, r * 0.24, r * 1.2), Tint{0.79, 0.48, 0.07});
    } else if (part.style.empty()) {
      for (int i = 0; i < 3; ++i)
        paint.Line({side.At(middle - r * 1.6, up + r * (i - 1) * 0.7), side.At(middle + r * (i == 2 ? 0.6 : 1.6), up + r * (i - 1) * 0.7)},
                   0.03 * unit, lit);
    }
  });
}

// It looks out of the slit in a dome, whose middle, radius and rise it is given.
void PutTelescope(Stage& stage, const Part& part) {
  Spot middle{part.At(0), part.At(1), part.At(2)};
  // Gives a point over the dome, leaning towards the part's y. A reach of 1 lies on the shell, and
  // more is outside. It turns the point itself, so `middle` must stay unturned.
  auto above = [&stage, middle, radius = part.Size(0, 1), rise = part.Size(2, 1)](double angle, double reach) {  // 0 is the top
    double out = reach * radius * std::sin(angle);
    return stage.Turn(Spot{middle.x, middle.y + out, middle.z + reach * rise * std::cos(angle)});
  };
  Spot foot = above(0.8, 1);
  stage.Add({foot, {foot.x + 0.1, foot.y + 0.1, foot.z + 0.1}}, [&stage, above](Paint& paint) {
    double unit = stage.Unit();
    std::vector<Dot> slit;
    for (double angle = 0.05; angle < 1.15; angle += 0.1) slit.push_back(stage.At(above(angle, 1)));
    Dot eye = stage.At(above(0.7, 1.35));
    paint.Line(slit, 0.34 * unit, {0.17, 0.24, 0.36});
    // The tube starts just inside the shell at 0.9 and ends at 1.35; painted after the slit, it
    // seems to come out of it.
    paint.Line({stage.At(above(0.7, 0.9)), eye}, 0.24 * unit, {0.95, 0.75, 0.35});
    paint.Oval(eye, 0.13 * unit, 0.13 * unit, {0.75, 0.9, 0.98});
  });
}
