/*
 * Drives a RandomQuestManager through the life of its slots: asking for a quest, holding it,
 * resting after it and becoming free again. The fixture plays the server for the manager and its
 * quests. Calls to it and the manager's events go into one log, so a test can check their order
 * across both sides. Replies to GiveQuest wait until Answer is called. The last two tests do
 * without the manager and look at a lone quest and at the slot count by level.
 */
#include <gmock/gmock.h>

#include "game/features/rndquests/SeaOrderBoardController.h"
#include "tests/city/support/Town.h"

using testing::ElementsAre;
using testing::IsEmpty;

namespace {

// Quests of two items 7 each, which rest for ten minutes, or for five when the player has thrown them away.
class QuestSlotsTest : public Town, protected IRandomQuestsApi, protected IQuestApi {
 protected:
  void UnitCostExercise(int, int, float) override {}
  void RemoveQuest(int slotId) override { Tell("remove", slotId); }
  void CollectExercise(int slotId, int, int, int total) override { Tell(fmt::format("collect {} for", total), slotId); }
  void CompleteQuest(int slotId) override { Tell("complete", slotId); }
  void SkipExercise(int slotId, int, int, std::optional<int>) override { Tell("skip in", slotId); }
  void SpeedUpQuest(int slotId, int cash) override { Tell(fmt::format("pay {} for", cash), slotId); }
  // The empty owner makes a pointer that counts and deletes nothing, so the fixture must outlive
  // whoever holds it. Begin hands the fixture out in the same way.
  std::shared_ptr<IQuestApi> QuestApi() const override { return {std::shared_ptr<void>(), const_cast<QuestSlotsTest*>(this)}; }
  void GiveQuest(int slotId, int, bool, OnQuest callback) override {
    Tell("ask for", slotId);
    answers.push_back([this, slotId, callback] { callback(Make(slotId)); });
  }

  std::shared_ptr<RandomPromotionQuest> Make(int slotId, const std::string& state = R"({"name": "Created"})", int want = 2) {
    Json quest = Json::Parse(fmt::format(R"({{"id": 30, "slot_id": {}, "state": {}, "awards": [{{"type": "money", "count": 5}}],
        "timeouts": {{"common": {{"timeout": 600, "skip_cost": 3}}, "remove": {{"timeout": 300, "skip_cost": 2}}}},
        "exercises": [{{"type": "CollectItems", "need": {}, "collected": 0, "parameters": {{"item_id": 7}}}}]}})",
                                         slotId, state, want));
    return std::make_shared<RandomPromotionQuest>(RandomPromotionQuestData::OrderBoardParse(*quest.As<Json::Object>()), QuestApi());
  }

  void Begin(std::vector<std::shared_ptr<RandomPromotionQuest>> saved, int slots = 2) {
    // The manager is given the cooldowns, so they are built first. The listeners are added before
    // InitSlots so that what it reports gets into the log too.
    cooldowns.emplace(saved);
    std::shared_ptr<IRandomQuestsApi> api(std::shared_ptr<void>(), this);
    quests.emplace(saved, api, slots, *cooldowns, needs);
    quests->OnTimerSet.On(&*quests, [this](OrderSlot* slot) { Tell("rests:", slot->Id()); });
    quests->OnQuestFinished.On(&*quests, [this](const auto& data) { Tell("finished:", data.slot->Id()); });
    quests->OnQuestDropped.On(&*quests, [this](const auto& data) { Tell("dropped:", data.slot->Id()); });
    quests->OnQuestCoolingTimeout.On(&*quests, [this](int slot) { Tell("rested:", slot); });
    quests->OnQuestCooldownSkipped.On(&*quests, [this](int cost) { Tell("paid", cost); });
    quests->OnFreeSlot.On(&*quests, [this](int slot) { Tell("free:", slot); });
    quests->InitSlots();
  }
  void Answer() {
    // The list is taken out before it is walked, so a callback that asks for another quest adds to
    // a new list and waits for the next Answer.
    for (auto& answer : std::exchange(answers, {})) answer();
  }
  void Pass(int seconds) {
    Run(seconds);
    profile->OnUpdate();
  }
  void Tell(const std::string& what, int slot) { told.push_back(what + " " + std::to_string(slot)); }
  // Empties the log while reading it, so a check covers what came after the last call. A bare call
  // throws away the setup's lines.
  std::vector<std::string> Told() { return std::exchange(told, {}); }

  std::vector<std::string> told;
  std::vector<std::function<void()>> answers;
  std::optional<CooldownDataProvider> cooldowns;
  NeedItemsConsumer needs{CashSpendType::Orderboard};
  // Declared last and so destroyed first, while the cooldowns and needs it was given still exist.
  std::optional<RandomQuestManager> quests;
};

TEST_F(QuestSlotsTest, ASlotAsksHoldsAndRests) {
  Begin({});
  quests->ActivateQuestInFreeSlot(0, 0);
  quests->ActivateQuestInFreeSlot(0, 0);  // the answer is on its way
  EXPECT_THAT(Told(), ElementsAre("ask for 0"));
  Answer();
  EXPECT_THAT(quests->FreeSlotIndexes(), ElementsAre(1));
  ASSERT_EQ(needs.NeededItems().size(), 1u);
  EXPECT_EQ(needs.NeededItems()[0].item, ItemResource(7, 2));

  profile->inventory->AddItem(7, 2);
  auto quest = quests->GetSlot(0).Quest();
  EXPECT_EQ(quest->State(), RandomQuestsState::Completed);
  quest->FinishQuest();
  EXPECT_THAT(Told(), ElementsAre("collect 2 for 0", "complete 0", "rests: 0", "finished: 0"));
  EXPECT_TRUE(needs.NeededItems().empty());
  Pass(599);
  EXPECT_THAT(Told(), IsEmpty());
  // 599 and 2 make 601, just past the 600 of an ordinary rest. After the Drop below, the remove
  // timeout of 300 counts instead.
  Pass(2);
  EXPECT_THAT(Told(), ElementsAre("rested: 0", "free: 0"));

  quests->ActivateQuestInFreeSlot(0, 0);
  Answer();
  quests->GetSlot(0).Quest()->Drop(true);
  EXPECT_THAT(Told(), ElementsAre("ask for 0", "remove 0", "rests: 0", "dropped: 0"));
  Pass(301);
  EXPECT_THAT(Told(), ElementsAre("rested: 0", "free: 0"));

  quests->ActivateQuestInFreeSlot(0, 0);
  quests->Dispose();
  // The callback still runs after Dispose, and it must leave the slot as it is.
  Answer();
  EXPECT_FALSE(quests->GetSlot(0).IsActive()) << "too late";
}

TEST_F(QuestSlotsTest, WhoPaysNeedNotWait) {
  Begin({Make(0)});
  quests->GetSlot(0).Quest()->Drop(true);
  Told();
  EconomyWindows asks;
  quests->SpeedUpGetQuest(quests->GetSlot(0), {});
  Run(0.1);
  // The price is 2, the skip cost of the remove timeout, and not the common 3, since the quest was
  // dropped.
  EXPECT_THAT(Told(), ElementsAre("paid 2", "pay 2 for 0", "free: 0"));
  EXPECT_TRUE(quests->GetSlot(0).IsFree());
}

TEST_F(QuestSlotsTest, AfterARestartASlotGoesOn) {
  auto ago = [](int seconds) {
    return fmt::format(R"({{"name": "Finished", "time": {}}})", TimeManager::DateTimeToTimestamp(Clock::Now()) - seconds);
  };
  // Of a rest of 600 seconds, 500 gone leave 100, so slot 1 still rests until the 102 below have
  // passed. With 700 gone, slot 2 is free at once.
  Begin({Make(0), Make(1, ago(500)), Make(2, ago(700)), Make(5)}, 3);  // the last one has no slot at this level
  EXPECT_TRUE(quests->GetSlot(0).IsActive());
  EXPECT_TRUE(quests->GetSlot(1).IsCooldown());
  EXPECT_THAT(quests->FreeSlotIndexes(), ElementsAre(2));
  Told();
  Pass(102);
  EXPECT_THAT(Told(), ElementsAre("rested: 1", "free: 1"));
}

TEST_F(QuestSlotsTest, NothingIsTakenForAQuestThatIsntReady) {
  int held = profile->inventory->GetItemCount(7);  // 8
  Json quest = Json::Parse(
      R"({"id": 1, "slot_id": 0, "state": {"name": "Started"}, "awards": [], "timeouts": {"common": {"timeout": 1, "skip_cost": 1}},
      "exercises": [{"type": "CollectItems", "need": 5, "collected": 0, "parameters": {"item_id": 7}},
                    {"type": "CollectItems", "need": 4, "collected": 0, "parameters": {"item_id": 7}}]})");
  RandomPromotionQuest both(RandomPromotionQuestData::OrderBoardParse(*quest.As<Json::Object>()), QuestApi());
  both.StartTracking();
  // 5 and 4 make 9, more than the 8 held. The sum has to be checked before anything is taken, or
  // the count below could have dropped to 3.
  EXPECT_THROW(both.FinishQuest(), std::logic_error) << "each could be had, but not both";
  EXPECT_EQ(profile->inventory->GetItemCount(7), held);
}

TEST_F(QuestSlotsTest, TheCaptainsBoardGrowsWithTheLevel) {
  std::vector<SlotsCountPerLevel> limits{{5, 2}, {10, 3}, {10, 4}};
  std::vector<int> counts;
  for (int level : {4, 5, 9, 10, 30}) counts.push_back(SeaOrderBoardController::GetSlotCount(limits, level));
  // The highest limit not above the level counts, and below the first one there are no slots.
  // Where two limits share level 10, the earlier one wins: 3 and not 4.
  EXPECT_THAT(counts, ElementsAre(0, 2, 2, 3, 3));
}

}  // namespace
