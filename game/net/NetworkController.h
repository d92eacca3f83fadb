#pragma once
#include "game/base/NetStatus.h"
#include "game/base/RequestResult.h"
#include "game/base/Singleton.h"
#include "game/net/NetworkRequest.h"
#include "game/net/Request.h"

class BatchingController;
class Network;

// The session with the game server. Everything that the player does goes out through here:
//
//   NetworkController::Instance()->SendRequest(std::make_unique<BuildBuildingRequest>(sceneId, ...), true, false);
//   NetworkController::Instance()->Request().SetCityName("Brimstead");
class NetworkController : public SingletonBehaviour<NetworkController> {
 public:
  NetworkController();
  ~NetworkController() override;
  void Init();  // makes the way to the server, so that others can watch its status from the first message on

  // Opens the session for a device whose player reads this language. The answer is the whole profile of the player; nothing if there
  // was a failure.
  RequestResult<Answer> InitSession(const std::string& platformId, const std::string& language = "en", std::optional<Moment> testDate = {});

  // batch: it joins the next batch, which leaves at once if `now` is set. Otherwise it goes alone, right behind the batch
  // that waits.
  void SendRequest(std::unique_ptr<::Request> request, bool batch, bool now);
  template <class TRequest>  // a JsonRequest
  auto ObserveRequest(std::unique_ptr<TRequest> request) {
    auto result = request->ObserveDeserialized();
    SendRequest(std::move(request), true, false);
    return result;
  }
  void SendCurrentBatch();

  // Ends the session and leads to the error screen for this status.
  void SetForceReload(NetStatus status, const std::string& text = {});
  void CheatForceReload() { SetForceReload(NetStatus::OtherServerError, "Test Force Reload"); }
  bool IsSlowNetwork() const;

  Event<NetStatus, std::string>& OnStatusChange();
  Event<>& OnGoodAnswer();

  bool Initialized() const { return network != nullptr; }
  bool IsIdle() const;  // nothing waits and nothing is under way
  bool IsSending() const;
  Moment SentAt() const;  // the last message, which is the one whose answer is being handled
  const std::optional<std::string>& SessionId() const { return sessionId; }
  std::optional<int> PlayerId() const { return playerId; }
  const std::string& PlatformId() const { return platformId; }
  int NextMsgIndex() { return ++msgIndex; }
  NetworkRequest& Request() { return request; }  // many of the calls; others are classes of their own (Call.h)

  // Whenever the player leaves, everything goes out that still waits.
  void OnApplicationPause(bool paused) override;
  void OnApplicationQuit() override;
  Event<> OnLeaving;       // the program or the session ends: what is shown before it counts has to count now
  void AnnounceLeaving();  // a fault in it keeps nobody here
  void Dispose();          // before the main scene goes: no answer reaches it any more

 private:
  void OnInitResponse(const NetResponse& response);
  void SendAllAndWait();

  std::string platformId;
  std::optional<std::string> sessionId;
  std::optional<int> playerId;
  int msgIndex = 0;
  NetworkRequest request{*this};
  std::unique_ptr<Network> network;
  std::unique_ptr<BatchingController> batching;
  RequestResult<Answer> session;
  bool disposed = false;
};
