/*
 * Builds the requests that report a promotion's state, store and read its named variables, and ask
 * for its start gifts. The common base puts in the promotion's id, and each request adds its own
 * fields to that. Only the one that reads a variable handles the answer itself.
 */
#pragma once
#include "game/features/promotions/PromotionStatus.h"
#include "game/net/Call.h"
#include "game/net/NetworkController.h"
#include "game/net/Request.h"

// What the server hears of the player's promotions.
namespace PromotionRequests {

class OfPromotion : public Request {
 protected:
  OfPromotion(NetworkRequestPromotion method, int promotionId) : Request(method) { Add("promotion_id", promotionId); }
};

class PromotionStateRequest : public OfPromotion {
 public:
  PromotionStateRequest(int promotionId, PromotionStatus state) : OfPromotion(NetworkRequestPromotion::PromotionState, promotionId) {
    // Sent as text, so the strings in NamesOf are part of the protocol, while the order of the
    // enum is not.
    Add("state", NameOf(state));
  }
};

class SetPromotionVarRequest : public OfPromotion {
 public:
  SetPromotionVarRequest(int promotionId, const std::string& name, Json value)
      : OfPromotion(NetworkRequestPromotion::SetPromotionVar, promotionId) {
    Add("name", name);
    Add("value", std::move(value));
  }
};

class GetPromotionVarRequest : public OfPromotion {
 public:
  // The callback is kept until the answer is processed, so whatever it captures must still be
  // valid then.
  GetPromotionVarRequest(int promotionId, const std::string& name, Callback<Json> callback)
      : OfPromotion(NetworkRequestPromotion::GetPromotionVar, promotionId), callback(std::move(callback)) {
    Add("name", name);
  }

 protected:
  NetworkErrorPtr ProcessResponse(const Json::Object& answer) override {
    const Json* var = answer.Find("var");
    // Runs before the base class looks at the answer, so the caller gets his value even if that
    // then returns an error.
    callback(var ? *var : Json());  // null if the server has none
    return Request::ProcessResponse(answer);
  }

 private:
  Callback<Json> callback;
};

class GiveStartGiftsRequest : public OfPromotion {
 public:
  explicit GiveStartGiftsRequest(int promotionId) : OfPromotion(NetworkRequestPromotion::GiveStartGifts, promotionId) {}
};

}  // namespace PromotionRequests
