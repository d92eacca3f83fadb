#pragma once
#include "engine/draw/Drawable.h"
#include "engine/scene/SceneObject.h"

// The base of what draws a scene object in the world.
class Renderer : public Component, public Drawable, Transform::Follower {
 public:
  void SetSortingLayer(SortingLayer to) { SetSorting(to, Order()); }
  void SetSortingOrder(int to) { SetSorting(Layer(), to); }

  const std::shared_ptr<Material>& SharedMaterial() const { return material; }
  void SetSharedMaterial(std::shared_ptr<Material> to);
  Material& OwnMaterial();  // from here on a copy of its own

  Color GetColor() const { return color; }
  void SetColor(Color to);  // costs no call of its own

  Rect Bounds() const;  // in the world

  void OnEnable() override;
  void OnDisable() override;

  template <class Fields>
  void Describe(Fields& f) {
    f("layer", sortingLayer);
    f("order", sortingOrder);
    f("shader", shader);
    f("color", color);
  }

 protected:
  virtual Rect LocalBounds() const = 0;
  void Changed();

  Color color;
  std::shared_ptr<Material> material;

 private:
  void OnMoved() override;

  SortingLayer sortingLayer = SortingLayer::Default;
  int sortingOrder = 0;
  std::string shader;
  bool ownsMaterial = false;
};
