/*
 * Turns log texts into signed messages and sends them to the game server, outside Network's queue.
 * Reports come through the listener in OnCreate or straight to the static Log methods, which look
 * up the component in the main scene and do nothing without it. Both end in LogReplacingMeta,
 * which sends no more after the first bad reply.
 */
#include "game/net/KibanaLogger.h"

#include "game/base/DeviceUtils.h"
#include "game/base/MainController.h"
#include "game/net/Network.h"
#include "game/net/NetworkController.h"

KibanaMeta KibanaMeta::CreateDefault() {
  KibanaMeta meta{.time = TimeManager::DateTimeToTimestamp(Clock::Now()), .platformId = DeviceUtils::EndOf(DeviceUtils::UDID())};
  if (auto net = NetworkController::Instance()) {
    meta.playerId = net->PlayerId();
    meta.sessionId = net->SessionId();
  }
  return meta;
}

KibanaLogger* KibanaLogger::OfMainScene() {
  auto main = MainController::Instance();
  return main ? main->Object().Find<KibanaLogger>() : nullptr;
}

void KibanaLogger::OnCreate() {
  // Errors go out with their stack and once per text; other levels go without a stack, as often as
  // they come.
  Report::OnReport().On(this, [](const std::string& message, const std::string& stackTrace, LogLevel level) {
    if (level == LogLevel::error) Log(message, stackTrace, level);
    else Log(message, level);
  });
}

void KibanaLogger::Log(const std::string& message, const std::string& stackTrace, LogLevel level) {
  auto* logger = OfMainScene();
  if (!logger || !logger->IsOn()) return;
  std::string text = message + "\n" + stackTrace;
  // The set keeps hashes, not texts. `second` is false for a hash it already has, so a repeated
  // error isn't sent again.
  if (logger->reported.insert(std::hash<std::string>()(text)).second) logger->LogReplacingMeta(text, level);
}

void KibanaLogger::Log(const std::string& message, LogLevel level) {
  if (auto* logger = OfMainScene()) logger->LogReplacingMeta(message, level);
}

void KibanaLogger::LogReplacingMeta(const std::string& message, LogLevel level, std::function<void(bool)> sentCallback,
                                    const std::optional<LogMeta>& meta) {
  if (!failedSending) {
    Start(Send(CreatePayload(message, level, meta ? *meta : LogMeta::CreateDefault()), std::move(sentCallback)));
  } else if (sentCallback) {
    // The caller still gets its result, and at once; DelayedLogSender needs it to clear its flag.
    sentCallback(false);
  }
}

Json KibanaLogger::CreatePayload(const std::string& message, LogLevel level, const LogMeta& meta) {
  Json::Object data;
  data["method"] = RequestMethod::LogRequestMethod().ServerMethodName();
  data["message"] = message;
  data["log_level"] = NameOf(level);
  // The time from the meta, not the current one, so a stored record keeps the moment of its
  // writing.
  data["timestamp"] = meta.time;
  if (meta.playerId) data["game_id"] = *meta.playerId;
  if (meta.platformId) data["platform_id"] = *meta.platformId;
  if (meta.sessionId) data["sid"] = *meta.sessionId;
  Json::Object payload;
  payload["action"] = NameOf(RequestActionType::execute);
  payload["data"] = std::move(data);
  return payload;
}

Routine KibanaLogger::Send(Json payload, std::function<void(bool)> sentCallback) {
  auto exchange = HttpClient::Send(Network::CreateGameRequest(payload));
  HttpAnswer reply = co_await exchange;
  if (!reply.IsGood()) failedSending = true;
  if (sentCallback) sentCallback(!failedSending);
}
