/*
 * Ends the wait of a building, for gems or for free. A subclass of ISpeedUp names the timer state
 * to skip, and the base prices its remaining time and either finishes at once or goes through
 * PayForTime. The price is asked for again along the way, because the time runs on while the
 * player answers or buys gems. Only a successful payment sends the request and finishes the timer.
 */
#include "game/city/entities/SpeedUp.h"

#include "game/city/entities/BuildingEntity.h"
#include "game/city/entities/BuildingRequests.h"
#include "game/city/entities/SpendAnalytics.h"
#include "game/city/entities/states/CooldownState.h"
#include "game/config/DataBaseController.h"
#include "game/config/SpeedUpCostDB.h"
#include "game/net/NetworkController.h"
#include "game/profile/CurrencyManager.h"
#include "game/profile/Level.h"
#include "game/profile/Player.h"
#include "game/ui/ITutorials.h"

// Covers production only; the pause between building steps has a helper of its own that isn't made
// here. Other types give null, so the caller has to check.
std::unique_ptr<ISpeedUp> ISpeedUp::Create(BuildingEntity& building) {
  switch (building.Data->buildingData->type) {
    case BuildingType::Simple:
    case BuildingType::Factory:
    case BuildingType::Business:
    case BuildingType::NewResidence:
    case BuildingType::Yacht:
    case BuildingType::BoatStation:
    case BuildingType::Unknown: return std::make_unique<CommonSpeedUpHelper>(building);
    default: return nullptr;
  }
}

// A timer that has run past its end gives 0 and not a negative time.
Duration ISpeedUp::TimeLeft() const { return IsActive() ? std::max(Skipped()->Timer()->TimeLeft(), Duration(0)) : Duration(0); }

Resource ISpeedUp::Cost() const {
  return {AwardType::cash, DataBaseController::Instance().speedUpCostDB->GetSpeedUpCost(TimeLeft(), costType)};
}

// Whoever asked may be gone when the player has paid: a question on the screen closes the panels below it.
void ISpeedUp::TryToSpeedUp(PayConfirmType payConfirmType, Callback<PayResult> callback) {
  TimerState* skipped = Skipped();
  if (!skipped) return callback(PayResult::Cancelled);
  bool isFree = IsFree();
  bool isPause = timerType == FlushTimerType::BuildStep;
  // Copies what it needs out of the helper and doesn't capture it, since the helper may be gone
  // when the answer comes. The state is held by a Ref for the same reason.
  auto onPaid = [=, type = timerType, &building = building, skipped = Ref(skipped)](PayResult result, int price) {
    if (result == PayResult::Success) {
      // Tracked before FinishTimer, because the report looks at the production that is still
      // running.
      if (!isFree && !isPause) SpendAnalytics::TrackBuyProductionSpeedUp(building, price);
      // Free work names its price and says that it is a gift; a free pause costs nothing.
      int cash = isPause && isFree ? 0 : price;
      // At a price of 5, paid work sends 5 and no gift, free work sends 5 as a gift, and a free
      // pause sends 0 and no gift.
      auto request = std::make_unique<FlushTimerRequest>(type, building.SceneId, cash, std::nullopt, isFree && !isPause);
      NetworkController::Instance()->SendRequest(std::move(request), true, false);
      if (skipped) skipped->FinishTimer();
    }
    callback(result);
  };
  auto price = [kind = costType, skipped = Ref(skipped)]() -> std::optional<int> {
    // No price means that the wait is over, gone or paused, and PayForTime then cancels.
    if (!skipped || !skipped->Timer() || skipped->IsPaused()) return {};
    return DataBaseController::Instance().speedUpCostDB->GetSpeedUpCost(std::max(skipped->Timer()->TimeLeft(), Duration(0)), kind);
  };
  if (isFree) onPaid(PayResult::Success, Cost().count);
  else PayForTime(building, price, Callback<PayResult, int>(&building, onPaid), payConfirmType);
}

// Shared by both overloads below, which differ only in how they pay. It calls itself again after a
// top-up, so the price is then read afresh: a wait that cost 10 before may cost 8 after.
template <class Payer, class Pay>
static void PayForTime(Payer& payer, PriceOfTime price, Callback<PayResult, int> callback, PayConfirmType confirmation, Pay pay) {
  auto now = price();
  if (!now) return callback(PayResult::Cancelled, 0);
  Resource gems(AwardType::cash, *now);
  auto& currencies = Player::Currencies();
  if (currencies.HaveResource(gems)) {
    // Hands on the price that was offered, not what the wait is worth when the answer comes.
    Callback<PayResult> onAnswer(&payer, [callback, now](PayResult result) { callback(result, *now); });
    // The last argument tells whether the offer still holds: made at 5, it turns false once the
    // wait costs 4 or has ended.
    return pay(gems, onAnswer, confirmation, [price, now] { return price() == now; });
  }
  // The panel that would ask for a second tap has gone by the time he has them.
  auto later = confirmation == PayConfirmType::Default ? PayConfirmType::IgnoreConfirm : confirmation;
  auto onToppedUp = [&payer, price, callback, later, pay](CanPayResult result) {
    if (result == CanPayResult::EnoughResources) PayForTime(payer, price, callback, later, pay);
    else callback(PayResult::NotEnough, 0);
  };
  // Lets the purchase of gems know whether there is still a wait to pay for.
  auto isRunning = [price] { return price().has_value(); };
  currencies.TryToBuyResIfNotEnough({gems}, true, isRunning).Completed(&payer, onToppedUp);
}

void PayForTime(BuildingEntity& building, PriceOfTime price, Callback<PayResult, int> callback, PayConfirmType confirmation) {
  auto pay = [&building](const Resource& gems, auto onAnswer, PayConfirmType asks, auto costsAsMuch) {
    building.TryToPay({gems}, onAnswer, asks, costsAsMuch, PaymentPurpose::Time);
  };
  PayForTime(building, std::move(price), std::move(callback), confirmation, pay);
}

void PayForTime(Living& payer, PriceOfTime price, Callback<PayResult, int> callback, PayData payment) {
  auto pay = [payment](const Resource& gems, auto onAnswer, PayConfirmType asks, auto costsAsMuch) {
    // The caller's terms are kept, except for the confirmation and the check of the price, which
    // belong to this attempt.
    PayData terms = payment;
    terms.payConfirmType = asks;
    terms.isWanted = costsAsMuch;
    Player::Currencies().TryToUseResources({gems}, onAnswer, terms);
  };
  PayForTime(payer, std::move(price), std::move(callback), payment.payConfirmType, pay);
}

CooldownSpeedUpHelper::CooldownSpeedUpHelper(BuildingEntity& building)
    : ISpeedUp(building, SpeedUpCostType::building_steps, FlushTimerType::BuildStep) {}

bool CooldownSpeedUpHelper::IsFree() const {
  return DataBaseController::Instance().speedUpCostDB->IsBuildingSpeedUpFree(Player::Level().Value());
}

TimerState* CooldownSpeedUpHelper::Skipped() const {
  // Any other state, or a pause without a timer, leaves nothing to skip.
  auto* pause = dynamic_cast<CooldownState*>(building.State());
  return pause && pause->Timer() ? pause : nullptr;
}

CommonSpeedUpHelper::CommonSpeedUpHelper(BuildingEntity& building)
    : ISpeedUp(building, SpeedUpCostType::production, FlushTimerType::Production) {}

bool CommonSpeedUpHelper::IsFree() const { return !ITutorials::Current().IsStartTutorFinished(); }

TimerState* CommonSpeedUpHelper::Skipped() const {
  // Being a TimerState isn't enough, as a CooldownState is one too; the type of the state must
  // also be Timer.
  auto* work = building.HasState(EntityStateType::Timer) ? dynamic_cast<TimerState*>(building.State()) : nullptr;
  return work && work->Timer() ? work : nullptr;
}
