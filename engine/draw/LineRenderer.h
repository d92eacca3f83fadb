/*
 * Holds what a line is made of; code goes through the setters, which report the changed area,
 * while Describe hands the fields over directly.
 */
#pragma once
#include "engine/draw/Renderer.h"

// A line through points of its object's space.
class LineRenderer : public Renderer {
 public:
  const std::vector<Vector2>& Points() const { return points; }
  void SetPoints(std::vector<Vector2> to, bool closed = false);
  void SetWidth(float to);

  void Draw(DrawList& list) override;

  template <class Fields>
  void Describe(Fields& f) {
    Renderer::Describe(f);
    f("points", points);
    f("width", width);
    f("closed", isClosed);
  }

 protected:
  Rect LocalBounds() const override;

 private:
  std::vector<Vector2> points;
  float width = 1;
  // The last point is joined to the first.
  bool isClosed = false;
};
