/*
 * Checks the wheel of fortune, its films and tickets, and the chests. The first two tests turn the
 * bare wheel tick by tick without a town. The others share a town in which the controller has one
 * ticket and one film, and they set through Films() how the film service answers. A prize is
 * booked when the answer arrives but reaches the purse later, so purse and answers are checked
 * step by step, with TellAll() bringing the answers in.
 */
#include <gmock/gmock.h>

#include "game/features/quests/Neighbours.h"
#include "game/features/rewards/ChestsManager.h"
#include "game/features/rewards/FortuneWheelController.h"
#include "game/features/rewards/FortuneWheelEntity.h"
#include "game/features/rewards/FortuneWheelSpin.h"
#include "platform/SimulatedService.h"
#include "tests/city/support/Town.h"

using testing::Contains;
using testing::ElementsAre;
using testing::IsEmpty;
using testing::Not;

TEST(FortuneWheelSpinTest, FromEverywhereItRestsWellInsideItsSector) {
  for (int start = 0; start < 360; ++start) {
    for (int sector = 1; sector <= FortuneWheelSpin::SECTORS_COUNT; ++sector) {
      auto spin = FortuneWheelSpin(float(start));
      for (int tick = 0; spin.Tick(); ++tick) {
        // The sector arrives after 0 to 59 ticks, depending on the start, so it meets the wheel at
        // many speeds. The limit of 1000 ticks catches a wheel that doesn't stop.
        if (tick == start % 60) spin.targetSector = sector;  // the answer comes early, or late
        ASSERT_LT(tick, 1000);
      }
      // The middle of sector n lies at 60 * (n - 1) degrees, so sector 4 is at 180. The remainder
      // lies between -180 and 180, and 359 counts as one degree before sector 1.
      float fromMiddle = std::remainder(spin.Angle() - float(60 * (sector - 1)), 360.f);
      // A sector reaches 30 degrees to each side of its middle. Less than 21.5 keeps the wheel at
      // least 8.5 away from the border.
      EXPECT_LT(std::abs(fromMiddle), 30 - 8.5f) << "from " << start << " to " << sector;
    }
  }
}

TEST(FortuneWheelSpinTest, ItBrakesOverTwoTurnsAndWaitsForTheAnswer) {
  FortuneWheelSpin spin(0);
  for (int i = 0; i < 500; ++i) ASSERT_TRUE(spin.Tick());
  EXPECT_EQ(spin.Speed(), FortuneWheelSpin::MAX_ROTATION_SPEED);
  spin.targetSector = 0;  // nobody knows that sector: it stops somewhere
  float way = 0;
  for (float before = spin.Angle(); spin.Tick(); before = spin.Angle()) {
    // Once the first braking step is counted, the later ones count even if IsBraking() turns
    // false. The remainder keeps a step right where the angle jumps over 360. The sum is two
    // turns, 720 degrees, and a little more.
    if (spin.IsBraking() || way > 0) way += std::remainder(before - spin.Angle(), 360.f);
  }
  EXPECT_NEAR(way, 721.4, 0.2);
}

// A player with a wheel, one ticket for it and one film, the next of which comes in five minutes.
class RewardsTest : public Town {
 protected:
  RewardsTest() : Town("tests/features/rewards/wheel.json") {
    // The controller takes the player for one who is looking at the wheel, so prizes wait for him
    // instead of being paid at once.
    Wheel().SetWatched(true);
    Wheel().OnShowAdComplete.On(this, [this](const std::optional<Resource>& award) { shown.push_back(award); });
  }
  // The service outlives the test, so its answer is put back or the next test would meet it.
  ~RewardsTest() override { Films().answer = ServiceAnswer::Success; }

  static FortuneWheelController& Wheel() { return *FortuneWheelController::Current(); }
  static SimulatedService& Films() { return *SimulatedService::Find("RewardedVideo"); }
  int Count(AwardType type) { return profile->currencyManager->GetCurrencyCount(type); }

  std::vector<std::optional<Resource>> shown;
};

TEST_F(RewardsTest, ATurnIsPaidAtOnceAndItsPrizeComesWhenThePlayerHasSeenIt) {
  std::vector<bool> brimbucks, paid;
  IWheelOfFortune::Current().OnSpinFinished.On(this, [&](bool isCash) { brimbucks.push_back(isCash); });
  Callback<bool> onPaid(this, [&](bool isPaid) { paid.push_back(isPaid); });
  Wheel().Spin(onPaid);
  EXPECT_THAT(paid, ElementsAre(true));
  EXPECT_EQ(Wheel().GetTicketItemCount(), 0);
  TellAll();
  ASSERT_TRUE(Wheel().GetCurAward());
  EXPECT_EQ(Count(AwardType::cash), 20);
  EXPECT_THAT(brimbucks, ElementsAre(true));

  // No ticket is left, so this turn costs 3 Brimbucks at once: 17. The second answer pays out the
  // first prize of 1, and closing the window pays the second: 19.
  Wheel().Spin(onPaid);  // the first prize still waits for its nod
  EXPECT_EQ(Count(AwardType::cash), 20 - 3);
  TellAll();
  EXPECT_EQ(Count(AwardType::cash), 20 - 3 + 1);
  Wheel().SetWatched(false);  // the window closes
  EXPECT_EQ(Count(AwardType::cash), 20 - 3 + 2);

  profile->currencyManager->AddValue(AwardType::cash, -Count(AwardType::cash));
  // Empties the record, so that a turn which can't be paid would show up in it if it were sent.
  TakeCalls();
  Wheel().Spin(onPaid);
  TellAll();
  EXPECT_THAT(TakeCalls(), Not(Contains("LuckyWheel\\SpinWheel")));
}

TEST_F(RewardsTest, EachFilmEndsWithoutLeavingAnybodyWaiting) {
  struct {
    ServiceAnswer answer;
    bool isPaid;
  } cases[] = {{ServiceAnswer::Success, true}, {ServiceAnswer::Refusal, false}, {ServiceAnswer::Late, true}, {ServiceAnswer::Never, false}};
  Run(1000);  // two more films
  for (auto& [answer, isPaid] : cases) {
    int energy = Count(AwardType::energy);
    shown.clear();
    Films().answer = answer;
    Wheel().ShowAd();
    Run(12);
    TellAll();
    // One film must report exactly once, even if its answer comes late or not at all. An empty
    // award stands for a film without a present.
    ASSERT_EQ(shown.size(), 1u) << NameOf(answer);
    EXPECT_EQ(shown[0].has_value(), isPaid);
    Wheel().ApplyCurAward();
    EXPECT_EQ(Count(AwardType::energy), energy + (isPaid ? 5 : 0));
  }
}

TEST_F(RewardsTest, AFilmForEnergyEndsWithItsOwnAnswer) {
  Films().answer = ServiceAnswer::Late;
  profile->energy->ShowAd();
  // The wheel spends its only film while the one for energy still waits for its late answer. The
  // two must not be mixed up, so energy can still offer one.
  Wheel().RequestAdAward();
  TellAll();
  Run(12);
  TellAll();
  EXPECT_TRUE(profile->energy->IsCanSeeAd()) << "it was the wheel's last film";
}

TEST_F(RewardsTest, AFilmsPresentCountsForARefillBeforeThePlayerTakesIt) {
  Wheel().ShowAd();
  Run(12);
  TellAll();
  ASSERT_EQ(shown.size(), 1u);
  // The 5 from the film are still to be taken. The refill has to leave room for them, so that both
  // together end exactly at the maximum.
  profile->energy->RestoreEnergy();
  Wheel().ApplyCurAward();
  EXPECT_EQ(profile->energy->Value(), profile->energy->MaxEnergy());
}

TEST_F(RewardsTest, FilmsComeBackUpToTheirMaximum) {
  auto waitFor = [this](int seconds) {
    // Moving the clock alone changes nothing until the timers are updated.
    Clock::Move(std::chrono::seconds(seconds));
    profile->timerManager->Update();
    return Wheel().CurrentAdsCount();
  };
  // Added up, these are 290, 310, 900, 920 and 5920 seconds. The second film comes around 300, the
  // third soon after 900, and then the count stays at 3.
  EXPECT_EQ(waitFor(290), 1);
  EXPECT_EQ(waitFor(20), 2);
  EXPECT_EQ(waitFor(590), 2);
  EXPECT_EQ(waitFor(20), 3);
  EXPECT_EQ(waitFor(5000), 3);
}

TEST_F(RewardsTest, TheBuildingTellsOfATicketFirstThenOfAFilm) {
  auto& building = Find<FortuneWheelEntity>(1);
  auto passTenSeconds = [&] {
    Clock::Move(FortuneWheelEntity::checkTime);
    profile->timerManager->Update();
  };
  EXPECT_TRUE(building.HasState(EntityStateType::Coupon));
  building.SetEnabled(false);
  building.InitBuilding();
  building.SetEnabled(true);
  EXPECT_TRUE(building.HasState(EntityStateType::Coupon)) << "set down before it had a road";
  // Two tickets and then one again: as long as one is left, the sign stays. Taking the last one
  // changes it at once, without waiting for the next check.
  profile->inventory->AddItem(10686, 1);
  profile->inventory->AddItem(10686, -1);
  passTenSeconds();
  EXPECT_TRUE(building.HasState(EntityStateType::Coupon));
  profile->inventory->AddItem(10686, -1);
  EXPECT_TRUE(building.HasState(EntityStateType::Advertisement));
  Films().answer = ServiceAnswer::Never;
  // With no ticket and no film to be had, the sign goes only at the next regular check.
  passTenSeconds();
  EXPECT_FALSE(building.State());
}

TEST_F(RewardsTest, FreeChestsAreOpenedBeforePaidOnes) {
  auto& chests = *ChestsManager::Current();
  std::vector<int> opened;
  chests.OnChestBought.On(this, [&](int id) { opened.push_back(id); });
  auto& price = chests.GetChestData(10)->Price;
  EXPECT_TRUE(chests.HasFree(10));
  auto first = chests.TryToBuyChest(10, false);
  // The free chest is used up when it is asked for, before the server answers. The second request
  // is therefore paid, and it takes the price at once.
  EXPECT_FALSE(chests.HasAnyFree());
  EXPECT_TRUE(profile->currencyManager->HaveResources(price));
  auto second = chests.TryToBuyChest(10, false);
  EXPECT_FALSE(profile->currencyManager->HaveResources(price));
  EXPECT_THAT(opened, ElementsAre(10, 10)) << "who leaves now has opened them, too";
  TellAll();
  ASSERT_TRUE(first.Done() && second.Done());
  EXPECT_THAT(*first.Result(), Not(IsEmpty()));

  // Neither a chest that can't be paid nor one that doesn't exist gives a result.
  EXPECT_EQ(chests.TryToBuyChest(10, false).Result(), std::nullopt);
  EXPECT_EQ(chests.TryToBuyChest(77, false).Result(), std::nullopt);
}
