/*
 * Puts small yard things on the stage: gate, mailbox, logs, notes, parasol, wheel, field, crop,
 * ramp, swing and blanket. A Put function turns the part's place or bounds into the scene, casts a
 * shadow where it has one, and hands the stage a function that does the painting, through Add for
 * what stands and through Ground for what lies flat. Those functions copy boxes and parts but
 * refer to the stage, directly or through a Side, so the stage must outlive them. Within one,
 * later strokes cover earlier ones, so their order is part of the picture.
 */
#include <algorithm>
#include <cmath>
#include <random>

#include "tools/art/Parts.h"
#include "tools/art/Walls.h"

namespace {

constexpr Tint Night{0.09, 0.2, 0.34}, White{1, 1, 1}, Cream{1, 0.973, 0.91}, Wood{0.8, 0.58, 0.35};

// The side of a thin thing that looks to where the building's front does, or nothing if that can't be seen.
std::optional<Side> FrontOf(const Stage& stage, const Box& box) {
  // Side number 0 is the front. SideSeen is asked first for the left of the picture, then for the
  // right, and the Side is built for whichever shows it. The box must be turned already, and
  // callers must test the result before use.
  if (stage.SideSeen(0) == 0) return Side(stage, box, true);
  if (stage.SideSeen(1) == 0) return Side(stage, box, false);
  return {};
}

}  // namespace

// Wide doors for carts and engines.
void PutGate(Stage& stage, const Part& part) {
  Box box = stage.Turn(part.Bounds(1, 0.02, 0.9));
  auto front = FrontOf(stage, box);
  // Turned away, the gate adds nothing to the stage.
  if (!front) return;
  stage.Add(box, [front = *front, part, unit = stage.Unit()](Paint& paint) {
    Tint color = part.color.value_or(Wood).Lit(front.Light());
    double w = front.length, h = front.height;
    // The frame goes first and is larger than the door by 0.05 to the left, to the right and
    // above, so the door painted over it leaves a rim. A door 1 wide gets a frame from -0.05 to
    // 1.05.
    paint.Fill(front.Area(-0.05, 0, w + 0.1, h + 0.05), Cream.Lit(front.Light()));
    paint.FillDown(front.Area(0, 0, w, h), color.Lit(1.06), color.Lit(0.92));
    // Four grooves, at 0.2, 0.4, 0.6 and 0.8 of the height. The window band below runs from 0.62
    // to 0.78 and so fits between the upper two.
    for (int i = 1; i < 5; ++i) paint.Line({front.At(0, h * i / 5), front.At(w, h * i / 5)}, 0.02 * unit, color.Lit(0.8));
    paint.Fill(front.Area(w * 0.12, h * 0.62, w * 0.76, h * 0.16), Tint{0.62, 0.84, 0.93}.Lit(front.Light()));
    // Drawn after the window, so that it parts the glass as well as the wood into two leaves.
    paint.Line({front.At(w / 2, 0), front.At(w / 2, h)}, 0.02 * unit, color.Lit(0.74));
    paint.Fill(front.Area(0, h - 0.05, w, 0.05), Night, 0.2);
  });
}

void PutMailbox(Stage& stage, const Part& part) {
  double s = part.scale;
  Spot foot = stage.Turn(Spot{part.At(0), part.At(1), part.At(2)});
  stage.CastRoundShadow(foot, 0.12 * s, 0.4 * s);
  stage.Add({{foot.x - 0.1, foot.y - 0.1, foot.z}, {foot.x + 0.1, foot.y + 0.1, foot.z + 0.7 * s}}, [&stage, foot, part, s](Paint& paint) {
    Tint red = part.color.value_or(Tint{0.89, 0.36, 0.28});
    double r = 0.12 * s;
    DrawBox(paint, stage, {{foot.x - 0.03, foot.y - 0.03, 0}, {foot.x + 0.03, foot.y + 0.03, 0.3 * s}}, {0.4, 0.42, 0.48});
    DrawBox(paint, stage, {{foot.x - r, foot.y - r, 0.26 * s}, {foot.x + r, foot.y + r, 0.62 * s}}, red);
    // The lid is 1.15 times as wide as the body and comes after it, so its overhang covers the
    // body's upper edge.
    DrawBox(paint, stage, {{foot.x - r * 1.15, foot.y - r * 1.15, 0.62 * s}, {foot.x + r * 1.15, foot.y + r * 1.15, 0.67 * s}},
            red.Lit(1.15));
    // The same box as the red body, so that slot and label lie on its face. That face is 2 * r
    // wide: the slot runs from 0.4 to 1.6 of r and the label from 0.5 to 1.5, both centred.
    auto front = FrontOf(stage, {{foot.x - r, foot.y - r, 0.26 * s}, {foot.x + r, foot.y + r, 0.62 * s}});
    if (!front) return;
    paint.Fill(front->Area(r * 0.4, 0.22 * s, r * 1.2, 0.035 * s), Night, 0.75);
    paint.Fill(front->Area(r * 0.5, 0.07 * s, r, 0.09 * s), Cream.Lit(front->Light()));
  });
}

// Tree trunks in a pile.
void PutLogs(Stage& stage, const Part& part) {
  Box box = stage.Turn(part.Bounds(1.2, 0.6, 0.4));
  stage.CastShadow(box);
  stage.Add(box, [&stage, box](Paint& paint) {
    Tint bark{0.62, 0.42, 0.27}, cut{0.93, 0.77, 0.54};
    bool alongX = box.high.x - box.low.x > box.high.y - box.low.y;
    Spot low = box.low, high = box.high;
    // From here x means along the trunks and y across them, whichever way the pile is turned. The
    // function `at` swaps them back, so the loops need one case instead of two.
    if (!alongX) std::swap(low.x, low.y), std::swap(high.x, high.y);
    auto at = [&](double along, double across, double up) { return stage.At(alongX ? Spot{along, across, up} : Spot{across, along, up}); };
    double r = 0.12, unit = stage.Unit(), light = alongX ? Light::Left : Light::Right;
    // As many logs as fit, but at least two side by side and one row. With 0.6 across and 0.4 up,
    // 0.6 / 0.24 gives 2 logs and 0.4 / 0.21 gives 1 row.
    int wide = std::max(2, int((high.y - low.y) / (2 * r))), tall = std::max(1, int((high.z - low.z) / (1.75 * r)));
    for (int row = 0; row < tall; ++row) {
      // A row has one log fewer than the row under it. Where `tall` exceeds `wide`, the upper rows
      // simply stay empty.
      for (int i = 0; i < wide - row; ++i) {
        // A row starts one radius further in and lies 1.72 radii higher, close to the square root
        // of 3, so logs rest in the hollows below. `lean` shortens a log by 0 to 0.048 at both
        // ends; it comes from the indices, not from chance, so the pile looks the same each time.
        double across = low.y + r * (1 + row) + i * 2 * r, up = r + row * 1.72 * r, lean = (i * 7 + row * 3) % 5 * 0.012;
        Dot from = at(low.x + lean, across, up), to = at(high.x - lean, across, up);
        paint.Line({from, to}, 2 * r * unit * 0.94, bark.Lit(light * (0.92 + (i + row) % 3 * 0.06)));
        paint.Line({{from.x, from.y - r * unit * 0.45}, {to.x, to.y - r * unit * 0.45}}, r * unit * 0.5, bark.Lit(1.18 * light));
        // The sawn end covers the end of the trunk's stroke. It looks to the other visible side
        // than the bark does, hence the opposite light.
        paint.Oval(to, r * unit * 0.86, r * unit * 0.95, cut.Lit(alongX ? Light::Right : Light::Left));
        paint.Oval(to, r * unit * 0.5, r * unit * 0.56, cut.Lit(0.82));
        paint.Oval(to, r * unit * 0.3, r * unit * 0.34, cut.Lit(0.98));
      }
    }
  });
}

// Sheets of paper on a board.
void PutNotes(Stage& stage, const Part& part) {
  Box box = stage.Turn(part.Bounds(1.2, 0.03, 0.7));
  auto front = FrontOf(stage, box);
  if (!front) return;
  stage.Add(box, [front = *front, part, unit = stage.Unit()](Paint& paint) {
    constexpr Tint Papers[] = {{1, 0.98, 0.92}, {1, 0.9, 0.62}, {0.78, 0.91, 0.98}, {1, 0.82, 0.8}};
    // Sheets are stretched to fill the board: a front of 1.2 by 0.7 gives 3 columns and 1 row,
    // with cells 0.4 by 0.7. The lower limits also keep the divisions below from dividing by zero.
    int columns = std::max(2, int(front.length / 0.38)), rows = std::max(1, int(front.height / 0.36));
    double w = front.length / columns, h = front.height / rows;
    for (int i = 0; i < columns * rows; ++i) {
      // The height shifts by 0, 0.08 or 0.04 of a cell in turn, which looks pinned by hand. The
      // highest sheet ends at 0.2 + 0.74 = 0.94 of its cell, so it doesn't reach the row above.
      double u = w * (i % columns + 0.14), v = h * (i / columns + 0.12 + i * 5 % 3 * 0.04);
      // The index runs 0, 3, 2, 1, so one sheet and the next differ in colour.
      paint.Fill(front.Area(u, v, w * 0.72, h * 0.74), Papers[i * 3 % 4].Lit(front.Light()));
      for (double line : {0.25, 0.4, 0.55})
        paint.Line({front.At(u + w * 0.12, v + h * line * 0.9), front.At(u + w * (0.4 + line * 0.3), v + h * line * 0.9)}, 0.016 * unit,
                   Night, 0.35);
      paint.Oval(front.At(u + w * 0.36, v + h * 0.68), 0.025 * unit, 0.025 * unit, {0.9, 0.35, 0.28});
    }
  });
}

// A table under a sunshade.
void PutParasol(Stage& stage, const Part& part) {
  Spot foot = stage.Turn(Spot{part.At(0), part.At(1), 0});
  stage.CastRoundShadow(foot, 0.32, 0.5);
  stage.Add({{foot.x - 0.2, foot.y - 0.2}, {foot.x + 0.2, foot.y + 0.2, 1}}, [&stage, foot, part](Paint& paint) {
    double unit = stage.Unit();
    Tint color = part.color.value_or(Tint{0.91, 0.41, 0.31});
    Dot low = stage.At(foot), table = stage.At({foot.x, foot.y, 0.28}), top = stage.At({foot.x, foot.y, 1.02});
    for (double x : {-0.3, 0.3}) {
      // The darker oval lies lower in the picture, where y grows downwards, and the lighter one
      // over it becomes the seat.
      paint.Oval({low.x + x * unit, low.y + 0.06 * unit}, 0.1 * unit, 0.05 * unit, Wood.Lit(0.75));
      paint.Oval({low.x + x * unit, low.y - 0.06 * unit}, 0.1 * unit, 0.05 * unit, Wood);
    }
    // The pole comes before the table and the shade, which each hide a piece of it.
    paint.Line({low, top}, 0.035 * unit, Cream.Lit(0.9));
    paint.Oval({table.x, table.y + 0.03 * unit}, 0.24 * unit, 0.12 * unit, Cream.Lit(0.8));
    paint.Oval(table, 0.24 * unit, 0.12 * unit, Cream);
    constexpr int Panels = 8;
    // Cloth and cream take turns, so `Panels` must stay even, or two panels of one colour would
    // meet where the circle closes.
    for (int i = 0; i < Panels; ++i) {
      double a = M_PI * 2 * i / Panels, b = M_PI * 2 * (i + 1) / Panels;
      // The rim is an ellipse centred 0.24 below the tip and 0.22 in half height, so even its far
      // edge stays 0.02 under the tip.
      auto rim = [&](double angle) { return Dot{top.x + std::cos(angle) * 0.52 * unit, top.y + (0.24 + std::sin(angle) * 0.22) * unit}; };
      // Light comes from the left: the cosine is negative there and brightens the panel. The first
      // panel, centred at 22.5 degrees on the right, gets about 0.8, and one opposite about 1.16.
      double light = 0.98 - 0.2 * std::cos((a + b) / 2);
      paint.Fill({top, rim(a), rim(b)}, (i % 2 ? Cream : color).Lit(light));
    }
    paint.Oval(top, 0.03 * unit, 0.035 * unit, {0.95, 0.75, 0.25});
  });
}

// The wheel of fortune, with its pointer above.
void PutWheel(Stage& stage, const Part& part) {
  Box box = stage.Turn(part.Bounds(1.5, 0.14, 1.7));
  auto front = FrontOf(stage, box);
  bool isLeft = stage.SideSeen(0) == 0;
  // Cast before the test below, so a wheel turned away still leaves its shadow.
  stage.CastShadow(box, 0.7);
  if (!front) return;
  stage.Add(box, [front = *front, isLeft, unit = stage.Unit(), turn = part.turn](Paint& paint) {
    constexpr Tint Slices[] = {{0.91, 0.41, 0.31}, {1, 0.8, 0.35},     {0.37, 0.69, 0.29},
                               {0.35, 0.65, 0.84}, {0.54, 0.44, 0.69}, {1, 0.97, 0.9}};
    double cx = front.length / 2, cy = front.height * 0.5, r = std::min(cx, cy) * 0.96;
    // A filled disc of 40 corners, one every 9 degrees. The points go through the side, so the
    // circle is slanted like the wall it stands for; `out` sets it before or behind that plane.
    auto ring = [&](double radius, Tint tint, double out) {
      std::vector<Dot> shape;
      for (int i = 0; i < 40; ++i)
        shape.push_back(front.At(cx + std::cos(i * M_PI / 20) * radius, cy + std::sin(i * M_PI / 20) * radius, out));
      paint.Fill(shape, tint);
    };
    ring(r, Tint{0.8, 0.55, 0.18}, isLeft ? -0.1 : -0.1);
    ring(r, Tint{0.97, 0.72, 0.25}.Lit(front.Light()), 0);
    for (int i = 0; i < 12; ++i) {
      std::vector<Dot> slice{front.At(cx, cy)};
      for (int k = 0; k <= 4; ++k) {
        // Dividing by 4.0 keeps the fraction, which whole numbers would drop. The six colours come
        // twice round, so at turn 1 slice 0 lies where slice 6 lay, in the same colour, and a turn
        // from 0 to 1 can repeat without a jump.
        double angle = (i + k / 4.0) * M_PI / 6 + turn * M_PI;  // half a turn looks like none
        slice.push_back(front.At(cx + std::cos(angle) * r * 0.87, cy + std::sin(angle) * r * 0.87));
      }
      paint.Fill(slice, Slices[i % 6].Lit(front.Light()));
      double lamp = i * M_PI / 6 + turn * M_PI;
      paint.Oval(front.At(cx + std::cos(lamp) * r * 0.94, cy + std::sin(lamp) * r * 0.94), 0.03 * unit, 0.03 * unit, Cream);
    }
    ring(r * 0.2, Tint{0.97, 0.72, 0.25}.Lit(front.Light()), 0.02);
    ring(r * 0.1, Cream, 0.03);
    // The pointer leaves out `turn`, so it stands still while the slices move. Its tip, at 0.8 of
    // the radius, reaches over their edge at 0.87.
    paint.Fill({front.At(cx - 0.1, cy + r * 1.08, 0.05), front.At(cx + 0.1, cy + r * 1.08, 0.05), front.At(cx, cy + r * 0.8, 0.05)},
               {0.9, 0.3, 0.28});
  });
}

// Ploughed earth.
void PutField(Stage& stage, const Part& part) {
  Box box = stage.Turn(part.Bounds(2, 1, 0));
  stage.Ground([&stage, box](Paint& paint) {
    Tint earth{0.66, 0.47, 0.32};
    auto [x0, y0, z0] = box.low;
    auto [x1, y1, z1] = box.high;
    paint.Fill(stage.At({{x0, y0}, {x1, y0}, {x1, y1}, {x0, y1}}), earth);
    bool alongX = x1 - x0 > y1 - y0;
    // Furrows follow the longer side, the first 0.13 in and then 0.26 apart. A field 1 across gets
    // four, at 0.13, 0.39, 0.65 and 0.91. PutCrop steps by the same numbers, so with equal bounds
    // and the longer side on x its plants stand on these lines.
    for (double t = (alongX ? y0 : x0) + 0.13; t < (alongX ? y1 : x1) - 0.05; t += 0.26) {
      paint.Line(alongX ? stage.At({{x0 + 0.08, t}, {x1 - 0.08, t}}) : stage.At({{t, y0 + 0.08}, {t, y1 - 0.08}}), 0.1 * stage.Unit(),
                 earth.Lit(1.16));
      paint.Line(
          alongX ? stage.At({{x0 + 0.08, t + 0.08}, {x1 - 0.08, t + 0.08}}) : stage.At({{t + 0.08, y0 + 0.08}, {t + 0.08, y1 - 0.08}}),
          0.05 * stage.Unit(), earth.Lit(0.82));
    }
  });
}

// What grows on it: `scale` is how far, `trim` its ears, or its fruit.
void PutCrop(Stage& stage, const Part& part) {
  Box box = stage.Turn(part.Bounds(2, 1, 0.4));
  stage.Add(box, [&stage, box, part](Paint& paint) {
    double unit = stage.Unit(), tall = part.scale * 0.42;
    Tint stalk = part.color.value_or(Tint{0.45, 0.7, 0.32});
    // Seeded from the part inside the painting function, so painting again gives the same plants.
    // Adding or moving a call to `chance` changes those that follow.
    std::minstd_rand chance(unsigned(part.seed) + 9);
    bool isFruit = part.style == "fruit";
    // This distance also picks the shape further down: over 0.2 a spot becomes a round bush,
    // otherwise three thin stalks.
    double apart = isFruit || part.seed == 2 ? 0.26 : 0.13;
    std::vector<Spot> spots;
    for (double x = box.low.x + 0.13; x < box.high.x - 0.05; x += apart) {
      for (double y = box.low.y + 0.13; y < box.high.y - 0.05; y += 0.26) spots.push_back({x + chance() % 5 * 0.008, y});
    }
    // Far plants first, so near ones cover them. A larger x + y is nearer to the viewer, and the
    // loops above don't give that order.
    std::sort(spots.begin(), spots.end(), [](Spot a, Spot b) { return a.x + a.y < b.x + b.y; });
    for (auto& spot : spots) {
      Dot foot = stage.At(spot);
      if (apart > 0.2) {
        for (int i = 0; i < 3; ++i)
          paint.Oval({foot.x + (i - 1) * 0.07 * unit, foot.y - 0.04 * unit - i % 2 * 0.03 * unit}, (0.05 + tall * 0.15) * unit,
                     (0.035 + tall * 0.1) * unit, stalk.Lit(0.85 + i * 0.12));
        if (isFruit) {
          paint.Oval({foot.x, foot.y - 0.08 * unit}, 0.1 * unit, 0.085 * unit, part.trim->Lit(0.9));
          paint.Oval({foot.x - 0.015 * unit, foot.y - 0.09 * unit}, 0.05 * unit, 0.08 * unit, part.trim->Lit(1.12));
        }
        continue;
      }
      for (int i = -1; i <= 1; ++i) {
        // The 2.0 matters: the remainder is unsigned, and taking a whole 2 from 0 or 1 would wrap
        // to a huge number. As it stands, a stalk strays by at most 0.012.
        double lean = i * 0.045 + (chance() % 5 - 2.0) * 0.006;
        Dot head{foot.x + lean * unit, foot.y - (0.04 + tall) * unit};
        paint.Line({foot, head}, 0.02 * unit, stalk.Lit(0.9 + i * 0.1));
        if (part.trim) paint.Oval(head, 0.026 * unit, 0.06 * unit, part.trim->Lit(0.95 + i * 0.1));
      }
    }
  });
}

// A board that leads down from what stands behind it.
void PutRamp(Stage& stage, const Part& part) {
  // Both boxes are kept, since a turned box no longer tells which end is high. The board is worked
  // out in the unturned recipe, high at y0 and low at y1, and its corners are turned one by one.
  Box recipe = part.Bounds(0.3, 0.8, 0.5), box = stage.Turn(recipe);
  stage.CastShadow({box.low, {box.high.x, box.high.y, 0.2}}, 0.7);
  stage.Add(box, [&stage, recipe, part](Paint& paint) {
    auto [x0, y0, z0] = recipe.low;
    auto [x1, y1, z1] = recipe.high;
    Tint color = part.color.value_or(Tint{0.35, 0.65, 0.84});
    auto at = [&](double x, double y, double z) { return stage.At(stage.Turn(Spot{x, y, z})); };
    paint.Fill({at(x0, y0, z1), at(x1, y0, z1), at(x1, y1, 0.05), at(x0, y1, 0.05)}, color.Lit(1.2));
    // The rails run 0.04 above the board at both ends: z1 + 0.04 at the top, and 0.05 + 0.04 =
    // 0.09 at the foot.
    for (double x : {x0, x1}) paint.Line({at(x, y0, z1 + 0.04), at(x, y1, 0.09)}, 0.05 * stage.Unit(), color.Lit(0.9));
  });
}

void PutSwing(Stage& stage, const Part& part) {
  Box box = stage.Turn(part.Bounds(0.8, 0.4, 0.9));
  stage.CastShadow({box.low, {box.high.x, box.high.y, 0.3}}, 0.4);
  stage.Add(box, [&stage, box](Paint& paint) {
    auto [x0, y0, z0] = box.low;
    auto [x1, y1, z1] = box.high;
    double unit = stage.Unit(), ym = (y0 + y1) / 2, xm = (x0 + x1) / 2;
    bool alongX = x1 - x0 > y1 - y0;
    Tint post{0.9, 0.45, 0.33};
    // The two ends of the top bar, in the middle of the box's short sides. Legs spread from them
    // to the box's edges, and the seats hang at 0.32 and 0.68 of the way between.
    Spot a = alongX ? Spot{x0, ym, z1} : Spot{xm, y0, z1}, b = alongX ? Spot{x1, ym, z1} : Spot{xm, y1, z1};
    for (Spot top : {a, b}) {
      for (double side : {-0.5, 0.5}) {
        Spot foot = alongX ? Spot{top.x, ym + side * (y1 - y0), 0} : Spot{xm + side * (x1 - x0), top.y, 0};
        paint.Line(stage.At({foot, top}), 0.05 * unit, post.Lit(side > 0 ? 1 : 0.8));
      }
    }
    paint.Line(stage.At({a, b}), 0.055 * unit, post.Lit(1.15));
    for (double t : {0.32, 0.68}) {
      Spot hook{a.x + (b.x - a.x) * t, a.y + (b.y - a.y) * t, z1};
      Dot seat = stage.At({hook.x, hook.y, 0.22}), up = stage.At(hook);
      // Ropes are set apart in the picture, not in the scene, so a seat looks equally wide from
      // each facing.
      for (double x : {-0.07, 0.07}) paint.Line({{up.x + x * unit, up.y}, {seat.x + x * unit, seat.y}}, 0.014 * unit, Night, 0.6);
      paint.Fill({{seat.x - 0.1 * unit, seat.y},
                  {seat.x + 0.1 * unit, seat.y},
                  {seat.x + 0.1 * unit, seat.y + 0.05 * unit},
                  {seat.x - 0.1 * unit, seat.y + 0.05 * unit}},
                 {0.35, 0.65, 0.84});
    }
  });
}

void PutBlanket(Stage& stage, const Part& part) {
  Box box = stage.Turn(part.Bounds(1, 0.8, 0));
  stage.Ground([&stage, box, part](Paint& paint) {
    Tint color = part.color.value_or(Tint{0.89, 0.41, 0.3});
    auto [x0, y0, z0] = box.low;
    auto [x1, y1, z1] = box.high;
    paint.Fill(stage.At({{x0, y0}, {x1, y0}, {x1, y1}, {x0, y1}}), Cream);
    constexpr int Squares = 6;
    // Stripes 0, 2 and 4 of six are laid in both directions. Where two cross, the colour is laid
    // twice and comes out stronger, which makes the checks.
    for (int i = 0; i < Squares; i += 2) {
      double x = x0 + (x1 - x0) * i / Squares, y = y0 + (y1 - y0) * i / Squares;
      paint.Fill(stage.At({{x, y0}, {x + (x1 - x0) / Squares, y0}, {x + (x1 - x0) / Squares, y1}, {x, y1}}), color, 0.55);
      paint.Fill(stage.At({{x0, y}, {x1, y}, {x1, y + (y1 - y0) / Squares}, {x0, y + (y1 - y0) / Squares}}), color, 0.55);
    }
  });
}
