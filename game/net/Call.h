#pragma once
#include "game/net/AnsweredRequests.h"
#include "game/net/NetworkController.h"

// Sends a call that needs no class of its own, with the next batch, which leaves at once if `now` is set.
inline void SendCall(RequestMethod method, std::initializer_list<std::pair<const char*, Json>> keys, Callback<Json::Object> callback,
                     bool now) {
  class Call : public AnsweredRequest {
   public:
    using AnsweredRequest::Add;
    using AnsweredRequest::AnsweredRequest;
  };
  auto call = std::make_unique<Call>(std::move(method), std::move(callback));
  for (auto& [key, value] : keys) call->Add(key, value);
  NetworkController::Instance()->SendRequest(std::move(call), true, now);
}

// Any other one, with the next batch: Send<SaveEntityRequest>(entity).
template <class TRequest, class... Args>
void Send(Args&&... args) {
  NetworkController::Instance()->SendRequest(std::make_unique<TRequest>(std::forward<Args>(args)...), true, false);
}
