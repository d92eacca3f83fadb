/*
 * Passes markers, exceptions and session data to the crash-report service once the platform
 * services are initialized; until then callers get an object whose methods do nothing. Instance
 * chooses anew at each call, so a reference kept from early on stays silent, and what it was told
 * is not passed on later.
 */
#include "game/base/CrashReportHelper.h"

#include <algorithm>
#include <vector>

#include "engine/base/ThrowStacks.h"
#include "game/base/DeviceUtils.h"
#include "game/base/ExceptionText.h"
#include "game/base/PlatformServicesInitializer.h"
#include "platform/PlatformServices.h"

namespace {

constexpr const char* markersKey = "Markers";

class LiveHelper : public ICrashReportHelper {
 public:
  void AddMarker(const std::string& key) override {
    if (std::ranges::find(markers, key) != markers.end()) return;
    markers.push_back(key);
    TellMarkers();
  }

  void RemoveMarker(const std::string& key) override {
    if (std::erase(markers, key) > 0) TellMarkers();
  }

  void LogException(const std::exception& exception) override {
    auto* logged = dynamic_cast<const LoggedException*>(&exception);
    // A LoggedException brings its own stack. For others the stack is looked up by the exception
    // being handled, so this has to be called within a catch block.
    CrashReports::Instance().LogException(ExceptionText::TypeName(exception), exception.what(),
                                          logged ? logged->stackTrace : StackOfThrow(std::current_exception()));
  }

  void SetKeyValue(const std::string& key, const std::string& value) override { CrashReports::Instance().SetCustomKey(key, value); }

  void UpdateData(std::optional<int> playerId, const std::optional<std::string>& sessionId) override {
    SetKeyValue("Device Id", DeviceUtils::EndOf(DeviceUtils::UDID()));  // who knows all of it can play as that player
    if (playerId) CrashReports::Instance().SetUserId(std::to_string(*playerId));
    if (sessionId) SetKeyValue("Session Id", sessionId->substr(0, 8));
  }

 private:
  // Sends the whole list again under one key, such as "Shop, Battle"; adding a present marker or
  // removing an absent one sends nothing.
  void TellMarkers() { SetKeyValue(markersKey, fmt::format("{}", fmt::join(markers, ", "))); }

  std::vector<std::string> markers;
};

}  // namespace

ICrashReportHelper& CrashReportHelper::Instance() {
  static ICrashReportHelper dummy;
  static LiveHelper live;
  if (PlatformServicesInitializer::Instance().Initialized()) return live;
  return dummy;
}
