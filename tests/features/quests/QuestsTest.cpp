/*
 * Plays quests against a simulated server and checks both sides: what the game holds, and what it
 * has reported. Quests begin through Stories() or by levels and buildings, their tasks are
 * collected, handed in, skipped or cheated, and Told() fetches the reports since its last call.
 * ComeBack() leaves the town and enters it again, so what is read afterwards has survived the way
 * through the server. The numbers rest on the purse of 20 Brimbucks and the eight of item 7 with
 * which the town begins.
 */
#include <gmock/gmock.h>

#include "game/features/quests/GlobalQuestManager.h"
#include "game/features/quests/QuestManager.h"
#include "tests/city/support/Town.h"

using testing::ElementsAre;
using testing::IsEmpty;

class QuestsTest : public Town {
 protected:
  QuestManager& Stories() { return *QuestManager::Current(); }
  GlobalQuestManager& List() { return *GlobalQuestManager::Current(); }
  Exercise& Task(int questId, int index = 0) {
    auto* quest = Stories().FindActiveQuest(questId);
    // Only active quests are found. One that has failed, is finished or is merely offered throws
    // here with its number, instead of a null pointer being followed.
    if (!quest) throw std::runtime_error(fmt::format("quest {} isn't running", questId));
    return *quest->Exercises().at(index);
  }
  int Cash() { return profile->currencyManager->GetCurrencyCount(AwardType::cash); }

  void Receive(int itemId, int count) {
    // Both sides are told, so that the server's stock and the game's stay equal. A negative count
    // takes things away. A test that wants the two to differ calls only one of them.
    net->Request().DoCheat(CheatType::item, count, itemId);
    profile->inventory->AddItem(itemId, count);
  }

  // What the server has been told of quests, in its own words.
  std::vector<std::string> Told() {
    // An answer may cause new requests, so sending goes on until the net has nothing left.
    do {
      net->SendCurrentBatch();  // there may be several
      Run(0.2);
    } while (!net->IsIdle());
    std::vector<std::string> told;
    // The record is emptied as it is read, so each call returns only what is new. A refused
    // request fails the test here, wherever it was caused.
    for (auto& line : std::exchange(lines, {})) {
      EXPECT_FALSE(line.starts_with("refused")) << line;
      // The part up to the first backslash is cut off, so "Quest\GiveQuest {...}" becomes
      // "GiveQuest {...}". A line without a backslash stays whole, because npos + 1 wraps round to
      // 0.
      if (line.starts_with("Quest\\") || line.starts_with("SaveNeedItems")) told.push_back(line.substr(line.find('\\') + 1));
    }
    return told;
  }
  void ComeBack() {
    // What is still unsent has to reach the server before the town is left. The lines are dropped
    // here, so a later Told() doesn't return them.
    Told();
    Leave();
    Enter();
  }
  std::vector<int> Listed() {
    std::vector<int> ids;
    for (auto& quest : List().Quests()) ids.push_back(quest.id);
    return ids;
  }
};

TEST_F(QuestsTest, AQuestIsHandedInPaidOutAndRemembered) {
  Stories().SpecialEvent(9000);
  EXPECT_THAT(Told(), ElementsAre(R"(GiveQuest {"quest_id":9000,"in_progress":true})",
                                  R"(UnitCostExercise {"quest_id":9000,"exercise_id":0,"unit_cost":249})",
                                  R"(UnitCostExercise {"quest_id":9000,"exercise_id":1,"unit_cost":2.5})",
                                  R"(SaveNeedItems {"category":"quest","items":{"7":5}})"));
  profile->eventManager->CollectFromHouse(1);
  Told();
  ComeBack();
  EXPECT_EQ(Task(9000, 1).Count(), 1);
  EXPECT_TRUE(Task(9000).CanRemove());
  // Clears the record of what the return has caused, so that the handing in below is the first
  // line.
  Told();
  // Five of the eight are handed in and three stay. The other task has 1 of 4, and the three
  // houses that follow complete it and with it the quest.
  Task(9000).Remove();
  EXPECT_EQ(profile->inventory->GetItemCount(7), 3);
  for (int i = 0; i < 3; ++i) profile->eventManager->CollectFromHouse(1);
  auto told = Told();
  EXPECT_EQ(Money(), 1100);
  // Guards front() and back(). Only the first and the last report are fixed, and what lies between
  // may vary.
  ASSERT_GE(told.size(), 3u);
  EXPECT_EQ(told.front(), R"(CollectExercise {"quest_id":9000,"exercise_id":0,"collect":5,"total":5})");
  EXPECT_EQ(told.back(), R"(CompleteQuest {"quest_id":9000})");
  ComeBack();
  EXPECT_TRUE(Stories().IsQuestFinished(9000));
  EXPECT_EQ(profile->inventory->GetItemCount(7), 3);
  EXPECT_EQ(Money(), 1100);
}

TEST_F(QuestsTest, BrimbucksEndATaskAndTakeWhatIsHeld) {
  Stories().SpecialEvent(9000);
  profile->eventManager->CollectFromHouse(1);
  Told();
  // 3 * 2.5 is 7.5, and the price is rounded up to 8, both in the purse and in the report.
  Task(9000, 1).Skip({});  // three more, at 2.5 each
  EXPECT_EQ(Cash(), 20 - 8);
  EXPECT_THAT(Told(), ElementsAre(R"(SkipExercise {"quest_id":9000,"exercise_id":1,"skip_cash":8})"));
  ComeBack();
  EXPECT_EQ(Cash(), 12);
  EXPECT_TRUE(Task(9000, 1).IsFinished());
}

// Two tasks ask for four things each, and there are three. The fourth costs three Brimbucks.
TEST_F(QuestsTest, ABoosterLeavesWhatIsHeldAndBrimbucksTakeIt) {
  Stories().SpecialEvent(9007);
  Receive(9012, 3);
  // The argument is the booster, one piece of item 7. It ends the task without touching the three
  // things or the purse.
  Task(9007).Skip(7);
  EXPECT_TRUE(Task(9007).IsFinished());
  EXPECT_EQ(profile->inventory->GetItemCount(9012), 3);
  EXPECT_EQ(Cash(), 20);
  // Without a booster the three things that are held are taken and the fourth is paid: 20 - 3 = 17
  // Brimbucks. After the return item 7 stands at 8 - 1 = 7.
  Task(9007, 1).Skip({});
  EXPECT_FALSE(FailedQuest(*Stories().FindActiveQuest(9007)).CanSkip());  // nobody knows what its last task is
  EXPECT_EQ(profile->inventory->GetItemCount(9012), 0);
  ComeBack();
  EXPECT_TRUE(Task(9007, 1).IsFinished());
  EXPECT_EQ(profile->inventory->GetItemCount(9012), 0);
  EXPECT_EQ(profile->inventory->GetItemCount(7), 7);
  EXPECT_EQ(Cash(), 17);
}

TEST_F(QuestsTest, WhatIsStillOnItsWayIsntTakenForATaskThatIsPaidFor) {
  Stories().SpecialEvent(9007);
  Receive(9012, 1);
  net->Request().DoCheat(CheatType::item, 2, 9012);  // the server has booked them, but they land later
  // The game knows of one thing, so three are missing and cost 9. The server may take only that
  // one, too: the two that land later must still be there after the return.
  Task(9007).Skip({});
  EXPECT_EQ(Cash(), 20 - 3 * 3);
  profile->inventory->AddItem(9012, 2);
  ComeBack();
  EXPECT_EQ(profile->inventory->GetItemCount(9012), 2);
}

TEST_F(QuestsTest, WhatIsSpentBeforeItIsHandedInIsMissing) {
  Stories().SpecialEvent(9003);
  auto& task = Task(9003);
  std::vector<bool> ready;
  task.OnCanRemove.On(&task, [&](bool isReady) { ready.push_back(isReady); });
  EXPECT_TRUE(Stories().FindActiveQuest(9003)->IsPreFinished());
  // Eight less seven leaves one, and the task wants two. Remove() then does nothing, and one more
  // makes it ready again. The listener hears the two changes and no more.
  Receive(7, -7);
  EXPECT_FALSE(Stories().FindActiveQuest(9003)->IsPreFinished());
  task.Remove();
  EXPECT_FALSE(task.IsFinished());
  Receive(7, 1);
  EXPECT_THAT(ready, ElementsAre(false, true));
}

TEST_F(QuestsTest, ALargeAwardEndsItsQuestAndLetsTheNextOneBegin) {
  Stories().SpecialEvent(9008);
  int cash = Cash();
  Task(9008).CheatFinish();
  // The award and the quest that follows get a moment, because a next quest doesn't begin in the
  // same instant as the last one ends.
  Run(0.2);
  EXPECT_EQ(Cash(), cash + 7);
  EXPECT_TRUE(Stories().IsQuestActive(9009));
}

TEST_F(QuestsTest, NothingIsTakenForATaskThatIsDoneWhileThePlayerStillPays) {
  struct Slow : EconomyWindows {
    // Returns an outcome that is still open. The test settles it later through answer, as if the
    // player took his time in the shop.
    RequestResult<CanPayResult> BuyMissing(const std::vector<Resource>&, std::function<bool()>) override { return answer; }
    RequestResult<CanPayResult> answer;
  } shop;
  EconomyWindows::current = &shop;
  Stories().SpecialEvent(9000);
  profile->currencyManager->AddValue(AwardType::cash, -20);
  // Four are missing at 2.5 each, which makes 10, and the purse has just been emptied, so Skip()
  // must wait for the shop.
  Task(9000, 1).Skip({});
  // The task moves on to 1 while the shop is open. When the shop then says yes, the old price no
  // longer fits: the 20 stay in the purse and the task stays at 1.
  profile->eventManager->CollectFromHouse(1);
  profile->currencyManager->AddValue(AwardType::cash, 20);
  shop.answer.OnResult(CanPayResult::EnoughResources);
  EXPECT_EQ(Cash(), 20);
  EXPECT_EQ(Task(9000, 1).Count(), 1);
}

TEST_F(QuestsTest, WhoIsTooLateBeginsAgainOrPays) {
  Stories().SpecialEvent(9001);
  Told();
  // 30 seconds before the break and 31 after it make 61, so the time already used has to count on
  // over the return.
  Run(30);
  ComeBack();
  Run(31);
  profile->OnUpdate();
  EXPECT_TRUE(Stories().IsQuestFailed(9001));
  EXPECT_THAT(Listed(), ElementsAre(9001));
  EXPECT_THAT(Told(), ElementsAre(R"(FailQuest {"quest_id":9001})"));
  ComeBack();
  Stories().RestartFailedQuest(9001);
  EXPECT_TRUE(Stories().IsQuestActive(9001));
  Run(61);
  profile->OnUpdate();
  Told();
  // The price is 3, which leaves 17. The server hears of a quest given anew but not in progress,
  // and at once of its completion with what was paid.
  Stories().BuyFailedQuest(9001, Stories().FindFailedQuest(9001)->GetCost());
  EXPECT_EQ(Cash(), 17);
  EXPECT_THAT(Told(), ElementsAre(R"(GiveQuest {"quest_id":9001,"in_progress":false})", R"(CompleteQuest {"quest_id":9001,"skip":3})"));
  ComeBack();
  EXPECT_TRUE(Stories().IsQuestFinished(9001));
  EXPECT_EQ(Cash(), 17);
}

TEST_F(QuestsTest, LevelsAndParentsLetQuestsBeginAndEventsAskForNeither) {
  EXPECT_THAT(Listed(), IsEmpty());
  profile->level->AddExperience(600);
  EXPECT_THAT(Listed(), ElementsAre(9006, 9002));  // the newest first; the holder is only offered
  EXPECT_FALSE(Stories().IsQuestActive(9006));
  Stories().SpecialEvent(9000);
  Task(9000).Remove();
  Task(9000, 1).CheatFinish();
  EXPECT_FALSE(Stories().IsQuestActive(9003));  // the player looks at the awards first
  Run(0.1);
  EXPECT_TRUE(Stories().IsQuestActive(9003));
  EXPECT_FALSE(Stories().IsQuestActive(9004));
  // Quest 9004 waits for a building as well as for its parents, so the news of a finished one is
  // given by hand.
  profile->eventManager->BuildingFinished(&Place<BuildingEntity>(9001, {30, 30}));
  EXPECT_TRUE(Stories().IsQuestActive(9004));
}

TEST_F(QuestsTest, AnUpgradeThatHasNotBegunIsOfferedAgain) {
  Stories().SpecialEvent(9011);
  Stories().StartEntityQuestHolder(9002);
  EXPECT_TRUE(Stories().IsQuestActive(9011));
  // The second round shows that coming back once hasn't used up the offer or quietly begun the
  // quest.
  for (int visit : {1, 2}) {
    SCOPED_TRACE(visit);
    ComeBack();
    EXPECT_TRUE(Stories().CanActivateQuestHolder(9011));
    EXPECT_FALSE(Stories().IsQuestActive(9011));
    Told();
  }
}

TEST_F(QuestsTest, WhatAQuestMakesBetterMayHaveLainInTheWarehouseThen) {
  auto& hut = Place<BuildingEntity>(9003, {10, 11});
  net->SendRequest(std::make_unique<BuyEntityRequest>(hut, BuyEntityRequest::OnResponse()), true, false);
  hut.SetStored(true);
  Stories().SpecialEvent(9001);
  Task(9001).CheatFinish();
  Run(0.1);
  EXPECT_EQ(hut.Data->id, 9003);
  // The better building may be another object, so it is looked up by its scene id and the old
  // reference isn't used after the change.
  int sceneId = hut.SceneId;
  hut.SetStored(false);
  Grid().SetOnMap(hut, {10, 11});
  Run(0.1);
  EXPECT_EQ(Find(sceneId).Data->id, 9004);
  Told();
}

TEST_F(QuestsTest, TwoQuestsThatWantOneThingWantItTogether) {
  Stories().SpecialEvent(9000);
  Stories().SpecialEvent(9003);
  // Quest 9000 wants five of item 7 and 9003 wants two, and they are reported as one entry of
  // seven. With nothing changed, UpdateNeeds() sends nothing.
  EXPECT_THAT(Stories().GetNeededItemResources(), ElementsAre(ItemResource(7, 7)));
  Told();
  Stories().UpdateNeeds();
  EXPECT_THAT(Told(), IsEmpty());
}

TEST_F(QuestsTest, NewsComesToTheTopAndWhatIsSeenSinks) {
  for (int id : {9003, 9000, 9001}) Stories().SpecialEvent(id);
  EXPECT_THAT(Listed(), ElementsAre(9001, 9000, 9003));
  EXPECT_EQ(List().UnviewedQuestCount(), 3);
  // What is seen goes to the end and no longer counts as new, so 3 becomes 2. Quest 9003 can be
  // handed in, so a look at it changes neither its place nor the count.
  List().QuestViewed(9001);
  EXPECT_THAT(Listed(), ElementsAre(9000, 9003, 9001));
  List().QuestViewed(9003);  // waits to be handed in
  EXPECT_EQ(List().UnviewedQuestCount(), 2);
  ComeBack();
  EXPECT_THAT(Listed(), ElementsAre(9000, 9003, 9001));
  EXPECT_EQ(List().CurrentQuest(), 9000);
  Task(9001).CheatFinish();
  EXPECT_THAT(Listed(), ElementsAre(9000, 9003));
}

TEST_F(QuestsTest, ABuildingWaitsForItsQuestAlsoOverARestart) {
  auto& data = *DataBaseController::Instance().GetEntityData(9001);
  // The rest depends on the tables tying quest 9005 to the first building step, so the test stops
  // here if they don't.
  ASSERT_EQ(data.buildingData->buildSteps[0].questId, 9005);
  auto& bell = Place<BuildingEntity>(9001, {10, 11});
  net->SendRequest(std::make_unique<BuyEntityRequest>(bell, BuyEntityRequest::OnResponse()), true, false);
  bell.InitBuilding();
  EXPECT_TRUE(Stories().IsQuestActive(9005));
  // The return creates the town's entities anew. From here on the building is found by its scene
  // id and not through the old reference.
  int sceneId = bell.SceneId;
  ComeBack();
  EXPECT_THAT(Listed(), ElementsAre(9005));
  Task(9005).CheatFinish();
  EXPECT_TRUE(List().IsQuestPending(9005));
  Run(0.1);
  EXPECT_TRUE(Find(sceneId).HasState(EntityStateType::Preparing));  // it goes on by itself
  Run(4);
  ComeBack();
  EXPECT_TRUE(List().IsQuestPending(9005));
  // The rest outlasts the pause between the steps. The quest leaves the list only when building
  // goes on.
  Run(31);
  Find(sceneId).TryBuild();
  EXPECT_THAT(Listed(), IsEmpty());
}

// Other windows may come before the thanks for its quest, and the player doesn't wait for them.
TEST_F(QuestsTest, NothingIsDoneTwiceWhereThePlayerHasGoneOnByHimself) {
  auto& bell = Place<BuildingEntity>(9001, {10, 11});
  net->SendRequest(std::make_unique<BuyEntityRequest>(bell, BuyEntityRequest::OnResponse()), true, false);
  bell.InitBuilding();
  Task(9005).CheatFinish();
  for (int pause : {4, 31}) {  // it rests, and then only the last step is left
    Run(pause);
    // The comma keeps both calls under the condition. After the long pause the player begins the
    // last step himself, and the late ContinueBuilding() must leave it running.
    if (pause > 30) bell.TryBuild(), Run(4);
    Stories().ContinueBuilding(9001);
    EXPECT_TRUE(bell.HasState(EntityStateType::Building)) << pause;
  }
}
