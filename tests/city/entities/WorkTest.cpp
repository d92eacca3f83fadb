/*
 * Follows work in the city from payment to collected goods, and then the purchases that shorten
 * waiting or pay for a party. Tapping starts a preparation, the work's own time follows it, and
 * Loot collects what is finished. Events are noted in one shared list in the order in which they
 * come. Several tests load the city again and compare, because the game and the server count money
 * and time separately and must agree.
 */
#include <gmock/gmock.h>

#include "game/city/entities/BusinessEntity.h"
#include "game/city/entities/ClubPayments.h"
#include "game/city/entities/ProductionEntity.h"
#include "game/city/entities/SpeedUp.h"
#include "game/city/entities/states/BuildingState.h"
#include "game/city/entities/states/ProductionLootState.h"
#include "game/config/SpeedUpCostDB.h"
#include "tests/city/support/Town.h"

using testing::ElementsAre;
using testing::IsEmpty;
using namespace std::chrono_literals;

class WorkTest : public Town {
 protected:
  // Subscribes before the body of a test begins, so nothing is missed. One list for all events
  // also shows the order between different kinds.
  WorkTest() {
    auto& hub = *profile->eventManager;
    hub.OnProductionStart.On(this, [this](int entityId, int id) { heard.push_back(fmt::format("start {} {}", entityId, id)); });
    hub.OnProductionEnd.On(this, [this](int entityId, int id) { heard.push_back(fmt::format("end {} {}", entityId, id)); });
    hub.OnFillShop.On(this, [this](int entityId) { heard.push_back(fmt::format("fill {}", entityId)); });
    hub.OnCollectFromBuilding.On(this, [this](int entityId) { heard.push_back(fmt::format("collect {}", entityId)); });
  }

  int Have(AwardType type) { return profile->currencyManager->GetCurrencyCount(type); }
  // The building has to be in a state with a timer. Otherwise the cast to a reference throws and
  // the test fails.
  Duration Left(int sceneId) { return dynamic_cast<TimerState&>(*Find(sceneId).State()).Timer()->TimeLeft(); }

  std::vector<std::string> heard;
};

TEST_F(WorkTest, AFactoryIsPaidWorksAndWaitsForItsGoodsToBeCollected) {
  auto& mill = Find<ProductionEntity>(20);
  auto& products = mill.Data->buildingData->productions;
  mill.TryToStart(products.at(2));  // nobody has that much money
  EXPECT_TRUE(mill.HasState(EntityStateType::Waiting));
  mill.TryToStart(products.at(1));
  mill.TryToStart(products.at(1));  // it is starting already
  EXPECT_EQ(Money(), 1000 - 20);
  Run(1.9);
  // The work takes 120 seconds. If the 1.9 seconds of preparation were part of it, less than 119
  // would be left.
  EXPECT_GT(Left(20), 119s);  // counted from the end of the preparations

  Leave();
  Enter();
  EXPECT_NEAR(double(Left(20) / 1s), 118, 1.5);
  Run(119);
  // The city was loaded again, so the factory is looked up anew instead of using the old
  // reference.
  auto& same = Find<ProductionEntity>(20);
  same.Loot();
  Run(3);
  EXPECT_EQ(Have(AwardType::material), 10 + 15);
  EXPECT_TRUE(same.HasState(EntityStateType::Waiting));
}

// Or its goods would be collected before the server thinks that they are there.
TEST_F(WorkTest, WorkBeginsWhenItsCallLeaves) {
  server.Control("delay 15");
  // The ping keeps the connection busy for 15 seconds, and the call that starts the work has to
  // wait behind it.
  net->Request().Ping();
  net->SendCurrentBatch();
  Run(0.1);
  auto& mill = Find<ProductionEntity>(20);
  mill.TryToStart(mill.Data->buildingData->productions.at(1));  // two minutes
  Run(16);
  TellAll();
  auto left = Left(20);
  // More than 16 seconds have gone by since the tap. Counted from there, about 104 of the 120
  // would be left, so the time has to begin when the call leaves.
  EXPECT_GT(left, 117s);
  Leave();
  Enter();
  EXPECT_NEAR(double(left / 1s), double(Left(20) / 1s), 1.5);
}

// Or a quest would forget what its player has done just before he leaves.
TEST_F(WorkTest, EverybodyHearsOfWorkBeforeItsAnswer) {
  auto& mill = Find<ProductionEntity>(20);
  mill.TryToStart(mill.Data->buildingData->productions.at(1));
  Find<BusinessEntity>(21).TryToStart();
  // No time has passed since the taps, so the events can't have waited for an answer.
  EXPECT_THAT(heard, ElementsAre("start 3 1", "fill 6"));
  // Covers the two minutes of the factory and its preparation.
  Run(132);
  heard.clear();
  Find(20).Loot();
  Find(21).Loot();
  // A factory tells first that its product ended and then that it was collected. The business
  // tells only the second.
  EXPECT_THAT(heard, ElementsAre("end 3 1", "collect 3", "collect 6"));
  Run(2);
  EXPECT_EQ(Money(), 1000 - 20 + 60);
  // Filling the business costs 5 material and the factory brings 15.
  EXPECT_EQ(Have(AwardType::material), 10 - 5 + 15);
}

// It goes on after a start of the game, or the player looks at a friend's city.
TEST_F(WorkTest, WhatIsAtWorkAlreadyIsNoNews) {
  Find<ProductionEntity>(20).InitProduction(1, Clock::Now() + 1min);
  EXPECT_THAT(heard, IsEmpty());
}

TEST_F(WorkTest, WhatEndsRightNowIsFinished) {
  // An end equal to the present moment already counts as over, so the building goes straight to
  // its goods instead of getting a timer of zero length.
  Find<ProductionEntity>(20).InitProduction(2, Clock::Now());
  Find<BusinessEntity>(21).InitBusiness(Clock::Now());
  EXPECT_EQ(dynamic_cast<ProductionLootState&>(*Find(20).State()).ProductionId(), 2);
  EXPECT_TRUE(Find(21).HasState(EntityStateType::Loot));
}

TEST_F(WorkTest, ABandOfWaitingIsRoundedUpByItself) {
  // 10 seconds a Brimbuck up to a minute, a minute each up to an hour, then five minutes.
  const std::pair<Duration, int> prices[] = {{-5min, 0}, {0s, 0}, {59500ms, 6}, {60s, 6}, {90s, 7}, {3600s, 6 + 59}, {4000s, 6 + 59 + 2}};
  auto& db = *DataBaseController::Instance().speedUpCostDB;
  for (auto& [left, price] : prices) EXPECT_EQ(db.GetSpeedUpCost(left, SpeedUpCostType::production), price) << left / 1s;
  EXPECT_EQ(db.GetSpeedUpCost(4000s, SpeedUpCostType::craft), 6 + 59);  // this table ends after an hour
}

TEST_F(WorkTest, ASkippedTimerEndsHereAndThere) {
  // Starts with a result that no check expects, so a callback that isn't called shows up as a
  // failure. The callback refers to a local variable and has to be called before TryToSpeedUp
  // returns.
  auto skip = [](ISpeedUp& speedUp) {
    auto answer = PayResult::StartTutor;
    speedUp.TryToSpeedUp(PayConfirmType::Default, Callback<PayResult>::OfValues([&](PayResult result) { answer = result; }));
    return answer;
  };
  auto& mill = Find(8);  // 50 seconds
  auto work = ISpeedUp::Create(mill);
  EXPECT_EQ(work->Cost(), Resource(AwardType::cash, 5));
  EXPECT_EQ(skip(*work), PayResult::Success);
  EXPECT_TRUE(mill.HasState(EntityStateType::Loot));
  EXPECT_EQ(Have(AwardType::cash), 20 - 5);
  // The same object is used after its timer ended. It must look at the building's present state,
  // and not charge for the old one.
  EXPECT_EQ(skip(*work), PayResult::Cancelled);  // nothing runs any more
  mill.Loot();
  EXPECT_EQ(skip(*work), PayResult::Cancelled);  // nor is a preparation for sale

  auto& hall = Find(5);  // its pause is free on level 1
  CooldownSpeedUpHelper pause(hall);
  EXPECT_TRUE(pause.IsFree());
  // A free pause goes the same way as a paid one, but the cash stays at 15.
  EXPECT_EQ(skip(pause), PayResult::Success);
  EXPECT_EQ(dynamic_cast<BuildingState&>(*hall.State()).BuildingStateType(), BuildingStateType::CooldownComplete);
  Run(3);
  EXPECT_EQ(Have(AwardType::cash), 20 - 5);

  // Takes the remaining 15, so the refusal has to leave the timer running.
  profile->currencyManager->AddValue(AwardType::cash, -15);
  EXPECT_EQ(skip(*ISpeedUp::Create(Find(1))), PayResult::NotEnough);
  EXPECT_TRUE(Find(1).HasState(EntityStateType::Timer));
}

TEST_F(WorkTest, APartyIsPaidForAndTheServerAgrees) {
  constexpr int party = 9001, club = 20;
  // Read from the table, so the test holds whatever the table asks for ten minutes.
  auto price = DataBaseController::Instance().speedUpCostDB->GetSpeedUpCost(10min, SpeedUpCostType::events);
  std::vector<PayResult> answers;
  auto note = [&] { return Callback<PayResult>::OfValues([&](PayResult result) { answers.push_back(result); }); };
  ClubPayments::TryToBuyStartEvent(party, note());
  ClubPayments::TryToBuyEventBot(party, 1, note());
  ClubPayments::TryToBuyEventBot(party, 2, note());
  ClubPayments::TryToBuySpeedUpEvent(
      club, party, [price] { return price; }, note());
  ClubPayments::TryToBuyEventBot(party, 1000, note());
  using enum PayResult;
  // The answers come in the order of the calls. The last helper costs more than is left, and its
  // refusal takes nothing: the cash falls by 1, by 2 and by the price of the speed-up.
  EXPECT_THAT(answers, ElementsAre(Success, Success, Success, Success, NotEnough));
  EXPECT_EQ(Money(), 1000 - 100);
  EXPECT_EQ(Have(AwardType::cash), 20 - 1 - 2 - price);
  // After coming back the same sums must be there, or the server has counted the purchases
  // differently.
  ComeBack();
  EXPECT_EQ(Money(), 1000 - 100);
  EXPECT_EQ(Have(AwardType::cash), 20 - 1 - 2 - price);
}
