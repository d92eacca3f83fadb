#pragma once
#include "engine/base/Describe.h"
#include "game/features/promotions/PromotionButton.h"

// Awards and prices of the lottery come as lists of one, or of none.
template <class Fields, class... Marks>
void DescribeFirst(Fields& f, std::string_view name, std::optional<Resource>& first, Marks... marks) {
  std::vector<Resource> list;
  f(name, list, marks...);
  first = list.empty() ? std::nullopt : std::optional(list.front());
}

// What can be won. Each award is won once; one that is drawn lies on a card already.
struct LotteryAward {
  std::optional<Resource> Award;
  bool Received = false;

  template <class Fields>
  void Describe(Fields& f) {
    DescribeFirst(f, "awards", Award, Required);
    f("isDropped", Received, Required);
  }
};
struct Lottery {
  int Id = 0;
  std::vector<LotteryAward> AwardsPool;  // the main prize comes first
  std::optional<Resource> CardPrice;
  int FreeCardsLeft = 0;

  int ReceivedCount() const { return int(std::ranges::count(AwardsPool, true, &LotteryAward::Received)); }
  bool IsEmpty() const { return ReceivedCount() == int(AwardsPool.size()); }

  template <class Fields>
  void Describe(Fields& f) {
    f("awardStatuses", AwardsPool, Required);
    DescribeFirst(f, "cardPrice", CardPrice);
    f("freeCardsLeft", FreeCardsLeft);
  }
};

struct ScratchCardSlot {
  int Id = 0;                     // its place on the card
  std::optional<Resource> Award;  // some hide nothing
  bool Scratched = false, Jackpot = false;

  template <class Fields>
  void Describe(Fields& f) {
    DescribeFirst(f, "awards", Award);
    f("isScratched", Scratched, Required);
    f("isJackpot", Jackpot, Required);
  }
};
struct ScratchCard {
  int Id = 0;
  std::vector<ScratchCardSlot> Slots;

  bool IsOpen() const { return std::ranges::all_of(Slots, &ScratchCardSlot::Scratched); }
  std::vector<Resource> Awards() const;
  int CoveredAwards() const;

  template <class Fields>
  void Describe(Fields& f) {
    f("scratchCardId", Id, Required);
    f("slots", Slots, Required);
    for (size_t i = 0; i < Slots.size(); ++i) Slots[i].Id = int(i);
  }
};

// Cards that the player takes, scratches and hands in, until all awards are won. The server draws them; scratching alone gives nothing.
class ScratchCardPromotion : public Promotion, public IPromotionWithCurrency {
 public:
  Event<> CardBought, CardAwardsReceived;
  Event<> OnProgress;  // what was on a card stands in the city
  Event<> OnScratch;

  explicit ScratchCardPromotion(const PromotionSource& source);
  std::string ButtonTemplatePath() const override;
  std::string WindowTemplatePath() const override;
  void FillBundles(BundleSet& bundleSet) const override;
  bool HaveCurrencyTutorial(const std::vector<int>& itemIds) const override;
  std::shared_ptr<BaseTutorial> GetCurrencyTutorial(int itemId) override;

  const ::Lottery& Lottery() const { return lottery; }
  const ScratchCard* Card() const { return card ? &*card : nullptr; }
  ReadOnlyRxProperty<bool> Buying() const { return buying; }  // until the new card has come, or can't be paid

  // What can't be done is reported, and nothing happens.
  void BuyCard(Callback<bool> onPaid);  // the one in hand is handed in first
  void Scratch(int slotId);
  void ReceiveCardAwards();

  std::string HeaderKey;
  int QuestChainPromotionId = 0, SaleChainPromotionId = 0;  // they bring more cards

 protected:
  void OnEnded(bool success) override;

 private:
  void OnPaid(Callback<bool> onPaid);
  void OnCard(const Json::Object& answer);
  void HandIn();
  bool IsReadyToHandIn() const;

  ::Lottery lottery;
  std::optional<ScratchCard> card;
  BehaviourSubject<bool> buying{false};
};

// Everything is won, and no card is left in the player's hand.
class AllAwardsReceivedTrigger : public ITrigger {
 public:
  explicit AllAwardsReceivedTrigger(ScratchCardPromotion& promotion) : promotion(promotion) {}
  void StartTracking() override;

 private:
  bool Holds() const { return !promotion.Card() && promotion.Lottery().IsEmpty(); }

  ScratchCardPromotion& promotion;
};

class ScratchCardPromotionButton : public PromotionButton {
 protected:
  void InitInternal() override;
};
