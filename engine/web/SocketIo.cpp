/*
 * Speaks Socket.IO over a WebSocket. The server's Open is answered with Connect, and the server's
 * own Connect then releases the events that Emit has held back. Receive parses each text and
 * Handle sorts it: pings are answered, events go to their listeners, and acknowledgements go to
 * the callbacks that Emit has stored under their ids. Watch checks once a frame phase for silence.
 * Whatever goes wrong ends in Fail, which reports once.
 */
#include "engine/web/SocketIo.h"

#include <charconv>

#include "engine/base/Clock.h"
#include "engine/scene/Frame.h"

namespace {

constexpr std::string_view frameKinds = "0123";     // open, close, ping, pong
// The place of a digit is the kind's place in the enum, counted from Connect here and from the
// start for frames. Enum and strings must keep the same order.
constexpr std::string_view messageKinds = "01234";  // connect, disconnect, event, acknowledgement, connect error
constexpr char message = '4';
constexpr auto firstMessageKind = int(SocketIoPacket::Kind::Connect);

template <class Number>
Number NumberIn(const Json::Object& object, std::string_view key) {
  Number number = 0;
  if (const Json* found = object.Find(key)) found->Get(number);
  return number;
}

}  // namespace

// An event with id 7 and the data ["hi"] becomes 427["hi"]: 4 for a message, 2 for an event, then
// the id and the data. Parse takes it apart in the same order.
std::string SocketIoPacket::Write() const {
  std::string text;
  int number = int(kind) - firstMessageKind;
  if (number < 0) text = frameKinds[size_t(kind)];
  else text = {message, messageKinds[size_t(number)]};
  if (id) text += std::to_string(*id);
  if (!data.IsNull()) text += data.Write();
  return text;
}

SocketIoPacket SocketIoPacket::Parse(std::string_view text) {
  SocketIoPacket packet;
  bool isMessage = text.starts_with(message);
  if (isMessage) text.remove_prefix(1);
  size_t number = text.empty() ? text.npos : (isMessage ? messageKinds : frameKinds).find(text[0]);
  if (number == text.npos) throw DataError("", "this is no packet of Socket.IO");
  packet.kind = Kind(int(number) + (isMessage ? firstMessageKind : 0));
  text.remove_prefix(1);

  uint64_t id = 0;
  auto [rest, error] = std::from_chars(text.data(), text.data() + text.size(), id);
  if (error == std::errc()) packet.id = id;
  // Without digits rest is still the beginning, so nothing is removed and the packet has no id.
  text.remove_prefix(size_t(rest - text.data()));
  if (!text.empty() && packet.kind != Kind::Ping && packet.kind != Kind::Pong) packet.data = Json::Parse(text);
  return packet;
}

SocketIo::SocketIo(const std::string& url)
    : socket(std::make_unique<WebSocket>(url + (url.find('?') == url.npos ? "?" : "&") + "EIO=4&transport=websocket")) {
  socket->OnText.On(this, &SocketIo::Receive);
  socket->OnClosed.On(this, &SocketIo::Fail);
  Frame::At(Frame::Phase::Results).On(this, &SocketIo::Watch);
}

void SocketIo::Emit(const std::string& event, Json::Array arguments, Callback<Json::Array> acknowledged) {
  SocketIoPacket packet{SocketIoPacket::Kind::Event};
  // The callback is stored even if the packet has to wait, so its answer finds it whenever it is
  // sent.
  if (acknowledged) acknowledgements[*(packet.id = lastId++)] = std::move(acknowledged);
  // On the wire the name is the first element of the arguments; Hear takes it off again.
  arguments.insert(arguments.begin(), Json(event));
  packet.data = std::move(arguments);
  if (isConnected) Send(packet);
  else early.push_back(std::move(packet));
}

void SocketIo::Receive(const std::string& text) {
  // Whatever arrives counts as a sign of life, even if it can't be parsed.
  lastHeard = FrameTime::Unscaled();
  SocketIoPacket packet;
  try {
    packet = SocketIoPacket::Parse(text);
  } catch (const DataError& error) {
    return Fail(error.what());
  }
  Handle(std::move(packet));
}

void SocketIo::Handle(SocketIoPacket packet) {
  using enum SocketIoPacket::Kind;
  auto* object = packet.data.As<Json::Object>();
  auto* array = packet.data.As<Json::Array>();
  switch (packet.kind) {
    case Open:
      // The server tells milliseconds: 25000 and 20000 allow 45 seconds of silence. If both are
      // missing the sum is 0, which keeps Watch idle.
      if (object) silenceAllowed = (NumberIn<double>(*object, "pingInterval") + NumberIn<double>(*object, "pingTimeout")) / 1000;
      return Send({Connect});
    case Ping: return Send({Pong});
    case Connect:
      isConnected = true;
      for (auto& waiting : std::exchange(early, {})) Send(waiting);
      return;
    case Event: return Hear(array ? std::move(*array) : Json::Array(), packet.id);
    case Acknowledgement: {
      // Taken out before the call, so a callback runs once at most and may itself Emit. An unknown
      // id finds nothing and is ignored.
      auto asked = acknowledgements.extract(packet.id.value_or(UINT64_MAX));
      if (!asked.empty()) asked.mapped()(array ? *array : Json::Array());
      return;
    }
    case Close:
    case Disconnect: return Fail("the server has ended the connection");
    case ConnectError: return Fail("the server refuses the connection");
    case Pong: return;
  }
}

void SocketIo::Hear(Json::Array event, std::optional<uint64_t> id) {
  const std::string* name = event.empty() ? nullptr : event[0].As<std::string>();
  if (!name) return;
  // The name lies inside the event's first element, so it must be looked up before that is erased.
  auto listeners = heard.find(*name);
  // The server gets its acknowledgement, an empty list, before the listeners run and even if there
  // are none.
  if (id) Send({SocketIoPacket::Kind::Acknowledgement, id, Json::Array()});
  event.erase(event.begin());
  if (listeners != heard.end()) listeners->second.Raise(std::move(event));
}

void SocketIo::Send(const SocketIoPacket& packet) {
  using enum SocketIoPacket::Kind;
  // Packets that expect a reply go through Ask, the others through Send.
  bool isQuestion = packet.kind == Connect || (packet.kind == Event && packet.id);
  isQuestion ? socket->Ask(packet.Write()) : socket->Send(packet.Write());
}

// A connection can die without a word. The server's pings then stay away.
void SocketIo::Watch() {
  if (silenceAllowed > 0 && FrameTime::Unscaled() - lastHeard > silenceAllowed) Fail("the server has fallen silent");
}

void SocketIo::Fail(const std::string& why) {
  // The first cause wins. The flag is set before the event is raised, so a listener that brings on
  // another failure isn't called again.
  if (std::exchange(hasFailed, true)) return;
  silenceAllowed = 0;
  OnError.Raise(why);
}
