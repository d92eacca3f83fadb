#pragma once
#include "engine/draw/DrawList.h"
#include "engine/draw/SortingLayer.h"

// Whatever is drawn each frame: renderers of the world and canvases of the interface. It says where it stands in the order, and
// is asked to draw only while it is in view.
class Drawable {
 public:
  enum class Space {
    World,  // seen by cameras, sorted by layer and order
    Screen  // in pixels, over what the cameras see
  };

  virtual void Draw(DrawList& list) = 0;

  void Show(Space space = Space::World);
  void Hide();
  bool IsShown() const { return isShown; }

  SortingLayer Layer() const { return layer; }
  int Order() const { return order; }
  void SetSorting(SortingLayer layer, int order);
  void SetBounds(const Rect& inSpace);  // out of view it costs nothing; without bounds it is always drawn

 protected:
  Drawable() = default;
  Drawable(const Drawable&) = delete;
  ~Drawable() { Hide(); }

 private:
  friend class DrawOrder;

  SortingLayer layer = SortingLayer::Default;
  int order = 0;
  std::optional<Rect> bounds;
  Space space = Space::World;
  bool isShown = false;
};
