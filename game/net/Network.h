#pragma once
#include <deque>
#include <memory>

#include "engine/base/Event.h"
#include "engine/base/Routine.h"
#include "game/net/NetStatus.h"
#include "game/net/Request.h"

class ITimer;
class HttpReply;

// The way to the game server for one session. It sends one message at a time, checks each answer and hands it to its request.
// Any failure ends the session: nothing is sent any more, and the status says why.
class Network : public Living {
 public:
  static constexpr Duration FIRST_PING_STAGE = std::chrono::seconds(5);
  static constexpr Duration FIRST_PING_STAGE_INIT = std::chrono::seconds(10);
  static constexpr Duration SECOND_PING_STAGE = std::chrono::seconds(25);
  static constexpr Duration PING_CHECK_TIME_ON_LOADING = std::chrono::seconds(5);
  static constexpr Duration PING_CHECK_TIME = std::chrono::seconds(40);
  static constexpr Duration REQUEST_TIMEOUT = FIRST_PING_STAGE + SECOND_PING_STAGE;

  Event<NetStatus, std::string> OnNetStatusChange;

  ~Network();

  // Without effect once sending has stopped.
  void SendRequest(std::unique_ptr<BaseRequest> message);
  void OnPause(bool paused);
  void Dispose();

  // Ends the session for a reason of the caller. The first reason of a session stays.
  void SetForceReload(NetStatus status, const std::string& text);
  void SetForceReloadDetailed(NetStatus status, const std::string& requestText, std::exception_ptr exception = nullptr,
                              std::string userMessage = {});

  NetStatus Status() const { return netStatus; }
  bool IsSlowNetwork() const { return isSlowNetwork; }
  bool IsIdle() const { return requestsQueue.empty() && !processingRequests; }

 private:
  std::deque<std::unique_ptr<BaseRequest>> requestsQueue;
  NetStatus netStatus = NetStatus::Normal;
  bool canSendRequests = true;
  bool processingRequests = false;
  bool isSlowNetwork = false;
};
