/*
 * Sends queued messages one after the other and takes each answer through its checks to its
 * request. SendRequest starts ProcessQueue, which sends a message, waits for the reply and calls
 * Finish; there Read checks signature and form, and HandOver calls the request. Each message sent
 * also starts Watch, which reports a slow connection first and ends the session if it hangs.
 * Failed messages meet in OnNetFail, which picks a status by the kind of error and ends in
 * SetForceReload. Once `canSendRequests` is false, it stays so for the life of the object.
 */
#include "game/net/Network.h"

#include <fmt/format.h>

#include "engine/base/Digest.h"
#include "engine/base/JsonMembers.h"
#include "engine/base/Nulls.h"
#include "engine/web/Reachability.h"
#include "game/base/ExceptionText.h"
#include "game/base/LocalTime.h"
#include "game/base/Logger.h"
#include "game/base/MainController.h"
#include "game/net/AnsweredRequests.h"
#include "game/net/BatchRequest.h"
#include "game/net/DelayedLogSender.h"
#include "game/net/InitRequest.h"
#include "game/net/NetworkController.h"

namespace {

// What the server says went wrong.
NetworkErrorPtr GetError(const Json::Object& answer) {
  auto* exception = ObjectIn(answer, "exception");
  if (!exception) return nullptr;
  std::optional<int32_t> code;
  int number = 0;
  // A missing or unreadable code stays empty, which OnNetFail treats like 0.
  if (auto* json = exception->Find("code"); json && json->Get(number)) code = number;
  std::optional<Json::Object> data;
  if (auto* object = ObjectIn(*exception, "data")) data = *object;
  return std::make_shared<ServerError>(TextIn(*exception, "message"), code, std::move(data));
}

// The answer object of a message, or what is wrong with it.
NetworkErrorPtr Read(const HttpAnswer& reply, Answer& answer) {
  if (!reply.IsGood()) {
    Logger::LogError(
        fmt::format("Network: ProcessResponse: fail {} {}", Reachability::IsOnline() ? "Unknown" : "Network", reply.ErrorText()));
    auto group = Reachability::IsOnline() ? RequestErrorGroup::Unknown : RequestErrorGroup::Network;
    return std::make_shared<SystemError>(group, reply.ErrorText());
  }
  auto signature = reply.headers.find("brm-body-signature");
  // Checked over the raw body before parsing, since the signature covers the bytes as they were
  // sent.
  if (signature == reply.headers.end() || signature->second != Network::CalcHash(reply.body)) {
    return std::make_shared<ServerError>("Exception checking signature: Hash does not match");
  }
  auto message = std::make_shared<Json>();
  try {
    *message = Json::Parse(reply.body);
  } catch (const DataError&) {
    // stays null
  }
  // Catches both broken JSON and valid JSON that is no object, such as [1].
  if (!message->As<Json::Object>()) {
    return std::make_shared<ServerError>(
        "Server response successfully passed hash calculation validation (means is signed correctly), however response json "
        "cannot be deserialized. This indicates that server signed off corrupted (on server side) data string.");
  }
  if (auto error = GetError(*message->As<Json::Object>())) return error;
  auto* response = ObjectIn(*message->As<Json::Object>(), "response");
  if (!response) return std::make_shared<ServerError>("Does't include \"response\" key.");
  // This shared_ptr points to the inner object but owns the whole parsed message, so `response`
  // stays valid as long as the answer is held.
  answer = Answer(message, response);
  return nullptr;
}

}  // namespace

HttpRequest Network::CreateGameRequest(const Json& envelope) {
  HttpRequest request{.url = Server.GameUri(), .method = "POST"};
  request.body = envelope.Write();
  // The signature covers these exact bytes, so the body must not change after this line.
  request.headers = {{HEADER_SIGNATURE, CalcHash(request.body)}};
  return request;
}

std::string Network::CalcHash(std::string_view bytes) { return Digest::HmacMd5(Server.ApplicationKey, bytes); }

void Network::SendRequest(std::unique_ptr<BaseRequest> message) {
  // After an end the message is destroyed here, and its request hears nothing, not even an error.
  if (!canSendRequests) return;
  requestsQueue.push_back(std::move(message));
  // One routine at a time: a message added during a wait is found by the running loop.
  if (!processingRequests) routines.Start(ProcessQueue());
}

Routine Network::ProcessQueue() {
  processingRequests = true;
  while (!requestsQueue.empty()) {
    current = std::move(requestsQueue.front());
    requestsQueue.pop_front();
    if (!Send(*current)) break;
    HttpAnswer reply = co_await exchange;
    try {
      Finish(*current, reply);
    } catch (...) {
      Report::Error(std::current_exception());  // of those who watch the status; it must not stop the others' calls
    }
  }
  processingRequests = false;
}

bool Network::Send(BaseRequest& message) {
  try {
    message.AddMandatoryParams();
    exchange = HttpClient::Send(CreateGameRequest(message.Envelope()));
    sentAt = Clock::Now();
  } catch (...) {
    Report::Error(std::current_exception());
    OnServerError(message, std::make_shared<ClientError>(std::current_exception()));
    return false;
  }
  // The message itself breaks the silence, so the ping timer starts again only after a good
  // answer.
  ping.Stop();
  watch.Stop();
  // Watch reports a slow answer after 5 s and gives up after 30 s in all; for an InitRequest it is
  // 10 s and 35 s.
  watch = routines.Start(Watch(dynamic_cast<const InitRequest*>(&message) ? FIRST_PING_STAGE_INIT : FIRST_PING_STAGE));
  return true;
}

void Network::Finish(BaseRequest& message, const HttpAnswer& reply) {
  Answer answer;
  if (auto error = Read(reply, answer)) return OnServerError(message, error);

  // The message itself was good, so a failure from here on is one of handling. Unlike
  // OnServerError above, it leaves the queue as it is and only closes it to new messages.
  auto error = HandOver(message, answer);
  AfterAnswer(!error);
  if (!error) return;
  canSendRequests = false;  // what is queued already still goes out
  OnNetFail(error, message);
}

NetworkErrorPtr Network::HandOver(BaseRequest& request, Answer answer) {
  bool isPassedOver = IsPassedOver(*answer);
  if (isPassedOver) Logger::LogError(fmt::format("Network: {} is passed over: {}", request.DescribeMethods(), Json(*answer).Write()));
  try {
    if (!dynamic_cast<BatchRequest*>(&request)) answer = WithoutNulls(std::move(answer));  // a batch hands its answers over one by one
    return request.OnResponse(std::move(answer));
  } catch (...) {
    Report::Error(std::current_exception());
    if (isPassedOver) return nullptr;  // or the next start might end there, too
    return std::make_shared<ClientError>(std::current_exception());
  }
}

// The request hears of the error first. What it throws is caught, so that the session still ends,
// and what it queues meanwhile is cleared with the rest.
void Network::OnServerError(BaseRequest& message, const NetworkErrorPtr& error) {
  try {
    message.OnError(error);
  } catch (...) {
    Report::Error(std::current_exception());
  }
  AfterAnswer(false);
  canSendRequests = false;
  requestsQueue.clear();
  OnNetFail(error, message);
}

void Network::OnNetFail(const NetworkErrorPtr& error, const BaseRequest& message) {
  if (IsEnding(netStatus)) return;  // what still went out may fail, too, but the player has his reason
  std::string request = message.DescribeMethods();
  if (auto* system = dynamic_cast<const SystemError*>(error.get())) {
    bool isOffline = system->errorGroup == RequestErrorGroup::Network;
    return SetForceReloadDetailed(isOffline ? NetStatus::Disconnect : NetStatus::UnknownError, request, nullptr, error->ToString());
  }
  if (auto* client = dynamic_cast<const ClientError*>(error.get())) {
    return SetForceReloadDetailed(NetStatus::ClientException, request, client->exception);
  }
  // An error that is neither of the two kinds above must be a ServerError; a new subclass needs
  // its own branch before this cast.
  auto& server = static_cast<const ServerError&>(*error);
  switch (server.code.value_or(0)) {
    case 1:
    case 5:
    case 22: return SetForceReload(NetStatus::MSGINDX, error->ToString());
    case 3: {
      // Used as the end of the ban if the server gives no readable date.
      Moment end = std::chrono::sys_days(std::chrono::year(9999) / 12 / 31);
      int64_t date = 0;
      auto* data = server.additionalData ? server.additionalData->Find("date") : nullptr;
      if (data && data->Get(date)) end = TimeManager::TimestampToDateTime(date);
      return SetForceReload(NetStatus::Banned, fmt::format("{:%Y-%m-%d}", LocalTime(end).date));
    }
    default:
      if (auto* text = server.additionalData ? server.additionalData->Find("text") : nullptr; text && text->As<std::string>()) {
        // Set before the status changes, so that listeners to the event can read it.
        ReasonForPlayer = *text->As<std::string>();
      }
      return SetForceReloadDetailed(NetStatus::OtherServerError, request, nullptr, error->ToString());
  }
}

void Network::AfterAnswer(bool isGood) {
  watch.Stop();
  // The request's own handling may have ended the session; then nothing is raised and no ping is
  // started.
  if (!isGood || IsEnding(netStatus)) return;
  OnGoodAnswer.Raise();
  if (netStatus == NetStatus::SlowPing) {
    netStatus = NetStatus::Normal;
    OnNetStatusChange.Raise(NetStatus::Normal, "");
  }
  isSlowNetwork = false;
  ping.Stop();
  auto main = MainController::Instance();
  // Each good answer starts the wait afresh, so a ping comes after 40 s of silence, or after 5 s
  // while loading.
  ping = routines.Start(PingAfter(main && main->IsLoading() ? PING_CHECK_TIME_ON_LOADING : PING_CHECK_TIME));
}

void Network::SetForceReload(NetStatus status, const std::string& text) {
  if (!IsEnding(status)) {
    throw std::invalid_argument("Network: SetStatus error: status normal & slow ping are handled by Network internally");
  }
  if (IsEnding(netStatus)) return;
  // Set before the event is raised: a listener that calls back with another reason then stops at
  // the check above.
  netStatus = status;
  Logger::LogError(fmt::format("Network> ProcessError: [{}] {}", NameOf(status), text));
  // Stored before the event, so the record exists whatever a listener does. Disconnect and
  // WrongVersion leave none.
  if (status == NetStatus::Banned) {
    DelayedLogSender::Instance().AddLog(fmt::format("ContactUs [{}] {}", NameOf(status), text));
  } else if (status != NetStatus::Disconnect && status != NetStatus::WrongVersion) {
    DelayedLogSender::Instance().AddLog(fmt::format("ForceReload [{}] {}", NameOf(status), text));
  }
  OnNetStatusChange.Raise(status, text);
}

void Network::SetForceReloadDetailed(NetStatus status, const std::string& requestText, std::exception_ptr exception,
                                     std::string userMessage) {
  if (status == NetStatus::SlowPing) throw std::invalid_argument("Use SetSlowPing");
  if (status == NetStatus::Normal) throw std::invalid_argument("Use SetNormalPing");
  if (userMessage.empty()) userMessage = exception ? ExceptionText::TypeName(exception) : "Exception";
  SetForceReload(status, fmt::format("{} {} while waiting response for '{}'.\n\n{}", MainController::CurrentLoadingTag(), userMessage,
                                     requestText, ExceptionText::Full(exception)));
}

// A connection that hangs is slow at first, and then it ends the session: without an end every later action would be lost in
// silence.
Routine Network::Watch(Duration patience) {
  co_await RealSeconds(std::chrono::duration<double>(patience).count());
  OnSlowRequest();
  co_await RealSeconds(std::chrono::duration<double>(SECOND_PING_STAGE).count());
  OnHungRequest();
}

void Network::OnSlowRequest() {
  // An ended session stays ended; only Normal may turn into SlowPing.
  if (netStatus != NetStatus::Normal) return;
  isSlowNetwork = true;
  netStatus = NetStatus::SlowPing;
  OnNetStatusChange.Raise(NetStatus::SlowPing, "");
}

void Network::OnHungRequest() {
  // Aborts the exchange before the status changes, so that no late answer reaches the request.
  // Dispose leaves `current` alone, and the lines below still read it.
  Dispose();
  bool isInit = dynamic_cast<const InitRequest*>(current.get());
  SetForceReloadDetailed(isInit ? NetStatus::InitFail : NetStatus::Disconnect, isInit ? "Initialize" : current->DescribeMethods());
}

Routine Network::PingAfter(Duration silence) {
  co_await RealSeconds(std::chrono::duration<double>(silence).count());
  controller.Request().Ping();
}

void Network::Dispose() {
  ping.Stop();
  watch.Stop();
  canSendRequests = false;
  requestsQueue.clear();
  exchange.Abort();
  routines.StopAll();
  // StopAll ends ProcessQueue before its last line, so the flag has to be cleared here, or IsIdle
  // would stay false.
  processingRequests = false;
}
