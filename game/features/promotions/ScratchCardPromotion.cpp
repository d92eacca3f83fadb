/*
 * Sells scratch cards to the player and pays out what is on them. BuyCard takes a free card or
 * pays the price, OnPaid gives out and hands in the opened card before it asks the server for
 * another, and OnCard stores the answer. Scratch uncovers single slots, and ReceiveCardAwards or
 * OnEnded pays the card out. These steps share the one card in hand, the lottery state and the
 * buying flag, which stays true from BuyCard until the answer has come or the payment has failed.
 * The trigger at the end finishes the promotion when the pool is won and the hand is empty.
 */
#include "game/features/promotions/ScratchCardPromotion.h"

#include "engine/base/JsonMembers.h"
#include "game/city/loading/BundleSet.h"
#include "game/city/map/MapController.h"
#include "game/city/placement/EntityPlaceManager.h"
#include "game/config/DataBaseController.h"
#include "game/features/promotions/PromotionFactory.h"
#include "game/features/promotions/PromotionTutorial.h"
#include "game/features/promotions/PromotionUiPathsResolver.h"
#include "game/features/promotions/ScratchCardWindow.h"
#include "game/features/purchases/RewardRequests.h"
#include "game/net/Call.h"
#include "game/profile/CurrencyManager.h"
#include "game/profile/Player.h"
#include "game/ui/UIController.h"
#include "game/ui/WindowManager.h"

namespace {

constexpr int luckyCard = 170;

// The same three ids decide where more cards come from and which lottery is asked for one, so they
// are required, while the text keys may be missing.
struct Settings {
  std::string headerKey, iconKey;
  int questChain = 0, saleChain = 0, lottery = 0;

  template <class Fields>
  void Describe(Fields& f) {
    f("headerKey", headerKey);
    f("iconKey", iconKey);
    f("questChainPromotionId", questChain, Required);
    f("saleChainPromotionId", saleChain, Required);
    f("scratch_cards_lottery_id", lottery, Required);
  }
};

// The player's own progress, as opposed to the settings above. A player without a card may come
// without the list of cards.
struct State {
  Lottery lotteryStatus;
  std::vector<ScratchCard> scratchCards;

  template <class Fields>
  void Describe(Fields& f) {
    f("lotteryStatus", lotteryStatus, Required);
    f("scratchCards", scratchCards);
  }
};

}  // namespace

std::vector<Resource> ScratchCard::Awards() const {
  std::vector<Resource> awards;
  for (auto& slot : Slots) {
    if (slot.Award) awards.push_back(*slot.Award);
  }
  return awards;
}

int ScratchCard::CoveredAwards() const {
  // Drawn awards count as received in the pool even while they are covered, so the window
  // subtracts this number. With awards in two slots and one of these scratched, it is 1.
  return int(std::ranges::count_if(Slots, [](auto& slot) { return slot.Award && !slot.Scratched; }));
}

ScratchCardPromotion::ScratchCardPromotion(const PromotionSource& source) : Promotion(PromotionType::scratch_cards, source, {}) {
  auto settings = source.Parameters<Settings>();
  HeaderKey = settings.headerKey, IconKey = settings.iconKey;
  QuestChainPromotionId = settings.questChain, SaleChainPromotionId = settings.saleChain;
  auto state = NeededMember<State>(source.record, "scratch_cards");
  lottery = std::move(state.lotteryStatus);
  // The lottery's description reads no id, so it has to be set from the settings here, and carried
  // over in OnCard.
  lottery.Id = settings.lottery;
  // The last card in the list is the one in hand.
  if (!state.scratchCards.empty()) card = state.scratchCards.back();
  AddTrigger(PromotionStatus::finished, std::make_shared<AllAwardsReceivedTrigger>(*this));
}

std::string ScratchCardPromotion::ButtonTemplatePath() const { return PromotionUiPathsResolver::GetSideButtonPath(Type, TemplatesPrefix); }
std::string ScratchCardPromotion::WindowTemplatePath() const { return ScratchCardPromotionWindow::GetWindowTemplatePath(TemplatesPrefix); }

void ScratchCardPromotion::FillBundles(BundleSet& bundleSet) const {
  Promotion::FillBundles(bundleSet);
  for (auto& award : lottery.AwardsPool) {
    // Currencies have no item id to load by, so awards that are not items are passed over.
    if (award.Award && award.Award->IsItem()) bundleSet.FillByItemId(*award.Award->id);
  }
  if (lottery.CardPrice && lottery.CardPrice->IsItem()) bundleSet.FillByItemId(*lottery.CardPrice->id);
}

// Only if the hint knows where more cards come from.
bool ScratchCardPromotion::HaveCurrencyTutorial(const std::vector<int>& itemIds) const {
  // This has to come first, because the code below reads the item id of the price.
  if (!lottery.CardPrice || !lottery.CardPrice->IsItem() || !std::ranges::count(itemIds, *lottery.CardPrice->id)) return false;
  auto* makers = DataBaseController::Instance().BuildingsByItemId();
  return (makers && makers->contains(*lottery.CardPrice->id)) ||
         PromotionsController::Current()->IsAnyActive({QuestChainPromotionId, SaleChainPromotionId});
}

std::shared_ptr<BaseTutorial> ScratchCardPromotion::GetCurrencyTutorial(int) {
  return std::make_shared<PromotionTutorial>(*this, std::make_shared<WindowedTutorialStep>(WindowTemplatePath()));
}

bool ScratchCardPromotion::IsReadyToHandIn() const {
  // A refusal is reported as an error, so BuyCard asks this only when there is a card.
  if (card && card->IsOpen()) return true;
  Report::Error(card ? "ScratchCardPromotion: not all awards are open" : "ScratchCardPromotion: no card has been bought");
  return false;
}

void ScratchCardPromotion::BuyCard(Callback<bool> onPaid) {
  // A second tap during a purchase does nothing, and a card with covered slots blocks the next
  // one.
  if (buying.Value() || (card && !IsReadyToHandIn())) return;
  buying.Next(true);
  if (lottery.FreeCardsLeft > 0) {
    // Counted down at once, without waiting for the server. With one free card left this purchase
    // is free and the count is 0, until the lottery status in the answer replaces it.
    --lottery.FreeCardsLeft;
    return OnPaid(onPaid);
  }
  std::vector<Resource> price;
  if (lottery.CardPrice) price.push_back(*lottery.CardPrice);
  auto answer = [this, onPaid](PayResult result) {
    // The old card is handed in only on this path, so after a failed payment it is still in hand.
    if (result == PayResult::Success) return OnPaid(onPaid);
    onPaid(false);
    buying.Next(false);
  };
  PayData payment{.purpose = PaymentPurpose::Shop, .cancelObservable = StreamOf<Promotion>(this, &Promotion::OnStatusChanged)};
  payment.item = ItemResource(luckyCard, 1);
  // The weak pointer lets the promotion go while the payment is under way; a promotion that is
  // gone or no longer active doesn't want the card.
  payment.isWanted = [self = weak_from_this()] {
    auto promotion = self.lock();
    return promotion && promotion->IsActive();
  };
  Player::Currencies().TryToUseResources(price, Callback<PayResult>(this, answer), payment);
}

void ScratchCardPromotion::OnPaid(Callback<bool> onPaid) {
  if (card) {
    auto ui = UIController::Instance();
    auto* window = ui ? dynamic_cast<ScratchCardPromotionWindow*>(ui->WindowManager().CurrentWindow()) : nullptr;
    if (window) AwardController::GiveAwards(card->Awards(), *window);
    else AwardController::GiveAwards(card->Awards());
    // The old card's request goes out before the one for the new card, and the hand is empty when
    // the answer comes.
    HandIn();
  }
  onPaid(true);
  Send<BuyScratchCardRequest>(lottery.Id, Callback<Json::Object>(this, &ScratchCardPromotion::OnCard));
  NetworkController::Instance()->SendCurrentBatch();  // the player waits for it
}

void ScratchCardPromotion::OnCard(const Json::Object& answer) {
  // The flag must fall here, too, or BuyCard would refuse from then on.
  if (IsPassedOver(answer)) return buying.Next(false);
  auto status = NeededMember<::Lottery>(answer, "lotteryStatus");
  card = NeededMember<ScratchCard>(answer, "scratchCard");
  status.Id = lottery.Id;
  lottery = std::move(status);
  // Observers refresh on this change, so the card and the lottery are replaced before it.
  buying.Next(false);
  // The time may have run out while the request was on its way. The new card is then opened and
  // paid out at once, and CardBought is not raised.
  if (PromotionStatusExt::IsOver(Status())) return OnEnded(false);
  CardBought.Raise();
}

// A card that is still in the player's hand has been paid for, with all that is on it.
void ScratchCardPromotion::OnEnded(bool) {
  if (!card) return;
  for (auto& slot : card->Slots) {
    // Open slots are left out, as scratching one again is reported as an error.
    if (!slot.Scratched) Scratch(slot.Id);
  }
  AwardController::GiveAwards(card->Awards());
  HandIn();
}

void ScratchCardPromotion::Scratch(int slotId) {
  // Slot ids are positions in the list, so the id serves as the index once its range is checked.
  bool isThere = card && slotId >= 0 && slotId < int(card->Slots.size());
  if (!isThere) return Report::Error("ScratchCardPromotion: no card has been bought");
  if (std::exchange(card->Slots[size_t(slotId)].Scratched, true)) return Report::Error("ScratchCardPromotion: this award is already open");
  Send<ScratchSlotRequest>(card->Id, slotId);
  OnScratch.Raise();
}

void ScratchCardPromotion::ReceiveCardAwards() {
  if (!IsReadyToHandIn()) return;
  auto kept = shared_from_this();  // the last card is the end
  auto awards = card->Awards();
  bool isAnyInHand = std::ranges::any_of(awards, AwardController::CanBePlacedHere);
  if (isAnyInHand) {
    // Subscribed before the awards are given, so that a placement which completes at once is not
    // missed. A change of status ends the wait.
    auto placed = MapController::Instance()->Map->EntityPlaceManager->OneByOneCompleteObservable.First();
    placed.TakeUntil(StreamOf<Promotion>(this, &Promotion::OnStatusChanged)).On(this, [this](Unit) { OnProgress.Raise(); });
  }
  AwardController::GiveAwards(awards, ShowAwardType::hand);
  if (!isAnyInHand) OnProgress.Raise();
  HandIn();
}

void ScratchCardPromotion::HandIn() {
  // Needs a card in hand. The id is read before the reset, and the event comes after it, because
  // the trigger that listens holds only when there is no card.
  Send<GetCardAwardsRequest>(card->Id);
  card.reset();
  CardAwardsReceived.Raise();
}

void AllAwardsReceivedTrigger::StartTracking() {
  Watch(promotion.CardAwardsReceived, [this] { return Holds(); });
  // Everything may have been won before tracking starts, and then no further event would come.
  if (Holds()) Trigger();
}

void ScratchCardPromotionButton::InitInternal() {
  // The cast throws if the button is given another kind of promotion.
  dynamic_cast<ScratchCardPromotion&>(*Promotion()).OnProgress.On(this, [this] {
    statusHelper->MakeMessage("#SCRATCH_CARD_BUTTON", PromotionStatusHelper::ExclamationStatus::click);
  });
  PromotionButton::InitInternal();
}

static const PromotionFactory::Kind kind(PromotionType::scratch_cards, PromotionFactory::Make<ScratchCardPromotion>);
