#pragma once
#include "engine/ui/RectTransform.h"

// Cuts off what lies below it in the tree and outside its rectangle, for the eye and for the finger.
class Mask : public Component {
 public:
  Rect LocalRect() const;
  bool Contains(Vector2 world) const;

  void OnEnable() override;
  void OnDisable() override;

  template <class Fields>
  void Describe(Fields& f) {
    f("padding", padding);
  }

 private:
  Vector4 padding{0};  // left, bottom, right, top
};
