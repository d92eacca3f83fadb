/*
 * Puts promotions into chosen states by hand and checks what becomes of them as time passes, as
 * the player takes gifts, or as the tables change. CatchUp does the tidying: it fails, ends or
 * postpones what has run out, and mends what it can't read. Tasks, the bingo stall and the leagues
 * are looked at through Books on the same player, so a state written to the player counts at once.
 */
#include <set>

#include "practice/actions/Actions.h"
#include "practice/actions/Bingo.h"
#include "practice/actions/Leagues.h"
#include "practice/actions/Tasks.h"
#include "tests/practice/support/Bookkeeping.h"

using PromotionsTest = Bookkeeping;

// Of two offers only the one whose goal was reached in time outlives it.
TEST_F(PromotionsTest, OffersEndAlsoWhileThePlayerIsAway) {
  constexpr int landSale = 804, bet = 803;
  int64_t now = Clock::Now().time_since_epoch() / std::chrono::seconds(1);
  Json::Object vars;
  vars["endTime"] = Json(now + 60);
  // Copies vars before canTakeAward is added, so the sale gets the end time alone; with the lines
  // in another order both offers would survive.
  player.promotions.all[landSale] = {.state = "started", .vars = vars};
  vars["canTakeAward"] = Json(true);
  player.promotions.all[bet] = {.state = "started", .vars = vars};
  auto comeBack = [this] {
    Books books(player, tables);
    books.CatchUp();
    // Below 1 while the land sale makes land cheaper, and 1 at the full price.
    return LandPriceShare(books);
  };
  EXPECT_LT(comeBack(), 1);
  Wait(120);
  EXPECT_EQ(comeBack(), 1);
  EXPECT_EQ(player.promotions.all[landSale].state, "failed");
  EXPECT_EQ(player.promotions.all[bet].state, "started");
}

TEST_F(PromotionsTest, WhoWasAwayForAMonthFindsTheNextMarket) {
  // A reference to the player's own entry, so the state read at the end is the one CatchUp left
  // there.
  auto& market = player.promotions.all[808] = {.state = "started"};
  market.vars["endTime"] = Json(Clock::Now().time_since_epoch() / std::chrono::seconds(1) + 60);
  Wait(30 * 86400);
  Books(player, tables).CatchUp();
  // Its end passed weeks ago, yet it is set to wait for another start, not to failed.
  EXPECT_EQ(market.state, "waitToStart");
}

TEST_F(PromotionsTest, FairsAskForDifferentThings) {
  player.info.level = 17;
  // Finished buildings and a high enough level give the fairs enough different things to ask for.
  for (int id : {41, 45, 164, 600}) {
    player.entities.push_back({.sceneId = id, .entityId = id});
    player.readyBuildings[id] = {};
  }
  for (int fair : {808, 812, 821}) {
    player.promotions.all[fair] = {.state = "started"};
    for (int slot : {0, 1, 2})
      Ask("Promotion\\GiveQuest", fmt::format(R"({{"promotion_id": {}, "slot_id": {}, "stage_id": 0, "quest_id": 0}})", fair, slot));
  }
  // Three fairs with three slots make nine tasks. Equal pairs would fall together in the set and
  // leave fewer than nine.
  std::set<std::pair<std::optional<int>, std::optional<int>>> wishes;
  for (auto* task : Books(player, tables).RunningTasks()) wishes.emplace(task->parameters.entityId, task->parameters.productionId);
  EXPECT_EQ(wishes.size(), 9);
}

// The game asks for the next bingo cards first, and tells of the end afterwards.
TEST_F(PromotionsTest, TheStallClosesWhenItsTimeIsUp) {
  auto& own = player.promotions.all[stall] = {.state = "started"};
  own.vars["endTime"] = Json(Clock::Now().time_since_epoch() / std::chrono::seconds(1) + 60);
  EXPECT_TRUE(IsStallOpen(Books(player, tables)));
  Wait(60);
  // The end is reached to the second, and that already counts as closed. No CatchUp runs in
  // between, so it is the time that decides.
  EXPECT_FALSE(IsStallOpen(Books(player, tables)));
}

TEST_F(PromotionsTest, AnOfferWithAnUnreadableEndGoesOnAndGetsAnother) {
  auto& bet = player.promotions.all[803] = {.state = "started"};
  bet.vars["endTime"] = Json("soon");
  bet.vars["stage"] = Json(0);
  Books books(player, tables);
  books.CatchUp();
  EXPECT_EQ(bet.state, "started");
  // Just the unreadable value goes; the stage reached so far is kept.
  EXPECT_FALSE(bet.vars.Find("endTime"));
  EXPECT_TRUE(bet.vars.Find("stage"));
}

TEST_F(PromotionsTest, OneThatHasFewerStagesThanBeforeIsOver) {
  auto& ship = player.promotions.all[812] = {.state = "started"};
  // A stage past the last one in today's tables, as a player may have saved it.
  ship.vars["stage"] = Json(3);
  // Scene numbers, not entity ids: 7 is the building standing in the city below.
  ship.vars["placedEntities"] = Json::Array{7};
  player.entities = {{.sceneId = 7, .entityId = 1}};
  Books(player, tables).CatchUp();
  EXPECT_EQ(ship.state, "finished");
  EXPECT_TRUE(player.entities.empty()) << "its buildings go with it";
}

// The last gift of one may have waited until the next one begins.
TEST_F(PromotionsTest, TwoFairsCanGiveAllTheirGiftsOnOneDay) {
  for (auto& [id, record] : tables.Promotions()) {
    if (!record.Find("comesBackAfter")) continue;
    auto awards = Member<std::vector<int>>(record, "awards");
    // Goes through the gifts twice without letting time pass: with three gifts the stages are 0,
    // 1, 2, 0, 1, 2.
    for (size_t i = 0; i < 2 * awards.size(); ++i) {
      int award = awards[i % awards.size()];
      // Sets the fair up anew for each gift, so nothing but a limit on the award itself could
      // refuse the second round.
      auto& fair = player.promotions.all[id] = {.state = "started"};
      fair.vars["stage"] = Json(int(i % awards.size()));
      fair.vars["canTakeAward"] = Json(true);
      // Some gifts are exchanged for things, which the player must have first.
      for (auto& need : tables.Action(award).needResources) player.inventory[need.itemId] = need.count;
      EXPECT_EQ(Refused("GetAward", fmt::format(R"({{"award_id": {}, "promotion_id": {}}})", award, id)), "") << award;
    }
  }
}

// The box of the first one still waits.
TEST_F(PromotionsTest, EachMarketCountsForItsOwnLeague) {
  constexpr int market = 808;
  Books books(player, tables);
  for (int rosettes : {3, 5}) {
    // A fresh entry stands for a new market, so it has to join a league of its own; if both shared
    // one, the 5 would be added to the 3.
    player.promotions.all[market] = {.state = "started"};
    Ask("Promotion\\DistributeToLeaderboard", fmt::format(R"({{"promotion_id": {}}})", market));
    CountForLeague(books, market, rosettes);
  }
  std::vector<int> brought;
  for (auto& league : Leagues(books)) brought.push_back(std::ranges::find(league.scores, player.info.playerId, &Score::playerId)->score);
  EXPECT_EQ(brought, (std::vector{3, 5}));
}
