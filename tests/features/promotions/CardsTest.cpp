/*
 * Plays two promotions from start to end: a lottery of scratch cards and a chain of quests. A card
 * is bought, its slots are scratched, and it is handed in for its awards before the next one
 * comes; the chain runs its quests only once the player has agreed. Leaving and entering the town
 * between the steps shows what is kept, and moving the clock shows what happens when the time runs
 * out. Objects that end during a test are held by a shared pointer, because the controller lets go
 * of them.
 */
#include <gmock/gmock.h>

#include "game/features/promotions/QuestChainPromotion.h"
#include "game/features/promotions/ScratchCardPromotion.h"
#include "game/features/quests/QuestManager.h"
#include "tests/features/promotions/support/OfferedTown.h"

using testing::ElementsAre;
using enum PromotionStatus;

namespace {

// Five awards at two a card make three cards, holding 2, 2 and 1. The first is free, and the main
// prize 9004 may not come before the second. In the chain 9020 and 9021 are also quest ids, a
// numbering separate from the promotions'.
constexpr const char* offers = R"([
  {"id": 9021, "type": "scratch_cards", "triggers": [], "backlog": false, "sort": 0, "restarted": 0, "awards": [],
   "parameters": {"no_assets_validation": true, "scratch_cards_lottery_id": 5, "questChainPromotionId": 1, "saleChainPromotionId": 2, "time_pressing": 1000},
   "lottery": {"pool": [9004, 9001, 9002, 9003, 9005], "mainPrize": 9004, "notBeforeCard": 2, "freeCards": 1, "cardPrice": 9020, "slots": 3, "awardsOfACard": 2}},
  {"id": 9020, "type": "quest_chain", "triggers": [], "backlog": false, "sort": 0, "restarted": 0, "awards": [9002],
   "parameters": {"no_assets_validation": true, "time_pressing": 100}, "quests": [{"id": 9020}, {"id": 9021}]}])";

}  // namespace

class CardsTest : public Town {
 protected:
  CardsTest() : Town(WithPromotions(offers)) {}

  ScratchCardPromotion& Cards() { return Offered<ScratchCardPromotion>(9021); }
  QuestChainPromotion& Chain() { return Offered<QuestChainPromotion>(9020); }
  void ScratchAll() {
    // Goes over a copy of the slots, so nothing that Scratch does to the card can upset the loop.
    for (auto& slot : std::vector(Cards().Card()->Slots)) {
      if (!slot.Scratched) Cards().Scratch(slot.Id);
    }
  }
  // Takes the calls out, so each use sees only those since the last one. Calls that aren't about
  // cards are lost with them.
  std::vector<std::string> CardCalls() {
    TellAll();
    auto calls = TakeCalls();
    std::erase_if(calls, [](auto& call) { return !call.starts_with("ScratchCards"); });
    return calls;
  }
};

TEST_F(CardsTest, CardsAreTakenScratchedAndHandedInUntilAllIsWon) {
  Cards().Start();
  int money = Money(), cash = profile->currencyManager->GetCurrencyCount(AwardType::cash);
  bool isPaid = false;
  Cards().BuyCard({this, [&](bool paid) { isPaid = paid; }});
  // While the first purchase waits for its answer, a second one is ignored and its callback stays
  // silent.
  Cards().BuyCard({this, [](bool) { FAIL() << "the first one is still on its way"; }});
  EXPECT_TRUE(isPaid);
  EXPECT_THAT(CardCalls(), ElementsAre("ScratchCards\\BuyScratchCard"));
  ASSERT_TRUE(Cards().Card());
  EXPECT_EQ(Cards().Card()->CoveredAwards(), 2);
  EXPECT_EQ(Cards().Lottery().FreeCardsLeft, 0);
  // The main prize leads the pool and is still to be won, as this was only card one.
  EXPECT_FALSE(Cards().Lottery().AwardsPool.front().Received);
  Cards().Scratch(0);
  ComeBack();
  ASSERT_TRUE(Cards().Card());
  EXPECT_TRUE(Cards().Card()->Slots[0].Scratched);
  EXPECT_FALSE(Cards().Card()->IsOpen());
  EXPECT_EQ(Money(), money);

  // The next one has its price. Whoever still holds a card hands it in first.
  ScratchAll();
  // Throws away the calls so far, so that the next comparison starts from nothing.
  CardCalls();
  Cards().BuyCard({});
  EXPECT_THAT(CardCalls(), ElementsAre("ScratchCards\\GetCardAwards", "ScratchCards\\BuyScratchCard"));
  ScratchAll();
  Cards().BuyCard({});
  TellAll();
  ScratchAll();
  EXPECT_TRUE(Cards().Lottery().IsEmpty());
  // An empty pool isn't the end yet: the last card still has to be handed in.
  EXPECT_EQ(Cards().Status(), started);
  auto over = Cards().shared_from_this();
  Cards().ReceiveCardAwards();
  EXPECT_EQ(over->Status(), finished);
  // Two paid cards at 50 each, and 111 in money from the awards, which leaves 11 more than before.
  // The other award is the 2 gems of the next line.
  EXPECT_EQ(Money(), money - 2 * 50 + 100 + 10 + 1);
  EXPECT_EQ(profile->currencyManager->GetCurrencyCount(AwardType::cash), cash + 2);
  money = Money();
  ComeBack();
  EXPECT_EQ(Money(), money);
  EXPECT_FALSE(PromotionsController::Current()->GetPromotionById(9021));
}

TEST_F(CardsTest, ACardThatCantBePaidChangesNothing) {
  Cards().Start();
  Cards().BuyCard({});
  TellAll();
  ScratchAll();
  profile->currencyManager->UseResource({AwardType::money, Money()}, false);
  // Empty until the callback runs, so a missing answer can't pass for a refusal.
  std::optional<bool> isPaid;
  Cards().BuyCard({this, [&](bool paid) { isPaid = paid; }});
  EXPECT_EQ(isPaid, false);
  EXPECT_FALSE(Cards().Buying());
  // The refusal comes before the old card is handed in, so that one stays as it was.
  EXPECT_TRUE(Cards().Card()->IsOpen());
}

TEST_F(CardsTest, WhatIsOnACardIsNotLostWhenTheTimeRunsOut) {
  Cards().Start();
  Cards().BuyCard({});
  TellAll();
  int money = Money(), cash = profile->currencyManager->GetCurrencyCount(AwardType::cash);
  // Money and gems are added up together, so the sum holds whichever two awards were drawn. No
  // slot is scratched, and they are paid all the same.
  int worth = 0;
  for (auto& award : Cards().Card()->Awards()) worth += award.count;
  TellAll();
  Leave();
  Clock::Move(std::chrono::seconds(2000));
  Enter();
  EXPECT_FALSE(PromotionsController::Current()->GetPromotionById(9021));
  EXPECT_EQ(Money() + profile->currencyManager->GetCurrencyCount(AwardType::cash), money + cash + worth);
}

TEST_F(CardsTest, AChainBeginsWhenThePlayerSaysSoAndLeavesNothingBehind) {
  auto& quests = *QuestManager::Current();
  Chain().Start();
  EXPECT_FALSE(quests.IsQuestActive(9020));
  Chain().EnableQuests();
  // Saying yes twice must do no harm.
  Chain().EnableQuests();
  EXPECT_TRUE(quests.IsQuestActive(9020));
  EXPECT_EQ(IQuestPromotions::Current().GetPromotionIdWithQuest(9021), 9020);
  ComeBack();
  EXPECT_TRUE(QuestManager::Current()->IsQuestActive(9020));
  EXPECT_TRUE(Chain().QuestsStarted);
  int heard = 0;
  Chain().OnProgress.On(this, [&] { ++heard; });
  // Turning any building completes the first quest, so progress is heard once and the second quest
  // is next.
  Registry().OnEntitieRotate.Raise(Registry().Entities.Values().front());
  EXPECT_EQ(heard, 1);
  EXPECT_EQ(Chain().NextQuest(), 9021);

  // The rest is withdrawn: at once, and when the player was away.
  auto over = Chain().shared_from_this();
  // The chain has 100 seconds. The short second run gives the promotion a further step in which to
  // end.
  Run(101);
  Run(0.2);
  EXPECT_EQ(over->Status(), failed);
  EXPECT_FALSE(QuestManager::Current()->IsQuestActive(9021));
  ComeBack();
  EXPECT_FALSE(QuestManager::Current()->IsQuestActive(9021));
}

TEST_F(CardsTest, AChainThatEndsWhileThePlayerIsAwayTakesItsQuestsAlong) {
  Chain().Start();
  Chain().EnableQuests();
  TellAll();
  Leave();
  // The end passes while no town is there to notice it, so entering has to clear the quest away.
  Clock::Move(std::chrono::seconds(200));
  Enter();
  EXPECT_FALSE(PromotionsController::Current()->GetPromotionById(9020));
  EXPECT_FALSE(QuestManager::Current()->IsQuestActive(9020));
}

TEST(ChainTest, SpecialWindowsAreShownOnlyInTheirMomentAndIfTheyExist) {
  const std::string dir = "Prefabs/UI/Windows/Promotions/QuestChain/";
  struct {
    PromotionStatus status;
    bool isFirst, exist;
    std::string window;
  } cases[] = {{showed, true, true, "FogCutSceneWindow"},
               {showed, true, false, "QuestChainWindow"},
               {showed, false, true, "QuestChainWindow"},
               {started, true, true, "QuestChainWindow"},
               {canTakeAward, false, true, "FogAwardWindow.prefab"},
               {canTakeAward, true, false, "QuestChainWindow"}};
  // The lambda stands for the search among the assets. The cut scene needs both the first showing
  // and its window; the award window needs an award to take. In any other case, or if the window
  // is missing, the common one is used.
  for (auto& [status, isFirst, exist, window] : cases) {
    EXPECT_EQ(QuestChainPromotion::PathOf({status, isFirst, "Fog", "QuestChain"}, [exist](auto&) { return exist; }), dir + window);
  }
}
