#pragma once
#include "engine/draw/Camera.h"
#include "engine/draw/Drawable.h"
#include "engine/ui/RectTransform.h"

class Graphic;
class CanvasGroup;
class Mask;

// Fits a canvas to the screen: the reference resolution fills it in width (match 0), in height (1), or in between.
class CanvasScaler : public Component {
 public:
  Vector2 ReferenceResolution() const { return referenceResolution; }
  float Match() const { return match; }
  void SetReferenceResolution(Vector2 to);
  void SetMatch(float to);
  float ScaleFactorFor(Vector2 screen) const;

  template <class Fields>
  void Describe(Fields& f) {
    f("referenceResolution", referenceResolution);
    f("match", match);
  }

 private:
  void Changed();

  Vector2 referenceResolution{2048, 1536};
  float match = 0;
};

// Draws the interface elements below it. An overlay stands over everything else in units of its own, with 0, 0 in the middle of
// the screen; a canvas in the world stands on the map. One within another only has an order of its own if it overrides sorting.
class Canvas : public Component, public Drawable {
 public:
  enum class Kind { Overlay, World };

  float ScaleFactor() const;  // pixels of the screen in one unit
  Vector2 ScreenToWorld(Vector2 screen) const;
  Vector2 WorldToScreen(Vector2 world) const;
  bool IsInWorld() const;

  Canvas* Parent() const;
  Canvas& Root();
  bool OverridesSorting() const { return overridesSorting; }
  void SetOverridesSorting(bool to);
  void SetSortingOrder(int to) { SetSorting(Layer(), to); }

  // What it shows, front first.
  std::vector<Graphic*> GraphicsFrontFirst() const;

  void ContentChanged() { isListed = false; }  // something came, went or moved among its siblings

  void Draw(DrawList& list) override;
  void OnCreate() override;
  void OnEnable() override;
  void OnDisable() override;

  template <class Fields>
  void Describe(Fields& f) {
    f("kind", kind);
    f("layer", layer);
    f("order", order);
    f("overridesSorting", overridesSorting);
  }

 private:
  struct Step {
    Ref<Graphic> graphic;
    Ref<CanvasGroup> group;
    Ref<Mask> mask;      // begins here,
    int masksEnded = 0;  // after so many have ended
  };

  void Fit();
  void List() const;

  Kind kind = Kind::Overlay;
  SortingLayer layer = SortingLayer::Default;
  int order = 0;
  bool overridesSorting = false;
  mutable std::vector<Step> steps;
  mutable bool isListed = false;
};
constexpr auto NamesOf(Canvas::Kind) {
  return Names<Canvas::Kind>({{"overlay", Canvas::Kind::Overlay}, {"world", Canvas::Kind::World}});
}
