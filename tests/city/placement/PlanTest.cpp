/*
 * Covers the plan, the flat drawing that replaces the pictures of buildings, and the transparency
 * of what hides a carried building. The shape test needs no city and checks meshes and outlines
 * for given neighbours. The others run in the shared city, lift or build something and read
 * renderers, neighbour flags or edit mode, so each move is cancelled and each fence piece
 * destroyed again.
 */
#include "engine/draw/MeshRenderer.h"
#include "game/city/entities/EntityController.h"
#include "game/city/placement/EntityEditModeController.h"
#include "game/city/placement/EntityPlaceManager.h"
#include "game/city/placement/EntityPlacementUtil.h"
#include "game/city/placement/PlacementViewModel.h"
#include "game/city/views/EntityView.h"
#include "game/profile/Player.h"
#include "tests/city/placement/support/StatesCity.h"

namespace {

constexpr int fence = 1003;

TEST(PlanShapes, PiecesReachTheirNeighboursAndNoLinePartsThem) {
  struct Case {
    const char* name;
    PlacementData data;
    size_t quads;
    std::vector<size_t> lines;  // how many points each has
  };
  // A piece alone has a closed outline, whose 5 points are the four corners with the first
  // repeated. Sides towards a neighbour get no line: a piece in a row keeps two separate edges of
  // 2 points. At a corner a second quad and a second line appear, unless the diagonal neighbour
  // fills it.
  for (auto& [name, data, quads, lines] : std::vector<Case>{
           {"alone", {}, 1, {5}},
           {"in a row", {.HasLeftNeighbour = true, .HasRightNeighbour = true}, 1, {2, 2}},
           {"at a corner", {.HasLeftNeighbour = true, .HasTopNeighbour = true}, 2, {3, 3}},
           {"at a filled corner", {.HasLeftTopNeighbour = true, .HasLeftNeighbour = true, .HasTopNeighbour = true}, 1, {3}},
       }) {
    SCOPED_TRACE(name);
    EXPECT_EQ(EntityPlacementUtil::CreatePlacementMesh({1, 1}, data)->vertices.size(), 4 * quads);
    std::vector<size_t> points;
    for (auto& line : EntityPlacementUtil::CreateOutline({1, 1}, data)) points.push_back(line.size());
    EXPECT_EQ(points, lines);
  }
  Rect whole = EntityPlacementUtil::CreatePlacementMesh({3, 2}, {})->Bounds();
  // The expected width is 230.4, a little less than the 240 that 3 + 2 cells of 48 would give.
  EXPECT_NEAR(whole.width, 48 * 4.8, 0.1) << "free edges are pulled in";
}

class PlanTest : public StatesCity {
 protected:
  static EntityEditModeController& Mode() { return *Maps().Map->EntityEditModeController; }
  static bool IsSeen(int sceneId) { return Find(sceneId).EntityView->Renderer().IsVisible(); }
  // Enters the entity in the player's city first and then on the map. The caller has to destroy
  // it.
  static Entity& Build(int entityId, Vector2i cell) {
    Entity& entity = *Player::City().AddEntity(Make(entityId, cell));
    Places().PlaceEntity(entity, false);
    return entity;
  }
  static PlacementData SidesOf(const Entity& entity) { return EntityPlacementUtil::GetPlacementData(entity); }
};

// Signs over the roofs reach further than their buildings.
TEST_F(PlanTest, WhatCoversTheHeldBuildingDoesNotBlink) {
  auto transparent = [] {
    std::set<int> ids;
    for (auto& entity : Maps().Map->Entities()) {
      // Entries may be empty or have no behaviour, and both are passed over.
      if (entity && entity->EntityBehaviour && entity->EntityBehaviour->EntityView->IsEditModeApplied()) ids.insert(entity->SceneId);
    }
    return ids;
  };
  for (int held : {ReadyHouse, EarningHouse, WaitingShop, ClickSite, PriceSite, TimeSite, WaitingFactory, WaitingWorkshop}) {
    LookAt(held);
    auto& place = *Find(held).Entity->IsometricData;
    place.StartMoving();
    // Gives the transparency time to settle, so that the first set is a fair measure for the eight
    // samples after it, about one second in all.
    Run(1);
    auto first = transparent();
    for (int i = 0; i < 8; ++i) {
      Run(0.13);
      EXPECT_EQ(transparent(), first) << held;
    }
    place.CancelAction();
    Run(0.5);
  }
}

TEST_F(PlanTest, APlanStandsForThePicturesAndFollowsWhatIsMoved) {
  Mode().ActivateAlphaMode(true);
  EXPECT_FALSE(IsSeen(EarningHouse));
  auto& place = *Find(EarningHouse).Entity->IsometricData;
  place.StartMoving();
  EXPECT_TRUE(IsSeen(EarningHouse)) << "what is carried has its picture";
  place.CancelAction();
  EXPECT_FALSE(IsSeen(EarningHouse));
  Mode().ActivateAlphaMode(false);
  EXPECT_TRUE(IsSeen(EarningHouse));
}

TEST_F(PlanTest, PiecesOfAFenceJoinAndPart) {
  Vector2i cell = FreeCell();
  Entity& left = Build(fence, cell);
  EXPECT_EQ(SidesOf(left), EntityPlacementUtil::STANDALONE_PLACEMENT);
  Entity& right = Build(fence, cell + Vector2i(1, 0));
  EXPECT_EQ(SidesOf(left), PlacementData{.HasRightNeighbour = true});
  Player::City().DestroyEntity(right);
  EXPECT_EQ(SidesOf(left), EntityPlacementUtil::STANDALONE_PLACEMENT);
  Player::City().DestroyEntity(left);
}

TEST_F(PlanTest, WhatStandsBeforeACarriedHouseTurnsTransparentUntilThePlanShows) {
  auto& house = Find(EarningHouse);
  auto& flowers = Find(Flowerbed);
  auto isClear = [&] { return house.EntityView->Renderer().GetColor().a < 1; };
  LookAt(EarningHouse);
  flowers.Entity->IsometricData->StartMoving();
  flowers.Entity->IsometricData->Move(house.Entity->IsometricData->Position() - Vector2i(2, 2), true);
  // Transparency may take some frames to come, while the plan must end it at once, without a step
  // in between.
  EXPECT_TRUE(RunUntil(isClear));
  Mode().ActivateAlphaMode(true);
  EXPECT_FALSE(isClear());
  // The move is cancelled before the plan goes, so nothing is in hand that could make the house
  // transparent again.
  Actions().CancelCurrentAction();
  Mode().ActivateAlphaMode(false);
  EXPECT_FALSE(isClear());
}

}  // namespace
