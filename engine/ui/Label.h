#pragma once
#include "engine/draw/TextLayout.h"
#include "engine/ui/Graphic.h"
#include "engine/ui/Layout.h"

// A text in the rectangle. Its colour is the graphic's; marks such as <color=#c6e745> change parts of it.
class Label : public Graphic, public LayoutSource {
 public:
  const std::string& GetText() const { return text; }
  void SetText(std::string to);
  const TextStyle& Style() const { return style; }
  void SetStyle(TextStyle to);
  void SetColor(Color to) override;
  void SetShadowColor(Color to);  // of all shadows and outlines

  const TextLayout& Layout() const;  // lines, characters and the chosen size, as they now stand
  float PreferredWidth() const;      // in one line
  void ShowCharacters(size_t count) { shownCharacters = count; }  // all by default; the rest keeps its place

  void Draw(DrawList& list) override;
  float PreferredSize(Axis axis) const override;

  template <class Fields>
  void Describe(Fields& f) {
    Graphic::Describe(f);
    f("text", text);
    style.Describe(f);
  }

 protected:
  virtual std::string ShownText() const { return text; }

 private:
  std::string text;
  TextStyle style;
  size_t shownCharacters = SIZE_MAX;
  mutable TextLayout layout;
};
