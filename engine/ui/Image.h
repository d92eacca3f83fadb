#pragma once
#include "engine/draw/Sprite.h"
#include "engine/ui/Graphic.h"
#include "engine/ui/Layout.h"

// A picture in the rectangle. Without a sprite it is a plain box of its colour.
class Image : public Graphic, public LayoutSource {
 public:
  enum class Kind { Simple, Sliced, Tiled, Filled };
  enum class Fill { Horizontal, Vertical, Radial90, Radial180, Radial360 };

  const SpriteHandle& GetSprite() const { return sprite; }
  void SetSprite(SpriteHandle to);
  void SetNativeSize();
  float FillAmount() const { return fillAmount; }
  void SetFillAmount(float to) { fillAmount = std::clamp(to, 0.f, 1.f); }

  Kind kind = Kind::Simple;
  bool preserveAspect = false;
  bool withMiddle = true;  // of a sliced picture
  float borderScale = 1;
  Fill fill = Fill::Radial360;
  // Where a fill begins. Horizontal: left, right; vertical: bottom, top; radial: bottom, right, top, left, or the corners from
  // the lower left one on.
  int fillOrigin = 0;
  bool fillClockwise = true;

  void Draw(DrawList& list) override;
  float PreferredSize(Axis axis) const override;

  template <class Fields>
  void Describe(Fields& f) {
    Graphic::Describe(f);
    f("sprite", sprite);
    f("kind", kind);
    f("preserveAspect", preserveAspect);
    f("withMiddle", withMiddle);
    f("borderScale", borderScale);
    f("fill", fill);
    f("fillAmount", fillAmount);
    f("fillOrigin", fillOrigin);
    f("fillClockwise", fillClockwise);
  }

 private:
  Rect PictureRect() const;
  void DrawTiled(DrawList& list) const;
  void DrawFilled(DrawList& list) const;

  SpriteHandle sprite;
  float fillAmount = 1;
};
constexpr auto NamesOf(Image::Kind) {
  using enum Image::Kind;
  return Names<Image::Kind>({{"simple", Simple}, {"sliced", Sliced}, {"tiled", Tiled}, {"filled", Filled}});
}
constexpr auto NamesOf(Image::Fill) {
  using enum Image::Fill;
  return Names<Image::Fill>(
      {{"horizontal", Horizontal}, {"vertical", Vertical}, {"radial90", Radial90}, {"radial180", Radial180}, {"radial360", Radial360}});
}
