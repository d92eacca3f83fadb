/*
 * Owns Network and BatchingController and decides how each request travels. InitSession creates
 * both if needed, resets the session's data and sends an InitRequest; OnInitResponse takes the ids
 * from the answer and hands the profile on. SendRequest passes calls to the batch or straight to
 * Network. On quitting, SendAllAndWait blocks the thread for about a second at most, to get the
 * last calls out. Once `disposed` is set, InitSession throws.
 */
#include "game/net/NetworkController.h"

#include <thread>

#include "engine/base/JsonMembers.h"
#include "engine/base/Workers.h"
#include "game/base/CrashReportHelper.h"
#include "game/base/PlatformServicesInitializer.h"
#include "game/net/BatchingController.h"
#include "game/net/InitRequest.h"
#include "game/net/Network.h"
#include "game/net/PushMessenger.h"

// Defined here, where Network and BatchingController are complete types, as their unique_ptr
// members need for deleting them.
NetworkController::NetworkController() = default;
NetworkController::~NetworkController() = default;

void NetworkController::SendCurrentBatch() { batching->SendAll(); }
void NetworkController::SetForceReload(NetStatus status, const std::string& text) { network->SetForceReload(status, text); }
// This and the next two may be asked before Init, when there is no network yet; the two events
// below may not.
bool NetworkController::IsSlowNetwork() const { return network && network->IsSlowNetwork(); }
bool NetworkController::IsSending() const { return network && !network->IsIdle(); }
Moment NetworkController::SentAt() const { return network ? network->SentAt() : Moment(); }
Event<NetStatus, std::string>& NetworkController::OnStatusChange() { return network->OnNetStatusChange; }
Event<>& NetworkController::OnGoodAnswer() { return network->OnGoodAnswer; }

RequestResult<Answer> NetworkController::InitSession(const std::string& id, const std::string& language, std::optional<Moment> testDate) {
  if (disposed) throw std::logic_error("attempt to InitSession using disposed NetworkController");
  Init();
  platformId = id;
  sessionId.reset();
  msgIndex = 1;
  session = {};
  network->SendRequest(std::make_unique<InitRequest>(language, testDate, Callback<NetResponse>(this, &NetworkController::OnInitResponse)));
  return session;
}

void NetworkController::Init() {
  if (Initialized()) return;
  network = std::make_unique<Network>(*this);
  batching = std::make_unique<BatchingController>(*network);
}

void NetworkController::OnInitResponse(const NetResponse& response) {
  if (response.error) return session.OnResult(nullptr);
  auto& answer = *response.response;
  sessionId = NeededMember<std::string>(answer, "sid");
  playerId = Member<std::optional<int>>(NeededObject(answer, "player"), "player_id");
  auto tellWhoPlays = [this] { CrashReportHelper::Instance().UpdateData(playerId, sessionId); };
  tellWhoPlays();
  PlatformServicesInitializer::Instance().OnInitialized.On(this, tellWhoPlays);  // the service may start late
  Ref messenger(&Object().GetOrAdd<PushMessenger>());                            // features subscribe as soon as they have the profile
  session.OnResult(response.response);
  // Listeners to the result may have removed the messenger or disposed the controller by now.
  if (messenger && !disposed) messenger->Init(*response.response, playerId);
}

void NetworkController::SendRequest(std::unique_ptr<::Request> message, bool batch, bool now) {
  if (!batch) {
    // What was batched earlier goes first, so the order of the calls is kept.
    batching->SendAll();
    return network->SendRequest(std::move(message));
  }
  batching->DoBatchAction(std::move(message));
  if (now) batching->SendAll();
}

bool NetworkController::IsIdle() const { return !network || (batching->IsEmpty() && network->IsIdle()); }

void NetworkController::OnApplicationPause(bool paused) {
  if (paused && Initialized() && !disposed) batching->SendAll();
}

// The last answers may bring what still has to be told.
void NetworkController::OnApplicationQuit() {
  if (!Initialized() || disposed) return;
  SendAllAndWait();
  // Answers handled during the wait may have disposed the controller.
  if (disposed) return;
  AnnounceLeaving();
  SendAllAndWait();
}

void NetworkController::AnnounceLeaving() {
  for (int round = 0; round < 2; ++round) {  // what counts now may bring a new level, which has awards of its own
    try {
      OnLeaving.Raise();
    } catch (...) {
      Report::Error(std::current_exception());
    }
  }
}

// The last actions shall reach the server if it answers soon, and what the answers lead to as well.
void NetworkController::SendAllAndWait() {
  auto patienceEnds = Clock::Real() + std::chrono::seconds(1);
  batching->SendAll();
  while (!IsIdle() && Clock::Real() < patienceEnds) {
    std::this_thread::sleep_for(std::chrono::milliseconds(2));
    // This thread is held in the loop, so it has to deliver results by itself, or no answer would
    // be handled and IsIdle would stay false.
    Workers::DeliverResults();
    // Answers may have queued new calls, which would otherwise sit out their 1.5 s, longer than
    // the whole wait here.
    batching->SendAll();
  }
}

void NetworkController::Dispose() {
  if (auto messenger = PushMessenger::Instance()) messenger->Dispose();
  // Sets the flag even without a network; a second call ends here.
  if (std::exchange(disposed, true) || !Initialized()) return;
  network->Dispose();
}
