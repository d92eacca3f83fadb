/*
 * Finds the push server, logs in to it and passes its messages to the subscribed handlers. Init
 * asks the dispatcher for an address, GetPort waits for it, and Connect opens the socket and sends
 * the login. When a connection fails or breaks, OnError plans the next one, and after the new
 * login an update is asked for, as messages may have been missed. One timer serves both deadlines,
 * so AwaitNext has to run after either changes. Messages that come before OnLoggedIn are saved and
 * replayed then.
 */
#include "game/net/PushMessenger.h"

#include "engine/base/JsonMembers.h"
#include "engine/base/Retire.h"
#include "engine/files/Settings.h"
#include "engine/web/HttpClient.h"
#include "engine/web/SocketIo.h"
#include "game/base/Logger.h"
#include "game/base/MainController.h"
#include "game/base/Report.h"

namespace {

// Gives nothing both for text that isn't JSON and for JSON of another kind, such as a bare list.
std::optional<Json::Object> ParseObject(const std::string& text) {
  try {
    Json json = Json::Parse(text);
    if (auto* object = json.As<Json::Object>()) return *object;
  } catch (const DataError&) {
  }
  return {};
}

bool IsWebAddress(const std::string& url) { return url.starts_with("http://") || url.starts_with("https://"); }

}  // namespace

PushMessenger::PushMessenger() = default;
PushMessenger::~PushMessenger() { Dispose(); }

void PushMessenger::Init(const Json::Object& profile, std::optional<int> playerId) {
  auto* dispatcher = ObjectIn(profile, "dispatcher");
  // A profile without a dispatcher is no fault and isn't reported; one with missing parts is.
  if (!dispatcher) return;
  std::string host = TextIn(*dispatcher, "host");
  const Json *platform = dispatcher->Find("platform"), *token = dispatcher->Find("token");
  if (host.empty() || !platform || !token) return FireConnectionFail("the dispatcher is incomplete");
  // Kept as a member because every reconnection logs in with the same arguments.
  authArgs["platform"] = *platform;
  authArgs["userId"] = playerId ? std::to_string(*playerId) : "";
  authArgs["sig"] = *token;
  authArgs["subscribedGroupIds"] = Json::Array();
  authArgs["subscribedSubgroupIds"] = Json::Array();
  lookup = Start(GetPort(Settings::Get("dispatcherScheme", "http") + "://" + host + "/lookup"));
}

// Where the login goes depends on this answer.
Routine PushMessenger::GetPort(std::string address) {
  // The address is taken by value so that it lives on in the coroutine during the wait; a
  // reference to the text built in Init would dangle.
  auto exchange = HttpClient::Send({.url = address});
  HttpAnswer answer = co_await exchange;
  std::string get = "GetPort: GET " + address + ": failed";
  // A lookup that fails ends here and sets no connectAt, so it isn't tried again.
  if (answer.body.empty()) co_return FireConnectionFail(get);
  auto object = ParseObject(answer.body);
  if (!object) co_return FireConnectionFail(get + " deserialize response: " + answer.body);
  std::string url = TextIn(*object, "url");
  if (!IsWebAddress(url)) co_return FireConnectionFail(get + " get 'url' from response: " + answer.body);
  socketHost = url + "/socket.io/";
  Connect();
}

void PushMessenger::FireConnectionFail(const std::string& details) const {
  Report::Warn("PushMessenger: " + details);
  DEBUG_OnConnectionFail.Raise();
}

void PushMessenger::Connect() {
  // Otherwise OnTimer would find the old deadline passed and connect again.
  connectAt.reset();
  manager = std::make_unique<SocketIo>(socketHost);
  manager->On("acceptEvent", this, &PushMessenger::OnMessage);
  manager->OnError.On(this, &PushMessenger::OnError);
  tryingConnect = true;
  manager->Emit("authenticate", {authArgs}, {this, &PushMessenger::Authenticate});
}

// A refused login counts as a connection, too: the server will end it.
void PushMessenger::Authenticate(const Json::Array& answer) {
  auto* object = answer.empty() ? nullptr : answer.front().As<Json::Object>();
  const Json* success = object ? object->Find("success") : nullptr;
  tryingConnect = false;
  connectedAt = Clock::Now();
  if (breaks > 0) {  // whatever came between the two connections has reached nobody
    needUpdate = true;
    AwaitNext();
  }
  if (success && success->AsBool() && *success->AsBool()) DEBUG_OnConnected.Raise();
}

void PushMessenger::OnError(const std::string&) {
  // This runs inside an event of the manager itself, so destroying it on the spot would pull it
  // away from under its own call.
  Retire(std::move(manager));
  if (tryingConnect) {
    FireConnectionFail("OnError");
    breaks = std::max(breaks, 1);  // the first one, too, leaves something unheard
    connectAt = Clock::Now() + DeltaTime;
  } else {
    needUpdate = false;  // a new login tells when the server can be asked again
    Duration wait = NextWait();
    if (wait == Duration(0)) Connect();
    else connectAt = Clock::Now() + wait;
  }
  AwaitNext();
}

// At once after the first break; a server that drops every connection is asked less and less often.
Duration PushMessenger::NextWait() {
  if (Clock::Now() - connectedAt >= DeltaTime) breaks = 0;
  int before = breaks++;
  if (before == 0) return Duration(0);
  // Breaks in a row wait 0, 5, 10, 20, 40 and then 60 seconds: the sixth gives 5 * 16 = 80, cut to
  // DeltaTime. The limit on the shift keeps a long row from overflowing.
  return std::min(DeltaTime, Duration(std::chrono::seconds(5)) * (1 << std::min(before - 1, 4)));
}

void PushMessenger::TellToUpdate() {
  needUpdate = false;
  // Set before the handlers run, so that a further wish for an update waits out its minute.
  updateAt = Clock::Now() + DeltaTime;
  OnUpdateData.Raise();
}

void PushMessenger::AwaitNext() {
  if (timer) std::exchange(timer, nullptr)->Stop();
  std::optional<Moment> next = connectAt;
  // An update alone sets the time; with a reconnection pending as well, the earlier of the two
  // wins.
  if (needUpdate) next = std::min(next.value_or(updateAt), updateAt);
  if (next) timer = MainController::Instance()->TimerManager().MakeTimer(*next, {this, &PushMessenger::OnTimer});
}

void PushMessenger::OnTimer() {
  if (needUpdate && Clock::Now() >= updateAt) TellToUpdate();
  if (connectAt && Clock::Now() >= *connectAt) Connect();
  AwaitNext();
}

void PushMessenger::OnLoggedIn(bool success) {
  if (readyForActions) return;
  if (!success) return Report::Error();
  readyForActions = true;
  // Handlers must have subscribed by now, as a saved message is played only once. The list is
  // taken out first, so nothing can change it during the loop.
  for (auto& message : std::exchange(savedMessages, {})) ExecuteMessage(message);
}

void PushMessenger::OnMessage(const Json::Array& arguments) {
  // The second argument is text that holds JSON itself, with the message as an object inside;
  // anything else is dropped.
  auto* text = arguments.size() < 2 ? nullptr : arguments[1].As<std::string>();
  auto event = text ? ParseObject(*text) : std::nullopt;
  auto* message = event ? ObjectIn(*event, "message") : nullptr;
  if (!message) return;
  if (readyForActions) ExecuteMessage(*message);
  else savedMessages.push_back(*message);
}

void PushMessenger::ExecuteMessage(const Json::Object& message) const {
  // The key "assist_key" decides before "type" is looked at. Unknown types and those without
  // subscribers are passed over.
  auto kind = message.Find("assist_key") ? MessageType::assist_key : TryValueNamed<MessageType>(TextIn(message, "type"));
  auto found = kind ? Actions.find(*kind) : Actions.end();
  if (found == Actions.end()) return;
  DEBUG_ONLY(Logger::Log(LogType::Social, fmt::format("push: {} reaches {} handlers", NameOf(*kind), found->second.size())));
  // Works on a copy, since a handler may subscribe another and so move the vector.
  for (auto& handler : std::vector(found->second)) {
    try {
      handler(message);
    } catch (const DataError& error) {
      Report::Warn(fmt::format("PushMessenger: {} can't be read: {}", NameOf(*kind), error.what()));
    }
  }
}

void PushMessenger::Dispose() {
  lookup.Stop();
  if (timer) std::exchange(timer, nullptr)->Stop();
  // Both deadlines are cleared so that AwaitNext finds nothing to arm the timer for.
  connectAt.reset();
  needUpdate = false;
  if (manager) Retire(std::move(manager));
}
