/*
 * Plays the building sites of a test town tap by tap and checks where they stand after a given
 * time. A test finds an entity by its scene id, acts on it, lets time pass with Run, and then
 * reads the entity's state, the profile's currencies or the calls that TakeCalls hands over.
 * Started steps and preparations move on during Run, so its seconds are part of what is tested.
 * The later tests turn to delayed answers, the order of events and a fire that interrupts a house.
 */
#include <gmock/gmock.h>

#include "game/city/entities/states/BuildingState.h"
#include "game/city/entities/states/DisasteringState.h"
#include "tests/city/support/Town.h"

using testing::ElementsAre;
using testing::IsEmpty;

class Construction : public Town {};

TEST_F(Construction, ThreeTapsBuildAHouseThatStandsAfterARestart) {
  auto& house = Find(3);
  // One pass is one step: the number is read before the tap, and the second tap must neither begin
  // nor pay for another step. Four seconds are enough for a step to end.
  for (int step = 0; step < 3; ++step) {
    EXPECT_EQ(house.CurrentBuildStepNumber(), step);
    house.TryBuild();
    house.TryBuild();  // it is being built already
    Run(4);
  }
  EXPECT_TRUE(house.IsBuildingFinished());
  EXPECT_TRUE(house.HasState(EntityStateType::Timer));
  auto calls = TakeCalls();
  // Other calls are dropped, so that the exact list below depends on building alone: three steps
  // and one finish.
  std::erase_if(calls, [](auto& call) { return !call.starts_with("Building"); });
  EXPECT_THAT(calls,
              ElementsAre("Building\\BuildBuilding", "Building\\BuildBuilding", "Building\\BuildBuilding", "Building\\FinishBuilding"));
  // One energy a step. If the repeated taps were charged too, six would be gone.
  EXPECT_EQ(profile->energy->Value(), 20 - 3);
  EXPECT_GT(profile->level->Experience(), 0);

  Leave();
  Enter();
  EXPECT_TRUE(Find(3).IsBuildingFinished());
}

TEST_F(Construction, AHallIsPaidForWaitsForItsQuestAndThenTakesItsTime) {
  auto& hall = Find(4);
  hall.TryBuild();
  hall.TryBuild();
  // The price of 50 is taken once, although there were two taps.
  EXPECT_EQ(Money(), 1000 - 50);
  Run(4);
  hall.TryBuild();  // the quest is done
  Run(4);
  EXPECT_EQ(dynamic_cast<BuildingState&>(*hall.State()).BuildingStateType(), BuildingStateType::Cooldown);
  Run(30);
  // The end of the pause does not begin the next step by itself. The site stays in
  // CooldownComplete until it is tapped again.
  EXPECT_EQ(dynamic_cast<BuildingState&>(*hall.State()).BuildingStateType(), BuildingStateType::CooldownComplete);
  hall.TryBuild();
  Run(4);
  EXPECT_EQ(hall.CurrentBuildStepNumber(), 2);
  hall.TryBuild();  // nothing but time helps
  Run(10);
  EXPECT_EQ(hall.CurrentBuildStepNumber(), 2);
  // Counted from the tap that began the step, 4 + 10 + 20 = 34 seconds have gone by now. After the
  // first 14 the site still stood at step 2.
  Run(20);
  EXPECT_TRUE(hall.IsBuildingFinished());
}

// The player may spend the money, or lose the building, while the question is on the screen.
TEST_F(Construction, NothingIsTakenForAStepThatIsNoLongerThere) {
  // BuyMissing hands out an answer that the test keeps, so the test decides when the player's
  // reply arrives.
  struct Slow : EconomyWindows {
    RequestResult<CanPayResult> BuyMissing(const std::vector<Resource>&, std::function<bool()>) override { return answer; }
    RequestResult<CanPayResult> answer;
  } shop;
  EconomyWindows::current = &shop;
  auto& hall = Find(4);
  // 1000 - 990 leaves 10, too little for the price of 50, so the shop has to be asked. The 90
  // added later make 100, which would be enough to pay; a balance of 100 at the end therefore
  // proves that nothing was taken.
  profile->currencyManager->AddValue(AwardType::money, -990);
  hall.TryBuild();
  hall.TryBuild();
  profile->currencyManager->AddValue(AwardType::money, 90);
  // The step disappears before the reply, and the reply is a positive one: the hardest case for a
  // payment that was put off.
  hall.SetState(nullptr);
  shop.answer.OnResult(CanPayResult::EnoughResources);
  Run(4);
  EXPECT_EQ(Money(), 100);
  EXPECT_THAT(TakeCalls(), testing::Not(testing::Contains(testing::HasSubstr("Building"))));
}

TEST_F(Construction, WhatAStepHasEarnedComesEvenIfTheSiteIsGone) {
  Find(3).TryBuild();
  // The house is destroyed while its step still runs, so the experience must not depend on the
  // entity being there four seconds later.
  Registry().DestroyEntity(Find(3));
  Run(4);
  EXPECT_GT(profile->level->Experience(), 0);
}

TEST_F(Construction, APreparedActionGoesOnWhenItsTimeIsOverAndTheAnswerIsHere) {
  Callback<> answer;
  bool isDone = false;
  // Begins a preparation and keeps the callback that stands for the answer. It is used twice, once
  // with the answer before the end of the time and once after it.
  auto begin = [&] {
    isDone = false;
    Find(1).MakePrepareState(PreparingType::Looting, Callback<>(this, [&] { isDone = true; }),
                             [&](Callback<> onAnswer) { answer = onAnswer; });
  };
  begin();
  Run(0.5);
  answer();
  // 0.5 + 1.2 = 1.7 seconds are too few and 1.9 are enough: an early answer does not shorten the
  // preparation.
  Run(1.2);
  EXPECT_FALSE(isDone);
  Run(0.2);
  EXPECT_TRUE(isDone);

  begin();
  Run(3);
  EXPECT_FALSE(isDone);
  // The time was over long ago, so the answer itself finishes the action at once, without another
  // Run.
  answer();
  EXPECT_TRUE(isDone);
}

TEST_F(Construction, EverybodyHearsOfAStepInTheRightOrder) {
  std::vector<std::string> heard;
  auto& house = Find(3);
  auto& hub = *profile->eventManager;
  // The lambda takes any arguments, so one helper fits events with different signatures.
  auto note = [&](const char* name) { return [&heard, name](auto&&...) { heard.emplace_back(name); }; };
  hub.OnStartBuildNextStep.On(this, note("hub: done"));
  house.OnStartBuildNextStep.On(this, note("done"));
  hub.OnBuildingStepFinished.On(this, note("hub: finished"));
  house.OnBuildStepFinished.On(this, note("finished"));
  house.OnEntityStateChanged.On(this, note("state"));
  hub.OnEntityStateChanged.On(this, note("hub: state"));
  house.OnBuildStepStarted.On(this, note("started"));
  hub.OnBuildingStepStarted.On(this, note("hub: started"));
  house.TryBuild();
  Run(4);
  // The state is told twice, when the tap takes the house out of its old state and when the next
  // step is set up. Each event has one listener here, so the order comes from the raising code and
  // not from the subscriptions.
  EXPECT_THAT(heard, ElementsAre("state", "hub: state", "hub: done", "done", "hub: finished", "finished", "state", "hub: state", "started",
                                 "hub: started"));
}

TEST_F(Construction, FireAndFriendsOnlyInterruptAHouse) {
  // A disaster under the test's control: isPaid is the reply that Deactivate gives at once, and
  // hasRunOut remembers that nobody put it out in time.
  struct Fire : IDisaster {
    DisasterType Type() const override { return DisasterType::fire; }
    int Id() const override { return 6; }
    Duration ProgressBarTime() const override { return std::chrono::seconds(3); }
    void Deactivate(Callback<bool> onAnswer) override { onAnswer(isPaid); }
    void RunOut() override { hasRunOut = true; }
    bool isPaid = false, hasRunOut = false;
  } fire;
  auto& house = Find(1);  // its rent comes in 40 seconds
  auto left = [&] {
    return std::chrono::round<std::chrono::seconds>(dynamic_cast<TimerState&>(*house.State()).Timer()->TimeLeft()).count();
  };
  house.SetBurning(Clock::Now() + std::chrono::seconds(100), fire);
  Run(20);
  EXPECT_TRUE(house.HasState(EntityStateType::Disastering));
  // Unpaid, so the fire goes on. Once it is paid for, the three seconds of ProgressBarTime follow,
  // during which the house can't be moved.
  house.ResolveDisaster();
  EXPECT_TRUE(house.HasState(EntityStateType::Disastering));
  fire.isPaid = true;
  house.ResolveDisaster();
  EXPECT_FALSE(house.IsMovable());
  Run(3.1);
  EXPECT_TRUE(house.HasState(EntityStateType::Timer));
  // The rent went on during the fire: some 23 of its 40 seconds are gone, and none are given back.
  EXPECT_EQ(left(), 16);

  house.SetBurning(Clock::Now() + std::chrono::seconds(5), fire);
  Run(5.1);
  EXPECT_TRUE(fire.hasRunOut);
  // 16 less the 5.1 seconds of the second fire, rounded.
  EXPECT_EQ(left(), 11);

  auto& busy = Find(2);
  busy.Loot();
  busy.SetBurning(Clock::Now() + std::chrono::seconds(5), fire);
  EXPECT_TRUE(busy.HasState(EntityStateType::Preparing));  // its answer would find nobody

  auto& idle = Find(8);
  // A building that had no state before must have none afterwards either.
  idle.SetState(nullptr);
  idle.SetBurning(Clock::Now() + std::chrono::seconds(5), fire);
  Run(5.1);
  EXPECT_EQ(idle.State(), nullptr);
}
