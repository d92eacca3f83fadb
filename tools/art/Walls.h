#pragma once
#include "tools/art/Stage.h"

// One visible side of a box, with places on it as seen from the street: from its left corner, and from its foot.
struct Side {
  const Stage* stage;
  Spot corner;
  bool isLeft;  // lies on the left of the picture, where the light is
  double length, height;

  Side(const Stage& stage, const Box& box, bool isLeft);

  double Light() const { return isLeft ? Light::Left : Light::Right; }
  Dot At(double along, double up, double out = 0) const;
  std::vector<Dot> Area(double along, double up, double width, double height, double out = 0) const;
};

// A plain box with its three visible faces.
void DrawBox(Paint& paint, const Stage& stage, const Box& box, Tint color, std::optional<Tint> top = {});

// A solid with upright sides over any convex ground plan.
void DrawPrism(Paint& paint, const Stage& stage, const std::vector<Spot>& plan, double low, double high, Tint color, Tint top);

struct WindowStyle {
  enum class Kind { none, cottage, shutters, flowers, tall, arch, shop, office, factory };
  Kind kind = Kind::cottage;
  Tint trim;
};
constexpr auto NamesOf(WindowStyle::Kind) {
  using enum WindowStyle::Kind;
  return Names<WindowStyle::Kind>({{"", cottage},
                                   {"none", none},
                                   {"cottage", cottage},
                                   {"shutters", shutters},
                                   {"flowers", flowers},
                                   {"tall", tall},
                                   {"arch", arch},
                                   {"shop", shop},
                                   {"office", office},
                                   {"factory", factory}});
}
void DrawWindow(Paint& paint, const Side& side, double along, double up, double width, double height, WindowStyle style);
void DrawDoor(Paint& paint, const Side& side, double along, double width, double height, Tint color);
void DrawAwning(Paint& paint, const Side& side, double along, double up, double width, double reach, Tint color);

// Roofs stand on the upper end of `box`, which is turned already.
struct Roof {
  Tint color, wall;
  double rise = 0.8, over = 0.12;
  bool alongX = true;  // the ridge of a gable, in the turned scene
};
void DrawGable(Paint& paint, const Stage& stage, const Box& box, const Roof& roof);
void DrawHip(Paint& paint, const Stage& stage, const Box& box, const Roof& roof);
void DrawFlat(Paint& paint, const Stage& stage, const Box& box, const Roof& roof);
void DrawSaw(Paint& paint, const Stage& stage, const Box& box, const Roof& roof);
void DrawDome(Paint& paint, const Stage& stage, const Box& box, const Roof& roof);
