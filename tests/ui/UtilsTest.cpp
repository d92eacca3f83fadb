/*
 * Checks that copying a component to another parent keeps its name, its text and its place in the
 * world.
 */
#include "game/ui/Utils.h"

#include <gtest/gtest.h>

#include "engine/scene/World.h"

namespace {

TEST(Utils, ACopyStandsWhereItsModelStands) {
  SceneObject &shelf = World::Add("Shelf"), &hand = World::Add("Hand");
  shelf.transform.SetPosition({100, 50, 0});
  hand.transform.SetPosition({-7, 3, 0});
  auto& label = shelf.AddChild("Price").Add<Label>();
  label.SetText("12");
  label.Object().transform.SetPosition({110, 55, 0});

  // The hand stands at (-7, 3), so the copy has to sit (117, 52) away from it to stay at (110,
  // 55).
  Label& copy = Utils::CopyTo(label, hand);
  EXPECT_EQ(copy.Object().Parent(), &hand);
  EXPECT_EQ(copy.Name(), "Price");
  EXPECT_EQ(copy.GetText(), "12");
  EXPECT_EQ(Vector2(copy.Place().Position()), Vector2(110, 55));
  shelf.DestroyNow();
  hand.DestroyNow();
}

}  // namespace
