#pragma once
#include <map>

#include "engine/base/Callback.h"
#include "engine/base/Json.h"
#include "engine/web/WebSocket.h"

// One message of Socket.IO (revision 5) in the frame of Engine.IO (revision 4), as it travels over the WebSocket. Both sides of a
// connection can use it.
struct SocketIoPacket {
  enum class Kind {
    Open,
    Close,
    Ping,
    Pong,  // of the frame
    Connect,
    Disconnect,
    Event,
    Acknowledgement,
    ConnectError  // of the root socket
  };

  Kind kind = Kind::Ping;
  std::optional<uint64_t> id;  // of an event that wants an acknowledgement, and of that acknowledgement
  Json data;                   // an event's name and arguments, an acknowledgement's arguments, what a connection is told

  std::string Write() const;
  static SocketIoPacket Parse(std::string_view text);  // throws DataError
};

// A Socket.IO connection with its root socket. There is no way back from an error: the owner makes a new one.
//
//   socket = std::make_unique<SocketIo>("https://host/socket.io/");
//   socket->On("acceptEvent", this, &PushMessenger::OnMessage);
//   socket->OnError.On(this, &PushMessenger::OnError);
//   socket->Emit("authenticate", {arguments}, {this, &PushMessenger::Authenticate});
class SocketIo : public Living {
 public:
  Event<std::string> OnError;  // the connection could not be made, or has ended; at most once

  explicit SocketIo(const std::string& url);

  // What is emitted before the connection stands goes out as soon as it does.
  void Emit(const std::string& event, Json::Array arguments, Callback<Json::Array> acknowledged = {});

  template <class Owner, class Call>
  Subscription On(const std::string& event, Owner* owner, Call call) {
    return heard[event].On(owner, call);
  }

 private:
  void Receive(const std::string& text);
  void Handle(SocketIoPacket packet);
  void Hear(Json::Array event, std::optional<uint64_t> id);
  void Watch();
  void Fail(const std::string& why);
  void Send(const SocketIoPacket& packet);

  std::unique_ptr<WebSocket> socket;
  std::map<std::string, Event<Json::Array>> heard;
  std::map<uint64_t, Callback<Json::Array>> acknowledgements;
  std::vector<SocketIoPacket> early;
  bool isConnected = false;
  bool hasFailed = false;
  uint64_t lastId = 0;
  double silenceAllowed = 0;  // seconds between two pings of the server
  double lastHeard = 0;
};
