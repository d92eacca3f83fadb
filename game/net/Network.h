#pragma once
#include <deque>
#include <memory>

#include "engine/base/Event.h"
#include "engine/base/Routine.h"
#include "engine/web/HttpClient.h"
#include "game/base/NetStatus.h"
#include "game/net/Request.h"
#include "game/net/ServerDescription.h"

class NetworkController;

// The way to the game server for one session. It sends one message at a time, checks each answer and hands it to its
// request. Any failure ends the session: nothing is sent any more, and the status says why.
class Network : public Living {
 public:
  static constexpr Duration FIRST_PING_STAGE = std::chrono::seconds(5);
  static constexpr Duration FIRST_PING_STAGE_INIT = std::chrono::seconds(10);
  static constexpr Duration SECOND_PING_STAGE = std::chrono::seconds(25);
  static constexpr Duration PING_CHECK_TIME_ON_LOADING = std::chrono::seconds(5);
  static constexpr Duration PING_CHECK_TIME = std::chrono::seconds(40);
  static constexpr Duration REQUEST_TIMEOUT = FIRST_PING_STAGE + SECOND_PING_STAGE;
  static constexpr const char* HEADER_SIGNATURE = "BRM-Body-Signature";

  static inline ServerDescription Server;
  static inline std::string ReasonForPlayer;  // the key of a text, if the server has told one with its last refusal

  static HttpRequest CreateGameRequest(const Json& envelope);
  static std::string CalcHash(std::string_view bytes);  // the signature of a message or of its answer

  explicit Network(NetworkController& controller) : controller(controller) {}
  ~Network() { Dispose(); }

  Event<NetStatus, std::string> OnNetStatusChange;
  Event<> OnGoodAnswer;

  // Without effect once sending has stopped.
  void SendRequest(std::unique_ptr<BaseRequest> message);
  void Dispose();  // no answer comes any more

  // Ends the session for a reason of the caller. The first reason of a session stays.
  void SetForceReload(NetStatus status, const std::string& text);
  void SetForceReloadDetailed(NetStatus status, const std::string& requestText, std::exception_ptr exception = nullptr,
                              std::string userMessage = {});

  NetStatus Status() const { return netStatus; }
  bool IsSlowNetwork() const { return isSlowNetwork; }
  bool IsIdle() const { return !processingRequests; }
  Moment SentAt() const { return sentAt; }

  // Gives a request its answer. What goes wrong there comes back as an error.
  static NetworkErrorPtr HandOver(BaseRequest& request, Answer answer);

 private:
  Routine ProcessQueue();
  bool Send(BaseRequest& message);
  void Finish(BaseRequest& message, const HttpAnswer& reply);
  void OnServerError(BaseRequest& message, const NetworkErrorPtr& error);
  void OnNetFail(const NetworkErrorPtr& error, const BaseRequest& message);
  void AfterAnswer(bool isGood);

  Routine Watch(Duration patience);
  void OnSlowRequest();
  void OnHungRequest();
  Routine PingAfter(Duration silence);

  NetworkController& controller;
  std::deque<std::unique_ptr<BaseRequest>> requestsQueue;
  std::unique_ptr<BaseRequest> current;  // on its way, or its answer is being handled
  HttpExchange exchange;
  Moment sentAt;
  RoutineHost routines;
  NetStatus netStatus = NetStatus::Normal;
  bool canSendRequests = true;
  bool processingRequests = false;
  bool isSlowNetwork = false;
  Running watch, ping;  // in real time: a player may set the clock, and leave the game
};
