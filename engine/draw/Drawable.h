#pragma once
#include "engine/draw/DrawList.h"
#include "engine/draw/SortingLayer.h"

// Whatever is drawn each frame: renderers of the world and canvases of the interface. It says where it stands in the order,
// and is asked to draw only while it is in view.
class Drawable {
 public:
  enum class Space {
    World,  // seen by cameras
    Screen  // in pixels, over what the cameras see
  };

  virtual void Draw(DrawList& list) = 0;
  // What it covers in its space, asked for after AreaChanged(). Without one it is always drawn.
  virtual std::optional<Rect> Area() const { return {}; }

  void Show(Space space = Space::World);
  void Hide();
  bool IsShown() const { return isShown; }

  SortingLayer Layer() const { return layer; }
  int Order() const { return order; }
  void SetSorting(SortingLayer layer, int order);

 protected:
  Drawable() = default;
  Drawable(const Drawable&) = delete;
  ~Drawable() { Hide(); }

  void AreaChanged();
  void SetQueue(int to);  // among those of one layer and order

  SortingLayer layer = SortingLayer::Default;  // for templates; later changes go through SetSorting()
  int order = 0;

 private:
  friend class DrawOrder;

  int queue = 3000;
  Space space = Space::World;
  bool isShown = false;
  std::optional<size_t> waitingAt;  // for the order to take up what has changed
  bool isListed = false;
  uint64_t listedKey = 0;
  uint64_t number = 0;  // who came first is drawn first
};
