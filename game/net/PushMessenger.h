#pragma once
#include <map>
#include <vector>

#include "engine/base/Json.h"
#include "game/base/Singleton.h"
#include "game/base/TimerManager.h"

class SocketIo;

// Hears from the server what friends do, without asking. Until the player is logged in to the game's own network, messages wait.
//
//   PushMessenger::Instance()->Subscribe(PushMessenger::MessageType::wake_up, {this, &WakeUpData::OnFriendWokeUp});
class PushMessenger : public SingletonBehaviour<PushMessenger> {
 public:
  enum class MessageType { remove_friend, decline_request, sent_request, wake_up, accepted_request, accept, create, assist_key, imessage };
  friend constexpr auto NamesOf(MessageType) {
    using enum MessageType;
    return Names<MessageType>({{"remove_friend", remove_friend},
                               {"decline_request", decline_request},
                               {"sent_request", sent_request},
                               {"wake_up", wake_up},
                               {"accepted_request", accepted_request},
                               {"accept", accept},
                               {"create", create},
                               {"assist_key", assist_key},
                               {"imessage", imessage}});
  }
  using Handler = Callback<Json::Object>;  // gets the message

  static constexpr Duration DeltaTime = std::chrono::minutes(1);

  Event<> OnUpdateData;  // messages may have been missed: ask for the whole state; at most once a minute
  static inline Event<> DEBUG_OnConnectionFail, DEBUG_OnConnected;

  PushMessenger();
  ~PushMessenger() override;

  void Init(const Json::Object& profile, std::optional<int> playerId);  // without a dispatcher in it, nothing is ever heard
  void Subscribe(MessageType type, Handler handler) { Actions[type].push_back(std::move(handler)); }
  void OnLoggedIn(bool success);  // to the game's own network, after the game has loaded
  void Dispose();

 private:
  Routine GetPort(std::string address);
  void FireConnectionFail(const std::string& details) const;
  void Connect();
  void Authenticate(const Json::Array& answer);
  void OnError(const std::string& why);
  Duration NextWait();
  void TellToUpdate();
  void AwaitNext();
  void OnTimer();
  void OnMessage(const Json::Array& arguments);
  void ExecuteMessage(const Json::Object& message) const;

  std::map<MessageType, std::vector<Handler>> Actions;
  Json::Object authArgs;
  std::string socketHost;
  std::unique_ptr<SocketIo> manager;
  bool tryingConnect = false;  // the answer to its login is still awaited
  bool readyForActions = false;
  std::vector<Json::Object> savedMessages;

  TimerPtr timer;  // the one that ends first of these two
  std::optional<Moment> connectAt;
  Moment updateAt;
  bool needUpdate = false;
  Moment connectedAt;
  int breaks = 0;  // in a row, of connections that didn't last
  Running lookup;
};
