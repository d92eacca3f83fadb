/*
 * Plays Socket.IO conversations between the client and a scripted websocket server on a thread of
 * its own. The server opens each connection, then runs the script it was given, while the test
 * steps frames until the client has told what is expected. Scripts depend on order: each Hear
 * waits for the client's next packet.
 */
#include "engine/web/SocketIo.h"

#include <gmock/gmock.h>
#include <gtest/gtest.h>

#include <boost/asio/ip/tcp.hpp>
#include <boost/beast/core.hpp>
#include <boost/beast/websocket.hpp>
#include <thread>

#include "engine/scene/Frame.h"

namespace {

namespace asio = boost::asio;
using Kind = SocketIoPacket::Kind;

// The other end of one connection.
class Server {
 public:
  using Socket = boost::beast::websocket::stream<asio::ip::tcp::socket>;

  // The thread starts in the body, when the other members are ready for it. The Open packet
  // announces a ping every 100 ms with 50 ms of grace, short enough to test silence quickly. A
  // client that hangs up makes Hear throw, which is the normal end of a script; uncaught, it would
  // end the process.
  explicit Server(std::function<void(Server&)> play) {
    thread = std::thread([this, play] {
      try {
        acceptor.accept(socket.next_layer());
        socket.accept();
        Say({Kind::Open, {}, Json::Parse(R"({"sid": "x", "pingInterval": 100, "pingTimeout": 50})")});
        play(*this);
      } catch (const boost::system::system_error&) {
      }
    });
  }
  // Waits for the script to finish, so the client has to be gone by then if the script is still
  // listening.
  ~Server() { thread.join(); }

  std::string Url() const { return "http://127.0.0.1:" + std::to_string(acceptor.local_endpoint().port()) + "/socket.io/"; }
  void Say(const SocketIoPacket& packet) {
    std::string text = packet.Write();
    socket.write(asio::buffer(text));
  }
  SocketIoPacket Hear() {
    boost::beast::flat_buffer buffer;
    socket.read(buffer);
    return SocketIoPacket::Parse(boost::beast::buffers_to_string(buffer.data()));
  }

 private:
  asio::io_context context;
  // Port 0 lets the system choose a free one. Listening begins here, so a client may connect
  // before the thread gets to accept.
  asio::ip::tcp::acceptor acceptor{context, {asio::ip::address_v4::loopback(), 0}};
  Socket socket{context};
  std::thread thread;
};

template <class IsOver>
void PlayUntil(IsOver isOver) {
  for (int i = 0; i < 2000 && !isOver(); ++i) {
    std::this_thread::sleep_for(std::chrono::milliseconds(1));
    Frame::Step(0.001);
  }
}

TEST(SocketIo, TalksInBothDirections) {
  // The first packet heard is the client's request to connect, and the one after the ping is its
  // reply. The acknowledgement repeats the id of the event and sends its data back within an
  // array, hence the double brackets in the expected answer.
  Server server([](Server& server) {
    server.Hear();
    server.Say({Kind::Connect, {}, Json::Parse(R"({"sid": "y"})")});
    SocketIoPacket asked = server.Hear();
    server.Say({Kind::Acknowledgement, asked.id, Json::Array{asked.data}});
    server.Say({Kind::Ping});
    server.Hear();
    server.Say({Kind::Event, {}, Json::Array{"acceptEvent", 1, "{}"}});
    server.Hear();  // the end
  });
  struct : Living {
    std::vector<std::string> heard;
    void Accept(const Json::Array& arguments) { heard.push_back("event " + Json(arguments).Write()); }
  } game;
  SocketIo socket(server.Url());
  socket.On("acceptEvent", &game, &decltype(game)::Accept);
  socket.Emit("authenticate", {Json::Object()},
              {&game, [&](const Json::Array& arguments) { game.heard.push_back("answer " + Json(arguments).Write()); }});
  PlayUntil([&] { return game.heard.size() == 2; });
  EXPECT_EQ(game.heard, (std::vector<std::string>{R"(answer [["authenticate",{}]])", R"(event [1,"{}"])"}));
}

TEST(SocketIo, TellsItsEndOnceAndItsOwnerMayReplaceItThen) {
  auto playTo = [](const std::string& url) {
    struct : Living {
      std::unique_ptr<SocketIo> socket;
      std::vector<std::string> errors;
    } game;
    game.socket = std::make_unique<SocketIo>(url);
    game.socket->OnError.On(&game, [&](const std::string& error) {
      game.errors.push_back(error);
      // Destroys the socket in the middle of its own callback, which it has to survive.
      game.socket.reset();
    });
    PlayUntil([&] { return !game.errors.empty(); });
    return game.errors;
  };
  auto silence = [](Server& server) { server.Hear(), server.Hear(); };
  // The temporary server lives until the end of the statement, so it is joined after playTo has
  // dropped the client. This script never pings, and the client gives up by itself.
  EXPECT_EQ(playTo(Server(silence).Url()), std::vector<std::string>{"the server has fallen silent"});
  EXPECT_EQ(playTo(Server([](Server& server) { server.Say({Kind::ConnectError}); }).Url()).size(), 1u);
  EXPECT_EQ(playTo(Server([](Server&) {}).Url()).size(), 1u);
  // Nobody is expected to listen on this port, and the next one is no address at all. Both must be
  // reported through OnError like a lost connection.
  EXPECT_EQ(playTo("http://127.0.0.1:1/").size(), 1u);
  EXPECT_EQ(playTo("no address").size(), 1u);
}

}  // namespace
