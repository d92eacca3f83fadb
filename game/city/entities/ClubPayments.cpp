/*
 * Takes the payments for a club's parties: to start one, to shorten its time and to hire a guest
 * for it. Each of them pays from the player's currencies first, tells the server only on success,
 * and then gives the result to the caller, whatever it is.
 */
#include "game/city/entities/ClubPayments.h"

#include "game/city/entities/BuildingRequests.h"
#include "game/config/DataBaseController.h"
#include "game/net/NetworkController.h"
#include "game/profile/CurrencyManager.h"
#include "game/profile/Player.h"
#include "game/rules/records/DbEvents.h"

namespace {

// An unknown party throws, while one without a payment method or a resource in it costs 0.
int StartPrice(int eventId) {
  auto* event = DataBaseController::Instance().GetEventDataById(eventId);
  if (!event) throw std::out_of_range(fmt::format("there is no party {}", eventId));
  return event->paymentMethod && event->paymentMethod->resource ? event->paymentMethod->resource->count : 0;
}

void Pay(const Resource& price, std::function<void()> tellServer, Callback<PayResult> callback, PayData payment = {}) {
  auto& currencies = Player::Currencies();
  currencies.TryToUseResources({price},
                               Callback<PayResult>(&currencies,
                                                   [tellServer, callback](PayResult result) {
                                                     // The server is told before the caller hears of it,
                                                     // so what the callback sends comes after this
                                                     // message.
                                                     if (result == PayResult::Success) tellServer();
                                                     callback(result);
                                                   }),
                               std::move(payment));
}

}  // namespace

void ClubPayments::TryToBuyStartEvent(int eventId, Callback<PayResult> callback, Callback<> onStarted) {
  // There are two callbacks: the one in Pay hears how the payment went, while onStarted goes along
  // with the request to the server.
  auto start = [eventId, onStarted] { NetworkController::Instance()->Request().StartEvent(eventId, onStarted); };
  Pay({AwardType::money, StartPrice(eventId)}, start, std::move(callback));
}

void ClubPayments::TryToBuySpeedUpEvent(int sceneId, int eventId, PriceOfTime price, Callback<PayResult> callback) {
  // The price is a function and not a fixed sum, so the amount sent to the server is the one that
  // comes back with the result.
  auto flush = [=](PayResult result, int cash) {
    if (result == PayResult::Success) {
      auto request = std::make_unique<FlushTimerRequest>(FlushTimerType::Event, sceneId, cash, eventId, false);
      NetworkController::Instance()->SendRequest(std::move(request), true, false);
    }
    callback(result);
  };
  auto& currencies = Player::Currencies();
  PayForTime(currencies, std::move(price), Callback<PayResult, int>(&currencies, flush), PayData{.purpose = PaymentPurpose::Time});
}

void ClubPayments::TryToBuyEventBot(int eventId, int cash, Callback<PayResult> callback, IsWanted isWanted) {
  auto hire = [eventId] { NetworkController::Instance()->Request().HireBotEvent(eventId); };
  Pay({AwardType::cash, cash}, hire, std::move(callback),
      {.purpose = PaymentPurpose::Time, .isWanted = std::move(isWanted), .what = "#PARTY_ONE_MORE_GUEST"});
}
