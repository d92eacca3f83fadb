/*
 * Plays the start of the outside services, the crash reports and the push messages by writing down
 * what they are told. Only the check of the dependencies and the request for a push token follow
 * the chosen answer. A token takes the way from Decide through GiveToken to the event
 * OnTokenReceived and isn't kept here, so whoever wants it has to listen.
 */
#include "platform/PlatformServices.h"

#include "engine/base/Digest.h"
#include "platform/Device.h"
#include "platform/SimulatedService.h"

namespace {

class SimulatedPlatformServices : public PlatformServices, public SimulatedService {
 public:
  SimulatedPlatformServices() : SimulatedService("PlatformServices") {}

  void SetLogLevel(LogLevel level) override { Note("log level: {}", level == LogLevel::Verbose ? "verbose" : "warning"); }
  Result<bool> CheckAndFixDependencies() override {
    Note("check of the dependencies");
    return Decide();
  }
};

class SimulatedCrashReports : public CrashReports, public SimulatedService {
 public:
  SimulatedCrashReports() : SimulatedService("CrashReports") {}

  void SetCustomKey(const std::string& key, const std::string& value) override { Note("{} = {}", key, value); }
  void SetUserId(const std::string& id) override { Note("user {}", id); }
  void LogException(const std::string& type, const std::string& message, const std::string& stack) override {
    // The line break is written only if a stack follows it.
    Note("{}: {}{}{}", type, message, stack.empty() ? "" : "\n", stack);
  }
};

class SimulatedPushMessaging : public PushMessaging, public SimulatedService {
 public:
  SimulatedPushMessaging() : SimulatedService("PushMessaging") {}

  bool IsTokenRegistrationOnInit() const override { return isRegistering; }
  void SetTokenRegistrationOnInit(bool on) override {
    isRegistering = on;
    Note("registers for a token: {}", on);
    // Each switching on asks anew, even if it was on already. Switching off asks nothing.
    if (on) Decide().Then(this, [this](bool isGiven) { GiveToken(isGiven); });
  }

 private:
  // The same device gets the same token, as long as its id stays.
  void GiveToken(bool isGiven) {
    // Asked once more, because a late answer comes after five seconds and the registration may
    // have been switched off meanwhile.
    if (isGiven && isRegistering) OnTokenReceived.Raise(Digest::Hex(Digest::Sha1("push " + Device::Id())));
  }

  bool isRegistering = false;
};

}  // namespace

PlatformServices& PlatformServices::Instance() {
  static auto& instance = *new SimulatedPlatformServices;
  return instance;
}
CrashReports& CrashReports::Instance() {
  static auto& instance = *new SimulatedCrashReports;
  return instance;
}
PushMessaging& PushMessaging::Instance() {
  static auto& instance = *new SimulatedPushMessaging;
  return instance;
}
