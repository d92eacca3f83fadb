#pragma once
#include <map>

#include "tools/art/Stage.h"

// One thing in a recipe. Every kind reads what it needs of these and has its own idea of the rest.
struct Part {
  std::string part;          // its kind: "house", "tree", ...
  std::vector<double> at;    // the corner or the foot: cells to the lower right and lower left, height
  std::vector<double> size;  // width, depth, height
  std::optional<Tint> color, trim, roof;
  std::string style, top, windows;
  std::optional<double> rise;  // of a roof
  std::optional<double> over;  // how far a roof stands out
  std::string ridge;           // of a gable: "x" or "y"
  int floors = 1;
  std::optional<int> columns;  // of windows, on the front
  std::optional<double> door;  // where on the front, from 0 to 1; below 0: none
  double scale = 1;
  int count = 1;
  std::vector<double> step;  // from one to the next of `count`
  int seed = 1;
  double turn = 0;    // of what moves, from 0 to 1
  std::string moves;  // "always", or "working": only while the building works. Such parts are drawn apart

  template <class Fields>
  void Describe(Fields& f) {
    f("part", part, Required);
    f("at", at);
    f("size", size);
    f("color", color);
    f("trim", trim);
    f("roof", roof);
    f("style", style);
    f("top", top);
    f("windows", windows);
    f("rise", rise);
    f("over", over);
    f("ridge", ridge);
    f("floors", floors);
    f("columns", columns);
    f("door", door);
    f("scale", scale);
    f("count", count);
    f("step", step);
    f("seed", seed);
    f("turn", turn);
    f("moves", moves);
  }

  double At(size_t i, double otherwise = 0) const { return i < at.size() ? at[i] : otherwise; }
  double Size(size_t i, double otherwise) const { return i < size.size() ? size[i] : otherwise; }
  Box Bounds(double w, double d, double h) const;  // with the given size where the recipe gives none
};

// How to draw one thing of the city.
//
//   "cottage": {"size": [3, 3], "colors": {"wall": "cream", "roof": "red"},
//               "parts": [{"part": "lawn"}, {"part": "house", "at": [0.4, 0.4], "color": "$wall", "roof": "$roof"}]},
//   "cottage_blue": {"from": "cottage", "colors": {"roof": "blue"}}
//
// "add" puts parts to those that came from another recipe. A colour is "#rrggbb", a name of the palette, or "$name" of
// `colors`.
struct Recipe {
  std::vector<double> size{1, 1};
  std::vector<Part> parts;
  std::vector<Facing> facings;  // none: one picture for all of them
  std::string joins;            // "road" or "fence": a picture for each way to go on
  double scale = 1.5;           // pixels for one unit of the world
  bool isCentred = false;       // its pivot is the middle of the cell, as for fences
  int frames = 1;               // of what moves: each turns on by so much. Moving parts of a building have 16, if this says nothing
  // "car" or "walker": drives or walks through the city. A "ride" only turns around, a "ground" lies under a template of its own.
  std::string unit;
  double speed = 0;                // of an animation, in frames per second
  bool isStill = false;            // what could move is drawn with the rest
  std::vector<std::string> names;  // under which an animation or a building site is also known
  bool isHome = false;             // its roof comes down when it is finished, so that is also drawn apart

  template <class Fields>
  void Describe(Fields& f) {
    f("size", size);
    f("parts", parts);
    f("facings", facings);
    f("joins", joins);
    f("scale", scale);
    f("centred", isCentred);
    f("frames", frames);
    f("unit", unit);
    f("speed", speed);
    f("still", isStill);
    f("names", names);
    f("home", isHome);
  }

  Picture Draw(Facing facing, int frame = 0) const;
  Recipe Only(std::initializer_list<std::string_view> moves) const;  // the parts that move so; "" are those that stand still
  Recipe Walls() const;                                              // without all that the roof carries
  Recipe Roof() const;                                               // and that alone, where it belongs
  Recipe Smoke() const;                                              // out of its chimneys
};

class RecipeBook {
 public:
  // Recipes may lean on those of other files. Throws DataError.
  void SetPalette(const Json& colors);
  void Add(const std::string& file, const Json& added);
  std::vector<std::string> Names() const;
  const std::vector<std::string>& NamesOf(const std::string& file) const { return files.at(file); }  // in its own order
  Json Whole(const std::string& name) const;                                                         // with all that it comes from
  Recipe Read(const std::string& name) const;

 private:
  void Color(Json& json, const Json::Object& colors) const;

  std::map<std::string, Json> recipes;
  std::map<std::string, std::vector<std::string>> files;
  std::map<std::string, std::string, std::less<>> palette;
};

// Puts a part on the stage. Throws DataError for a kind that there isn't.
void PutOn(Stage& stage, const Part& part, const Recipe& recipe);
