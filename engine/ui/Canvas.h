#pragma once
#include "engine/draw/Drawable.h"
#include "engine/ui/RectTransform.h"

class Camera;
class CanvasGroup;
class Graphic;
class Mask;

// Fits a canvas to the screen: the reference resolution fills it in width (match 0), in height (1), or in between.
class CanvasScaler : public Component {
 public:
  Vector2 ReferenceResolution() const { return referenceResolution; }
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

// Draws the interface elements below it. An overlay stands over everything else, in units of its own with 0, 0 in the middle of
// the screen; a canvas in the world stands on the map. One within another only has an order of its own if it overrides the
// sorting.
class Canvas : public Component, public Drawable, Transform::Follower {
 public:
  enum class Kind { Overlay, World };

  float ScaleFactor() const;                    // pixels of the screen in one unit
  Vector2 ScreenToWorld(Vector2 screen) const;  // to the space in which its elements' transforms count
  Vector2 WorldToScreen(Vector2 world) const;
  bool IsInWorld() const { return TopCanvas().kind == Kind::World; }

  void SetOverridesSorting(bool to);
  void SetSortingLayer(SortingLayer to) { SetSorting(to, Order()); }
  void SetSortingOrder(int to) { SetSorting(Layer(), to); }

  // The nearest one.
  static Canvas* Of(const RectTransform& element);
  // All that are drawn on their own, front first.
  static std::vector<Canvas*> FrontFirst();
  std::vector<Graphic*> GraphicsFrontFirst() const;

  static void ContentChanged(RectTransform& element);  // something came, went or moved among its siblings there

  void Fit();  // to the screen
  void Draw(DrawList& list) override;
  std::optional<Rect> Area() const override;
  void OnCreate() override;
  void OnEnable() override;
  void OnDisable() override;
  void OnDestroy() override;

  template <class Fields>
  void Describe(Fields& f) {
    f("kind", kind);
    f("layer", layer);
    f("order", order);
    f("overridesSorting", overridesSorting);
  }

 private:
  // What to do in the order of drawing. A mask begins with a graphic and ends before a later one.
  struct Step {
    Ref<Graphic> graphic;
    Ref<CanvasGroup> group;
    std::vector<Ref<Mask>> begins;
    int ends = 0;
  };
  struct Listing;

  void OnMoved() override { AreaChanged(); }
  const Canvas& TopCanvas() const;
  bool StandsAlone() const;
  void ShowOrHide();
  Matrix View() const;
  const std::vector<Step>& Steps() const;

  Kind kind = Kind::Overlay;
  bool overridesSorting = false;
  mutable std::vector<Step> steps;
  mutable bool areStepsKnown = false;
};
constexpr auto NamesOf(Canvas::Kind) { return Names<Canvas::Kind>({{"overlay", Canvas::Kind::Overlay}, {"world", Canvas::Kind::World}}); }
