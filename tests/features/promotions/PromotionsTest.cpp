#include <gmock/gmock.h>

#include "game/features/promotions/ActionsEventsController.h"
#include "game/features/promotions/PromotionsController.h"
#include "game/features/promotions/SimpleKinds.h"
#include "tests/city/support/Town.h"

using testing::ElementsAre;
using testing::IsEmpty;
using enum PromotionStatus;

namespace {

// A record with what they all need; `more` comes last and may say something else.
std::string Offer(int id, const std::string& type, const std::string& more) {
  return fmt::format(R"({{"id": {}, "type": "{}", "triggers": [], "backlog": false, "sort": 0, "restarted": 0, {}}})", id, type, more);
}

const std::string offers = "[" + Offer(9001, "simple_gift", R"("awards": [9001], "parameters": {"no_assets_validation": true})") + "," +
                           Offer(9002, "come_back", R"("awards": [9002], "parameters": {"no_assets_validation": true, "latency": 60})") + "," +
                           Offer(9003, "come_back", R"("awards": [9001, 9002, 9003], "quests_stages": [{"stage": 0}, {"stage": 1}, {"stage": 2}],
                                       "parameters": {"no_assets_validation": true, "latency": 0})") + "," +
                           Offer(9004, "build_entity", R"("awards": [9004], "parameters": {"no_assets_validation": true, "entityId": 4, "time_pressing": 100})") +
                           "," + Offer(9005, "simple_gift", R"("parameters": {})") + "," +
                           Offer(9006, "come_back", R"("awards": [9005], "parameters": {"no_assets_validation": true, "latency": 9},
                                       "triggers": [{"type": "QuestStatus", "event": {"quests": [9000], "status": "completed"}}])") + "]";

double SecondsOf(Duration time) { return std::chrono::duration<double>(time).count(); }

std::string WithPromotions(const std::string& profile) {
  Files::Write(TownTables::Pack() / "promotions.json", offers);
  return profile;
}

}  // namespace

class PromotionsTest : public Town {
 protected:
  PromotionsTest() : Town(WithPromotions("tests/city/profile.json")) {}

  Promotion* Find(int id) { return PromotionsController::Current()->GetPromotionById(id); }
  void Answered() {
    do {
      net->SendCurrentBatch();
      Run(0.2);
    } while (!net->IsIdle());
  }
  void ComeBack() {
    Answered();
    Leave();
    Enter();
  }
  std::vector<std::string> StatesTold(int id) {
    Answered();
    std::vector<std::string> told;
    for (auto& line : lines) {
      if (line.starts_with("Promotion\\PromotionState") && line.find(std::to_string(id)) != std::string::npos) told.push_back(line.substr(line.rfind(':') + 1));
    }
    return told;
  }
};

TEST_F(PromotionsTest, AGiftWaitsUntilItIsTakenAndIsGoneThen) {
  ASSERT_TRUE(Find(9001));
  EXPECT_EQ(Find(9001)->Status(), canTakeAward);
  ComeBack();
  EXPECT_EQ(Find(9001)->Status(), canTakeAward);
  int money = Money();
  auto gift = Find(9001)->shared_from_this();
  gift->GetAward();
  EXPECT_THROW(gift->GetAward(), std::logic_error);
  Answered();
  EXPECT_EQ(Money(), money + 100);
  EXPECT_EQ(gift->Status(), finished);
  gift->Start();
  EXPECT_EQ(gift->Status(), finished);
  EXPECT_FALSE(Find(9001));
  EXPECT_TRUE(ActionsEventsController::Current()->IsActionComplete(9001));
  ComeBack();
  EXPECT_FALSE(Find(9001));
  EXPECT_TRUE(PromotionsController::Current()->IsPromotionFinished(9001));
}

TEST_F(PromotionsTest, TheWaitForAGiftGoesOnWhileThePlayerIsAway) {
  EXPECT_EQ(Find(9002)->Status(), showed);
  Find(9002)->Start();
  EXPECT_EQ(Find(9002)->Status(), started);
  Run(40);
  ComeBack();
  EXPECT_EQ(Find(9002)->Status(), started);
  EXPECT_NEAR(SecondsOf(Find(9002)->Timer()->TimeLeft()), 20, 1);
  Run(21);
  ComeBack();
  EXPECT_EQ(Find(9002)->Status(), canTakeAward);
  EXPECT_THAT(StatesTold(9002), ElementsAre("\"showed\"}", "\"started\"}"));
}

TEST_F(PromotionsTest, EachStageHasItsAwardAndTheLastOneEndsIt) {
  auto chain = Find(9003)->shared_from_this();
  chain->Start();
  for (int stage = 0; stage < 3; ++stage) {
    EXPECT_EQ(chain->Status(), canTakeAward);
    EXPECT_EQ(chain->Stage, stage);
    if (stage == 1) {
      ComeBack();
      chain = Find(9003)->shared_from_this();
      EXPECT_EQ(chain->Stage, 1);
    }
    chain->GetAward();
    Answered();
  }
  EXPECT_EQ(chain->Status(), finished);
}

TEST_F(PromotionsTest, WhatIsNotDoneInTimeFails) {
  auto bet = Find(9004)->shared_from_this();
  bet->Start();
  EXPECT_EQ(bet->Status(), started);
  Run(101);
  Run(0.2);
  EXPECT_EQ(bet->Status(), failed);
  Place(4, {30, 30});
  profile->eventManager->BuildingFinished(&dynamic_cast<BuildingEntity&>(*Registry().GetEntityByEntityId(4, false)));
  EXPECT_EQ(bet->Status(), failed);
  EXPECT_THAT(StatesTold(9004), ElementsAre("\"showed\"}", "\"started\"}", "\"failed\"}"));
}

TEST_F(PromotionsTest, OneThatIsBrokenOrNotYetDueDisturbsNobody) {
  EXPECT_FALSE(Find(9005));
  ASSERT_TRUE(Find(9006));
  EXPECT_EQ(Find(9006)->Status(), waitToStart);
  EXPECT_FALSE(Find(9006)->IsActive());
}

TEST_F(PromotionsTest, TheEndIsTheStartAndItsTimeButNeverLaterThanTheLimit) {
  int64_t now = main->TimeManager()->ClientTimeToServerTimestampSec(Clock::Now());
  struct {
    std::optional<int> pressing, limit;
    std::optional<int> lasts;
  } cases[] = {{3600, {}, 3600}, {3600, 1800, 1800}, {{}, 1800, {}}, {{}, {}, {}}, {60, 1800, 60}};
  for (auto& [pressing, limit, lasts] : cases) {
    Json::Object record, parameters;
    record["id"] = 9001;
    if (pressing) parameters["time_pressing"] = *pressing;
    if (limit) record["actual"] = now + *limit;
    record["parameters"] = parameters;
    EndTimeCalculator calculator(record, nullptr, showed);
    EXPECT_NO_THROW(calculator.Validate());
    calculator.SetEndTime();
    ASSERT_EQ(calculator.EndTime.has_value(), lasts.has_value());
    EXPECT_NEAR(lasts ? SecondsOf(*calculator.EndTime - Clock::Now()) : 0, lasts.value_or(0), 1);
  }
  Json::Object over, vars;
  over["id"] = 9001;
  over["parameters"] = Json::Object();
  vars["endTime"] = now - 3600;
  EXPECT_THROW(EndTimeCalculator(over, &vars, started).Validate(), std::runtime_error);
  EXPECT_NO_THROW(EndTimeCalculator(over, &vars, canTakeAward).Validate());
}
