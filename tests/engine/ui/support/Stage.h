#pragma once
#include <gtest/gtest.h>

#include "engine/ui/RectTransform.h"

// A screen of 1600 by 900 with a canvas of the same units, a clock that only moves by hand, and a finger.
class Stage : public testing::Test {
 protected:
  Stage();
  ~Stage() override;

  SceneObject& Show(const std::string& json);  // below the canvas
  static void Pass(double seconds);            // in frames of 1/60 s
  static void Frames(int count);

  static void Tap(Vector2 at);
  static void Press(Vector2 at);
  static void MoveTo(Vector2 at);  // a frame later
  static void Release();

  static Vector2 Middle(SceneObject& object);  // on the screen

  Ref<SceneObject> canvas;
};
