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

// An event is a list: its name, then its arguments.
std::optional<std::string> WhoComes(const SocketIoPacket& asked) {
  auto* event = asked.data.As<Json::Array>();
  auto* name = event && event->size() > 1 ? event->front().As<std::string>() : nullptr;
  auto* arguments = name && *name == "authenticate" ? (*event)[1].As<Json::Object>() : nullptr;
  const Json* id = arguments ? arguments->Find("userId") : nullptr;
  auto* text = id ? id->As<std::string>() : nullptr;
  return text ? std::optional(*text) : std::nullopt;
}

}  // namespace

asio::awaitable<void> PushDoor::Serve(Socket& socket, boost::beast::http::request<boost::beast::http::string_body> opening) {
  Connection connection(socket);
  co_await connection.async_accept(opening, asio::use_awaitable);
  // It never falls silent by itself, so nobody has to ask whether it lives.
  Say(connection, {Kind::Open, {}, Json::Parse(R"({"sid": "practice", "pingInterval": 1000000000, "pingTimeout": 1000000000})")});
  auto place = connections.insert(connections.end(), {&connection, ""});
  try {
    for (boost::beast::flat_buffer buffer;; buffer.clear()) {
      co_await connection.async_read(buffer, asio::use_awaitable);
      auto asked = SocketIoPacket::Parse(boost::beast::buffers_to_string(buffer.data()));
      if (auto id = WhoComes(asked)) place->playerId = *id;
      if (asked.kind == Kind::Connect || asked.id) Say(connection, AnswerTo(asked));
    }
  } catch (const std::exception&) {
    // it has gone
  }
  connections.erase(place);
}

void PushDoor::Send(const Json& message, std::optional<int> playerId) {
  Json::Object event;
  event["message"] = message;
  SocketIoPacket packet{Kind::Event, {}, Json::Array{"acceptEvent", 0, Json(std::move(event)).Write()}};
  for (auto& [connection, listener] : connections) {
    if (!playerId || listener == std::to_string(*playerId)) Say(*connection, packet);
  }
}

}  // namespace practice
