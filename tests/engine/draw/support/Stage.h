#pragma once
#include <gtest/gtest.h>

#include "engine/draw/Camera.h"
#include "engine/draw/Window.h"
#include "engine/scene/World.h"

// A small screen without a display, with a camera that shows one unit as one pixel and 0, 0 in the middle.
class Stage : public testing::Test, public Living {
 protected:
  static constexpr int width = 200, height = 100;

  Stage() {
    static Window window({.width = width, .height = height, .offScreen = true});
    window.Resize(width, height);
    camera = &World::Add("camera").Add<Camera>();
    camera->SetOrthographicSize(height / 2);
    camera->background = {0, 0, 0, 1};
  }
  ~Stage() override {
    for (auto* object : objects) object->DestroyNow();
    camera->Object().DestroyNow();
    World::EndFrame();
  }

  template <class T>
  T& Add(Vector2 at = {0, 0}) {
    auto& object = World::Add("object");
    objects.push_back(&object);
    object.transform.SetLocalPosition(at);
    return object.Add<T>();
  }

  // What stands at this point of the world.
  static Color At(const Bitmap& picture, Vector2 world) { return picture.At(int(width / 2 + world.x), int(height / 2 - world.y)); }

  Camera* camera;
  std::vector<SceneObject*> objects;
};

inline void ExpectColor(Color seen, Color expected, float tolerance = 0.02f) {
  EXPECT_NEAR(seen.r, expected.r, tolerance);
  EXPECT_NEAR(seen.g, expected.g, tolerance);
  EXPECT_NEAR(seen.b, expected.b, tolerance);
}
