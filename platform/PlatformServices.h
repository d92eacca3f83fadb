#pragma once
#include "engine/base/Waits.h"

// The service that starts crash reports and push messages.
class PlatformServices {
 public:
  enum class LogLevel { Verbose, Warning };

  virtual ~PlatformServices() = default;
  virtual void SetLogLevel(LogLevel level) = 0;
  virtual Result<bool> CheckAndFixDependencies() = 0;  // whether it is available

  static PlatformServices& Instance();
};

// Catches crashes by itself; the game adds what it knows.
class CrashReports {
 public:
  virtual ~CrashReports() = default;
  virtual void SetCustomKey(const std::string& key, const std::string& value) = 0;
  virtual void SetUserId(const std::string& id) = 0;
  virtual void LogException(const std::string& type, const std::string& message, const std::string& stack) = 0;  // not fatal

  static CrashReports& Instance();
};

// Lets the game's server reach the device while the game is closed.
class PushMessaging {
 public:
  Event<std::string> OnTokenReceived;
  Event<std::string> OnMessageReceived;

  virtual ~PushMessaging() = default;
  virtual bool IsTokenRegistrationOnInit() const = 0;
  virtual void SetTokenRegistrationOnInit(bool on) = 0;

  static PushMessaging& Instance();
};
