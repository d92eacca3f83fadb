/*
 * Lets fires break out in a small town and follows them to their end: put out for a price, burned
 * out by themselves, or left burning because the price cannot be paid. Time runs in steps of a
 * second until a fire is there, and the tests compare how long that took. Chance is seeded before
 * the controller starts, so each run draws the same.
 */
#include "engine/base/Chance.h"
#include "game/features/events/Disasters.h"
#include "game/features/quests/QuestManager.h"
#include "tests/city/support/Town.h"

class DisastersTest : public Town {
 protected:
  DisastersTest() {
    Chance::Seed(3);
    Disasters().Init();
  }

  DisasterController& Disasters() { return *DisasterController::Current(); }
  bool Burns() { return Disasters().IsDisastering(DisasterType::fire); }
  BuildingEntity& Target() { return *Disasters().GetActiveDisaster(DisasterType::fire)->LastTarget(); }
  // Gives 0 if a fire burns already, and 1000 if none came in that time.
  int SecondsToTheNext() {
    int seconds = 0;
    for (; !Burns() && seconds < 1000; ++seconds) Run(1);
    return seconds;
  }
};

TEST_F(DisastersTest, AFireIsPutOutForItsPriceOrEndsByItselfAndTwoAreEnough) {
  int cured = 0, ended = 0;
  Disasters().OnDisasterCure.On(this, [&](DisasterType) { ++cured; });
  Disasters().OnDisasterEnd.On(this, [&](DisasterType, int) { ++ended; });
  EXPECT_FALSE(Disasters().GetActiveDisaster(DisasterType::flood));
  int first = SecondsToTheNext();
  EXPECT_GE(first, 119);
  EXPECT_LE(first, 180);
  EXPECT_TRUE(Target().HasState(EntityStateType::Disastering));

  int water = profile->inventory->GetItemCount(7), money = Money();
  // Taken while the house burns, for the checks after the fire is out.
  auto& house = Target();
  house.ResolveDisaster();
  EXPECT_FALSE(Burns());
  Run(4);
  TellAll();
  EXPECT_EQ(cured, 1);
  EXPECT_FALSE(house.HasState(EntityStateType::Disastering));
  EXPECT_EQ(profile->inventory->GetItemCount(7), water - 2);
  EXPECT_EQ(Money(), money + 9);

  // Four seconds have already run since the fire was put out, so 115 more make up the 119 expected
  // of the first wait.
  EXPECT_GE(SecondsToTheNext(), 115);
  Run(101);
  EXPECT_FALSE(Burns());
  // The fire that was put out is not counted here: a cure and an end are told apart.
  EXPECT_EQ(ended, 1);
  EXPECT_EQ(SecondsToTheNext(), 1000);
}

TEST_F(DisastersTest, AFireThatAQuestPromisesDoesNotWaitBecauseThereWasOneToday) {
  SecondsToTheNext();
  Target().ResolveDisaster();
  Run(4);
  TellAll();
  QuestManager::Current()->SpecialEvent(9040);
  EXPECT_LE(SecondsToTheNext(), 22);
}

// The server hears of a fire when it is put out, and goes on counting meanwhile.
TEST_F(DisastersTest, WhatHasBurnedIsReadyWhenItWouldHaveBeen) {
  auto& house = Find(1);  // 40 seconds before its rent
  // Two fires of 20 seconds, each run one second over, make 42. The rent was due after 40, so a
  // timer that stood still during a fire would not be ready.
  auto burn = [&](int seconds) {
    house.SetBurning(Clock::Now() + std::chrono::seconds(seconds), *Disasters().GetActiveDisaster(DisasterType::fire));
    Run(seconds + 1);
  };
  burn(20);
  EXPECT_TRUE(house.HasState(EntityStateType::Timer));
  burn(20);
  EXPECT_TRUE(house.HasState(EntityStateType::Loot));
}

TEST_F(DisastersTest, WhoCantPayMayTryAgain) {
  SecondsToTheNext();
  // Putting out a fire takes 2 of item 7, and now there are none.
  profile->inventory->AddItem(7, -profile->inventory->GetItemCount(7));
  Target().ResolveDisaster();
  EXPECT_TRUE(Burns());
  EXPECT_TRUE(Target().HasState(EntityStateType::Disastering));
}
