/*
 * Checks a promotion in which citizens' quests bring rosettes, and enough rosettes earn a gift and
 * open the next stage. Finish() ends the quest of one slot, and each quest gives exactly two
 * rosettes, so the sums are fixed. A listener may hold on to the award of a quest, and until it
 * lets go the rosettes aren't counted. The last tests build promotions straight from changed
 * records, without the server.
 */
#include <gtest/gtest.h>

#include "game/features/rndquests/RandomQuestPromotion.h"
#include "tests/features/promotions/support/OfferedTown.h"

using enum PromotionStatus;

namespace {

constexpr int rosette = 9030;

// The span from 2 to 2 leaves nothing to chance. There are two stages with a gift each, two
// citizens, and 1000 seconds for it all.
constexpr const char* offers = R"([
  {"id": 9031, "type": "random_quests_chain", "triggers": [], "backlog": false, "sort": 0, "restarted": 0, "awards": [9031, 9032],
   "quests_stages": [{"stage": 0}, {"stage": 1}],
   "citizenQuests": [{"timeouts": {"common": {"timeout": 60, "skip_cost": 1}}, "item": 9030, "from": 2, "to": 2, "experience": 1}],
   "parameters": {"no_assets_validation": true, "prefabsPrefix": "Market", "time_pressing": 1000, "characterMessages": [
     {"stage": 0, "characters": [{"id": "mayor", "messages": [{}]}, {"id": "florist", "messages": [{}]}]},
     {"stage": 1, "characters": [{"id": "mayor", "messages": [{}]}, {"id": "florist", "messages": [{}]}]}]}}])";

// In a town where nothing is made citizens only want that coins are earned, and the server takes the game's word for that.
class MarketTest : public Town {
 protected:
  MarketTest() : Town(NewcomerWithPromotions(offers)) {
    Market().Start();
    TellAll();
  }

  RandomQuestChainPromotion& Market() { return Offered<RandomQuestChainPromotion>(9031); }
  OrderSlot& Slot(int id) { return Market().QuestManager().GetSlot(id); }
  void Finish(int slot) {
    // The quest is kept in a variable because its slot may move on to another one, and the state
    // is checked afterwards.
    auto quest = Slot(slot).Quest();
    for (auto& task : quest->Exercises()) task->CheatFinish();
    if (quest->State() == RandomQuestsState::Completed) quest->FinishQuest();
    EXPECT_EQ(quest->State(), RandomQuestsState::Finished);
  }
  int Rosettes() { return profile->inventory->GetItemCount(rosette); }
};

TEST_F(MarketTest, AQuestCountsOnceWhoeverLooksOn) {
  Finish(0);
  EXPECT_EQ(Rosettes(), 2) << "no window is open";
  ProgressAwardPtr flying;
  // Keeping the pointer stands for an award that still flies across the screen. Letting it go
  // books the two rosettes: 2 + 2 = 4, which is enough for the gift.
  Market().OnQuestFinished.On(this, [&flying](const ProgressAwardPtr& award) { flying = award; });
  Finish(1);
  EXPECT_EQ(Rosettes(), 2);
  EXPECT_EQ(Market().Status(), started);
  flying.reset();
  EXPECT_EQ(Rosettes(), 4);
  EXPECT_EQ(Market().Status(), canTakeAward);
  ComeBack();
  EXPECT_EQ(Rosettes(), 4);
}

TEST_F(MarketTest, OneBarRunsOverAllStages) {
  EXPECT_EQ(Market().GetNeedResource(), 4);
  Finish(0);
  Finish(1);
  auto market = Market().shared_from_this();
  market->GetAward();
  TellAll();
  EXPECT_EQ(market->Stage, 1);
  EXPECT_EQ(Rosettes(), 0);
  // The gift has used up the rosettes, but the bar keeps the 4 of the first stage. The second
  // wants 6 more, which makes 10, and one quest then brings the bar to 4 + 2 = 6.
  EXPECT_EQ(Market().GetHaveResource(), 4);
  EXPECT_EQ(Market().GetNeedResource(), 10);
  Finish(2);
  ComeBack();
  EXPECT_EQ(Market().GetHaveResource(), 6);
}

TEST_F(MarketTest, OnlyTheVeryLastGiftEndsTheQuests) {
  Finish(0);
  Finish(1);
  EXPECT_TRUE(Market().GivesQuests()) << "there is another stage";
  // With one gift left the present stage is the last, so no more quests are given, unless the
  // stage can be repeated.
  Market().Awards.pop_back();
  EXPECT_FALSE(Market().GivesQuests());
  Market().Repeatable = true;
  EXPECT_TRUE(Market().GivesQuests()) << "the stage comes again";
}

TEST_F(MarketTest, NobodyWorksForAGiftThatTheTablesDontKnow) {
  auto record = *Json::Parse(offers).As<Json::Array>()->front().As<Json::Object>();
  record["additional_promotionQuests"] = Json::Parse(R"({"quests": []})");
  // Gift 9031 is known and 99999 isn't, and the constructor has to throw for that instead of
  // leaving the gap to be found later.
  record["awards"] = Json::Array{9031, 99999};
  EXPECT_THROW(RandomQuestChainPromotion({record, nullptr, started, {record, nullptr, started}}), DataError);
}

TEST_F(MarketTest, ThreeSlotsShareTwoFacesAndKeepThem) {
  auto faces = [this] { return std::vector{Slot(0).Character->Id(), Slot(1).Character->Id(), Slot(2).Character->Id()}; };
  auto first = faces();
  // With two faces for three slots one must come twice, so only the first two slots have to
  // differ.
  EXPECT_NE(first[0], first[1]);
  ComeBack();
  EXPECT_EQ(faces(), first);
}

TEST_F(MarketTest, WhatIsLeftGoesWithTheStalls) {
  Finish(0);
  auto market = Market().shared_from_this();
  ProgressAwardPtr flying;
  Market().OnQuestFinished.On(this, [&flying](const ProgressAwardPtr& award) { flying = award; });
  Finish(1);
  // Time runs out while the second award is still in the air. Neither its rosettes nor the two
  // already booked may be left, not even when the award lands afterwards.
  Run(1001);
  profile->OnUpdate();
  EXPECT_EQ(market->Status(), failed);
  flying.reset();
  EXPECT_EQ(Rosettes(), 0);
  TellAll();
  dynamic_cast<RandomQuestChainPromotion&>(*market).SetLastRankViewed(2);  // the standings come too late
  ComeBack();
  EXPECT_EQ(Rosettes(), 0);
  EXPECT_FALSE(PromotionsController::Current()->GetPromotionById(9031));
}

TEST_F(MarketTest, WhatWasOverBeforeTheStartTakesNothing) {
  // These rosettes don't come from the promotion built below. One that is already over when its
  // tracking starts must not clear them away.
  profile->inventory->AddItem(rosette, 7);
  auto record = *Json::Parse(offers).As<Json::Array>()->front().As<Json::Object>();
  record["additional_promotionQuests"] = Json::Parse(R"({"quests": []})");
  for (auto status : {finished, failed}) {
    auto over = std::make_shared<RandomQuestChainPromotion>(PromotionSource{record, nullptr, status, {record, nullptr, status}});
    over->StartTracking();
    EXPECT_EQ(Rosettes(), 7) << NameOf(status);
  }
}

}  // namespace
