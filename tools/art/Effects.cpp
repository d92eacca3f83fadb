/*
 * Draws effects that change with a part's turn, such as dust, fireworks, flames, smoke and a
 * bulldozer at work. A Put function works out where the part stands on the turned stage and hands
 * the stage functions that do the painting. Nothing is remembered between frames: the picture
 * follows from the part's values, and chance comes from its seed, so equal values give an equal
 * picture. The painting functions hold a reference to the stage and copies of the rest, so the
 * stage must still exist when they run.
 */
#include <algorithm>
#include <cmath>
#include <random>

#include "tools/art/Parts.h"
#include "tools/art/Walls.h"

namespace {

// Effects are made of many small things, each with a life of its own between 0 and 1.
class Swarm {
 public:
  explicit Swarm(int seed) : engine(unsigned(seed)) {}
  // The remainder runs from 0 to 10006, so both ends can come up: 0 gives low and 10006 gives
  // high. The C++ standard fixes the engine's numbers, so a seed gives the same row everywhere,
  // but an extra call in between changes the values after it.
  double Between(double low, double high) { return low + (high - low) * double(engine() % 10007) / 10006; }

 private:
  std::mt19937 engine;
};

void DrawStar(Paint& paint, Dot middle, double radius, double turn, Tint tint, double alpha) {
  std::vector<Dot> star;
  // Ten corners, 36 degrees apart, alternate between the full radius and 0.45 of it, which makes
  // five points. With turn 0 the first one points straight up.
  for (int i = 0; i < 10; ++i) {
    double angle = turn + i * M_PI / 5, r = i % 2 ? radius * 0.45 : radius;
    star.push_back({middle.x + std::sin(angle) * r, middle.y - std::cos(angle) * r});
  }
  paint.Fill(star, tint, alpha);
}

void DrawFire(Paint& paint, Dot foot, double unit, double turn) {
  // Draws one tongue in units from the foot, with heights counted upwards. The turn is in radians
  // and enters only through sines of one and two times its value, so a whole round ends where it
  // began. The height swings by 14 percent: 0.95 moves between about 0.82 and 1.08. Different
  // sways keep the tongues out of step.
  auto tongue = [&](double x, double width, double height, double sway, Tint tint) {
    double lean = 0.1 * std::sin(turn + sway), grow = height * (1 + 0.14 * std::sin(2 * turn + sway * 2));
    auto px = [&](double v) { return foot.x + (x + v) * unit; };
    auto py = [&](double v) { return foot.y - v * unit; };
    cairo_t* pen = paint.Pen();
    cairo_move_to(pen, px(0), py(0));
    cairo_curve_to(pen, px(-width), py(0.02), px(-width * 0.9), py(grow * 0.45), px(lean), py(grow));
    cairo_curve_to(pen, px(width * 0.5 + lean), py(grow * 0.6), px(width * 1.2), py(0.1), px(0), py(0));
    cairo_set_source_rgba(pen, tint.r, tint.g, tint.b, 0.95);
    cairo_fill(pen);
  };
  // Painted from back to front: the two red ones at the sides, then ever smaller and lighter ones
  // over them.
  tongue(-0.16, 0.2, 0.55, 1, {0.93, 0.36, 0.2});
  tongue(0.18, 0.2, 0.6, 3, {0.93, 0.36, 0.2});
  tongue(0, 0.32, 0.95, 2, {0.96, 0.47, 0.18});
  tongue(0.02, 0.21, 0.62, 2.4, {0.99, 0.72, 0.22});
  tongue(0.02, 0.11, 0.34, 2.8, {1, 0.93, 0.62});
}

}  // namespace

// A puff of the cloud that rolls out around the ground of a building. Their numbers lead them around it.
void PutDust(Stage& stage, const Part& part) {
  Box box = stage.Turn(part.Bounds(3, 3, 0.6));
  Swarm swarm(part.seed);
  // A step of 2.4 radians is about 137.5 degrees, so puffs with successive seeds land far apart
  // and fill the ring evenly.
  double angle = part.seed * 2.4, born = swarm.Between(0, 0.25), size = swarm.Between(0.35, 0.75), up = swarm.Between(0.1, 0.6);
  // Puffs start at different times but all reach 1 together at the end of the turn. Born at 0.2, a
  // puff is at (0.6 - 0.2) / 0.8 = 0.5 when the turn is 0.6.
  double life = (part.turn - born) / (1 - born);
  if (life <= 0) return;
  double x = std::cos(angle), y = std::sin(angle), half = (box.high.x - box.low.x) / 2;
  // A puff moves from 0.25 inside the edge to 0.2 outside it. The exponent picks the shape: 0
  // would give a circle and 1 a sharp square, while 0.8 puts the corners at about 1.32 times the
  // distance of the sides instead of 1.41. The divisor is never 0, as a sine and a cosine do not
  // vanish together. Since half comes from x alone, the ground is taken to be square.
  double far = (half - 0.25 + 0.45 * std::sqrt(life)) / std::pow(std::max(std::abs(x), std::abs(y)), 0.8);  // a square with round corners
  Spot spot{box.low.x + half + x * far, box.low.y + half + y * far, 0.15 + up * life};
  stage.Add({spot, spot}, [&stage, spot, life, size, part](Paint& paint) {
    Dot dot = stage.At(spot);
    // The power moves the densest moment forward, to a life of about 0.31. At 1 the puff has faded
    // out completely.
    double radius = size * (0.5 + 0.7 * std::sqrt(life)) * stage.Unit(), alpha = 0.85 * std::sin(M_PI * std::pow(life, 0.6));
    Tint dust = part.color.value_or(Tint{0.93, 0.86, 0.74});
    paint.Oval(dot, radius, radius * 0.8, dust.Lit(0.9), alpha);
    paint.Oval(dot - Dot{radius * 0.12, radius * 0.16}, radius * 0.78, radius * 0.6, dust.Lit(1.15), alpha);
  });
}

// A rocket that climbs and bursts into stars.
void PutFirework(Stage& stage, const Part& part) {
  Box box = stage.Turn(part.Bounds(3, 3, 3));
  Swarm swarm(part.seed);
  // Each rocket lives for half a turn and starts in the first half, so it is over by the end. One
  // that starts at 0.3 is seen until 0.8.
  double life = (part.turn - swarm.Between(0, 0.5)) / 0.5;
  // Inside braces the calls run from left to right, which keeps the values for x, y and z the same
  // with each compiler. Plain function arguments would not promise that.
  Spot high{swarm.Between(box.low.x, box.high.x), swarm.Between(box.low.y, box.high.y), box.high.z * swarm.Between(0.65, 1)};
  if (life <= 0 || life >= 1) return;
  stage.Add({high, high}, [&stage, high, life, swarm, part](Paint& paint) mutable {
    const Tint colors[] = {{0.98, 0.76, 0.2}, {0.95, 0.42, 0.45}, {0.35, 0.72, 0.9}, {0.55, 0.8, 0.35}, {0.72, 0.52, 0.88}};
    Tint color = colors[size_t(part.seed) % std::size(colors)];
    // The first quarter of the life is the climb and the rest is the burst. At a life of 0.1 the
    // climb stands at 0.4, and at 0.55 the burst does.
    double unit = stage.Unit(), climb = life / 0.25, burst = (life - 0.25) / 0.75;
    Dot middle = stage.At(high);
    if (climb < 1) {
      Dot foot = stage.At({high.x, high.y, 0.4}), tip = foot + (middle - foot) * climb;
      return paint.Line({tip + Dot{0, 0.35 * unit * (1 - climb * 0.5)}, tip}, 0.05 * unit, color, 0.9);
    }
    for (int i = 0; i < 22; ++i) {
      // Each star takes three numbers from the copied swarm, which starts again from the seed when
      // the next frame is set up, so a star keeps its direction. The cube makes stars shoot out
      // fast and then slow down.
      double angle = swarm.Between(0, 2 * M_PI), way = swarm.Between(0.35, 1) * (1 - std::pow(1 - burst, 3)),
             size = swarm.Between(0.05, 0.1);
      Dot dot{middle.x + std::cos(angle) * way * unit, middle.y + (std::sin(angle) * way + 0.45 * burst * burst) * unit};
      // Stars stay opaque until the burst is at about 0.55, where 2.2 * (1 - burst) falls below 1,
      // and then fade to nothing. One in three is nearly white.
      DrawStar(paint, dot, size * unit * (1.2 - 0.5 * burst), angle + burst * 3, i % 3 ? color : Tint{1, 0.97, 0.85},
               std::min(1.0, 2.2 * (1 - burst)));
    }
  });
}

// Rays on the ground, under a building that has just been finished.
void PutGlow(Stage& stage, const Part& part) {
  Spot middle = stage.Turn(Spot{part.At(0, 1.5), part.At(1, 1.5)});
  double reach = part.Size(0, 2.6);
  stage.Add({{middle.x - reach, middle.y - reach}, {middle.x + reach, middle.y + reach, 0.1}}, [&stage, middle, reach, part](Paint& paint) {
    Dot dot = stage.At(middle);
    // The strength is 0 at both ends of the turn, so the rays neither pop up nor break off, while
    // they grow from 0.7 to the full radius.
    double t = part.turn, strength = std::sin(M_PI * t), radius = reach * stage.Unit() * (0.7 + 0.3 * std::sqrt(t));
    Tint gold = part.color.value_or(Tint{1, 0.86, 0.4});
    for (int i = 0; i < 14; ++i) {
      double angle = i * M_PI / 7 + t * 0.7, half = 0.11, length = radius * (i % 2 ? 1 : 0.8);
      // Halving the vertical part lays the circle flat on the ground.
      auto at = [&](double a, double r) { return Dot{dot.x + std::cos(a) * r, dot.y + std::sin(a) * r * 0.5}; };
      paint.Fill({dot, at(angle - half, length), at(angle, length * 1.06), at(angle + half, length)}, gold, 0.5 * strength);
    }
    for (double share : {0.75, 0.6, 0.45}) paint.Oval(dot, radius * share, radius * share * 0.5, gold.Lit(1.3), 0.3 * strength);
  });
}

// Tongues of fire with smoke above.
void PutFlames(Stage& stage, const Part& part) {
  Spot foot = stage.Turn(Spot{part.At(0), part.At(1), part.At(2)});
  double s = part.scale;
  stage.Add({{foot.x - 0.1, foot.y - 0.1, foot.z}, {foot.x + 0.1, foot.y + 0.1, foot.z + s}}, [&stage, foot, part, s](Paint& paint) {
    Dot dot = stage.At(foot);
    double unit = stage.Unit() * s;
    for (int i = 0; i < 5; ++i) {
      double life = part.turn + i / 5.0 + part.seed * 0.37;
      // Keeps only the fraction, so a puff that has reached the top starts again at the fire. With
      // turn 0.5, i = 3 and seed 1 the sum 1.47 becomes 0.47. The jump is not seen, because the
      // puff is transparent at both ends of its life.
      life -= std::floor(life);
      Dot puff{dot.x + (0.25 * std::sin(life * 4 + i) + 0.2 * life) * unit, dot.y - (0.7 + life * 1.3) * unit};
      paint.Oval(puff, (0.16 + 0.24 * life) * unit, (0.14 + 0.2 * life) * unit, {0.4, 0.42, 0.48}, 0.5 * std::sin(M_PI * life));
    }
    DrawFire(paint, dot, unit, part.turn * 2 * M_PI + part.seed);
  });
}

// Puffs that rise from a chimney. Each lives for several rounds, so that none of them starts in sight.
void PutSmoke(Stage& stage, const Part& part) {
  Spot foot = stage.Turn(Spot{part.At(0), part.At(1), part.At(2)});
  stage.Add({foot, foot}, [&stage, foot, part](Paint& paint) {
    constexpr int puffs = 5;
    Dot dot = stage.At(foot);
    double unit = stage.Unit() * part.scale;
    Tint tint = part.color.value_or(Tint{0.93, 0.94, 0.96});
    // Counts down so that the young, small puffs are painted over the old ones.
    for (int i = puffs; i-- > 0;) {
      // In one turn a puff moves on by a fifth of its life and ends where the next one began: puff
      // 2 goes from 0.4 to 0.6, where puff 3 started. The picture can therefore repeat without a
      // jump.
      double life = (i + part.turn) / puffs, size = (0.09 + 0.2 * life) * unit;
      Dot puff{dot.x + (0.42 * life * life + 0.05 * std::sin(life * 9 + part.seed)) * unit, dot.y - (0.05 + 1.15 * life) * unit};
      double alpha = 0.75 * std::min(life * 6, 1.0) * (1 - life);
      paint.Oval(puff, size, size * 0.9, tint.Lit(0.88), alpha);
      paint.Oval(puff - Dot{size * 0.14, size * 0.16}, size * 0.78, size * 0.7, tint.Lit(1.1), alpha);
    }
  });
}

// Notes that rise from where music plays, and dance on their way.
void PutMusic(Stage& stage, const Part& part) {
  Spot foot = stage.Turn(Spot{part.At(0), part.At(1), part.At(2)});
  stage.Add({foot, foot}, [&stage, foot, part](Paint& paint) {
    constexpr int notes = 3;
    Dot dot = stage.At(foot);
    double unit = stage.Unit() * part.scale;
    Tint tint = part.color.value_or(Tint{1, 0.98, 0.92});
    for (int i = 0; i < notes; ++i) {
      // The remainder brings the last note back to 0 when the turn reaches 1. A note fades in
      // until 0.2 and out from two thirds on, so that its jump back to the foot is hidden.
      double life = std::fmod((i + part.turn) / notes, 1), alpha = std::min({life * 5, (1 - life) * 3, 1.0}),
             size = (0.7 + 0.5 * life) * unit;
      Dot head = dot + Dot{0.22 * std::sin(life * 8 + part.seed) * unit, -1.1 * life * unit};
      Dot stem = head + Dot{0.06 * size, -0.02 * size}, top = stem - Dot{0, 0.27 * size};
      paint.Line({stem, top}, 0.03 * size, tint, alpha);
      paint.Fill({top, top + Dot{0.13 * size, 0.09 * size}, top + Dot{0.11 * size, 0.17 * size}, top + Dot{0, 0.09 * size}}, tint, alpha);
      paint.Oval(head, 0.075 * size, 0.055 * size, tint, alpha);
    }
  });
}

// A lamp that is seen from afar.
void PutShine(Stage& stage, const Part& part) {
  Spot foot = stage.Turn(Spot{part.At(0), part.At(1), part.At(2)});
  stage.Add({foot, foot}, [&stage, foot, part](Paint& paint) {
    Dot dot = stage.At(foot);
    // Runs from 0 up to 1 at half a turn and back again, so the glow repeats smoothly.
    double glow = 0.5 - 0.5 * std::cos(part.turn * 2 * M_PI), unit = stage.Unit() * part.scale;
    Tint gold = part.color.value_or(Tint{1, 0.88, 0.5});
    // The discs lie over each other, so their faint colours add up towards the middle.
    for (double radius : {0.62, 0.46, 0.32}) {
      double r = radius * (0.85 + 0.15 * glow) * unit;
      paint.Oval(dot, r, r, gold.Lit(1.1), 0.06 + 0.14 * glow);
    }
  });
}

// A sign that floats above a roof and says that it burns there.
void PutFireSign(Stage& stage, const Part& part) {
  Spot foot = stage.Turn(Spot{part.At(0), part.At(1), part.At(2)});
  stage.Add({foot, foot}, [&stage, foot, part](Paint& paint) {
    double unit = stage.Unit() * part.scale;
    Dot tip = stage.At(foot) - Dot{0, 0.05 * std::sin(part.turn * 2 * M_PI) * unit}, middle = tip - Dot{0, 0.72 * unit};
    // The red shape is painted first and is 0.05 larger, so a rim of it remains around the light
    // one. The upper corners of the pointer lie at 0.96 of the radius, inside the disc, which
    // hides the joint.
    for (auto [grow, tint] : {std::pair(0.05, Tint{0.85, 0.3, 0.25}), std::pair(0.0, Tint{1, 0.98, 0.93})}) {
      double r = (0.5 + grow) * unit;
      paint.Fill({tip + Dot{0, grow * 2 * unit}, middle + Dot{-r * 0.6, r * 0.75}, middle + Dot{r * 0.6, r * 0.75}}, tint);
      paint.Oval(middle, r, r, tint);
    }
    // The fire starts 0.36 below the middle and reaches at most 0.78 up (1.083 * 0.72), so its tip
    // stays about 0.42 above the middle, inside the disc of 0.5.
    DrawFire(paint, middle + Dot{0, 0.36 * unit}, 0.72 * unit, part.turn * 2 * M_PI);
  });
}

// Pushes to and fro. The recipe turns it by a whole round.
void PutBulldozer(Stage& stage, const Part& part) {
  // The push goes from 0 to 1 and back within one turn, so the machine ends where it started. It
  // moves along y, the side on which the blade sits.
  double push = 0.5 - 0.5 * std::cos(part.turn * 2 * M_PI), x = part.At(0), y = part.At(1) + push * part.Size(1, 1.2), s = part.scale;
  // Takes corners relative to the machine, scales them, adds its place and only then turns the
  // result, so the numbers below need not care which way the stage is turned.
  auto box = [&](double x0, double y0, double x1, double y1, double z0, double z1) {
    return stage.Turn(Box{{x + x0 * s, y + y0 * s, z0 * s}, {x + x1 * s, y + y1 * s, z1 * s}});
  };
  Tint yellow = part.color.value_or(Tint{0.97, 0.74, 0.2}), dark{0.26, 0.29, 0.35}, steel{0.72, 0.76, 0.82}, glass{0.6, 0.83, 0.92};
  // The box and the colour are captured by value, because they are gone from here by the time the
  // stage paints.
  auto put = [&](Box solid, Tint tint) { stage.Add(solid, [&stage, solid, tint](Paint& paint) { DrawBox(paint, stage, solid, tint); }); };
  stage.CastShadow(box(-0.4, -0.6, 0.4, 0.6, 0, 0.6));
  put(box(-0.42, -0.55, -0.22, 0.5, 0, 0.26), dark);
  put(box(0.22, -0.55, 0.42, 0.5, 0, 0.26), dark);
  put(box(-0.22, -0.5, 0.22, 0.5, 0.12, 0.5), yellow);
  put(box(-0.2, -0.45, 0.2, -0.02, 0.5, 0.84), glass);
  put(box(-0.25, -0.5, 0.25, 0.03, 0.84, 0.92), yellow);
  put(box(-0.5, 0.62, 0.5, 0.72, 0.02, 0.4), steel);
  put(box(0.06, 0.2, 0.12, 0.26, 0.5, 0.75), dark);
}
