#pragma once
#include <boost/asio/awaitable.hpp>
#include <boost/asio/ip/tcp.hpp>
#include <boost/beast/http/string_body.hpp>
#include <boost/beast/websocket.hpp>
#include <deque>
#include <list>
#include <optional>

#include "engine/base/Json.h"
#include "engine/base/Workers.h"

namespace practice {

// Where the game waits to hear what friends do. All of it happens on the thread of the web server, which waits for nobody.
class PushDoor {
 public:
  using Socket = boost::asio::ip::tcp::socket;
  using Opening = boost::beast::http::request<boost::beast::http::string_body>;

  static constexpr const char* path = "/socket.io/";

  // A page in a browser names where it comes from. The game doesn't, and nobody else has any business here.
  static bool IsWelcome(const Opening& opening) { return opening.find("Origin") == opening.end(); }

  boost::asio::awaitable<void> Serve(Socket& socket, Opening opening);
  void Send(const Json& message, std::optional<int> playerId);  // to that player, or to everybody who is connected

 private:
  struct Listener {
    explicit Listener(Socket& socket) : connection(socket) {}

    boost::beast::websocket::stream<Socket&> connection;
    std::string playerId;  // as he has told it with "authenticate"
    std::deque<std::string> waiting;
    bool isWriting = false;
    int pings = 0;                                     // that nobody has answered yet
    std::shared_ptr<void> unheard = Workers::Begin();  // as long as something is on its way to the game
  };
  static constexpr size_t mostWaiting = 1000;

  static void Say(Listener& listener, std::string message);
  static boost::asio::awaitable<void> Write(Listener& listener);

  std::list<Listener*> listeners;
};

}  // namespace practice
