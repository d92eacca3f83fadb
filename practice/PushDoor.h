#pragma once
#include <boost/beast/websocket.hpp>
#include <boost/asio/awaitable.hpp>
#include <boost/asio/ip/tcp.hpp>
#include <boost/beast/http/string_body.hpp>
#include <list>
#include <optional>

#include "engine/base/Json.h"

namespace practice {

// Where the game waits to hear what friends do. All of it happens on the thread of the web server.
class PushDoor {
 public:
  using Socket = boost::asio::ip::tcp::socket;

  static constexpr const char* path = "/socket.io/";

  boost::asio::awaitable<void> Serve(Socket& socket, boost::beast::http::request<boost::beast::http::string_body> opening);
  void Send(const Json& message, std::optional<int> playerId);  // to that player, or to everybody who is connected

 private:
  using Connection = boost::beast::websocket::stream<Socket&>;

  struct Listener {
    Connection* connection;
    std::string playerId;  // as he has told it with "authenticate"
  };
  std::list<Listener> connections;
};

}  // namespace practice
