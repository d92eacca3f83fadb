#pragma once
#include "engine/draw/Color.h"
#include "engine/scene/Component.h"

// Keeps what lies below it out of the colours that a parent is given.
class IgnoreParentColorMatrix : public Component {
 public:
  bool Ignore = false;

  template <class Fields>
  void Describe(Fields& f) {
    f("ignore", Ignore);
  }
};

// Recolours pictures and texts: everything on an object and below it, also what is off.
struct ColorMatrixUtils {
  static Matrix MakeSaturationMatrix(float saturation);
  static Matrix MakeContrastMatrix(float contrast);
  static Matrix MakeHueMatrix(float degrees);

  static void SetColor(SceneObject& object, const Matrix& matrix, Vector4 offset);
  static void SetColor(SceneObject& object, Vector4 offset) { SetColor(object, Matrix(1), offset); }
  static void SetGray(SceneObject& object) { SetColor(object, MakeSaturationMatrix(0), Vector4(0)); }
  static void SetDefColor(SceneObject& object);

  static bool IgnoreParentColorMatrix(const SceneObject& object, const SceneObject& root);
};
