/*
 * Plays payments through the windows that ask about them and checks what the player has left. Pay
 * starts a payment, taps something in the window that has opened, lets the game run on and hands
 * back the result, so a test only picks the price, the window and the answer. The last test leaves
 * payments aside and compares the colours of two price tags.
 */
#include "game/city/hud/EconomyDialogs.h"
#include "game/profile/BuyConfirmationWindow.h"
#include "game/profile/Energy.h"
#include "game/profile/EnergyWindow.h"
#include "game/profile/NotEnoughWindow.h"
#include "game/profile/PriceTag.h"
#include "tests/ui/support/WindowStage.h"

namespace {

// Ada has 20 Brimbucks and 10 planks.
class PaymentWindowsTest : public WindowStage {
 protected:
  int Count(AwardType type) { return profile->currencyManager->GetCurrencyCount(type); }
  // Pays, touches something of the window that asks, and says how it has ended.
  template <class Window>
  PayResult Pay(const Resource& price, const std::string& touched) {
    auto result = profile->currencyManager->TryToUseResources({price});
    // The window has not been answered yet, so a result that is done already would mean nobody was
    // asked.
    EXPECT_FALSE(result.Done());
    Tap(Opened<Window>(), touched);
    Run(1);
    EXPECT_TRUE(result.Done());
    return result.Result();
  }

  EconomyDialogs dialogs;
};

TEST_F(PaymentWindowsTest, NothingIsTakenBeforeThePlayerAgrees) {
  profile->clientSettings->SetBrimbucksConfirmation(true);
  Resource price(AwardType::cash, 5);
  EXPECT_EQ(Pay<BuyConfirmationWindow>(price, "Close"), PayResult::Cancelled);
  EXPECT_EQ(Count(AwardType::cash), 20);
  EXPECT_EQ(Pay<BuyConfirmationWindow>(price, "Buy"), PayResult::Success);
  EXPECT_EQ(Count(AwardType::cash), 15);
}

TEST_F(PaymentWindowsTest, EnergyComesEvenIfItsWindowWasLeftBeforeThePlayerAgreed) {
  profile->clientSettings->SetBrimbucksConfirmation(true);
  auto& energy = *profile->energy;
  energy.TryToUse(1, 15);
  auto& offer = Open<EnergyWindow>({&energy});
  Tap(offer, "Buy");
  auto& question = Opened<BuyConfirmationWindow>();
  // The offer goes while the question is still open, so the purchase has to finish without the
  // window that began it.
  offer.Close();
  Run(1);
  Tap(question, "Buy");
  Run(1);
  EXPECT_LT(Count(AwardType::cash), 20);
  EXPECT_EQ(energy.Value(), energy.MaxEnergy());
}

TEST_F(PaymentWindowsTest, WhatIsMissingCanBeBoughtOnTheWay) {
  profile->clientSettings->SetBrimbucksConfirmation(false);
  // The price is 12 planks against 10 in stock, so 2 are missing and the window has something to
  // sell.
  Resource price(AwardType::material, 12);
  EXPECT_NE(Pay<MultipleNotEnoughWindow>(price, "Close"), PayResult::Success);
  EXPECT_EQ(Count(AwardType::material), 10);
  EXPECT_EQ(Pay<MultipleNotEnoughWindow>(price, "Buy"), PayResult::Success);
  // If just the 2 missing planks were bought, 10 + 2 - 12 leaves none. Fewer than 10 shows that
  // the price was taken, and the drop in Brimbucks shows what paid for the rest.
  EXPECT_LT(Count(AwardType::material), 10);
  EXPECT_LT(Count(AwardType::cash), 20);
}

// What comes next on a card may cost several things.
TEST_F(PaymentWindowsTest, ACopiedTagIsRedOnlyForItsOwnPrice) {
  auto colorOf = [](PriceTag& tag) { return tag.Object().Child("Price")->Find<Label>()->GetColor(); };
  auto& place = UIController::Instance()->Object();
  auto& tag = *ResourcesManager::Instance()->InstantiateTemplate<PriceTag>("Parts/PriceTag", &place);
  tag.SetPrice({AwardType::money, 1'000'000});
  // Cloned after the first price was set, so the copy starts from a tag already coloured for a
  // million and has to work out its own colour for 1.
  auto& copy = *tag.Object().CloneInto(&place).Find<PriceTag>();
  copy.SetPrice({AwardType::money, 1});
  EXPECT_NE(colorOf(copy), colorOf(tag));
}

}  // namespace
