/*
 * Stores one log record as JSON text in the preferences and sends it later through the main
 * scene's KibanaLogger. AddLog writes it with the time and ids of that moment; TrySendLogs reads
 * it back and sends it. The record is deleted once the sending has succeeded, and until then it
 * blocks new ones.
 */
#include "game/net/DelayedLogSender.h"

#include <fmt/format.h>

#include "engine/base/DescribeJson.h"
#include "engine/files/Preferences.h"
#include "game/base/Logger.h"
#include "game/base/MainController.h"
#include "game/net/KibanaLogger.h"

namespace {

constexpr const char* ForceReloadMessage = "ForceReloadMessage";

struct StoredLog {
  std::string message;
  LogLevel logLevel = LogLevel::error;
  std::optional<KibanaLogger::LogMeta> meta;
};

// An older version may have stored another form. Whatever can be read goes out.
StoredLog ReadRecord(const std::string& stored) {
  // Text that isn't a JSON object goes out whole, as an error and without meta.
  StoredLog record{.message = stored};
  Json json;
  try {
    json = Json::Parse(stored);
  } catch (const DataError&) {
    return record;
  }
  auto* object = json.As<Json::Object>();
  if (!object) return record;
  if (auto* message = object->Find("message"); message && message->As<std::string>()) record.message = *message->As<std::string>();
  if (auto* meta = object->Find("meta"); meta && meta->As<Json::Object>()) {
    try {
      ReadJson(*meta, record.meta);
    } catch (const DataError& error) {
      record.meta.reset();
      Logger::LogError("DelayedLogSender: TrySendAndClear: Exception on parsing saved " + meta->Write() +
                       " - probably structure changed in new client version, discarding saved data. Exception: " + error.what());
    }
  }
  // The case of the name doesn't matter; an unknown name leaves the level at error.
  if (auto* level = object->Find("logLevel"); level && level->As<std::string>()) {
    for (auto& [name, value] : NamesOf(LogLevel())) {
      if (strcasecmp(std::string(name).c_str(), level->As<std::string>()->c_str()) == 0) record.logLevel = value;
    }
  }
  return record;
}

}  // namespace

void DelayedLogSender::AddLog(const std::string& message, LogLevel logLevel) {
  std::string tag = MainController::CurrentLoadingTag();
  TrySetMessage(tag.empty() ? message : message + "\nLoading tag: " + tag, logLevel);
}

void DelayedLogSender::TrySetMessage(const std::string& message, LogLevel logLevel) {
  // A record written while another is on its way would be deleted by OnSent, so it is refused.
  if (sending || Preferences::Has(ForceReloadMessage)) return;
  Json::Object record;
  record["message"] = message;
  record["meta"] = WriteJson(KibanaLogger::LogMeta::CreateDefault());
  record["logLevel"] = NameOf(logLevel);
  Preferences::Set(ForceReloadMessage, Json(std::move(record)).Write());
}

void DelayedLogSender::TrySendLogs() {
  auto* logger = KibanaLogger::OfMainScene();
  if (!logger || !Preferences::Has(ForceReloadMessage)) return;
  StoredLog record = ReadRecord(Preferences::Get(ForceReloadMessage));
  // Must come before the call: after an earlier failure the logger runs OnSent at once, and
  // setting the flag afterwards would leave it true.
  sending = true;
  logger->LogReplacingMeta(
      record.message, record.logLevel, [this](bool isSent) { OnSent(isSent); }, record.meta);
}

void DelayedLogSender::OnSent(bool isSent) {
  sending = false;
  if (isSent) Preferences::Delete(ForceReloadMessage);
}
