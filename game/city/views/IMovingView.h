#pragma once
#include "engine/scene/SceneObject.h"

// The view of an entity that walks or flies through the city by itself.
class IMovingView {
 public:
  virtual SceneObject& MovingTransform() = 0;  // what moves
  virtual Vector2 PixelPosition() const = 0;   // on the map
  virtual Vector2 BoundsSize() const = 0;

 protected:
  ~IMovingView() = default;
};
