/*
 * Reads the server's answers for requests that need more than the raw JSON, and builds the
 * messages that settle requests and gifts. Each ProcessResponse turns the answer into typed
 * values, hands them to the stored callback and returns null for no network error. The factories
 * of ResolveRequestRequest all end in one constructor and differ in which list they fill.
 */
#include "game/features/social/FriendRequests.h"

#include "game/base/MainController.h"
#include "game/features/social/Friend.h"

NetworkErrorPtr GetUserHashRequest::ProcessResponse(const Json::Object& answer) {
  // A call that was passed over still gets its callback, with an empty Response, so the caller
  // isn't left waiting.
  if (IsPassedOver(answer)) return callback({}), nullptr;
  auto* info = Needed(answer, "hashInfo").As<Json::Object>();
  if (!info) throw DataError("hashInfo", "expected an object");
  auto end = Read<int64_t>(*info, "expiration");
  // The server sends the end in its own time. It is converted so that callers can compare it with
  // the client's clock.
  callback({TextIn(*info, "hash"), MainController::Instance()->TimeManager()->ServerTimestampToClientTime(end)});
  return nullptr;
}

NetworkErrorPtr SendFriendRequestRequest::ProcessResponse(const Json::Object& answer) {
  Response response{.State = Read<State>(answer, "state"), .HelpsLeft = Friend::HelpsLeft(answer)};
  const Json* reason = answer.Find("reason");
  // The reason may be missing or null; both leave Response.Reason empty.
  if (reason && !reason->IsNull()) response.Reason = Read<Reason>(answer, "reason");
  callback(response);
  return nullptr;
}

ResolveRequestRequest::ResolveRequestRequest(const Ids& accepted, const Ids& granted, std::function<Ids()> expired, ResponseHandler handler)
    : AnsweredRequest(NetworkRequestRequest::ResolveRequest, {}), handler(std::move(handler)) {
  Add("accepted", WriteJson(accepted));
  Add("declined", nullptr);
  // The expired ids are fetched when the message is written, not now, so ids that come in between
  // are still included. Without a function the list is empty.
  AddLate("expired", [expired = std::move(expired)] { return WriteJson(expired ? expired() : Ids()); });
  Add("granted", WriteJson(granted));
}

std::unique_ptr<ResolveRequestRequest> ResolveRequestRequest::AcceptRequest(int requestId) {
  // The empty handler means that nobody hears which ids the server accepted.
  return std::make_unique<ResolveRequestRequest>(Ids{requestId}, Ids(), nullptr, ResponseHandler());
}

std::unique_ptr<ResolveRequestRequest> ResolveRequestRequest::ReceiveGift(int requestId, Callback<bool> callback) {
  auto handler = ResponseHandler::OfValues([requestId, callback = std::move(callback)](const Ids&, const Ids& granted) {
    // The gift counts as received only if the server lists it: for request 7, granted [5, 7] gives
    // true and [5] gives false.
    callback(std::ranges::find(granted, requestId) != granted.end());
  });
  return std::make_unique<ResolveRequestRequest>(Ids(), Ids{requestId}, nullptr, std::move(handler));
}

std::unique_ptr<ResolveRequestRequest> ResolveRequestRequest::Expire(int requestId) {
  // Wraps the fixed id in a function, so both forms of Expire take the same late path.
  return Expire([requestId] { return Ids{requestId}; });
}

std::unique_ptr<ResolveRequestRequest> ResolveRequestRequest::Expire(std::function<Ids()> requestIds) {
  return std::make_unique<ResolveRequestRequest>(Ids(), Ids(), std::move(requestIds), ResponseHandler());
}

NetworkErrorPtr ResolveRequestRequest::ProcessResponse(const Json::Object& answer) {
  if (!handler) return nullptr;
  // A list that the answer leaves out counts as empty, so the handler gets both lists in any case.
  auto ids = [&](std::string_view name) { return answer.Find(name) ? Read<Ids>(answer, name) : Ids(); };
  handler(ids("accepted"), ids("granted"));
  return nullptr;
}
