#pragma once
#include "engine/input/PointerHandlers.h"
#include "engine/ui/RectTransform.h"

// Only the circle within its rectangle takes taps: what looks out behind a round button can be tapped, too.
class RoundTarget : public Component, public PointerFilter {
 public:
  bool IsRaycastLocationValid(Vector2 screenPoint) const override {
    auto& frame = RectTransform::Of(Object());
    Rect rect = frame.LocalRect();
    return glm::length((frame.FromScreen(screenPoint) - rect.Center()) / rect.Size()) <= 0.5f;
  }
};
