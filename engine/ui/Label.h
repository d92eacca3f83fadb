#pragma once
#include "engine/draw/TextLayout.h"
#include "engine/ui/Graphic.h"
#include "engine/ui/Layout.h"

// A text in the rectangle. Marks such as <color=#c6e745> change parts of it. It lets touches through, unless it is told not to.
class Label : public Graphic, public LayoutSource {
 public:
  Label() { SetRaycastTarget(false); }

  const std::string& GetText() const { return text; }
  void SetText(std::string to);
  const TextStyle& Style() const { return style; }
  void SetStyle(TextStyle to);
  Color GetColor() const override { return style.color; }
  void SetColor(Color to) override { style.color = to; }
  void SetShadowColor(Color to);                                  // of all shadows and outlines
  void ShowCharacters(size_t count) { shownCharacters = count; }  // of this text; the others keep their place

  const TextLayout& GetLayout() const;                                     // lines, characters and the chosen size, as they now stand
  float PreferredWidth() const { return GetLayout().PreferredSize().x; }   // in one line
  float PreferredHeight() const { return PreferredSize(Axis::Vertical); }  // at its width

  void Draw(DrawList& list) override;
  float PreferredSize(Axis axis) const override;

  template <class Fields>
  void Describe(Fields& f) {
    f("text", text);
    style.Describe(f);
    f("raycastTarget", raycastTarget);
  }

 protected:
  virtual const std::string& ShownText() const { return text; }

 private:
  std::string text;
  TextStyle style;
  size_t shownCharacters = SIZE_MAX;
  mutable TextLayout layout;
};
