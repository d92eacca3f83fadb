/*
 * Checks a promotion that joins citizens' quests with orders and brings its own building into the
 * town. The town is entered with the offer below, Ship() finds the promotion, and the tests finish
 * quests, let time run out or come back to see what remains. Where it may leave the controller, a
 * test holds a shared pointer of its own, since Ship() could no longer find it.
 */
#include <gmock/gmock.h>

#include "game/features/rndquests/CraftChainPromotion.h"
#include "tests/features/promotions/support/OfferedTown.h"

using testing::IsEmpty;
using enum PromotionStatus;

namespace {

constexpr int workshop = 9010;

// Stages 0 and 1 belong to the mayor, and stages 2 and 3 to the florist, with one order and then
// two. Recipe 9001 opens at stage 1. The whole lasts 1000 seconds, and a dropped quest or order
// rests for 60.
constexpr const char* offers = R"([
  {"id": 9041, "type": "craft_chain", "triggers": [], "backlog": false, "sort": 0, "restarted": 0, "awards": [9031, 9032],
   "quests_stages": [{"stage": 0}, {"stage": 1}, {"stage": 2, "ordersCount": 1}, {"stage": 3, "ordersCount": 2}],
   "citizenQuests": [{"timeouts": {"common": {"timeout": 60, "skip_cost": 1}}, "item": 9030, "from": 2, "to": 2, "experience": 1}],
   "orders": [{"timeouts": {"common": {"timeout": 60, "skip_cost": 1}}, "item": 10, "experience": 1, "slotsByStage": [1, 2]}],
   "entities": [{"id": 9010, "loc": "def", "pos": {"x": 40, "y": 40}, "dir": "se"}],
   "parameters": {"no_assets_validation": true, "prefabsPrefix": "Ship", "time_pressing": 1000, "unknownCharacterDisabled": true,
     "craft_unlock_stages": [{"id": 9001, "stage": 1}], "characterMessages": [
       {"stage": 0, "characters": [{"id": "mayor"}]}, {"stage": 1, "characters": [{"id": "mayor"}]},
       {"stage": 2, "characters": [{"id": "florist"}]}, {"stage": 3, "characters": [{"id": "florist"}]}]}}])";

class CraftChainTest : public Town {
 protected:
  CraftChainTest() : Town(NewcomerWithPromotions(offers)) { TellAll(); }

  CraftChainPromotion& Ship() { return Offered<CraftChainPromotion>(9041); }
  int Buildings() { return Registry().GetEntityCount(workshop, false, false); }
  std::vector<std::string> Calls() {
    // What is waiting is sent first. Then the record is emptied, and only calls about promotions
    // are kept.
    TellAll();
    auto calls = TakeCalls();
    std::erase_if(calls, [](auto& call) { return !call.starts_with("Promotion\\"); });
    return calls;
  }
};

TEST_F(CraftChainTest, ItsBuildingsComeOnceAndGoWithIt) {
  EXPECT_EQ(Buildings(), 1);
  ComeBack();
  ASSERT_EQ(Buildings(), 1);
  EXPECT_EQ(dynamic_cast<BuildingEntity&>(*Registry().GetEntityByEntityId(workshop, false)).PromotionId, 9041);

  Ship().Start();
  auto ship = Ship().shared_from_this();
  // The dropped order starts a rest that would end with a new order, if the promotion were still
  // running.
  Ship().OrdersManager().GetSlot(0).Quest()->Drop(true);
  // One second more than the 1000 it lasts.
  Run(1001);
  profile->OnUpdate();
  EXPECT_EQ(ship->Status(), failed);
  EXPECT_EQ(Buildings(), 0);
  // Drops the calls made so far, so that what a promotion that is over might still send stands
  // alone.
  Calls();
  Run(61);  // the order's place would be free
  profile->OnUpdate();
  EXPECT_THAT(Calls(), IsEmpty());
  ComeBack();
  EXPECT_EQ(Buildings(), 0);
}

TEST_F(CraftChainTest, EachStageOpensRecipesAndPlacesOnTheBoard) {
  Ship().Start();
  EXPECT_FALSE(Ship().IsCraftUnlocked(9001));
  EXPECT_TRUE(Ship().IsCraftUnlocked(3)) << "nobody has said otherwise";
  EXPECT_EQ(Ship().OrdersManager().Slots().size(), 1u);
  EXPECT_EQ(Ship().OrdersManager().GetSlot(0).Character->Id(), "florist");
  TellAll();
  for (int slot : {0, 1}) {
    auto quest = Ship().QuestManager().GetSlot(slot).Quest();
    for (auto& task : quest->Exercises()) task->CheatFinish();
    // A quest may finish by itself with its last task, so it is finished by hand only where it
    // still waits for that.
    if (quest->State() == RandomQuestsState::Completed) quest->FinishQuest();
  }
  ASSERT_EQ(Ship().Status(), canTakeAward);
  ComeBack();
  EXPECT_TRUE(Ship().OrdersManager().GetSlot(0).IsActive()) << "also while the gift waits";
  // The gift takes the promotion to stage 1, which opens the recipe and a second place for orders.
  Ship().GetAward();
  TellAll();
  EXPECT_TRUE(Ship().IsCraftUnlocked(9001));
  EXPECT_EQ(Ship().OrdersManager().Slots().size(), 2u);
  EXPECT_TRUE(Ship().OrdersManager().GetSlot(1).IsActive());
}

}  // namespace
