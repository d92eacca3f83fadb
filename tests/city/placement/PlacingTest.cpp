/*
 * Plays through buying, storing, taking back and laying rows, and compares money, counts and
 * population before and after. An action begins with Buy or PlaceEntityFromWarehouse, which put a
 * piece in hand, and Confirm applies it. For footpaths and roads the first Confirm only opens a
 * row, Drag stretches it and a second Confirm books it. The city is shared between tests, so they
 * compare with counts taken at their start and undo what would disturb others.
 */
#include "game/city/entities/BuildingEntity.h"
#include "game/city/entities/Population.h"
#include "game/city/entities/SimpleEntity.h"
#include "game/city/map/Expansions.h"
#include "game/city/map/ExpansionsManager.h"
#include "game/city/map/IntRect.h"
#include "game/city/placement/BuyUpWindow.h"
#include "game/city/placement/ContinuousPlacing.h"
#include "game/city/placement/ContinuousSelecting.h"
#include "game/config/DataBaseController.h"
#include "game/profile/CurrencyManager.h"
#include "game/profile/Player.h"
#include "game/ui/UIController.h"
#include "game/ui/WindowManager.h"
#include "tests/city/placement/support/StatesCity.h"

namespace {

// The player buys, stores, takes back and lays rows, and the practice server books it.
class PlacingTest : public StatesCity {
 protected:
  static constexpr int cottage = 1, road = 1001, footpath = 1002, flowerbed = 1022;
  static constexpr Vector2i meadow{40, 74};

  static int Money() { return Player::Currencies().GetCurrencyCount(AwardType::money); }
  static int Count(int id) { return Player::City().GetEntityCount(id, false, false); }
  // Null when nothing is selected, which the tests use as the sign that an action is over.
  static Entity* InHand() { return Actions().SelectedEntity ? Actions().SelectedEntity->Entity.Get() : nullptr; }
  static ContinuousPlacing& Row() { return *Maps().ContinuousPlacing; }
  static ContinuousSelecting& Selection() { return *Maps().ContinuousSelecting; }

  // Only puts the piece in hand; nothing is paid until the action is applied. The short run comes
  // before the piece is used, since it is dereferenced without a check.
  static Entity& Buy(int id, Vector2i cell = meadow) {
    Places().PlaceEntityFromShop(DataBaseController::Instance().GetNonNullEntityData(id));
    Run(0.1);
    InHand()->IsometricData->Move(cell, true);
    return *InHand();
  }
  static void Confirm() {
    // With empty hands there is nothing to apply, but the time still passes, so bookings under way
    // can finish.
    if (InHand()) InHand()->IsometricData->ApplyAction();
    Run(1);
  }
  void LetGo() {
    Actions().CancelCurrentAction();
    Run(0.1);
  }

  // A finger goes that many cells and leaves.
  static void Drag(Vector2i cells) {
    // Starts from the piece's present cell, so that successive drags add up without leftovers of
    // the previous one. The row takes the way with its sign reversed.
    InHand()->IsometricData->ResetPixelsPosition();
    Row().ProcessDrag(-Vector2(MapUtils::MakePixelsFromIsometric(cells)));
    Row().Up();
  }
};

TEST_F(PlacingTest, WhatIsBeingPaidForStaysWhereItIs) {
  int money = Money();
  // Takes all the money away, so that applying the purchase opens a window instead of completing
  // it.
  Player::Currencies().AddValue(AwardType::money, -money, true);
  auto& house = Buy(cottage);
  auto& place = *house.IsometricData;
  Maps().CameraBehaviour->ScrollCameraTo(meadow, 0);
  Step();
  Vector2 finger = OnScreen(place.GetBounds().Center());
  auto drag = [&](int frames) {
    // The finger's position is kept between calls: 2 frames go 16 to the right, and the 20 after
    // them another 160 from there.
    for (int i = 0; i < frames; ++i) Input::TouchMove(0, finger += Vector2(8, 0)), Step();
  };
  Input::TouchDown(0, finger);
  Step();
  drag(2);
  place.ApplyAction();  // by another finger
  Run(0.2);
  auto* missing = UIController::Instance()->WindowManager().CurrentWindow();
  ASSERT_NE(missing, nullptr);
  drag(20);
  // The long drag happened while the window was open and must not have carried the house along.
  EXPECT_EQ(place.Position(), meadow);
  Input::TouchUp(0, finger);
  Step();
  missing->Close();
  Run(0.2);
  LetGo();
  Player::Currencies().AddValue(AwardType::money, money, true);
}

TEST_F(PlacingTest, APurchaseIsPaidForOnceAndDecorComesAgain) {
  int money = Money(), cottages = Count(cottage), beds = Count(flowerbed);
  auto& house = Buy(cottage);
  house.IsometricData->ApplyAction();
  // The price of 150 must be taken once and one cottage added, although both presses come before
  // any time has passed.
  house.IsometricData->ApplyAction();  // a second press
  Run(1);
  EXPECT_EQ(Money(), money - 150);
  EXPECT_EQ(Count(cottage), cottages + 1);
  EXPECT_EQ(InHand(), nullptr);

  Buy(flowerbed, {44, 74});
  Confirm();
  ASSERT_NE(InHand(), nullptr) << "the next one is offered";
  EXPECT_EQ(InHand()->Data->id, flowerbed);
  int price = DataBaseController::Instance().GetNonNullEntityData(flowerbed).shopData->price.front().count;
  EXPECT_EQ(Money(), money - 150 - price);
  // The offered piece hasn't been paid for, so dropping it leaves one more flowerbed and one price
  // spent.
  LetGo();
  EXPECT_EQ(Count(flowerbed), beds + 1);
  EXPECT_EQ(InHand(), nullptr);
}

TEST_F(PlacingTest, WhatIsStoredComesBackOneAfterTheOther) {
  auto placed = Player::City().Entities.GetEntitiesById(flowerbed);
  for (Entity* bed : placed) Places().PutEntityToWarehouse(*bed, true, true);
  Run(1);
  EXPECT_EQ(placed.front()->EntityBehaviour.Get(), nullptr);
  int ends = 0;
  Places().OnEndBuildSequence.On(this, [&ends] { ++ends; });
  Places().PlaceEntityFromWarehouse(flowerbed, false);
  for (size_t i = 0; i < placed.size(); ++i) {
    ASSERT_NE(InHand(), nullptr) << i;
    // Lays them two cells apart, at x = 38, 40, 42 and so on. The sequence must not report its end
    // before the last one is confirmed.
    InHand()->IsometricData->Move({38 + 2 * int(i), 76}, true);
    EXPECT_EQ(ends, 0);
    Confirm();
  }
  EXPECT_EQ(ends, 1);
  EXPECT_EQ(InHand(), nullptr);
  for (Entity* bed : placed) EXPECT_FALSE(bed->Stored());
}

TEST_F(PlacingTest, PeopleMoveInWhenTheirHouseIsFinishedAndLeaveWithIt) {
  auto& people = *Population::Current();
  int told = 0;
  people.OnCurrentPopulationChange.On(this, [&told](int) { ++told; });
  int before = people.Count(), expected = people.CurrentAndUnfinished();
  auto& house = dynamic_cast<BuildingEntity&>(Buy(cottage, {48, 76}));
  Confirm();
  // A house under construction counts for the expected population at once, but its five people are
  // present only when it is finished.
  EXPECT_EQ(people.CurrentAndUnfinished(), expected + 5);
  EXPECT_EQ(people.Count(), before);
  while (!house.IsBuildingFinished()) {
    // One call needn't finish the house, so building is tried again after every 2.5 s until it is
    // done.
    house.TryBuild();
    Run(2.5);
  }
  EXPECT_EQ(people.Count(), before + 5);
  Places().PutEntityToWarehouse(house, true, true);
  EXPECT_EQ(people.Count(), before);
  Places().PlaceEntityFromWarehouse(house, false);
  InHand()->IsometricData->Move({48, 76}, true);
  Confirm();
  EXPECT_EQ(people.Count(), before + 5);
  // Finishing, storing and taking back make three changes; buying the unfinished house made none.
  EXPECT_EQ(told, 3);

  constexpr int mayorsHouse = 113, statue = 1043;
  // The upgrade replaces 10 people by 16, so 6 are added to the expected number: 5 from the
  // cottage and 6 make 11 over the start.
  int more = 16 - 10;  // than in the house that it was
  auto& city = Player::City();
  Entity& decor =
      *city.AddEntity(Make(statue, city.Entities.TryGetEntityBySceneId(mayorsHouse)->IsometricData->Position() + Vector2i(3, -1)));
  Places().PlaceEntity(decor, false);
  city.UpgradeEntity(mayorsHouse);
  EXPECT_GT(dynamic_cast<SimpleEntity&>(*city.Entities.TryGetEntityBySceneId(mayorsHouse)).TotalBonus(), 0)
      << "the decor beside it still counts";
  city.DestroyEntity(decor);
  EXPECT_EQ(people.Count(), before + 5) << "they stay during the work";
  EXPECT_EQ(people.CurrentAndUnfinished(), expected + 5 + more);
}

TEST_F(PlacingTest, ARowFollowsTheFinger) {
  struct Case {
    int id;
    std::vector<Vector2i> drags;
    int pieces;
    Vector2i end;
  };
  // Drags add up from the end of the row, and the first piece is counted: 3 forward gives 4
  // pieces, then 2 back leaves 2, ending at x = 1. A turn keeps the first leg, so 1 + 3 + 2 makes
  // 6. Wide roads take 0, 2 and 4, hence 3 pieces for 4 cells, and a drag of one cell goes on to
  // the second.
  for (auto& [id, drags, pieces, end] : std::vector<Case>{
           {footpath, {{3, 0}}, 4, {3, 0}},
           {footpath, {{3, 0}, {-2, 0}}, 2, {1, 0}},
           {footpath, {{3, 0}, {-3, 0}}, 1, {0, 0}},
           {footpath, {{3, 0}, {0, 2}}, 6, {3, 2}},
           {footpath, {{2, 2}}, 3, {2, 0}},  // the first cell decides
           {road, {{4, 0}}, 3, {4, 0}},
           {road, {{0, 1}}, 2, {0, 2}},  // wide roads lie on every second cell
       }) {
    Entity& core = Buy(id, {39, 81});
    Vector2i start = core.IsometricData->Position();
    // Turns the piece in hand into the core of a row, without ending the action.
    Confirm();
    ASSERT_EQ(core.IsometricData->Action, MoveEntityAction::ContinuousPlacingCore);
    for (Vector2i way : drags) Drag(way);
    EXPECT_EQ(Row().CountBuild(), pieces) << id << " " << drags.size() << drags.back().ToString();
    EXPECT_EQ(core.IsometricData->Position(), start + end);
    // Gives the whole row up, so every case finds the same ground free.
    LetGo();
    EXPECT_EQ(InHand(), nullptr);
  }
}

TEST_F(PlacingTest, ARowIsPaidForByPieceAndGoesBackTogether) {
  int money = Money(), before = Count(footpath);
  auto& house = *Find(EarningHouse).Entity->IsometricData;
  LookAt(EarningHouse);
  house.StartMoving();
  Places().PlaceEntityFromShop(DataBaseController::Instance().GetNonNullEntityData(footpath));
  EXPECT_EQ(house.Action, MoveEntityAction::None) << "a house that was in the hand goes back";
  EXPECT_TRUE(InHand()->IsometricData->CanBePlaced()) << "and its ground isn't free";
  Buy(footpath, {38, 78});
  // This opens the row; the one after the drag books 4 pieces at 5 each.
  Confirm();
  Drag({3, 0});
  Confirm();
  EXPECT_EQ(Money(), money - 4 * 5);
  EXPECT_EQ(Count(footpath), before + 4);
  EXPECT_EQ(InHand(), nullptr) << "taps work again";

  auto& grid = Maps().Map->Grid;
  grid.GetEntity({38, 78})->IsometricData->StartMoving();
  auto tree = Make(1102, {39, 79});
  // Set on the grid alone, not added to the player's city, so removing it from the grid is enough
  // to undo it.
  grid.SetOnMap(*tree, {39, 79});
  InHand()->IsometricData->Move({39, 79}, true);
  EXPECT_FALSE(Selection().CanBegin(*InHand())) << "over the tree it has no place in the row";
  grid.RemoveFromMap(*tree);
  EXPECT_TRUE(Selection().CanBegin(*InHand()));
  InHand()->IsometricData->Move({38, 78}, true);
  InHand()->IsometricData->StartSelecting();
  // From x = 38 the clicks select 39, 40 and 41, and the step back drops 41. Three pieces are
  // stored and the one at 41 stays.
  for (int i = 0; i < 3; ++i) Selection().ProcessClick({1, 0});
  Selection().ProcessClick({-1, 0});  // the newest is dropped again
  InHand()->IsometricData->ApplyAction();
  Run(1);
  EXPECT_EQ(Player::City().CountEntitiesAtWarehouse(footpath), 3);
  EXPECT_NE(grid.GetEntity({41, 78}), nullptr);
  EXPECT_EQ(grid.GetEntity({40, 78}), nullptr);

  // Three lie in the warehouse, bought on a trip, and five are wanted.
  for (Entity* piece : Player::City().Entities.GetEntitiesById(footpath)) {
    if (piece->Stored()) piece->Location = "valley";
  }
  Places().PlaceEntityFromWarehouse(footpath, false);
  InHand()->IsometricData->Move({38, 80}, true);
  Confirm();
  // Out and back again: of three stored pieces the row holds one, so two must be left.
  Drag({1, 0});
  Drag({-1, 0});
  EXPECT_EQ(Row().WarehouseCountLeft(), 2) << "nothing stays where the row has been";
  // Five cells with three stored pieces leave two to buy, and confirming asks before it spends
  // anything.
  Drag({4, 0});
  EXPECT_TRUE(Row().IsBuyUp());
  EXPECT_EQ(Row().CountBuild(), 2);
  Confirm();
  auto* question = dynamic_cast<BuyUpWindow*>(UIController::Instance()->WindowManager().CurrentWindow());
  ASSERT_NE(question, nullptr);
  question->OnBuyClick();
  Run(2);
  // Six pieces were bought in all, 4 with the first row and 2 now; those from the warehouse cost
  // nothing.
  EXPECT_EQ(Money(), money - 6 * 5);
  EXPECT_EQ(Player::City().CountEntitiesAtWarehouse(footpath), 0);
  EXPECT_EQ(Count(footpath), before + 6);
  EXPECT_EQ(InHand(), nullptr);
}

TEST_F(PlacingTest, WhatIsStoredComesBeforeWhatWouldBeBought) {
  constexpr int house = 111;
  auto store = [](Vector2i first) {
    for (int x : {0, 1}) Places().PutEntityToWarehouse(*Maps().Map->Grid.GetEntity(first + Vector2i(x, 0)), false, true);
  };
  Buy(footpath, {38, 78});
  Confirm();
  Drag({1, 0});
  Confirm();
  store({38, 78});
  int money = Money(), count = Count(footpath);

  Places().PlaceEntityFromWarehouse(footpath, false);
  auto& place = *Player::City().Entities.TryGetEntityBySceneId(house)->IsometricData;
  IntRect walls = IntRect::Footprint(place.Position(), place.Size());
  // Two cells before the house, so a drag of 2 ends on its footprint. Only two cells can take a
  // piece, just as many as are stored, and nothing has to be bought.
  Vector2i start{walls.xmin - 2, walls.ymin};
  InHand()->IsometricData->Move(start, true);
  Confirm();
  Drag({2, 0});
  EXPECT_TRUE(Row().IsFromWarehouseOnly());
  Confirm();
  EXPECT_EQ(Money(), money);
  EXPECT_EQ(Count(footpath), count);
  EXPECT_EQ(Player::City().CountEntitiesAtWarehouse(footpath), 0);
  store(start);  // the other tests know a house without a road

  // The land under a row is bought while the row is in hand.
  auto& map = *Maps().Map;
  Places().PlaceEntityFromWarehouse(footpath, false);
  InHand()->IsometricData->Move({38, 78}, true);
  Confirm();
  map.Grid.CloseLand();
  Drag({2, 0});
  // Announces the purchase of the land without making one. The row covers three cells; with the
  // ground open both stored pieces find a place and one is left to buy.
  ExpansionsManager::Current()->OnExpansionUnlocked.Raise(ExpansionIds::GetExpansionIdByPosition({38, 78}, "def"));
  EXPECT_EQ(Row().CountBuild(), 1) << "the other stored one has its place now";
  LetGo();
  // Restores the land that was closed above, which the grid would otherwise keep for later tests.
  map.Expansions->MarkLand(map.Grid);
}

}  // namespace
