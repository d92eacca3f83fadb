/*
 * Checks the land around the city: how its pieces are numbered, which can be bought and for how
 * much, where something may be built, and how outlines are joined. LandTest plays in a Town with
 * 1000 money, while the numbering and the polygons are tested as plain functions.
 */
#include <gmock/gmock.h>

#include "game/city/map/ExpansionIds.h"
#include "game/city/map/ExpansionsManager.h"
#include "game/city/map/PolygonClipLogic.h"
#include "tests/city/support/Town.h"

using testing::ElementsAre;

TEST(ExpansionIdsTest, NumbersRunInRingsAroundEachLocation) {
  for (int id = 1; id < ExpansionIds::EXPANSIONS_LIMIT_PER_LOCATION; ++id) {
    // Goes there and back: the position of an id must give the same id again. The cell 11 further
    // on both axes is still in that piece, and the valley adds 30000 to the number.
    Vector2i first = ExpansionIds::GetExpansionPosition(id);
    ASSERT_EQ(ExpansionIds::GetExpansionIdByPosition(first, "def"), id);
    ASSERT_EQ(ExpansionIds::GetExpansionIdByPosition(first + Vector2i(11, 11), "valley"), 30000 + id);
  }
  // {-1, -1} is the far cell of the piece that begins at {-12, -12}, number 13, and winter adds
  // 10000.
  EXPECT_EQ(ExpansionIds::GetExpansionIdByPosition({-1, -1}, "winter"), 10013);
  EXPECT_EQ(ExpansionIds::GetExpansionPosition(20005), Vector2i(-12, 0));
  EXPECT_EQ(ExpansionIds::GetLocation(20005), "highland");
  // Numbers that belong to no other location, even negative ones, fall back to def.
  for (int id : {55, 50003, -10001}) EXPECT_EQ(ExpansionIds::GetLocation(id), "def");
}

using LandTest = Town;

TEST_F(LandTest, EachPieceCostsMoreThanTheOneBefore) {
  auto& land = *ExpansionsManager::Current();
  struct {
    int id;
    bool isForSale;
  } offers[] = {{1, false}, {2, false}, {3, true}, {4, true}, {9, true}, {77, false}};  // open, closed, three for sale, none there
  for (auto& offer : offers) EXPECT_EQ(land.CanUnlock(offer.id), offer.isForSale) << offer.id;

  std::vector<int> opened;
  land.OnExpansionUnlocked.On(profile, [&](int id) { opened.push_back(id); });
  auto buy = [&](int id) {
    return land.TryToBuyExpansion(id, {AwardType::money, land.GetExpansionCostData(id)->money}, PayConfirmType::Default).Result();
  };
  EXPECT_EQ(buy(3), PayResult::Success);
  EXPECT_EQ(buy(9), PayResult::Success);  // has a price of its own, and doesn't count
  EXPECT_EQ(buy(4), PayResult::Success);
  // Piece 3 costs 100, piece 9 its own 50, and piece 4 then 300, which leaves 550.
  EXPECT_EQ(Money(), 1000 - 100 - 50 - 300);
  EXPECT_THAT(opened, ElementsAre(3, 9, 4));
  EXPECT_TRUE(land.IsExpansionLockedByLevel(5));
  EXPECT_FALSE(land.CanUnlock(5));

  Run(3);
  // After leaving and entering, the manager is asked for anew, so the count and the money must
  // come from what was kept. The old reference is not used again.
  Leave();
  Enter();
  EXPECT_EQ(ExpansionsManager::Current()->GetUnlockedExpansionsCount(), 3);
  EXPECT_EQ(Money(), 550);
}

TEST_F(LandTest, OnlyOpenLandIsBuiltOn) {
  Grid().CloseLand();
  // Opens 12 cells each way, x from 12 to 23 and y from 0 to 11. So {12, 11} is just inside, while
  // {11, 0} and {12, 12} are one cell out.
  Grid().OpenLand({12, 0}, 12);
  Entity& tree = Place(103, {15, 3});
  EXPECT_TRUE(Grid().CheckPath(tree, {12, 11}));
  EXPECT_FALSE(Grid().CheckPath(tree, {11, 0}));
  EXPECT_FALSE(Grid().CheckPath(tree, {12, 12}));
}

TEST(PolygonClipLogicTest, AreasThatTouchBecomeOne) {
  auto square = [](float x, float y) { return PolygonClipLogic::Polygon{{x, y}, {x + 1, y}, {x + 1, y + 1}, {x, y + 1}}; };
  // The first two squares share the side x = 1 and become a rectangle of 2 by 1, while the third
  // stays alone. Four points for each outline means that those in the middle of the long sides are
  // dropped.
  auto joined = PolygonClipLogic::Weld({square(0, 0), square(1, 0), square(5, 5)});
  ASSERT_EQ(joined.size(), 2);
  for (auto& outline : joined) EXPECT_EQ(outline.size(), 4);
  // Points 0.05 apart count as one, and the later of the two stays.
  EXPECT_THAT(PolygonClipLogic::WeldVertices({{{0, 0}, {0.05f, 0}, {3, 3}}}), ElementsAre(ElementsAre(Vector2(0.05f, 0), Vector2(3, 3))));
}
