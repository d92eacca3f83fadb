#pragma once
#include <map>

#include "engine/base/Waits.h"

// An outside network in which the player may have an account.
class SocialNetwork {
 public:
  struct Account {
    std::string id, name;
  };

  virtual ~SocialNetwork() = default;
  virtual Result<bool> LogIn(bool silent) = 0;  // silently only who is known on this device
  virtual bool IsLoggedIn() const = 0;
  virtual void LogOut() = 0;
  virtual Account User() const = 0;  // who is logged in
  // Something that he has done in the game; `value` is what it was worth.
  virtual void LogAppEvent(const std::string& name, const std::map<std::string, std::string>& parameters, double value = 0) = 0;

  static SocialNetwork& Facebook();
};
