#pragma once
#include "engine/draw/DrawList.h"

enum class TextAlign { Left, Center, Right };  // Left is where the script begins
enum class TextPlace { Top, Middle, Bottom };
constexpr auto NamesOf(TextAlign) {
  return Names<TextAlign>({{"left", TextAlign::Left}, {"center", TextAlign::Center}, {"right", TextAlign::Right}});
}
constexpr auto NamesOf(TextPlace) {
  return Names<TextPlace>({{"top", TextPlace::Top}, {"middle", TextPlace::Middle}, {"bottom", TextPlace::Bottom}});
}

// A copy of the text behind it.
struct TextShadow {
  Vector2 offset{0, -2};
  Color color{0, 0, 0, 0.5f};
  float outline = 0;  // how much wider than the letters

  bool operator==(const TextShadow&) const = default;
  template <class Fields>
  void Describe(Fields& f) {
    f("offset", offset);
    f("color", color);
    f("outline", outline);
  }
};

struct TextStyle {
  std::string font = "Nunito";
  int weight = 800;
  float size = 24;  // in units of the canvas
  Color color{0.35f, 0.27f, 0.2f, 1};
  TextAlign align = TextAlign::Center;
  TextPlace place = TextPlace::Middle;
  bool wraps = true;     // at the width of its box
  bool cuts = false;     // lines that don't fit into its box; else they stand over
  bool hasMarks = true;  // <color=#c6e745>, <b>, <i>, <size=20>
  float lineSpacing = 1;
  std::optional<float> bestFit;     // shrinks from `size` down to this one until the text fits
  std::vector<TextShadow> shadows;  // drawn in this order, all before the text

  bool operator==(const TextStyle&) const = default;
  template <class Fields>
  void Describe(Fields& f) {
    f("font", font);
    f("weight", weight);
    f("size", size);
    f("color", color);
    f("align", align);
    f("place", place);
    f("wraps", wraps);
    f("cuts", cuts);
    f("marks", hasMarks);
    f("lineSpacing", lineSpacing);
    f("bestFit", bestFit);
    f("shadows", shadows);
  }
};

// A text laid out in a box: what it looks like and where everything in it stands. Positions are in canvas units from the
// lower left corner of the box. Characters are those that the player sees, marks not counted.
class TextLayout {
 public:
  struct Line {
    size_t first = 0, count = 0;  // characters
    Rect area;
    float baseline = 0;
  };
  struct Character {
    char32_t code = 0;
    Rect area;          // from pen to pen, as high as its line
    uint32_t byte = 0;  // where it begins in the text that was set, marks counted
    bool isRightToLeft = false;
  };

  TextLayout();
  ~TextLayout();

  // Does nothing if nothing has changed. `pixels` are those of the screen in one canvas unit: the letters are drawn for
  // them.
  void Set(std::string_view text, const TextStyle& style, Vector2 box, float pixels = 1);

  void Draw(DrawList& list, Vector2 boxCorner, size_t characters = SIZE_MAX) const;

  float ChosenSize() const;       // of the letters, after best fit
  Vector2 TextSize() const;       // what the text takes in its box
  Vector2 PreferredSize() const;  // what it would take in one piece, without wrapping
  float PreferredHeight(float width) const;
  const std::vector<Line>& Lines() const;
  const std::vector<Character>& Characters() const;
  size_t CharacterAt(Vector2 point) const;  // before which a caret would stand
  Rect Caret(size_t character) const;       // SIZE_MAX: after the last one

 private:
  struct State;
  std::unique_ptr<State> state;
};
