/*
 * Folds brightness, contrast, saturation and hue into one matrix and one offset, which
 * ColorMatrixUtils lays on the graphics below; switching off takes that effect away again.
 */
#include "game/ui/ColorEffects.h"

#include "engine/scene/SceneObject.h"
#include "game/ui/ColorMatrixUtils.h"

void ColorMatrixHelper::OnEnable() {
  if (ImageMaterial) {
    for (auto* image : Object().FindAllInChildren<Image>()) image->SetMaterial(ImageMaterial->Copy());
  }
  SetColor(Brightness, Contrast, Saturation, HueAngle);
}

void ColorMatrixHelper::SetColor(float brightness, float contrast, float saturation, float hueAngle) {
  Brightness = brightness;
  Contrast = contrast;
  Saturation = saturation;
  // The rightmost factor works first on a colour taken as a column: hue, then contrast, then
  // saturation.
  Matrix matrix = ColorMatrixUtils::MakeSaturationMatrix(saturation) * ColorMatrixUtils::MakeContrastMatrix(contrast) *
                  ColorMatrixUtils::MakeHueMatrix(hueAngle);
  ColorMatrixUtils::SetColor(Object(), matrix, {brightness, brightness, brightness, 0});
}

void ColorMatrixHelper::OnDisable() { ColorMatrixUtils::SetDefColor(Object()); }
