#pragma once
#include "engine/scene/SceneObject.h"
#include "game/net/BatchingController.h"
#include "game/net/Network.h"
#include "game/net/NetworkRequest.h"
#include "game/net/Request.h"

// The session with the game server. Everything that the player does goes out through here:
//
//   NetworkController::Instance()->SendRequest(std::make_unique<BuildBuildingRequest>(sceneId, ...), true, false);
//   NetworkController::Instance()->Request().SetCityName("Brimstead");
class NetworkController : public Component {
 public:
  static NetworkController* Instance();

  void OnCreate() override;
  void OnDestroy() override;

  // Opens the session. The answer is the whole profile of the player; nothing if there was a failure.
  RequestResult<Answer> InitSession(const std::string& platformId, std::optional<Moment> testDate = {});

  // batch: it joins the next batch, which leaves at once if `now` is set. Otherwise it goes alone, right behind the batch that waits.
  void SendRequest(std::unique_ptr<::Request> request, bool batch, bool now);
  template <class TResult>
  auto ObserveRequest(std::unique_ptr<JsonRequest<TResult>> request) {
    auto result = request->ObserveDeserialized();
    SendRequest(std::move(request), true, false);
    return result;
  }
  void SendCurrentBatch();

  // Ends the session and leads to the error screen for this status.
  void SetForceReload(NetStatus status, const std::string& text = {});
  void CheatForceReload();
  bool IsSlowNetwork() const;

  bool Initialized() const { return network != nullptr; }
  const std::optional<std::string>& SessionId() const { return sessionId; }
  std::optional<int> PlayerId() const { return playerId; }
  const std::string& PlatformId() const { return platformId; }
  int NextMsgIndex() { return ++msgIndex; }
  NetworkRequest& Request() { return request; }

  void OnApplicationPause(bool paused);
  void Dispose();  // before the main scene goes: no answer reaches it any more

 private:
  void OnInitResponse(const NetResponse& response, RequestResult<Answer> result);

  std::string platformId;
  std::optional<std::string> sessionId;
  std::optional<int> playerId;
  int msgIndex = 0;
  NetworkRequest request{*this};
  std::unique_ptr<Network> network;
  std::unique_ptr<BatchingController> batching;
  bool disposed = false;
};
