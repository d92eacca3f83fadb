/*
 * Defines the requests for chests, the fortune wheel and scratch cards, each with its server
 * operation and parameters. Buying a chest turns the answer into resources before its callback
 * sees them, while the wheel requests and the purchase of a card hand over the JSON object.
 * Scratching a slot and asking for a card's awards take no callback.
 */
#pragma once
#include "game/base/KnownRecords.h"
#include "game/net/AnsweredRequests.h"

// What the server hears of chests, the fortune wheel and scratch cards.

class BuyChestRequest : public AnsweredRequest {
 public:
  // The base gets an empty callback, because ProcessResponse is overridden below and calls the
  // member, which takes resources instead of JSON.
  BuyChestRequest(int chestId, Callback<std::vector<Resource>> callback)
      : AnsweredRequest(NetworkRequestChests::BuyChest, {}), callback(std::move(callback)) {
    Add("chest_id", chestId);
  }

 protected:
  // A chest is never without awards, however few. None means that it couldn't be bought.
  NetworkErrorPtr ProcessResponse(const Json::Object& answer) override {
    // The comma runs the callback with an empty list and then returns null, so this counts as an
    // answer and not as a network error.
    if (IsPassedOver(answer)) return callback({}), nullptr;
    // Checked before the callback runs, so that a malformed answer ends in a DataError and isn't
    // taken for a chest that couldn't be bought.
    if (!Needed(answer, "awards").As<Json::Array>()) throw DataError("awards", "expected a list");
    callback(KnownRecords<Resource>(answer, "awards"));
    return nullptr;
  }

 private:
  Callback<std::vector<Resource>> callback;
};

class GetWheelRequest : public AnsweredRequest {
 public:
  explicit GetWheelRequest(Callback<Json::Object> callback) : AnsweredRequest(NetworkRequestFortuneWheel::GetWheel, std::move(callback)) {}
};

class SpinWheelRequest : public AnsweredRequest {
 public:
  SpinWheelRequest(Callback<Json::Object> callback, const std::string& spinMethod)  // "item" or "cash": what pays for it
      : AnsweredRequest(NetworkRequestFortuneWheel::SpinWheel, std::move(callback)) {
    Add("spin_method", spinMethod);
  }
};

class BuyScratchCardRequest : public AnsweredRequest {
 public:
  BuyScratchCardRequest(int lotteryId, Callback<Json::Object> callback)
      : AnsweredRequest(NetworkRequestScratchCards::BuyScratchCard, std::move(callback)) {
    Add("lotteryId", lotteryId);
  }
};

class ScratchSlotRequest : public Request {
 public:
  ScratchSlotRequest(int scratchCardId, int slotIndex) : Request(NetworkRequestScratchCards::ScratchSlot) {
    Add("scratchCardId", scratchCardId);
    Add("slotIndex", slotIndex);
  }
};

class GetCardAwardsRequest : public Request {
 public:
  explicit GetCardAwardsRequest(int scratchCardId) : Request(NetworkRequestScratchCards::GetCardAwards) {
    Add("scratchCardId", scratchCardId);
  }
};
