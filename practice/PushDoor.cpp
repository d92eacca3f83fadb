#include "practice/PushDoor.h"

#include <boost/asio/buffer.hpp>
#include <boost/asio/use_awaitable.hpp>
#include <boost/beast/core/buffers_to_string.hpp>
#include <boost/beast/core/flat_buffer.hpp>

#include "engine/web/SocketIo.h"

namespace practice {

namespace asio = boost::asio;
using Kind = SocketIoPacket::Kind;

namespace {

template <class Connection>
void Say(Connection& connection, const SocketIoPacket& packet) {
  connection.write(asio::buffer(packet.Write()));
}

SocketIoPacket AnswerTo(const SocketIoPacket& asked) {
  Json::Object good;
  good["success"] = true;
  if (asked.kind == Kind::Event && asked.id) return {Kind::Acknowledgement, asked.id, Json::Array{good}};
  return {Kind::Connect, {}, Json::Parse(R"({"sid": "practice"})")};
}

}  // namespace

asio::awaitable<void> PushDoor::Serve(Socket& socket, boost::beast::http::request<boost::beast::http::string_body> opening) {
  Connection connection(socket);
  co_await connection.async_accept(opening, asio::use_awaitable);
  // It never falls silent by itself, so nobody has to ask whether it lives.
  Say(connection, {Kind::Open, {}, Json::Parse(R"({"sid": "practice", "pingInterval": 1000000000, "pingTimeout": 1000000000})")});
  auto place = connections.insert(connections.end(), &connection);
  try {
    for (boost::beast::flat_buffer buffer;; buffer.clear()) {
      co_await connection.async_read(buffer, asio::use_awaitable);
      auto asked = SocketIoPacket::Parse(boost::beast::buffers_to_string(buffer.data()));
      if (asked.kind == Kind::Connect || asked.id) Say(connection, AnswerTo(asked));
    }
  } catch (const std::exception&) {
    // it has gone
  }
  connections.erase(place);
}

void PushDoor::Send(const std::string& message) {
  Json::Object event;
  event["message"] = Json::Parse(message);
  SocketIoPacket packet{Kind::Event, {}, Json::Array{"acceptEvent", 0, Json(std::move(event)).Write()}};
  for (auto* connection : connections) Say(*connection, packet);
}

}  // namespace practice
