/*
 * Holds the WebSocket connections of the game and sends Socket.IO packets through them. Serve runs
 * as long as its connection and does the reading, Say puts a text into the listener's queue, and
 * Write empties that queue in the background. Send reaches the listeners that Serve has entered in
 * the list. They share each Listener without a lock, so all of this must stay on one thread.
 */
#include "practice/PushDoor.h"

#include <boost/asio/buffer.hpp>
#include <boost/asio/co_spawn.hpp>
#include <boost/asio/detached.hpp>
#include <boost/asio/post.hpp>
#include <boost/asio/redirect_error.hpp>
#include <boost/asio/use_awaitable.hpp>
#include <boost/beast/core/buffers_to_string.hpp>
#include <boost/beast/core/flat_buffer.hpp>

#include "engine/base/JsonMembers.h"
#include "engine/web/SocketIo.h"

namespace practice {

namespace asio = boost::asio;
using Kind = SocketIoPacket::Kind;

namespace {

SocketIoPacket AnswerTo(const SocketIoPacket& asked) {
  if (asked.kind == Kind::Event && asked.id) return {Kind::Acknowledgement, asked.id, Json::Array{MakeObject({{"success", true}})}};
  return {Kind::Connect, {}, Json::Parse(R"({"sid": "practice"})")};
}

// An event is a list: its name, then its arguments.
std::optional<std::string> WhoComes(const SocketIoPacket& asked) {
  // Each step yields null once the shape doesn't fit, so a strange event simply names nobody.
  // ["authenticate", {"userId": "1258"}] gives 1258.
  auto* event = asked.data.As<Json::Array>();
  auto* name = event && event->size() > 1 ? event->front().As<std::string>() : nullptr;
  auto* arguments = name && *name == "authenticate" ? (*event)[1].As<Json::Object>() : nullptr;
  const Json* id = arguments ? arguments->Find("userId") : nullptr;
  auto* text = id ? id->As<std::string>() : nullptr;
  return text ? std::optional(*text) : std::nullopt;
}

}  // namespace

asio::awaitable<void> PushDoor::Serve(Socket& socket, Opening opening) {
  Listener listener(socket);
  // Beast calls this only while a read is under way, which the loop below sees to. With two pings
  // out, the first pong leaves one and unheard is kept; the second releases it if nothing waits.
  listener.connection.control_callback([&listener](boost::beast::websocket::frame_type kind, auto) {
    if (kind == boost::beast::websocket::frame_type::pong && --listener.pings == 0 && listener.waiting.empty()) listener.unheard.reset();
  });
  co_await listener.connection.async_accept(opening, asio::use_awaitable);
  // It never falls silent by itself, so nobody has to ask whether it lives.
  Say(listener,
      SocketIoPacket{Kind::Open, {}, Json::Parse(R"({"sid": "practice", "pingInterval": 1000000000, "pingTimeout": 1000000000})")}.Write());
  // Entered only after the opening packet is queued, so no pushed message can overtake it.
  auto place = listeners.insert(listeners.end(), &listener);
  try {
    for (boost::beast::flat_buffer buffer;; buffer.clear()) {
      co_await listener.connection.async_read(buffer, asio::use_awaitable);
      auto asked = SocketIoPacket::Parse(boost::beast::buffers_to_string(buffer.data()));
      if (auto id = WhoComes(asked)) listener.playerId = *id;
      if (asked.kind == Kind::Connect || asked.id) Say(listener, AnswerTo(asked).Write());
    }
  } catch (const std::exception&) {
    // it has gone
  }
  // Out of the list first, so that Send finds it no more. Closing makes a pending write fail, and
  // the listener must outlive Write, which holds a reference to it. This stands behind the handler
  // because co_await isn't allowed inside one.
  listeners.erase(place);
  boost::system::error_code ignored;
  socket.close(ignored);
  while (listener.isWriting) co_await asio::post(socket.get_executor(), asio::use_awaitable);
}

void PushDoor::Say(Listener& listener, std::string message) {
  boost::system::error_code ignored;
  // Closing the socket ends the read in Serve, which then clears up; the message is dropped.
  if (listener.waiting.size() == mostWaiting) return void(listener.connection.next_layer().close(ignored));  // it doesn't read
  listener.waiting.push_back(std::move(message));
  if (!listener.unheard) listener.unheard = Workers::Begin();
  // A stream allows one write at a time, so a Write that is already running takes the new message
  // along.
  if (!std::exchange(listener.isWriting, true)) asio::co_spawn(listener.connection.get_executor(), Write(listener), asio::detached);
}

asio::awaitable<void> PushDoor::Write(Listener& listener) {
  boost::system::error_code error;
  const boost::beast::websocket::ping_data nothing;
  while (!listener.waiting.empty() && !error) {
    // The text stays in the queue until it is written, as the buffer only points to it. Adding to
    // the back of a deque doesn't move it.
    co_await listener.connection.async_write(asio::buffer(listener.waiting.front()), asio::redirect_error(asio::use_awaitable, error));
    listener.waiting.pop_front();
    // One ping follows a whole batch: three waiting messages cost one ping, not three.
    if (error || !listener.waiting.empty()) continue;
    ++listener.pings;  // whoever answers has read all that came before
    co_await listener.connection.async_ping(nothing, asio::redirect_error(asio::use_awaitable, error));
  }
  // Nothing is awaited between the last look at the queue and this line, so no message can slip in
  // and be left lying.
  listener.isWriting = false;
}

void PushDoor::Send(const Json& message, std::optional<int> playerId) {
  // The message travels as text within the packet, so it is written as JSON twice.
  SocketIoPacket packet{Kind::Event, {}, Json::Array{"acceptEvent", 0, Json(MakeObject({{"message", message}})).Write()}};
  for (auto* listener : listeners) {
    if (!playerId || listener->playerId == std::to_string(*playerId)) Say(*listener, packet.Write());
  }
}

}  // namespace practice
