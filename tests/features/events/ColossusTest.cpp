/*
 * Checks how the colossus and her child look on the map: the animation for each building step,
 * that they stand still out of sight, and which sorting layer they are drawn in. The city is
 * loaded once for all tests, so each test sets the step it needs and builds the view again. The
 * camera has to be on the family for animations to run, which is why tests move it before they
 * look.
 */
#include "engine/animate/AnimationStates.h"
#include "game/city/entities/BuildingEntity.h"
#include "game/city/placement/CameraBehaviour.h"
#include "game/city/views/ColossusView.h"
#include "game/city/views/EntityBehaviour.h"
#include "game/profile/Player.h"
#include "game/rules/Ids.h"
#include "tests/city/views/support/LoadedCity.h"

namespace {

constexpr Vector2i farAway{50, 90};

class ColossusTest : public LoadedCity {
 protected:
  static void SetUpTestSuite() { Load("level20"); }

  static BuildingEntity& Mother() {
    return dynamic_cast<BuildingEntity&>(*Player::City().GetEntityByEntityId(EntityID::COLOSSUS_ID, false));
  }
  // The cast throws if the view has another kind of renderer, so a test fails here and not later.
  static ColossusRenderer& Family(Entity& mother) {
    return dynamic_cast<ColossusRenderer&>(mother.EntityBehaviour->EntityView->Renderer());
  }

  // As after a restart.
  static ColossusRenderer& ShowAt(int step) {
    // The old view goes before the step changes, so the new one is built from the new step. A
    // renderer from an earlier call belongs to the old view and must not be used any more.
    Mother().DestroyView();
    Mother().InitBuilding(step, {}, false);
    Places().ShowEntity(Mother(), true);
    Run(0.2);
    return Family(Mother());
  }
  static void LookAt(Vector2i cell) {
    MapController::Instance()->CameraBehaviour->ScrollCameraTo(cell, 0);
    Run(0.1);
  }
};

TEST_F(ColossusTest, EachStepHasItsMood) {
  // A figure that is not there counts as asleep, the same as one whose state has that name.
  auto moodOf = [](const Ref<SceneObject>& figure) { return figure ? figure->Find<AnimationStates>()->CurrentState() : "asleep"; };
  LookAt(Mother().IsometricData->Position());
  for (auto [step, mother, child] : {std::tuple(0, "asleep", "asleep"),
                                     {1, "asleep", "asleep"},
                                     {2, "stop_cry", "Walk"},
                                     {3, "police_talk", "Walk"},
                                     {4, "wanna_eat", "Walk"},
                                     {5, "happy_thank", "Happy"},
                                     {6, "happy_thank", "Happy"}}) {
    auto& family = ShowAt(step);
    EXPECT_EQ(moodOf(family.momColossus), mother) << step;
    EXPECT_EQ(moodOf(family.kidColossus), child) << step;
  }
}

TEST_F(ColossusTest, NothingOfItMovesOutOfSight) {
  constexpr int crying = 2;
  auto& child = *ShowAt(crying).kidColossus->Find<AnimationStates>();
  // Compares the animation's time before and after a tenth of a second.
  auto moves = [&] {
    float before = child.NormalizedTime();
    Run(0.1);
    return child.NormalizedTime() != before;
  };
  LookAt(Mother().IsometricData->Position());
  // Without this check the later ones would prove nothing, since a child that never moved would
  // pass them as well.
  EXPECT_TRUE(moves());
  LookAt(farAway);
  EXPECT_FALSE(moves());
  auto& culling = *MapController::Instance()->Map->Culling;
  // Hiding and showing the whole map must not wake what the camera does not see.
  culling.SetVisible(false);
  culling.SetVisible(true);
  EXPECT_FALSE(moves()) << "a window has been closed";
}

// It follows from where each of them stands, wherever a window hangs that place to look at it.
TEST_F(ColossusTest, TheFamilyStandsOverTheHousesAroundIt) {
  for (auto [cell, layer] : {std::pair(Vector2i{102, 102}, SortingLayer::delimiter_b), {{60, 20}, SortingLayer::delimiter_a}}) {
    auto mother = Make(EntityID::COLOSSUS_ID, cell);
    // At step 3 both figures are there, as the moods above show, so neither reference below is
    // empty.
    dynamic_cast<BuildingEntity&>(*mother).InitBuilding(3, {}, false);
    auto& behaviour = Places().InitNewBehaviour(*mother);
    // Moves the object far away but leaves its cell alone. The layers must come out the same, so
    // they cannot be taken from the object's position.
    behaviour.Object().transform.SetLocalPosition(Vector2(behaviour.Object().transform.LocalPosition()) + Vector2(0, 10'000));
    Run(0.2);
    behaviour.EntityView->UpdateSortingOrder();
    for (auto& figure : {Family(*mother).momColossus, Family(*mother).kidColossus}) {
      for (auto* part : figure->FindAllInChildren<Renderer>()) EXPECT_EQ(part->Layer(), layer) << part->Name();
    }
    mother->DestroyView();
    Run(0.1);
  }
}

}  // namespace
