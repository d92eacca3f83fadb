/*
 * Checks the camera's conversions between world, screen and viewport and counts its change events.
 * The stage's window is 200 by 100 pixels here, with the screen's origin at the lower left.
 */
#include "tests/engine/draw/support/Stage.h"

using CameraTest = Stage;

static void ExpectNear(Vector2 a, Vector2 b) {
  EXPECT_NEAR(a.x, b.x, 1e-3);
  EXPECT_NEAR(a.y, b.y, 1e-3);
}

TEST_F(CameraTest, TurnsPointsOfTheScreenIntoPointsOfTheWorldAndBack) {
  camera->Object().transform.SetLocalPosition(Vector2(1000, -500));
  // The size is half the visible height, so 100 shows 200 units on 100 pixels.
  camera->SetOrthographicSize(100);  // two units to the pixel
  struct Case {
    Vector2 world, screen, viewport;
  };
  for (auto& [world, screen, viewport] : {Case{{1000, -500}, {100, 50}, {0.5, 0.5}}, Case{{800, -600}, {0, 0}, {0, 0}},
                                          Case{{1200, -400}, {200, 100}, {1, 1}}, Case{{1300, -500}, {250, 50}, {1.25, 0.5}}}) {
    ExpectNear(camera->WorldToScreen(world), screen);
    ExpectNear(camera->ScreenToWorld(screen), world);
    ExpectNear(camera->WorldToViewport(world), viewport);
    ExpectNear(camera->ViewportToWorld(viewport), world);
  }
  EXPECT_EQ(camera->View(), (Rect{800, -600, 400, 200}));
}

TEST_F(CameraTest, TellsWhenItSeesSomethingElse) {
  int changes = 0;
  camera->OnChanged.On(this, [&] { ++changes; });
  camera->SetOrthographicSize(70);
  // Setting the same size again is no change and must not be told.
  camera->SetOrthographicSize(70);
  EXPECT_EQ(changes, 1);
  camera->Object().transform.SetLocalPosition(Vector2(5, 5));
  camera->Object().transform.SetLocalPosition(Vector2(6, 5));
  EXPECT_EQ(changes, 3);
  Window::Current()->Resize(300, 100);
  EXPECT_EQ(changes, 4);
  // Twice the size is 140 units of height, and the window is now three times as wide as high: 140
  // * 3 = 420.
  EXPECT_FLOAT_EQ(camera->View().width, 420);
}
