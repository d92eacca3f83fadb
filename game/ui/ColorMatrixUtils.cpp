/*
 * Builds colour matrices and gives them, with an offset, to the graphics of an object. The Make
 * functions only calculate. SetColor and SetDefColor both go through SetEffect, which passes over
 * graphics that IgnoreParentColorMatrix shields.
 */
#include "game/ui/ColorMatrixUtils.h"

#include <glm/matrix.hpp>
#include <glm/trigonometric.hpp>

#include "engine/ui/Graphic.h"

namespace {

constexpr float red = 0.213f, green = 0.715f, blue = 0.072f;  // how bright each looks

// The library keeps matrices by columns.
Matrix ByRows(Vector3 r, Vector3 g, Vector3 b) {
  return glm::transpose(Matrix(Vector4(r, 0), Vector4(g, 0), Vector4(b, 0), Vector4(0, 0, 0, 1)));
}

void SetEffect(SceneObject& object, const std::optional<ColorEffect>& effect) {
  for (auto* graphic : object.FindAllInChildren<Graphic>()) {
    if (!ColorMatrixUtils::IgnoreParentColorMatrix(graphic->Object(), object)) graphic->SetEffect(effect);
  }
}

}  // namespace

Matrix ColorMatrixUtils::MakeSaturationMatrix(float s) {
  float t = 1 - s;
  // Each row adds up to 1, so greys stay as they are. At s = 0 all three rows become red, green,
  // blue, which leaves only the brightness; at s = 1 the matrix is the identity.
  return ByRows({red * t + s, green * t, blue * t}, {red * t, green * t + s, blue * t}, {red * t, green * t, blue * t + s});
}

Matrix ColorMatrixUtils::MakeContrastMatrix(float contrast) { return Matrix(contrast); }

Matrix ColorMatrixUtils::MakeHueMatrix(float degrees) {
  float c = std::cos(glm::radians(degrees)), s = std::sin(glm::radians(degrees));
  // At 0 degrees c is 1 and s is 0, so the first row gives 0.213 + 0.787 = 1, 0.715 - 0.715 = 0
  // and 0.072 - 0.072 = 0: nothing changes.
  return ByRows({red + 0.787f * c - 0.213f * s, green - 0.715f * c - 0.715f * s, blue - 0.072f * c + 0.928f * s},
                {red - 0.213f * c + 0.143f * s, green + 0.285f * c + 0.140f * s, blue - 0.072f * c - 0.283f * s},
                {red - 0.213f * c - 0.787f * s, green - 0.715f * c + 0.715f * s, blue + 0.928f * c + 0.072f * s});
}

void ColorMatrixUtils::SetColor(SceneObject& object, const Matrix& matrix, Vector4 offset) {
  ColorEffect effect{matrix, offset};
  // An effect that changes nothing is sent as none, just as SetDefColor does.
  SetEffect(object, effect == ColorEffect() ? std::nullopt : std::optional(effect));
}

void ColorMatrixUtils::SetDefColor(SceneObject& object) { SetEffect(object, {}); }

bool ColorMatrixUtils::IgnoreParentColorMatrix(const SceneObject& object, const SceneObject& root) {
  // The leading :: means the component class; without it the name would be this method.
  auto* nearest = object.FindInParents<::IgnoreParentColorMatrix>();
  // A component on the root itself doesn't shield what the root recolours.
  return nearest && &nearest->Object() != &root && nearest->Ignore;
}
