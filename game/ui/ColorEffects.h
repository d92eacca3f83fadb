#pragma once
#include "engine/ui/Image.h"

// Gives everything below it another brightness, contrast, saturation and hue while it is on.
class ColorMatrixHelper : public Component {
 public:
  float Brightness = 0, Contrast = 1, Saturation = 1;
  float HueAngle = 0;  // degrees
  std::shared_ptr<Material> ImageMaterial;

  void SetColor(float brightness, float contrast, float saturation, float hueAngle);
  void SetBrightness(float brightness) { SetColor(brightness, Contrast, Saturation, HueAngle); }

  void OnEnable() override;
  void OnDisable() override;

  template <class Fields>
  void Describe(Fields& f) {
    f("brightness", Brightness);
    f("contrast", Contrast);
    f("saturation", Saturation);
    f("hueAngle", HueAngle);
    f("imageMaterial", ImageMaterial);
  }
};
