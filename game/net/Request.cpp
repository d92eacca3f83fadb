/*
 * Builds the messages to the server and delivers their outcomes. Data is gathered by Add,
 * completed by AddMandatoryParams and wrapped by Envelope. Success and failure both end in
 * OnResult, which stores the outcome, then tells the observers and last the callback.
 */
#include "game/net/Request.h"

#include "game/base/BuildConfig.h"
#include "game/net/NetworkController.h"

BaseRequest::BaseRequest(RequestActionType action, Json::Object data, Callback<NetResponse> callback)
    : data(std::move(data)), action(action), callback(std::move(callback)) {}

// Meant to run once per request: a second run would throw in Add, and each run uses up a message
// index.
void BaseRequest::AddMandatoryParams() {
  auto controller = NetworkController::Instance();
  Add("platform_id", controller->PlatformId());
  Add("msgidx", controller->NextMsgIndex());
}

Json BaseRequest::Envelope() const {
  Json::Object envelope;
  envelope["action"] = NameOf(action);
  envelope["data"] = data;
  return envelope;
}

NetworkErrorPtr BaseRequest::OnResponse(Answer answer) {
  // An answer can still be an error if ProcessResponse finds one; the version here accepts
  // everything.
  if (auto error = ProcessResponse(*answer)) {
    OnError(error);
    return error;
  }
  OnResult({nullptr, std::move(answer)});
  return nullptr;
}

void BaseRequest::OnError(NetworkErrorPtr error) { OnResult({std::move(error), nullptr}); }

Stream<NetResponse> BaseRequest::Observe() {
  if (!observed) observed.emplace();
  return *observed;
}

NetworkErrorPtr BaseRequest::ProcessResponse(const Json::Object&) { return nullptr; }

void BaseRequest::Add(std::string_view key, Json value) {
  if (data.Find(key)) throw std::invalid_argument("the request holds \"" + std::string(key) + "\" already");
  data[key] = std::move(value);
}

void BaseRequest::OnResult(const NetResponse& outcome) {
  result = outcome;
  // The stream is taken out before it is told, so an observer who calls Observe meanwhile gets a
  // new one.
  if (auto subject = std::exchange(observed, std::nullopt)) {
    subject->Next(outcome);
    subject->Complete();
  }
  callback(outcome);
}

void SessionRequest::AddMandatoryParams() {
  BaseRequest::AddMandatoryParams();
  auto controller = NetworkController::Instance();
  Add("sid", controller->SessionId() ? Json(*controller->SessionId()) : Json());
  Add("game_id", controller->PlayerId() ? Json(*controller->PlayerId()) : Json());
}

Request::Request(RequestMethod method, Json::Object data, Callback<NetResponse> callback)
    : SessionRequest(RequestActionType::execute, std::move(data), std::move(callback)), method(std::move(method)) {
  // `this->` is needed: the parameter of the same name has been moved from.
  Add("method", this->method.ServerMethodName());
}

Stream<Unit> JsonRequest<void>::ObserveDeserialized() {
  return Observe().Where([](const NetResponse& outcome) { return !outcome.error; }).SelectUnit();
}

int BaseRequest::GetDeviceType() { return int(BuildConfig::Store); }

std::string BaseRequest::GetPlatform() {
  constexpr const char* names[] = {"apple", "googleplay", "amazon"};
  // The store's number picks the name: 0 gives "apple", 2 "amazon".
  return names[GetDeviceType()];
}
