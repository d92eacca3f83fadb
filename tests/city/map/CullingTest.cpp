/*
 * Checks what Culling tells things about being visible while the camera moves. A Thing remembers
 * the last answer it got, and the random test compares that memory with the camera's view over
 * 2000 moves, while things leave and come back. The second test takes a thing without a shape and
 * a culling that is switched off and on.
 */
#include "engine/base/Chance.h"
#include "game/city/map/Culling.h"
#include "tests/engine/draw/support/Stage.h"

namespace {

struct Thing : ICullable {
  Rect bounds;
  // Empty until the first call, which tells a thing that was never told from one that was told it
  // is hidden.
  std::optional<bool> isVisible;

  Rect CullingBounds() const override { return bounds; }
  void OnCullingVisible(bool visible) override { isVisible = visible; }
};

using CullingTest = Stage;

TEST_F(CullingTest, WhateverIsInViewWasLastToldSo) {
  // A fixed seed repeats the same run, so the move number in a failure can be found again.
  Chance::Seed(7);
  const Rect land{-2000, -3000, 4000, 3000};
  std::vector<Thing> things(400);
  Culling culling(land, *camera);
  bool isStopped = false;
  auto look = [&] {
    float half = Chance::Between(50.f, 600.f);
    camera->SetOrthographicSize(half);
    Vector2 reach(half * width / height, half);
    // The centre stays half a view away from the borders, so the view never leaves the land: x
    // runs from -2000 + reach.x to 2000 - reach.x.
    camera->Object().transform.SetLocalPosition(
        Vector2(Chance::Between(land.x + reach.x, land.x + land.width - reach.x), Chance::Between(land.y + reach.y, -reach.y)));
    culling.Drag(false);
  };
  for (auto& thing : things) {
    thing.bounds = {Chance::Between(-2200.f, 2000.f), Chance::Between(-3100.f, 0.f), Chance::Between(1.f, 700.f),
                    Chance::Between(1.f, 500.f)};
    look();
    culling.AddToCulling(thing);
    EXPECT_EQ(thing.isVisible.value(), culling.CheckIsInVision(thing));
  }
  for (int move = 0; move < 2000; ++move) {
    // Happens about once in 50 moves. The first time isStopped is still false, so culling is
    // switched off, and the next time on again.
    if (Chance::Below(50) == 0) culling.SetVisible(isStopped), isStopped = !isStopped;
    Thing& changing = things[size_t(Chance::Below(int(things.size())))];
    EXPECT_TRUE(culling.RemoveFromCulling(changing));
    culling.AddToCulling(changing);
    look();
    // While culling is off, things in view are told they are hidden, so the check below would
    // fail.
    if (isStopped) continue;
    for (auto& thing : things) {
      // Checks one direction only: a thing in view must know it, but one just outside may still
      // think it is visible.
      ASSERT_TRUE(*thing.isVisible || !thing.bounds.Overlaps(camera->View())) << "move " << move;
    }
  }
}

TEST_F(CullingTest, TellsOnlyThoseItKnows) {
  Culling culling({-512, -512, 1024, 512}, *camera);
  Thing shapeless, known;
  known.bounds = {0, -100, 10, 10};
  // With its default bounds the thing is not taken in: it is told nothing, and there is nothing to
  // remove.
  culling.AddToCulling(shapeless);
  EXPECT_FALSE(shapeless.isVisible.has_value());
  EXPECT_FALSE(culling.RemoveFromCulling(shapeless));

  culling.SetVisible(false);
  culling.AddToCulling(known);
  EXPECT_FALSE(*known.isVisible) << "a window covers the map";
  culling.SetVisible(true);
  EXPECT_TRUE(*known.isVisible);
  EXPECT_TRUE(culling.RemoveFromCulling(known));
  culling.SetVisible(false);
  EXPECT_TRUE(*known.isVisible) << "it has left";
}

}  // namespace
