#pragma once
#include "engine/scene/Component.h"
#include "game/ui/ColorMatrixUtils.h"

// Grey as long as it is on.
class GreyScale : public Component {
 public:
  static void SetGrayScale(SceneObject& object, bool isGrey);

  void OnEnable() override { SetGrayScale(Object(), true); }
  void OnDisable() override { SetGrayScale(Object(), false); }
};
