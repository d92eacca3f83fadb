#pragma once
#include "engine/draw/Camera.h"

// A camera that glides after the pointer and the wheel, without limits and without a map.
class SimpleCamera : public Component {
 public:
  void OnCreate() override;
  void OnUpdate() override;

 private:
  Ref<Camera> cam;
  bool pressed = false;
  Vector2 startPoint{0}, delta{0};
  float orthographicSize = 0;  // where it is going
};
