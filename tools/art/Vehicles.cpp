/*
 * Draws cars, trains, water bikes and skiers as simple solids in a slanted view. Each Put function
 * makes a Course, which brings the part's place and heading into the stage's turned axes, then
 * gives the stage a box and a painter for it. Inside the painter, shapes are set by front, side
 * and up from the vehicle's middle, and Course scales and places them. Later strokes cover earlier
 * ones, so the order of painting matters throughout.
 */
#include <cmath>

#include "tools/art/Parts.h"
#include "tools/art/Walls.h"

namespace {

constexpr Tint White{1, 1, 1}, Glass{0.55, 0.8, 0.9}, Tyre{0.2, 0.22, 0.27};

// Where a vehicle stands and how it has turned: 0 to the lower left, and once around by way of the upper left.
struct Course {
  // Held by reference and copied with the Course into the painters, so the stage must outlive
  // them.
  const Stage& stage;
  Spot middle;
  // The heading as a step along x and y, free of the scale.
  double ahead, across, scale;

  Course(const Stage& stage, const Part& part) : stage(stage), scale(part.scale) {
    double x = part.At(0), y = part.At(1), z = part.At(2), angle = M_PI / 2 + part.turn * 2 * M_PI;
    middle = stage.Turn(Spot{x, y, z});
    // Turning a second point one step ahead gives the heading after the stage's own turn.
    Spot nose = stage.Turn(Spot{x + std::cos(angle), y + std::sin(angle), z});
    ahead = nose.x - middle.x, across = nose.y - middle.y;
  }

  double Unit() const { return stage.Unit() * scale; }
  // Sideways is the heading at a right angle, (across, -ahead). With ahead 0, across 1 and scale
  // 2, At(0.5, 0.1) lies 0.2 along x and 1 along y from the middle. The result is already turned
  // and must not go through Turn again.
  Spot At(double front, double side, double up = 0) const {
    return {middle.x + (front * ahead + side * across) * scale, middle.y + (front * across - side * ahead) * scale, middle.z + up * scale};
  }
  Dot On(double front, double side, double up = 0) const { return stage.At(At(front, side, up)); }
  // The ground square does not follow the heading, so it is the same for every turn.
  Box Bounds(double reach, double high) const {
    return {{middle.x - reach * scale, middle.y - reach * scale, middle.z},
            {middle.x + reach * scale, middle.y + reach * scale, middle.z + high * scale}};
  }
  // A ground plan with its corners cut off.
  std::vector<Spot> Plan(double front, double back, double half, double round) const {
    // Corners run once around, as DrawPrism needs. With front 0.42, half 0.18 and round 0.06 the
    // first two are (0.42, 0.12) and (0.36, 0.18). Round must stay below half, or the outline
    // crosses itself.
    return {At(front, half - round), At(front - round, half), At(back + round, half),   At(back, half - round),
            At(back, -half + round), At(back + round, -half), At(front - round, -half), At(front, -half + round)};
  }
  // The plan is scaled already; low and high are not, and count from the vehicle's foot.
  void Prism(Paint& paint, const std::vector<Spot>& plan, double low, double high, Tint color, Tint top) const {
    DrawPrism(paint, stage, plan, middle.z + low * scale, middle.z + high * scale, color, top);
  }
  bool IsSeen(double front, double side) const {  // of a face that looks there
    // The sum of x and y is positive for a face towards the viewer. The limit of 0.15 also drops
    // faces within about 6 degrees of edge on.
    return front * ahead + side * across + front * across - side * ahead > 0.15;
  }
};

// Whoever rides: a body that leans, and a head.
void DrawRider(Paint& paint, const Course& course, const Part& part, double foot, double high, double lean) {
  double unit = course.Unit();
  Tint shirt = part.trim.value_or(Tint{0.91, 0.41, 0.31});
  // The hip stays at height foot while lean moves only the neck, so a larger lean tips the body
  // forward.
  Dot hip = course.On(-0.06, 0, foot), neck = course.On(lean, 0, foot + high);
  paint.Line({hip, neck}, 0.17 * unit, shirt);
  for (double side : {0.1, -0.1})
    paint.Line({course.On(lean * 0.8, side, foot + high * 0.85), course.On(lean + 0.2, side * 1.3, foot + high * 0.45)}, 0.05 * unit,
               shirt.Lit(0.85));
  // The head is placed in the picture, where y grows downwards, so it sits above the neck whatever
  // the heading.
  Dot head{neck.x, neck.y - 0.1 * unit};
  paint.Oval(head, 0.095 * unit, 0.1 * unit, {0.98, 0.8, 0.66});
  paint.Oval({head.x, head.y - 0.035 * unit}, 0.1 * unit, 0.08 * unit, part.roof.value_or(Tint{1, 0.84, 0.4}));
}

}  // namespace

void PutCar(Stage& stage, const Part& part) {
  Course course(stage, part);
  bool isVan = part.style == "van", isBus = part.style == "bus";
  // These are half sizes: a car is 0.84 long and 0.36 wide. Any style but van and bus gives a car.
  double length = isBus ? 0.78 : isVan ? 0.5 : 0.42, half = isBus ? 0.2 : 0.18;
  stage.CastRoundShadow({course.middle.x + 0.04, course.middle.y + 0.04}, 0.3 * part.scale, 0.2);
  stage.Add(course.Bounds(0.3, 0.5), [course, part, length, half, isVan, isBus](Paint& paint) {
    Tint color = part.color.value_or(Tint{0.91, 0.41, 0.31});
    double unit = course.Unit();
    // Wheels come first: their centres lie at the body's lower edge, and the body then covers what
    // reaches above it.
    for (double front : {length * 0.6, -length * 0.6}) {
      for (double side : {half, -half}) paint.Oval(course.On(front, side, 0.07), 0.08 * unit, 0.085 * unit, Tyre);
    }
    double body = isBus ? 0.2 : 0.24, roof = isBus ? 0.52 : isVan ? 0.5 : 0.42;
    course.Prism(paint, course.Plan(length, -length, half, 0.06), 0.07, body, color, color.Lit(1.2));
    double front = isBus ? length - 0.03 : length * (isVan ? 0.55 : 0.42), back = isBus || isVan ? -length + 0.02 : -length * 0.68;
    // Each solid starts where the last one ends. For a car that is body from 0.07 to 0.24, glass
    // to 0.37 and roof to 0.42.
    course.Prism(paint, course.Plan(front, back, half - 0.025, 0.05), body, roof - 0.05, Glass, Glass);
    course.Prism(paint, course.Plan(front - 0.02, back + 0.01, half - 0.03, 0.05), roof - 0.05, roof, color.Lit(1.05), color.Lit(1.28));
    // Lights: white where it goes, red where it comes from.
    for (double side : {half * 0.66, -half * 0.66}) {
      // At 0.66 of half the lamps stay on the flat of the end: 0.119 for a car, whose cut corner
      // begins at 0.12.
      for (double end : {length, -length}) {
        if (course.IsSeen(end > 0 ? 1 : -1, 0))
          paint.Oval(course.On(end, side, 0.17), 0.033 * unit, 0.033 * unit, end > 0 ? Tint{1, 0.97, 0.8} : Tint{0.85, 0.2, 0.2});
      }
    }
  });
}

// A carriage, or with the style "engine" what draws it: that one looks the same from both ends.
void PutTrain(Stage& stage, const Part& part) {
  Course course(stage, part);
  bool isEngine = part.style == "engine";
  stage.Add(course.Bounds(0.9, 0.8), [course, part, isEngine](Paint& paint) {
    Tint color = part.color.value_or(Tint{0.78, 0.27, 0.27}), trim = part.trim.value_or(Tint{1, 0.95, 0.84}),
         roof = part.roof.value_or(Tint{0.36, 0.42, 0.5});
    double unit = course.Unit(), length = 0.95, half = 0.26;
    for (double front : {0.7, 0.5, -0.5, -0.7}) {
      for (double side : {half, -half}) paint.Oval(course.On(front, side * 0.9, 0.07), 0.08 * unit, 0.085 * unit, Tyre);
    }
    course.Prism(paint, course.Plan(length, -length, half, 0.07), 0.08, 0.3, color, color);
    course.Prism(paint, course.Plan(length, -length, half + 0.004, 0.07), 0.3, 0.34, trim, trim);
    course.Prism(paint, course.Plan(length - 0.02, -length + 0.02, half - 0.01, 0.07), 0.34, 0.56, isEngine ? color : trim.Lit(0.97),
                 color);
    for (double side : {half, -half}) {
      // The sides look opposite ways, so at most one passes.
      if (!course.IsSeen(0, side > 0 ? 1 : -1)) continue;
      // An engine gets one window, at -0.18. A carriage gets five, from -0.78 to 0.42, as the next
      // start, 0.72, is past the limit.
      for (double front = isEngine ? -0.18 : -0.78; front < (isEngine ? 0.1 : 0.7); front += 0.3) {
        paint.Fill({course.On(front, side, 0.38), course.On(front + 0.2, side, 0.38), course.On(front + 0.2, side, 0.52),
                    course.On(front, side, 0.52)},
                   Glass);
      }
    }
    for (double end : {1.0, -1.0}) {
      if (!isEngine || !course.IsSeen(end, 0)) continue;
      double front = end * (length + 0.005);
      paint.Fill({course.On(front, -0.16, 0.38), course.On(front, 0.16, 0.38), course.On(front, 0.16, 0.53), course.On(front, -0.16, 0.53)},
                 Glass);
      for (double side : {0.14, -0.14}) paint.Oval(course.On(front, side, 0.22), 0.045 * unit, 0.045 * unit, {1, 0.97, 0.8});
    }
    course.Prism(paint, course.Plan(length - 0.04, -length + 0.04, half - 0.02, 0.08), 0.56, 0.64, roof, roof.Lit(1.3));
    if (isEngine) course.Prism(paint, course.Plan(0.3, -0.3, 0.12, 0.04), 0.64, 0.7, roof.Lit(0.9), roof.Lit(1.5));
  });
}

// Jumps over the waves, with foam behind it. One that is "parked" waits for its rider.
void PutWaterBike(Stage& stage, const Part& part) {
  Course course(stage, part);
  bool isParked = part.style == "parked";
  stage.Add(course.Bounds(0.5, 0.6), [course, part, isParked](Paint& paint) {
    Tint color = part.color.value_or(Tint{0.25, 0.6, 0.85});
    double unit = course.Unit();
    // The farthest foam comes first. The streaks spread with distance: at 1.15 they end 0.39 to
    // either side, at 0.4 only 0.14.
    for (double back : {1.15, 0.9, 0.65, 0.4}) {
      if (isParked) break;
      for (double side : {0.34, -0.34})
        paint.Line({course.On(-back + 0.3, side * back * 0.7), course.On(-back, side * back)}, 0.07 * unit, White, 0.75);
      paint.Oval(course.On(-back, 0), 0.12 * unit, 0.06 * unit, White, 0.55);
    }
    if (!isParked) paint.Oval(course.On(0, 0), 0.46 * unit, 0.23 * unit, White, 0.5);
    // A pointed bow, but still convex, which DrawPrism relies on.
    std::vector<Spot> hull{course.At(0.5, 0), course.At(0.25, 0.17), course.At(-0.4, 0.17), course.At(-0.4, -0.17), course.At(0.25, -0.17)};
    course.Prism(paint, hull, 0.03, 0.17, White, color.Lit(1.1));
    course.Prism(paint, course.Plan(0.22, -0.34, 0.09, 0.03), 0.17, 0.28, color, color.Lit(1.25));
    paint.Line({course.On(0.2, 0.14, 0.4), course.On(0.2, -0.14, 0.4)}, 0.04 * unit, Tyre);
    // The rider sits on the top of the seat, 0.28. The hands end 0.24 ahead at height 0.415, close
    // to the bar at 0.2 and 0.4.
    if (!isParked) DrawRider(paint, course, part, 0.28, 0.3, 0.04);
  });
}

// Down the slope in a crouch.
void PutSkier(Stage& stage, const Part& part) {
  Course course(stage, part);
  stage.CastRoundShadow({course.middle.x, course.middle.y}, 0.12 * part.scale, 0.2);
  stage.Add(course.Bounds(0.4, 0.7), [course, part](Paint& paint) {
    Tint color = part.color.value_or(Tint{0.91, 0.41, 0.31});
    double unit = course.Unit();
    for (double side : {0.08, -0.08}) {
      paint.Line({course.On(-0.32, side), course.On(0.32, side), course.On(0.4, side, 0.05)}, 0.045 * unit, color);
      // Foot, knee and hip: the last is at -0.06, where DrawRider begins the body, so the two
      // join.
      paint.Line({course.On(0.02, side, 0.02), course.On(0.1, side, 0.16), course.On(-0.06, side * 0.8, 0.26)}, 0.075 * unit,
                 {0.28, 0.36, 0.5});
    }
    for (double side : {0.2, -0.2}) paint.Line({course.On(0.16, side, 0.34), course.On(-0.25, side * 1.3, 0.06)}, 0.022 * unit, Tyre);
    DrawRider(paint, course, part, 0.24, 0.28, 0.1);
  });
}
