/*
 * Checks how places are carried between parent and child, how a place in the world outlasts a new
 * parent, and when followers hear of a move. Results are compared within a thousandth, as rotation
 * brings rounding. Destroying the parent ends its children too, so one call cleans up a test.
 */
#include <gtest/gtest.h>

#include "engine/scene/World.h"

namespace {

SceneObject& AddObject(SceneObject* parent = nullptr) { return World::Add(std::make_unique<SceneObject>("object"), parent); }

void ExpectNear(Vector2 a, Vector2 b) {
  EXPECT_NEAR(a.x, b.x, 1e-3);
  EXPECT_NEAR(a.y, b.y, 1e-3);
}

struct Witness : Transform::Follower {
  int moves = 0;
  void OnMoved() override { ++moves; }
};

}  // namespace

TEST(Transform, PlacesChildrenWithinTheirParents) {
  auto& street = AddObject();
  auto& house = AddObject(&street);
  street.transform.SetLocalPosition({100, 50, 0});
  street.transform.SetLocalAngle(90);
  street.transform.SetLocalScale({-2, 2, 0});  // mirrored, and flat
  house.transform.SetLocalPosition({10, 0, 0});
  // Scaling by -2 turns (10, 0) into (-20, 0), the quarter turn makes that (0, -20), and adding
  // (100, 50) gives (100, 30).
  ExpectNear(house.transform.Position(), {100, 30});
  // A z scale of 0 leaves the full matrix without an inverse, so the way back has to work in the
  // plane.
  ExpectNear(house.transform.ToLocal(Vector2(100, 30)), {0, 0});
  house.transform.SetPosition(Vector2(0, 0));
  ExpectNear(house.transform.Position(), {0, 0});
  street.DestroyNow();
}

TEST(Transform, KeepsItsPlaceInTheWorldUnderAnotherParent) {
  auto& parent = AddObject();
  parent.transform.SetLocalPosition({7, -3, 0});
  parent.transform.SetLocalScale({-0.5, 0.5, 0});
  parent.transform.SetLocalAngle(30);
  auto& child = AddObject(&parent);
  // Stands for the child's world matrix before the move: x axis (0, 3), y axis (-2, 0), origin (5,
  // 6). So (1, 0) must land on (5, 9) and (0, 1) on (3, 6), although the parent is mirrored and
  // turned.
  Matrix before = glm::mat4(1);
  before[0] = {0, 3, 0, 0};
  before[1] = {-2, 0, 0, 0};
  before[3] = {5, 6, 1, 1};
  child.transform.ParentChanged(before);
  ExpectNear(child.transform.ToWorld(Vector2(0, 0)), {5, 6});
  ExpectNear(child.transform.ToWorld(Vector2(1, 0)), {5, 9});
  ExpectNear(child.transform.ToWorld(Vector2(0, 1)), {3, 6});
  parent.DestroyNow();
}

TEST(Transform, TellsFollowersOnceUntilTheyAsk) {
  auto& parent = AddObject();
  auto& child = AddObject(&parent);
  Witness witness;
  child.transform.Follow(witness);
  // Asking for the matrix makes the next move worth telling. Of the two moves below only the first
  // is told, until Position asks again.
  child.transform.ToWorld();
  parent.transform.SetLocalPosition({1, 0, 0});
  parent.transform.SetLocalPosition({2, 0, 0});
  EXPECT_EQ(witness.moves, 1);
  ExpectNear(child.transform.Position(), {2, 0});
  parent.transform.SetLocalPosition({3, 0, 0});
  EXPECT_EQ(witness.moves, 2);
  child.transform.Unfollow(witness);
  parent.DestroyNow();
}
