/*
 * Checks how exercises count, when they are finished, what it costs to skip them and how they go
 * on from saved progress. Most are built by the factory through Make and then told to track, after
 * which a test raises the game's events by hand or changes the profile. Kinds that look at what
 * the player has start from that amount, while those that count deeds start from zero or from what
 * the server has saved. The big table covers the kinds one by one, and the later tests take what
 * needs several steps, such as zooming, energy, triggers and prices.
 */
#include <gmock/gmock.h>

#include "engine/draw/Screen.h"
#include "game/city/entities/Population.h"
#include "game/city/loading/FriendProfileController.h"
#include "game/city/map/ExpansionsManager.h"
#include "game/city/placement/CameraBehaviour.h"
#include "game/city/placement/InputManagerMiddleMan.h"
#include "game/config/QuestsDB.h"
#include "game/features/quests/GlobalQuestManager.h"
#include "game/features/quests/Neighbours.h"
#include "game/features/quests/QuestManager.h"
#include "game/features/quests/exercises/ExerciseFactory.h"
#include "game/features/quests/exercises/SkipCosts.h"
#include "game/net/NetworkRequest.h"
#include "tests/city/support/Town.h"

using testing::ElementsAre;

class ExercisesTest : public Town {
 protected:
  // Without saved text the exercise begins anew. The parsed JSON is gone when this returns, so the
  // factory has to take what it needs during the call.
  std::unique_ptr<Exercise> Make(const ExerciseDescription& task, const char* saved = nullptr) {
    Json json = saved ? Json::Parse(saved) : Json();
    return ExerciseFactory::MakeExercise(std::make_shared<ExerciseDescription>(task), json.As<Json::Object>());
  }
  EventManager& Hub() { return *profile->eventManager; }

  // Prints how it goes on: "collect_from_house 0: 1 of 3, 4 Brimbucks, None".
  static void Tell(Exercise& exercise) {
    // The last line is shared because both events below get their own copy of this function. A
    // change that both of them announce is printed once.
    auto tell = [&exercise, last = std::make_shared<std::string>()] {
      auto& task = exercise.Description();
      // The price is asked for only while the exercise can be skipped and isn't finished;
      // otherwise that part of the line is left out.
      auto cost = exercise.CanSkip() && !exercise.IsFinished() ? exercise.SkipCost() : std::nullopt;
      std::string line = fmt::format("{} {}: {} of {}, {}{}", NameOf(task.type), task.itemId, exercise.Count(), task.Target(),
                                     cost ? fmt::format("{} Brimbucks, ", *cost) : "", NameOf(exercise.State()));
      if (line != *last) fmt::print("{}\n", line);
      *last = line;
    };
    tell();
    exercise.OnChanged.On(&exercise, [tell](bool) { tell(); });
    exercise.OnCountVusialChanged.On(&exercise, tell);
  }
};

// What the player had before, something that doesn't count, and something that does.
TEST_F(ExercisesTest, EachKindCountsWhatItIsAbout) {
  auto& land = *ExpansionsManager::Current();
  for (int id : {1, 3, 13}) land.Unlock(id, false);  // the first was open from the start
  auto& house = Find(1);
  auto& tree = Place(103, {30, 30});
  auto& rock = Place(105, {31, 30});
  auto& boulder = Place(105, {32, 30});
  // Gives this boulder the editor id and location that RemoveSpecificObstacle asks for below. The
  // rock is of the same kind but has neither, so it serves for ClearJunk.
  boulder.EditorId = 5;
  boulder.Location = "def";
  auto here = [](ExerciseType type, int value, int id) {
    return ExerciseDescription{.type = type, .value = value, .itemId = id, .locationId = "def"};
  };
  using enum ExerciseType;
  // The rows share one town and run in order, so each finds what the earlier ones left behind.
  // CollectItems starts with 8 of item 7 and adds one, and FindItems and those after it rely on
  // the 9, until CollectWending takes one away. HaveExpansion starts from 2 and opens a third.
  // CollectMoney ends at 1010, while EarnMoney after it starts from 0. A row that is moved or
  // added can change the figures of those below it.
  struct Kind {
    ExerciseDescription task;
    int before;
    std::function<void()> play;
    int after;
    bool isFinished;
  } kinds[] = {
      {{HaveBuilding, 3, 1}, 2, [&] { Hub().BuildingFinished(&Find(8)); }, 2, false},
      {{HaveBuilding, 2, 1}, 2, [] {}, 2, true},
      {{HaveColliseum, 1, 1}, 0, [&] { Hub().BuildingFinished(&house); }, 0, false},  // these three have a building of their own
      {{HavePyramid, 1, 1}, 0, [&] { Hub().BuildingFinished(&house); }, 0, false},
      {{HaveSpas, 1, 1}, 0, [&] { Hub().BuildingFinished(&house); }, 0, false},
      {{UpgradeBuilding, 3, 3},
       2,
       [&] {
         Place(3, {33, 30}), Hub().BuildingStepStarted(&Find(8), 0);
       },
       3,
       true},
      {{BuildBuildingProduction, 1, 3}, 0, [&] { Hub().BuildingFinished(&Find(8)); }, 1, true},
      {{BuildBuilding, 2, 1}, 0, [&] { Hub().BuildingFinished(&Find(8)), Hub().BuildingFinished(&house); }, 1, false},
      {{BuildDecoration, 1, 103}, 0, [&] { Registry().OnEntityAdd.Raise(&tree); }, 1, true},
      {{HaveEntity, 3, 103}, 2, [&] { Registry().OnEntityAdd.Raise(&tree); }, 2, false},
      {{HaveDecoration, 2, 103}, 2, [] {}, 2, true},
      {{HaveBuildingStep, {}, 2}, 0, [&] { Hub().BuildingStepFinished(&house, 0); }, 0, false},
      {{RotateEntity, {}, 0}, 0, [&] { Registry().OnEntitieRotate.Raise(&tree); }, 1, true},
      {{MoveEntity, {}, 1}, 0, [&] { Registry().OnEntityMove.Raise(&tree); }, 0, false},
      {{MakeProduction, 2, 301}, 0, [&] { Hub().ProductionEnd(3, 2), Hub().ProductionEnd(3, 1); }, 1, false},
      {{StartProduction, 1, 302}, 0, [&] { Hub().ProductionStart(3, 2); }, 1, true},
      {{CraftStart, 1, 5}, 0, [&] { Hub().CraftStart(6); }, 0, false},
      {{FillShop, 2, 0}, 0, [&] { Hub().FillShop(6), Hub().FillShop(7); }, 2, true},
      {{CollectFromBuilding, 2, 6}, 0, [&] { Hub().CollectFromBuilding(1), Hub().CollectFromBuilding(6); }, 1, false},
      {{CollectFromHouse, 3, 0}, 0, [&] { Hub().CollectFromHouse(1), Hub().CollectFromHouse(2); }, 2, false},
      {{HaveParty, 1, 4}, 0, [&] { Hub().StartEvent(4); }, 1, true},
      {{LaunchParty, 2, 4}, 0, [&] { Hub().StartEvent(4), Hub().StartEvent(5); }, 1, false},
      {{HelpFriends, 1, 0}, 0, [&] { Hub().HelpFriend(6); }, 1, true},
      {{HaveExpansion, 3, 0}, 2, [&] { land.Unlock(4, false); }, 3, true},
      {{HaveExpansion, 3, 71}, 1, [&] { land.Unlock(9, true); }, 1, false},
      {{MakePopulation, 40, 0}, 10, [&] { Population::Current()->OnCurrentPopulationChange.Raise(41); }, 10, true},
      {{ClearJunk, 5, 0}, 0, [&] { Registry().DestroyEntity(rock); }, 1, false},
      {{CollectItems, 10, 7}, 8, [&] { profile->inventory->AddItem(10, 1), profile->inventory->AddItem(7, 1); }, 9, false},
      {{CollectMoney, 1010, 0}, 1000, [&] { profile->currencyManager->AddValue(AwardType::money, 10); }, 1010, true},
      {{EarnMoney, 50, 0},
       0,
       [&] {
         // Spending doesn't undo earning: 20 and 5 count, the -15 doesn't, which makes 25.
         for (int coins : {20, -15, 5}) profile->currencyManager->AddValue(AwardType::money, coins);
       },
       25,
       false},
      {{CollectGoods, 20, 0}, 10, [&] { profile->currencyManager->AddValue(AwardType::material, 5); }, 15, false},
      {{EarnGoods, 5, 0}, 0, [&] { profile->currencyManager->AddValue(AwardType::material, 5); }, 5, true},
      {{FindItems, 9, 7}, 9, [] {}, 9, true},
      {{OlympicCollectItems, 9, 7}, 9, [] {}, 9, true},
      {{CollectSpecialist, 9, 7}, 9, [] {}, 9, true},
      {{FindTickets, 9, 7}, 9, [] {}, 9, true},
      {{StudyStudent, 9, 7}, 9, [] {}, 9, true},
      {{CollectWending, 10, 7}, 9, [&] { profile->inventory->AddItem(7, -1); }, 8, false},
      {{LevelReached, 1, 1}, 1, [] {}, 1, true},
      {{ItemLimitReached, 1, 7}, 0, [&] { profile->inventory->OnLimitReached.Raise(7); }, 1, true},
      {{EnergyMaxReached, 1, 13}, 0, [&] { profile->energy->OnEnergyLimitReached.Raise(AwardType::energy); }, 0, false},
      {{SwitchMusic, {}, 0}, 0, [&] { profile->clientSettings->SetMusic(true); }, 1, true},
      {{FullScreen, {}, 0}, 0, [&] { Hub().FullscreenChanged(true); }, 1, true},
      {{FireExtinguish, 2, 0}, 0, [] { IDisasters::Current().OnDisasterCure.Raise(DisasterType::fire); }, 1, false},
      {{AddFriend, 3, 0}, 3, [] {}, 3, true},  // there is nobody to ask
      {{CompleteOrder, {}, 0}, 0, [] { ISeaOrders::Current().OnFinished.Raise(); }, 1, true},
      {{CompleteQuest, {}, 9000}, 0, [] { QuestManager::Current()->OnQuestFinished.Raise(9001); }, 0, false},
      {{CompleteQuestInLocation, {}, 9000}, 0, [] { QuestManager::Current()->OnQuestFinished.Raise(9000); }, 1, true},
      {{OpenLocation, {}, 7}, 0, [] { QuestManager::Current()->OnQuestFinished.Raise(9000); }, 1, true},
      {{QuestReady, 2, 9000}, 0, [] { GlobalQuestManager::Current()->OnQuestEvent.Raise(9000); }, 1, false},
      {{QuestShowed, 1, 9000}, 0, [] { GlobalQuestManager::Current()->OnQuestViewed.Raise(9000); }, 1, true},
      {here(RemoveSpecificObstacle, 2, 5), 0, [&] { Registry().DestroyEntity(boulder); }, 2, true},  // there is no other
      {here(ObstaclePathAwailable, 1, 3), 0, [&] { Hub().ExpeditionObstaclePathAwailable(3); }, 1, true},
      {here(OpenExpeditionZone, 1, 3), 0, [&] { main->OnGameLoaded.Raise(), Hub().ExpeditionZoneOpened(3); }, 1, true},
      {here(ExpeditionLocationOpened, 2, 0), 0, [&] { main->OnGameLoaded.Raise(); }, 1, false},
      {{CharacterAnimation, 1, 3}, 0, [&] { Hub().ExpeditionCharaterAnimationFinished(3); }, 1, true},
      {{MakeOrder, 1, 0}, 0, [] {}, 0, false},  // nothing is known of these
  };
  for (auto& kind : kinds) {
    // Names the kind and the item in a failure, as every row runs through the same checks.
    SCOPED_TRACE(MemberNameOf(kind.task.type) + " " + std::to_string(kind.task.itemId));
    kind.task.cash = 6;
    kind.task.canSkip = kind.task.type != CollectGoods && kind.task.type != EarnGoods;  // these tables don't sell any
    auto exercise = Make(kind.task);
    exercise->Init();
    Tell(*exercise);
    exercise->StartTracking();
    // Looked at before the play, to tell what the player had already from what the play adds.
    EXPECT_EQ(exercise->Count(), kind.before);
    kind.play();
    EXPECT_EQ(exercise->Count(), kind.after);
    EXPECT_EQ(exercise->IsFinished(), kind.isFinished);
    // Ends the listening before the exercise is destroyed at the end of the round, since later
    // rows raise the same events.
    exercise->StopTracking();
  }
}

TEST_F(ExercisesTest, OneLooksFromFarAwayAndThenCloser) {
  auto& view = town->AddChild("Camera");
  view.Add<Camera>();
  auto& camera = view.Add<CameraBehaviour>();
  MapController::Instance()->CameraBehaviour = &camera;
  // Must be in place before StartTracking, because the exercise has to listen to the very manager
  // whose events are raised below.
  main->InputManager = std::make_shared<InputManagerMiddleMan>();
  auto exercise = Make({ExerciseType::SwitchZoom});
  exercise->StartTracking();
  float half = Screen::Size().y / 2;
  // One whole gesture: the start, the new size and the finish. The size is given as a part of half
  // the screen's height, and a larger one looks from further away.
  auto zoom = [&](float to) {
    main->InputManager->OnZoomStart.Raise();
    camera.SetOrthographicSize(half * to);
    main->InputManager->OnZoomFinish.Raise();
    return exercise->IsFinished();
  };
  // Sets a known starting size. From 1 to 0.7 is closer, but nobody has looked from afar yet. From
  // 0.7 to 0.8 is too small a step, 1.1 is far enough, and going back to 0.8 then finishes it.
  zoom(1);
  EXPECT_FALSE(zoom(0.7f));  // too early
  EXPECT_FALSE(zoom(0.8f));  // hardly further away
  EXPECT_FALSE(zoom(1.1f));
  EXPECT_TRUE(zoom(0.8f));
}

TEST_F(ExercisesTest, EnergyThatFillsUpWhileThePlayerIsAwayCounts) {
  // Makes a new exercise each time and looks at it right after the start. What carries over from
  // one call to the next is therefore kept outside the exercise.
  auto isFinishedAtStart = [&] {
    auto exercise = Make({ExerciseType::EnergyMaxReached, 1, int(AwardType::energy)});
    exercise->StartTracking();
    exercise->StopTracking();
    return exercise->IsFinished();
  };
  int full = profile->energy->MaxEnergy();
  Energy::SetEnergyCount(full);
  EXPECT_FALSE(isFinishedAtStart()) << "he hasn't used any";
  // One point has to be missing at some time. Full energy counts after that, though the same
  // amount didn't before.
  Energy::SetEnergyCount(full - 1);
  EXPECT_FALSE(isFinishedAtStart());
  Energy::SetEnergyCount(full);
  EXPECT_TRUE(isFinishedAtStart());
}

TEST_F(ExercisesTest, AFriendIsVisitedAsSoonAsHisCityStandsThere) {
  auto& visits = town->Add<FriendProfileController>();
  auto exercise = Make({ExerciseType::VisitFriends, 2});
  exercise->StartTracking();
  visits.OnLoadingStarted.Raise();
  EXPECT_EQ(exercise->Count(), 0);
  // The same friend twice makes two visits, which is all the exercise asks for. The start of
  // loading alone counted nothing.
  for (int friendId : {5, 5}) visits.OnFriendProfileLoaded.Raise(friendId);
  EXPECT_TRUE(exercise->IsFinished());
}

TEST_F(ExercisesTest, GoesOnFromWhatTheServerRemembers) {
  ExerciseDescription task{ExerciseType::CollectFromHouse, 4, 0, 10.f};
  // One is saved and one more is collected, which makes 2 of 4. The two that are left cost 2.5
  // each, so skipping costs 5.
  auto exercise = Make(task, R"({"state": {"name": "Started"}, "collected": 1, "unit_cost": 2.5})");
  exercise->Init();
  exercise->StartTracking();
  Hub().CollectFromHouse(1);
  EXPECT_EQ(exercise->Count(), 2);
  // Gives the count from before the last change, the saved 1.
  EXPECT_EQ(exercise->GetAndResetPrevCount(), 1);
  EXPECT_EQ(exercise->SkipCost(), 5);
  // The state may come as a number as well as an object with a name. An unknown name is an error
  // and isn't taken for a fresh start.
  auto done = Make(task, R"({"state": 1, "collected": 4})");
  EXPECT_TRUE(done->IsFinished());
  EXPECT_EQ(done->GetAndResetPrevCount(), 0);
  EXPECT_THROW(Make(task, R"({"state": {"name": "Asleep"}})"), DataError);
}

TEST_F(ExercisesTest, WhatTheServerDoesNotRememberBeginsAnew) {
  auto& quest = *DataBaseController::Instance().questsDB->GetQuestDescription(9000);
  // The saved entry is a number where an object belongs. The exercises are still made, and each is
  // in state None.
  Json saved = Json::Parse(R"({"exercises": [5]})");
  for (auto& exercise : Quest::MakeExercises(quest, saved.As<Json::Object>())) EXPECT_EQ(exercise->State(), ExerciseState::None);
}

TEST_F(ExercisesTest, ATriggerFiresEachTimeAndIsNeverDone) {
  // One kind that counts and one that is done by a single deed, as both have to start over after
  // firing.
  for (auto type : {ExerciseType::CollectFromHouse, ExerciseType::RotateEntity}) {
    auto trigger = Make({.type = type, .value = 1, .isTrigger = true});
    int fired = 0;
    // Adds up the changes that report a finish, so other changes don't raise the number.
    trigger->OnChanged.On(trigger.get(), [&](bool isFinished) { fired += isFinished; });
    trigger->StartTracking();
    // Each round raises both events, but a trigger hears just its own: three rounds make 3, not 6.
    for (int i = 0; i < 3; ++i) {
      Hub().CollectFromHouse(1);
      Registry().OnEntitieRotate.Raise(&Find(1));
    }
    EXPECT_EQ(fired, 3);
    EXPECT_FALSE(trigger->IsFinished());
  }
}

TEST_F(ExercisesTest, WhatCantBeTakenIsNotHandedIn) {
  // Tries to hand in 99 of item 7, more than the player holds. The test itself doesn't call
  // StartTracking, so the one start it finds comes from the failed attempt.
  struct Greedy : Exercise {
    using Exercise::Exercise;
    void StartTracking() override { ++starts; }
    void Remove() override { HandIn(ItemResource(7, 99)); }
    int starts = 0;
  };
  Greedy task(std::make_shared<ExerciseDescription>(ExerciseDescription{.remove = true}), {});
  task.OnFinishedByRemove.On(&task, [](auto&) { ADD_FAILURE() << "nothing was given"; });
  task.Remove();
  EXPECT_FALSE(task.IsFinished());
  EXPECT_EQ(task.starts, 1);  // and goes on
}

TEST_F(ExercisesTest, TheServerDescribesExercisesByTheirNames) {
  // The server's form has the target in "need", the progress in "collected" and what the exercise
  // is about in "parameters".
  Json quest = Json::Parse(R"({"exercises": [
      {"type": "EarnMoney", "need": 50, "collected": 20, "parameters": {}},
      {"type": "MakeProduction", "need": 2, "collected": 1, "unit_cost": 3, "parameters": {"entity_id": 3, "production_id": 2}},
      {"type": "CollectItems", "need": 2, "collected": 0, "parameters": {"item_id": 7}},
      {"type": "SwitchZoom", "need": 1, "collected": 0, "parameters": {}}]})");
  auto exercises = ExerciseFactory::ParseExercises(*quest.As<Json::Object>(), false);
  ASSERT_EQ(exercises.size(), 4u);
  EXPECT_EQ(exercises[0]->Description().type, ExerciseType::EarnMoney);
  EXPECT_EQ(exercises[0]->Count(), 20);  // what is in the purse isn't earned
  EXPECT_EQ(exercises[1]->Count(), 1);
  // One of two is still to be made, at 3 each. The zoom exercise has no price at all, which is
  // nullopt and not zero.
  EXPECT_EQ(exercises[1]->SkipCost(), 3);
  EXPECT_TRUE(exercises[2]->CanRemove());
  EXPECT_EQ(exercises[3]->SkipCost(), std::nullopt);
}

TEST_F(ExercisesTest, WhatIsEarnedGetsCheaperAndWhatIsHeldDoesNot) {
  auto earn = Make({ExerciseType::EarnMoney, 50}), hold = Make({ExerciseType::CollectMoney, 1050}),
       few = Make({ExerciseType::CollectMoney, 50});
  // Only this one tracks. With 25 of its 50 coins earned the price falls by half, from 129 to 64,
  // the fraction being dropped.
  earn->StartTracking();
  EXPECT_EQ(earn->SkipCost(), 129);
  profile->currencyManager->AddValue(AwardType::money, 25);
  EXPECT_EQ(earn->SkipCost(), 64);
  // Still the full price for 50 coins, although the purse holds more than that.
  EXPECT_EQ(few->SkipCost(), 129);
  // At the rate of 129 for 50 coins, 1050 would come to 2709. The price stops at 258.
  EXPECT_EQ(hold->SkipCost(), 258);  // it never costs more
}

// Five runs of two minutes on two farms take six minutes.
TEST_F(ExercisesTest, AProductCostsTheTimeOfAllBuildingsThatMakeIt) {
  // The id 301 stands for product 1 of building 3, as the events in the big table show.
  auto task = Make({ExerciseType::MakeProduction, 5, 301});
  task->Init();
  // The price is for one piece: 11 shared by five is 2.2, and with 252.5 that makes 254.7. Without
  // a price the 0 makes the check fail.
  EXPECT_FLOAT_EQ(task->ItemPrice().value_or(0), 11 / 5.f + 252.5f);
}

TEST_F(ExercisesTest, BuildingsShareTheWorkSoThatItEndsEarly) {
  using namespace std::chrono_literals;
  // Each pair is the length of a run and the number of buildings that work at that pace. The
  // answer is turned from seconds into whole minutes, and -1 stands for no answer.
  auto time = [](std::vector<CollectItemsSkipCost::ProductionData> productions, int count) {
    auto time = CollectItemsSkipCost::CalculateTime(std::move(productions), count);
    return time ? int(time->count()) / 60 : -1;
  };
  // Three buildings need three rounds for seven pieces, since two rounds bring just six.
  EXPECT_EQ(time({{10min, 3}}, 7), 30);
  // After 20 minutes there are 1 + 2 pieces, after 30 there are 2 + 3, which is enough for four.
  EXPECT_EQ(time({{15min, 1}, {10min, 1}}, 4), 30);
  EXPECT_EQ(time({{10min, 1}, {10min, 1}}, 4), 20);
  // The nine slow buildings would deliver after 60 minutes, but the quick one has made all four by
  // 40.
  EXPECT_EQ(time({{10min, 1}, {60min, 9}}, 4), 40);
  EXPECT_EQ(time({{10min, 1}, {20min, 1}, {25min, 1}}, 5), 40);
  // Where no building makes the product there is no time to give, which differs from a time of
  // zero.
  EXPECT_EQ(time({{10min, 0}}, 4), -1);
}
