#pragma once
#include "engine/draw/Drawable.h"
#include "engine/scene/ComponentClass.h"

// The base of what draws a scene object in the world.
class Renderer : public Component, public Drawable, Transform::Follower {
 public:
  void SetSortingLayer(SortingLayer to) { SetSorting(to, Order()); }
  void SetSortingOrder(int to) { SetSorting(Layer(), to); }

  // None draws the picture as it is.
  const std::shared_ptr<Material>& SharedMaterial() const { return material; }
  void SetSharedMaterial(std::shared_ptr<Material> to);
  Material& OwnMaterial();  // from here on a copy of its own

  // Multiplies the picture's colours, and costs no call of its own.
  const Color& GetColor() const { return color; }
  void SetColor(const Color& to) { color = to; }

  virtual Rect Bounds() const;  // in the world

  void OnCreate() override;
  void OnEnable() override;
  void OnDisable() override;
  void OnDestroy() override;

  template <class Fields>
  void Describe(Fields& f) {
    f("layer", layer);
    f("order", order);
    f("material", material);
    f("color", color);
  }

 protected:
  virtual Rect LocalBounds() const = 0;

  Color color;

 private:
  std::optional<Rect> Area() const override { return Bounds(); }
  void OnMoved() override { AreaChanged(); }

  std::shared_ptr<Material> material;
  bool ownsMaterial = false;
};
