#pragma once
#include <map>

#include "engine/base/Json.h"
#include "engine/base/Waits.h"

// An outside network in which the player may have an account, as its own kit offers it.
class SocialNetwork {
 public:
  virtual ~SocialNetwork() = default;

  virtual bool IsInitialized() const = 0;
  virtual Result<bool> Initialize() = 0;
  virtual void ActivateApp() = 0;  // tells that the game has been opened
  // Something that the player has done in the game; `value` is what it was worth.
  virtual void LogAppEvent(const std::string& name, const std::map<std::string, std::string>& parameters, double value = 0) = 0;

  virtual bool IsLoggedIn() const = 0;
  virtual Result<bool> LogIn(const std::string& permissions) = 0;  // asks the player; false if he doesn't want to
  virtual void LogOut() = 0;
  virtual bool IsTokenValid() const = 0;
  virtual Result<bool> RefreshToken() = 0;

  virtual std::string UserId() const = 0;                                             // of whoever is logged in
  virtual Result<std::optional<Json::Object>> Query(const std::string& address) = 0;  // nothing if that fails

  static SocialNetwork& Facebook();
};

// The device's own service for players, which signs them in.
class GameServices {
 public:
  virtual ~GameServices() = default;

  virtual bool IsAuthenticated() const = 0;
  virtual Result<bool> Authenticate(bool silent) = 0;  // silently only who needn't be asked
  virtual void SignOut() = 0;
  virtual std::string UserId() const = 0;
  virtual void SetDebugLog(bool isOn) = 0;

  static GameServices& GooglePlay();
};
