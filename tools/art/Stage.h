#pragma once
#include <functional>

#include "tools/art/Paint.h"

// A place in a recipe: cells to the lower right and to the lower left, and the height.
struct Spot {
  double x = 0, y = 0, z = 0;
};
struct Box {
  Spot low, high;
};

// Which way the front of a building looks. Recipes are written with the front to the lower left.
enum class Facing { sw, se, ne, nw };
constexpr auto NamesOf(Facing) {
  using enum Facing;
  return Names<Facing>({{"sw", sw}, {"se", se}, {"ne", ne}, {"nw", nw}});
}

// How much light a side takes.
namespace Light {
constexpr double Top = 1.2, Left = 1.0, Right = 0.8;
double On(Spot normal);
}  // namespace Light

// A finished drawing.
struct Picture {
  Paint paint{1, 1};
  Dot pivot;                 // the upper corner of the cell that the thing stands on
  std::vector<Dot> outline;  // where a finger meets it; both in pixels of the drawing
};

// An isometric scene of a few cells. It knows which solid stands before which, and how their shadows fall.
class Stage {
 public:
  static constexpr double CellWidth = 96, CellHeight = 48;

  using Draw = std::function<void(Paint&)>;

  // `width` and `depth` are the cells of the recipe, `scale` the pixels for one unit of the world.
  Stage(double width, double depth, Facing facing, double scale);

  // What follows takes places of the recipe and turns them as the building stands.
  Spot Turn(Spot spot) const;
  Box Turn(Box box) const;
  // Which side of the recipe the player sees on the left (0) and on the right (1): 0 front, 1 right, 2 back, 3 left.
  int SideSeen(int side) const { return (side + 4 - int(facing)) % 4; }
  bool IsTurned() const { return int(facing) % 2; }

  // Places that are turned already.
  Dot At(Spot spot) const;
  std::vector<Dot> At(std::initializer_list<Spot> spots) const;
  double Unit() const { return CellWidth / 2 * scale; }  // pixels of a height of 1

  void Ground(Draw draw) { ground.push_back(std::move(draw)); }
  // `box` is turned already.
  void Add(Box box, Draw draw) { solids.push_back({box, std::move(draw)}); }
  void CastShadow(Box box, double strength = 1);
  void CastRoundShadow(Spot spot, double radius, double height);

  // `at` is the cell, from the corner of the footprint, whose upper corner is the picture's pivot.
  Picture Develop(Spot at);

 private:
  struct Solid {
    Box box;
    Draw draw;
  };
  std::vector<const Solid*> FromBackToFront() const;

  double width, depth;
  Facing facing;
  double scale;
  Dot origin;  // known when all stands in its place
  std::vector<Draw> ground, shadows;
  std::vector<Solid> solids;
};
