/*
 * Spins the lucky wheel with tickets, follows the one ticket a day, and checks that the wheel
 * marks things the player needs. A ticket is handed out by CatchUp or by GetWheel, whichever comes
 * first that day, and GetWheel's answer has awards when it did so. The first test is one long
 * story on a moving clock, so each count rests on the steps before it.
 */
#include "tests/practice/support/Bookkeeping.h"

using WheelTest = Bookkeeping;

TEST_F(WheelTest, TheWheelTakesATicketOrGemsAndBringsATicketADay) {
  player.info.creationTime = UnixTime();
  EXPECT_NE(Refused("LuckyWheel\\SpinWheel", R"({"spin_method": "cash"})"), "") << "without a wheel";
  player.entities = {{.sceneId = 1, .entityId = 376}};
  player.readyBuildings[1] = {.sceneId = 1, .timeleft = UnixTime()};
  // Comes back without asking for the wheel and returns the number of tickets; two calls on one
  // day must not bring two.
  auto comeBack = [this] {
    Books(player, tables).CatchUp();
    return player.inventory[10686];
  };
  EXPECT_EQ(comeBack(), 0) << "the first one came with the wheel";
  EXPECT_NE(Refused("LuckyWheel\\SpinWheel", R"({"spin_method": "item"})"), "");
  Wait(24 * 3600);
  EXPECT_EQ(comeBack(), 1);
  EXPECT_EQ(comeBack(), 1);
  auto answer = Ask("LuckyWheel\\SpinWheel", R"({"spin_method": "item"})");
  EXPECT_EQ(player.inventory[10686], 0);
  int sector = Member<int>(answer, "sector_id");
  EXPECT_TRUE(sector >= 1 && sector <= 6);
  EXPECT_TRUE(answer.Find("awards") && answer.Find("wheel"));
  Wait(24 * 3600);
  // No CatchUp runs here: GetWheel has to notice the new day by itself, and tell of the ticket
  // once.
  auto found = [this] { return Ask("LuckyWheel\\GetWheel", "{}").Find("awards") != nullptr; };
  EXPECT_TRUE(found()) << "who plays into the next day finds his ticket";
  EXPECT_FALSE(found());
  EXPECT_EQ(player.inventory[10686], 1);
  // Twenty is as many as he can hold. The day's ticket isn't lost but waits, and comes after the
  // spin has made room.
  player.inventory[10686] = 20;
  Wait(24 * 3600);
  EXPECT_FALSE(found()) << "he has no room for another one";
  Ask("LuckyWheel\\SpinWheel", R"({"spin_method": "item"})");
  EXPECT_TRUE(found());
}

TEST_F(WheelTest, TheWheelOffersWhatThePlayerLooksFor) {
  player.entities = {{.sceneId = 1, .entityId = 376}};
  player.readyBuildings[1] = {.sceneId = 1, .timeleft = UnixTime()};
  // Collects the id and count of the awards marked with needItem from all sectors, so the tests
  // see just what was put there for the player.
  auto wanted = [this] {
    auto answer = Ask("LuckyWheel\\GetWheel", "{}");
    std::vector<std::pair<int, int>> things;
    for (auto& sector : *ObjectIn(answer, "wheel")->Find("sectors")->As<Json::Array>()) {
      for (auto& award : *sector.As<Json::Object>()->Find("awards")->As<Json::Array>()) {
        auto& one = *award.As<Json::Object>();
        if (Member<bool>(one, "needItem")) things.emplace_back(Member<int>(one, "itemId"), Member<int>(one, "count"));
      }
    }
    return things;
  };
  EXPECT_TRUE(wanted().empty());
  constexpr int bread = 105;
  Ask("SaveNeedItems", R"({"category": "quest", "items": {"105": 3}})");
  EXPECT_EQ(wanted(), (std::vector<std::pair<int, int>>{{bread, 3}}));
  player.inventory[bread] = 2;
  // The wheel offers what is still missing, 3 - 2 = 1, and nothing special once all three are
  // there.
  EXPECT_EQ(wanted(), (std::vector<std::pair<int, int>>{{bread, 1}}));
  player.inventory[bread] = 3;
  EXPECT_TRUE(wanted().empty());
}
