#pragma once
#include "engine/draw/ParticleSystem.h"

// Clouds that drift over the whole map while the camera shows all it can.
class CloudsBehaviour : public Component {
 public:
  void SetShown(bool shown);  // in half a second, and away in a whole one
  void Clear();               // at once

  void OnEnable() override;

  template <class Fields>
  void Describe(Fields& f) {
    f("cloudSystemSize", cloudSystemSize, Required);
    f("maxHeight", maxHeight);
    f("cloudCount", cloudCount, Required);
  }

 private:
  Routine Fade();
  void SetAlpha(float to);

  Vector2 cloudSystemSize{0};  // from the middle to the edges
  float maxHeight = 600;
  int cloudCount = 0;

  bool isShown = false;
  float alpha = 0;
  Running fade;
};
