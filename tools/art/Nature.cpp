/*
 * Turns grounds, plants, stones and a hill into things a stage can paint. Lots, paths and pools go
 * to the stage's ground, while the others are added with a box, most of them after casting a
 * shadow. Closures hold the stage by reference, the hill's through its Hill, so the stage has to
 * outlive them. Where chance shapes a thing, its generator is made anew inside the closure from a
 * seed, and the draws are used up in sequence. An extra draw in the middle therefore changes what
 * follows it.
 */
#include <algorithm>
#include <cmath>
#include <random>

#include "tools/art/Parts.h"
#include "tools/art/Walls.h"

namespace {

constexpr Tint Night{0.09, 0.2, 0.34}, White{1, 1, 1}, Leaf{0.37, 0.69, 0.29};

// A small source of numbers that depends on its seed alone, so a thing painted again gets the same
// draws.
class Chance {
 public:
  // Spreads neighbouring seeds apart and skips the first three numbers, since a linear generator
  // starts out alike for seeds that are close. The unsigned product wraps without harm for large
  // or negative seeds.
  explicit Chance(int seed) : engine(unsigned(seed) * 7919 + 17) { engine.discard(3); }
  // Both ends can occur: a remainder of 0 gives `low` and 10006 gives `high`.
  double Between(double low, double high) { return low + (high - low) * (engine() % 10007) / 10006.0; }
  // Gives 0 to count - 1. The count must be above 0, as it is the divisor.
  int Below(int count) { return int(engine() % unsigned(count)); }

 private:
  std::minstd_rand engine;
};

// A square box that stands on the foot, with the foot in the middle of its base.
Box Around(Spot foot, double radius, double height) {
  return {{foot.x - radius, foot.y - radius, foot.z}, {foot.x + radius, foot.y + radius, foot.z + height}};
}

// Here the part's place is the middle of the foot, not a corner as for parts that use Bounds.
Spot FootOf(const Stage& stage, const Part& part) { return stage.Turn(Spot{part.At(0), part.At(1), part.At(2)}); }

// A crown of round leaves: dark ones below and to the right, light ones where the sun comes from.
void DrawCrown(Paint& paint, Dot middle, double radius, Tint color, Chance& chance) {
  // Place and size are fractions of the crown's radius. y grows downwards, so negative values lie
  // higher.
  struct Puff {
    double x, y, r, light;
  };
  // The order is that of painting: large dark puffs first, then smaller and lighter ones above
  // them. The last and lightest sits at the upper left.
  std::vector<Puff> puffs{{0.05, 0.22, 0.86, 0.7},  {0.42, 0.12, 0.6, 0.74},    {-0.42, 0.16, 0.62, 0.86}, {0, -0.02, 0.82, 0.92},
                          {0.34, -0.26, 0.52, 0.9}, {-0.36, -0.24, 0.56, 1.04}, {-0.02, -0.46, 0.52, 1.1}, {-0.2, -0.34, 0.42, 1.2}};
  for (auto& puff : puffs) {
    double r = radius * puff.r * chance.Between(0.92, 1.06);
    paint.Oval({middle.x + puff.x * radius, middle.y + puff.y * radius}, r, r * 0.94, color.Lit(puff.light));
  }
  for (int i = 0; i < 14; ++i) {  // single leaves catch the light
    // With y pointing down, these angles run from the lower left over the top to the upper right,
    // so the shaded lower right gets no leaves.
    double angle = chance.Between(2.4, 5.6), reach = chance.Between(0.15, 0.85) * radius;
    // Every third leaf, starting with the first, is dark: 5 of the 14.
    paint.Oval({middle.x + std::cos(angle) * reach - radius * 0.05, middle.y + std::sin(angle) * reach}, radius * 0.09, radius * 0.07,
               color.Lit(i % 3 ? 1.3 : 0.82), 0.55);
  }
}

// The trunk narrows from 1.4 to 0.8 times `width`. A darker strip over its right part makes it
// look round.
void DrawTrunk(Paint& paint, Dot foot, double width, double height) {
  Tint bark{0.55, 0.36, 0.23};
  paint.Fill({{foot.x - width * 0.7, foot.y},
              {foot.x + width * 0.7, foot.y},
              {foot.x + width * 0.4, foot.y - height},
              {foot.x - width * 0.4, foot.y - height}},
             bark);
  paint.Fill({{foot.x + width * 0.1, foot.y},
              {foot.x + width * 0.7, foot.y},
              {foot.x + width * 0.4, foot.y - height},
              {foot.x + width * 0.05, foot.y - height}},
             bark.Lit(0.76));
}

}  // namespace

// The ground that belongs to a building.
void PutLot(Stage& stage, const Part& part) {
  Box box = stage.Turn(part.Bounds(1, 1, 0));
  // Goes to the ground, not among the things with a height, and so needs no box or shadow.
  stage.Ground([&stage, box, part](Paint& paint) {
    double in = 0.04, unit = stage.Unit();
    auto [x0, y0, z0] = box.low;
    auto [x1, y1, z1] = box.high;
    auto area = stage.At({{x0 + in, y0 + in}, {x1 - in, y0 + in}, {x1 - in, y1 - in}, {x0 + in, y1 - in}});
    bool isGrass = part.style.empty() || part.style == "grass";
    // A style other than grass and sand gets the pale stone colour, "field" included, unless the
    // part brings its own.
    Tint color = part.color.value_or(isGrass                ? Tint{0.69, 0.86, 0.46}
                                     : part.style == "sand" ? Tint{0.95, 0.87, 0.66}
                                                            : Tint{0.86, 0.83, 0.75});
    Tint rim = isGrass ? Tint{0.82, 0.92, 0.62} : color.Lit(1.35);
    paint.Fill(area, color);
    Chance chance(part.seed);
    if (isGrass) {
      // Stripes of 0.25 alternate with plain grass and are cut at the edge: a lot of 1 has them
      // from 0.04 to 0.29 and from 0.54 to 0.79. The 0.01 prevents a sliver at the end.
      for (double x = x0 + in; x < x1 - in - 0.01; x += 0.5)  // the marks of the mower
        paint.Fill(stage.At({{x, y0 + in}, {std::min(x + 0.25, x1 - in), y0 + in}, {std::min(x + 0.25, x1 - in), y1 - in}, {x, y1 - in}}),
                   White, 0.09);
      // Four tufts per unit of area, rounded down, so a lot below 0.25 has none.
      for (int i = 0; i < int((x1 - x0) * (y1 - y0) * 4); ++i) {
        Dot dot = stage.At({chance.Between(x0 + 0.1, x1 - 0.1), chance.Between(y0 + 0.1, y1 - 0.1)});
        paint.Line({{dot.x - 0.03 * unit, dot.y}, {dot.x - 0.045 * unit, dot.y - 0.07 * unit}}, 0.016 * unit, color.Lit(0.78));
        paint.Line({dot, {dot.x + 0.02 * unit, dot.y - 0.09 * unit}}, 0.016 * unit, color.Lit(0.78));
      }
    } else if (part.style == "paved" || part.style == "plaza") {
      double tile = part.style == "plaza" ? 0.5 : 0.34;
      for (double x = x0 + in + tile; x < x1 - in; x += tile)
        paint.Line(stage.At({{x, y0 + in}, {x, y1 - in}}), 0.014 * unit, color.Lit(0.86), 0.8);
      for (double y = y0 + in + tile; y < y1 - in; y += tile)
        paint.Line(stage.At({{x0 + in, y}, {x1 - in, y}}), 0.014 * unit, color.Lit(0.86), 0.8);
      for (int i = 0; i < int((x1 - x0) * (y1 - y0)); ++i) {
        // Picks among the whole tiles that fit, counted from the same corner as the joints, so the
        // tint fills a tile exactly. A paved lot of 1 has 0.92 / 0.34, thus 2 choices each way.
        // The max keeps Below from getting 0 on a tiny lot.
        double x = x0 + in + tile * chance.Below(std::max(1, int((x1 - x0 - 2 * in) / tile))),
               y = y0 + in + tile * chance.Below(std::max(1, int((y1 - y0 - 2 * in) / tile)));
        paint.Fill(stage.At({{x, y}, {x + tile, y}, {x + tile, y + tile}, {x, y + tile}}), i % 2 ? White : Night, i % 2 ? 0.16 : 0.05);
      }
    } else if (part.style == "field") {
      // A dark furrow with a light ridge painted over it, a little to its far side.
      for (double y = y0 + 0.15; y < y1 - 0.1; y += 0.26) {
        paint.Line(stage.At({{x0 + 0.1, y}, {x1 - 0.1, y}}), 0.1 * unit, color.Lit(0.8));
        paint.Line(stage.At({{x0 + 0.1, y - 0.03}, {x1 - 0.1, y - 0.03}}), 0.03 * unit, color.Lit(1.1));
      }
    } else {
      // Sand and any style not named above get specks, alternately dark and light.
      for (int i = 0; i < int((x1 - x0) * (y1 - y0) * 14); ++i)
        paint.Oval(stage.At({chance.Between(x0 + 0.1, x1 - 0.1), chance.Between(y0 + 0.1, y1 - 0.1)}), 0.022 * unit, 0.014 * unit,
                   color.Lit(i % 2 ? 0.84 : 1.3));
    }
    // Repeats the first corner so that the line closes. The rim comes last and covers the ends of
    // stripes and joints.
    area.push_back(area.front());
    paint.Line(area, 0.05 * unit, rim);
  });
}

void PutPath(Stage& stage, const Part& part) {
  Box box = stage.Turn(part.Bounds(0.4, 1, 0));
  stage.Ground([&stage, box, part](Paint& paint) {
    Tint color = part.color.value_or(Tint{0.9, 0.86, 0.76});
    auto [x0, y0, z0] = box.low;
    auto [x1, y1, z1] = box.high;
    // The darker bed shows between the slabs and makes the joints.
    paint.Fill(stage.At({{x0, y0}, {x1, y0}, {x1, y1}, {x0, y1}}), color.Lit(0.88));
    constexpr double Slab = 0.22, Joint = 0.03;
    // Slabs follow each other along the longer side; a square path is laid along y.
    bool alongX = x1 - x0 > y1 - y0;
    double end = alongX ? x1 : y1;
    for (double from = alongX ? x0 : y0; from < end - 0.02; from += Slab) {
      // Half a joint is left at both ends of the step, so a slab is 0.19 long. On a path of 1 the
      // fifth starts at 0.895 and is cut at 1, where a full one would reach 1.085.
      double a = from + Joint / 2, b = std::min(from + Slab - Joint / 2, end);
      if (alongX) paint.Fill(stage.At({{a, y0 + 0.02}, {b, y0 + 0.02}, {b, y1 - 0.02}, {a, y1 - 0.02}}), color);
      else paint.Fill(stage.At({{x0 + 0.02, a}, {x1 - 0.02, a}, {x1 - 0.02, b}, {x0 + 0.02, b}}), color);
    }
  });
}

void PutPool(Stage& stage, const Part& part) {
  Box box = stage.Turn(part.Bounds(1, 0.8, 0));
  stage.Ground([&stage, box, part](Paint& paint) {
    auto [x0, y0, z0] = box.low;
    auto [x1, y1, z1] = box.high;
    double rim = 0.09, unit = stage.Unit();
    Tint water = part.color.value_or(Tint{0.42, 0.78, 0.89}), stone{0.95, 0.92, 0.84};
    // The stone edge lies outside the given size, so a pool covers 0.09 more on all four sides.
    paint.Fill(stage.At({{x0 - rim, y0 - rim}, {x1 + rim, y0 - rim}, {x1 + rim, y1 + rim}, {x0 - rim, y1 + rim}}), stone);
    paint.FillDown(stage.At({{x0, y0}, {x1, y0}, {x1, y1}, {x0, y1}}), water.Lit(0.88), water.Lit(1.15));
    // An L along the two far edges, 0.08 wide, as the shade that the rim throws on the water.
    paint.Fill(stage.At({{x0, y0}, {x1, y0}, {x1, y0 + 0.08}, {x0 + 0.08, y0 + 0.08}, {x0 + 0.08, y1}, {x0, y1}}), Night, 0.16);
    Chance chance(part.seed);
    for (int i = 0; i < 7; ++i) {
      Dot dot = stage.At({chance.Between(x0 + 0.2, x1 - 0.2), chance.Between(y0 + 0.2, y1 - 0.1)});
      paint.Line({{dot.x - 0.07 * unit, dot.y}, {dot.x, dot.y - 0.015 * unit}, {dot.x + 0.07 * unit, dot.y}}, 0.02 * unit, White, 0.6);
    }
  });
}

void PutTree(Stage& stage, const Part& part) {
  Spot foot = FootOf(stage, part);
  double s = part.scale;
  stage.CastRoundShadow(foot, 0.3 * s, 1.2 * s);
  stage.Add(Around(foot, 0.2 * s, 1.4 * s), [&stage, foot, part, s](Paint& paint) {
    Chance chance(part.seed);
    // The scale goes into the unit once, and the measures below are those of a tree of scale 1.
    double unit = stage.Unit() * s;
    Dot dot = stage.At(foot);
    // The trunk reaches 0.5 high and the crown hangs down to about 0.38, so the crown has to come
    // second to hide the trunk's top.
    DrawTrunk(paint, dot, 0.07 * unit, 0.5 * unit);
    // Leans by up to 16% towards a yellower or a bluer green, so trees with different seeds don't
    // look alike.
    Tint color = part.color.value_or(Leaf).Mixed(chance.Below(2) ? Tint{0.6, 0.8, 0.3} : Tint{0.25, 0.6, 0.4}, chance.Between(0, 0.16));
    DrawCrown(paint, {dot.x, dot.y - 0.88 * unit}, 0.5 * unit, color, chance);
    // Fruit hangs on the tree when `trim` is set. It uses the generator after the crown, so it
    // leaves the crown's shape as it is.
    if (part.trim) {
      for (int i = 0; i < 9; ++i) {
        double angle = chance.Between(0, 6.28), reach = chance.Between(0.1, 0.42) * unit;
        Dot fruit{dot.x + std::cos(angle) * reach, dot.y - 0.86 * unit + std::sin(angle) * reach};
        paint.Oval(fruit, 0.055 * unit, 0.055 * unit, *part.trim);
        paint.Oval({fruit.x - 0.015 * unit, fruit.y - 0.02 * unit}, 0.018 * unit, 0.018 * unit, White, 0.6);
      }
    }
  });
}

void PutPine(Stage& stage, const Part& part) {
  Spot foot = FootOf(stage, part);
  double s = part.scale;
  stage.CastRoundShadow(foot, 0.28 * s, 1.4 * s);
  stage.Add(Around(foot, 0.2 * s, 1.7 * s), [&stage, foot, part, s](Paint& paint) {
    double unit = stage.Unit() * s;
    Dot dot = stage.At(foot);
    DrawTrunk(paint, dot, 0.06 * unit, 0.3 * unit);
    Tint green = part.color.value_or(Tint{0.25, 0.57, 0.36});
    // Four tiers from the bottom up, each narrower and painted over the tip of the one below: the
    // first spans 0.18 to 0.76, the second starts at 0.49. The last ends at 1.69, just within the
    // box's 1.7.
    for (int i = 0; i < 4; ++i) {
      double wide = (0.46 - i * 0.085) * unit, low = dot.y - (0.18 + i * 0.31) * unit, high = low - 0.58 * unit;
      std::vector<Dot> left{{dot.x, high}}, right{{dot.x, high}};
      constexpr int Twigs = 4;
      for (int k = 0; k <= Twigs; ++k) {  // the lower edge hangs in points
        // Runs from the outer edge at t = 0 to the stem at 1. Odd steps are lifted by 0.05, which
        // leaves the even ones hanging as points. Both halves end in the same point and meet
        // without a seam.
        double t = double(k) / Twigs, drop = k % 2 ? 0.05 * unit : 0;
        double sag = (1 - t * t) * 0.1 * unit;
        left.push_back({dot.x - wide * (1 - t), low + sag * 0.3 - drop + t * 0.08 * unit});
        right.push_back({dot.x + wide * (1 - t), low + sag * 0.3 - drop + t * 0.08 * unit});
      }
      paint.Fill(left, green.Lit(0.94 + i * 0.08));
      paint.Fill(right, green.Lit(0.72 + i * 0.07));
      // Snow lies on its tier before the next one is painted, so the next tier hides part of it.
      if (part.style == "snow") {
        paint.Fill({{dot.x, high},
                    {dot.x - wide * 0.62, low - 0.17 * unit},
                    {dot.x - wide * 0.2, low - 0.24 * unit},
                    {dot.x + wide * 0.15, low - 0.16 * unit},
                    {dot.x + wide * 0.5, low - 0.22 * unit}},
                   {0.95, 0.98, 1});
      }
    }
  });
}

void PutBush(Stage& stage, const Part& part) {
  Spot foot = FootOf(stage, part);
  double s = part.scale;
  // A hedge is a box with a corner and a size, so it ignores `scale`, which the round bush uses.
  if (part.style == "hedge") {
    Box box = stage.Turn(part.Bounds(1, 0.16, 0.26));
    stage.CastShadow(box);
    stage.Add(box, [&stage, box, part](Paint& paint) {
      Tint green = part.color.value_or(Tint{0.42, 0.7, 0.33});
      DrawBox(paint, stage, box, green);
      Chance chance(part.seed);
      double unit = stage.Unit();
      for (bool isLeft : {true, false}) {
        Side side(stage, box, isLeft);
        for (int i = 0; i < int(side.length * 34); ++i)
          paint.Oval(side.At(chance.Between(0.02, side.length - 0.02), chance.Between(0.03, side.height)), 0.03 * unit, 0.025 * unit,
                     green.Lit(side.Light() * chance.Between(0.84, 1.2)));
      }
      // The number of leaves on top follows width plus depth: the default hedge of 1 by 0.16 gets
      // 25.
      for (int i = 0; i < int((box.high.x - box.low.x + box.high.y - box.low.y) * 22); ++i)
        paint.Oval(stage.At({chance.Between(box.low.x, box.high.x), chance.Between(box.low.y, box.high.y), box.high.z}), 0.032 * unit,
                   0.024 * unit, green.Lit(chance.Between(1.1, 1.4)));
    });
    return;
  }
  stage.CastRoundShadow(foot, 0.2 * s, 0.3 * s);
  stage.Add(Around(foot, 0.16 * s, 0.4 * s), [&stage, foot, part, s](Paint& paint) {
    Chance chance(part.seed);
    Dot dot = stage.At(foot);
    double unit = stage.Unit() * s;
    DrawCrown(paint, {dot.x, dot.y - 0.2 * unit}, 0.27 * unit, part.color.value_or(Leaf), chance);
    // Berries, kept within the middle of the crown.
    if (part.trim) {
      for (int i = 0; i < 7; ++i)
        paint.Oval({dot.x + chance.Between(-0.2, 0.2) * unit, dot.y - chance.Between(0.1, 0.36) * unit}, 0.045 * unit, 0.045 * unit,
                   *part.trim);
    }
  });
}

// A bed of blossoms; `trim` is their colour, or they are mixed.
void PutFlowers(Stage& stage, const Part& part) {
  Box box = stage.Turn(part.Bounds(0.8, 0.3, 0.12));
  // The height is fixed at 0.2 over the ground to hold the blossoms, whatever height the part
  // gives.
  stage.Add({box.low, {box.high.x, box.high.y, box.low.z + 0.2}}, [&stage, box, part](Paint& paint) {
    constexpr Tint Blossoms[] = {{1, 0.49, 0.56}, {1, 0.83, 0.36}, {0.98, 0.98, 1}, {0.72, 0.56, 0.9}, {1, 0.62, 0.35}};
    double unit = stage.Unit();
    auto [x0, y0, z0] = box.low;
    auto [x1, y1, z1] = box.high;
    // Wild flowers grow without a bed, yet start at the same 0.06 as those that stand in one.
    if (part.style != "wild") {
      Box bed{box.low, {x1, y1, z0 + 0.06}};
      DrawBox(paint, stage, bed, part.color.value_or(Tint{0.8, 0.74, 0.64}), Tint{0.47, 0.33, 0.24});
    }
    Chance chance(part.seed);
    constexpr double Apart = 0.115;
    // A grid with a margin, each plant shifted by up to 0.03. The default bed of 0.8 by 0.3 has 7
    // by 2 plants.
    for (double x = x0 + 0.07; x < x1 - 0.03; x += Apart) {
      for (double y = y0 + 0.07; y < y1 - 0.03; y += Apart) {
        // Two of three results skip the place, so roughly a third of the wild plants remain.
        if (part.style == "wild" && chance.Below(3)) continue;
        Dot dot = stage.At({x + chance.Between(-0.03, 0.03), y + chance.Between(-0.03, 0.03), z0 + 0.06});
        paint.Oval(dot, 0.07 * unit, 0.055 * unit, Leaf.Lit(chance.Between(0.85, 1.1)));
        // The argument of value_or is worked out even when `trim` is set, so the draw takes place
        // either way and a colour doesn't move the flowers.
        Tint blossom = part.trim.value_or(Blossoms[chance.Below(5)]);
        dot.y -= chance.Between(0.07, 0.12) * unit;
        paint.Oval(dot, 0.052 * unit, 0.045 * unit, blossom);
        paint.Oval({dot.x - 0.012 * unit, dot.y - 0.012 * unit}, 0.02 * unit, 0.017 * unit, blossom.Lit(1.6));
      }
    }
  });
}

void PutRock(Stage& stage, const Part& part) {
  Spot foot = FootOf(stage, part);
  double s = part.scale;
  stage.CastRoundShadow(foot, 0.3 * s, 0.3 * s);
  stage.Add(Around(foot, 0.24 * s, 0.5 * s), [&stage, foot, part, s](Paint& paint) {
    Chance chance(part.seed);
    double unit = stage.Unit() * s;
    Dot dot = stage.At(foot);
    Tint stone = part.color.value_or(Tint{0.66, 0.67, 0.71});
    // Takes heights upwards from the foot, in units of the scaled rock, and turns them into the
    // picture's downward y.
    auto at = [&](double x, double y) { return Dot{dot.x + x * unit, dot.y - y * unit}; };
    double lean = chance.Between(-0.08, 0.08), tall = chance.Between(0.46, 0.62);
    // The whole outline goes down in the dark tone. The left and upper faces then cover parts of
    // it, and what remains is the right face. They share corners, `lean` and `tall` included, so a
    // change to one must be made in all.
    paint.Fill({at(-0.38, 0.04), at(-0.3, 0.3), at(-0.12 + lean, tall), at(0.14 + lean, tall - 0.04), at(0.34, 0.26), at(0.38, 0),
                at(0.1, -0.12), at(-0.2, -0.1)},
               stone.Lit(0.78));
    paint.Fill({at(-0.38, 0.04), at(-0.3, 0.3), at(-0.02 + lean, 0.24), at(0.02, -0.11), at(-0.2, -0.1)}, stone.Lit(1.02));
    paint.Fill({at(-0.3, 0.3), at(-0.12 + lean, tall), at(0.14 + lean, tall - 0.04), at(0.2, 0.3), at(-0.02 + lean, 0.24)}, stone.Lit(1.3));
    if (part.style != "snow") paint.Oval(at(-0.2, -0.08), 0.12 * unit, 0.05 * unit, Leaf.Lit(0.95));
    else
      paint.Fill({at(-0.3, 0.32), at(-0.12 + lean, tall + 0.03), at(0.14 + lean, tall), at(0.24, 0.34), at(0.05, 0.36), at(-0.08, 0.3)},
                 {0.96, 0.98, 1});
  });
}

void PutStump(Stage& stage, const Part& part) {
  Spot foot = FootOf(stage, part);
  double s = part.scale;
  stage.CastRoundShadow(foot, 0.2 * s, 0.2 * s);
  stage.Add(Around(foot, 0.15 * s, 0.2 * s), [&stage, foot, s](Paint& paint) {
    double unit = stage.Unit() * s;
    Dot dot = stage.At(foot);
    Tint bark{0.55, 0.37, 0.24}, wood{0.88, 0.7, 0.47};
    // From the bottom up: a dark oval for the roots, the side, then the cut with its rings. The
    // cut must follow the side, whose straight top edge it rounds off.
    paint.Oval(dot, 0.22 * unit, 0.11 * unit, bark.Lit(0.8));
    paint.Fill({{dot.x - 0.2 * unit, dot.y},
                {dot.x + 0.2 * unit, dot.y},
                {dot.x + 0.18 * unit, dot.y - 0.2 * unit},
                {dot.x - 0.18 * unit, dot.y - 0.2 * unit}},
               bark);
    paint.Oval({dot.x, dot.y - 0.2 * unit}, 0.18 * unit, 0.09 * unit, wood);
    paint.Oval({dot.x, dot.y - 0.2 * unit}, 0.11 * unit, 0.055 * unit, wood.Lit(0.86));
    paint.Oval({dot.x, dot.y - 0.2 * unit}, 0.05 * unit, 0.025 * unit, wood);
  });
}

namespace {

// A hill whose front falls gently to the lower left.
struct Hill {
  // A reference, so copies of a Hill still depend on the same stage.
  const Stage& stage;
  double width, depth, high;

  // Eases from 0 to 1 with level ends and holds there beyond them: 0.25 gives 0.16, and 0.5 gives
  // 0.5.
  static double Soft(double t) { return t = std::clamp(t, 0.0, 1.0), t * t * (3 - 2 * t); }
  Spot At(double u, double v) const {  // from 0 to 1 along both sides of its ground
    // The hill climbs over the outer 38% on both sides. Along v it rises to the crest at 0.25,
    // where both formulas give 1 and join without a step, then falls to 0 at v = 1. In the middle
    // at v = 0.625, `fall` is 0.5 and the height is half of `high`.
    double fall = (1 - v) / 0.75, across = Soft(u / 0.38) * Soft((1 - u) / 0.38);
    return {u * width, v * depth, high * across * (v < 0.25 ? Soft(v / 0.25) : Soft(fall) * 0.4 + fall * 0.6)};
  }
  Dot On(double u, double v) const { return stage.At(At(u, v)); }
};

// A few flat planes, each in one of three tones by how it lies to the light.
void DrawGround(Paint& paint, const Hill& hill, Tint ground, Tint shade) {
  constexpr int columns = 7, rows = 8;
  auto corner = [&](int i, int j) {  // a little off the grid, or it would look like a roof
    // The seed comes from the corner's own indices, so neighbouring cells find a shared corner in
    // the same spot and leave no cracks. The part's seed plays no role.
    Chance chance(i * 31 + j * 17 + 3);
    // A shift of 0.3 of a cell at most keeps neighbouring corners in order.
    double u = (i + chance.Between(-0.3, 0.3)) / columns, v = (j + chance.Between(-0.3, 0.3)) / rows;
    bool isFoot = i == 0 || j == 0 || i == columns || j == rows;
    if (!isFoot) return hill.At(u, v);
    constexpr double edge = 0.08;
    // Corners of the rim lie on the ground and are drawn in, so u = 0 becomes 4% of the width and
    // u = 1 becomes 96%.
    return Spot{std::clamp(u, 0.0, 1.0) * hill.width * (1 - edge) + edge / 2 * hill.width,
                std::clamp(v, 0.0, 1.0) * hill.depth * (1 - edge) + edge / 2 * hill.depth, 0};
  };
  auto plane = [&](Spot a, Spot b, Spot c) {
    Spot p{b.x - a.x, b.y - a.y, b.z - a.z}, q{c.x - a.x, c.y - a.y, c.z - a.z};
    // The cross product of two edges. The corners must come in the order x first, then y, for it
    // to point up; the other way round, the light would be wrong.
    Spot normal{p.y * q.z - p.z * q.y, p.z * q.x - p.x * q.z, p.x * q.y - p.y * q.x};
    double length = std::sqrt(normal.x * normal.x + normal.y * normal.y + normal.z * normal.z);
    // The light comes from above and from low x. Level ground gets 0.8 and keeps its own colour,
    // while a plane falling at 45 degrees towards high x gets 0.14 and the full shade.
    double light = (normal.z * 0.8 - normal.x * 0.6) / length;
    paint.Fill(hill.stage.At({a, b, c}), ground.Mixed(shade, light > 0.69 ? 0 : light > 0.45 ? 0.4 : 1));
  };
  // Rows go from the far side to the near one, so the front of the hill covers what lies behind
  // it.
  for (int j = 0; j < rows; ++j) {
    for (int i = 0; i < columns; ++i) {
      Spot a = corner(i, j), b = corner(i + 1, j), c = corner(i + 1, j + 1), d = corner(i, j + 1);
      plane(a, b, c);
      plane(a, c, d);
    }
  }
}

void DrawRun(Paint& paint, const Hill& hill) {
  double unit = hill.stage.Unit();
  // Three pairs of tracks, the two of a pair 0.008 apart like a pair of skis.
  for (double shift : {-0.05, -0.042, 0.02, 0.028, 0.07, 0.078}) {
    std::vector<Dot> track;
    // Starts just below the crest. The shift also moves the phase of the curve, so the pairs don't
    // swing in step.
    for (double v = 0.27; v < 0.86; v += 0.02) track.push_back(hill.On(0.5 + shift + 0.05 * std::sin(v * 26 + shift * 40), v));
    paint.Line(track, 0.018 * unit, {0.72, 0.8, 0.9}, 0.7);
  }
  for (double u : {0.36, 0.64}) {
    Tint flag = u < 0.5 ? Tint{0.91, 0.41, 0.31} : Tint{0.3, 0.6, 0.85};
    for (double v = 0.34; v < 0.85; v += 0.1) {
      Dot foot = hill.On(u, v), top{foot.x, foot.y - 0.3 * unit};
      paint.Line({foot, top}, 0.03 * unit, {0.4, 0.45, 0.52});
      paint.Fill({top, {top.x + 0.18 * unit, top.y + 0.06 * unit}, {top.x, top.y + 0.13 * unit}}, flag);
    }
  }
}

void DrawLift(Paint& paint, const Hill& hill) {
  double unit = hill.stage.Unit();
  Tint mast{0.45, 0.5, 0.58}, iron{0.3, 0.34, 0.4};
  std::vector<Dot> rope;
  // Five masts from v = 0.28 to 0.96, whose tops are kept for the rope.
  for (double v = 0.28; v < 0.98; v += 0.17) {
    Dot foot = hill.On(0.76, v), top{foot.x, foot.y - 0.95 * unit}, arm{0.2 * unit, -0.1 * unit};
    paint.Line({foot, top}, 0.07 * unit, mast);
    paint.Line({top - arm, top + arm}, 0.05 * unit, mast);
    rope.push_back(top);
  }
  paint.Line(rope, 0.025 * unit, iron);
  // Starts at 1 because a seat hangs between two masts, which makes four. The rope is straight
  // there, so the midpoint lies on it.
  for (size_t i = 1; i < rope.size(); ++i) {
    Dot hook = (rope[i - 1] + rope[i]) * 0.5, seat{hook.x, hook.y + 0.24 * unit}, half{0.1 * unit, 0};
    paint.Line({hook, seat}, 0.02 * unit, iron);
    paint.Line({seat - half, seat + half}, 0.07 * unit, {0.91, 0.41, 0.31});
  }
}

}  // namespace

// A hill, with a run for skiers and a lift unless it is "plain". `color` is that of its ground, `trim` the same in the shade.
void PutSlope(Stage& stage, const Part& part) {
  // Takes sizes alone from the part: the hill stands at the stage's origin and isn't turned.
  Hill hill{stage, part.Size(0, 10), part.Size(1, 9), part.Size(2, 4.5)};
  stage.Add({{0, 0}, {hill.width, hill.depth, hill.high}}, [hill, part](Paint& paint) {
    DrawGround(paint, hill, part.color.value_or(Tint{0.97, 0.985, 1}), part.trim.value_or(Tint{0.76, 0.84, 0.93}));
    if (part.style == "plain") return;
    // Both follow the hill's surface, so they come after the ground that would otherwise cover
    // them.
    DrawRun(paint, hill);
    DrawLift(paint, hill);
  });
}
