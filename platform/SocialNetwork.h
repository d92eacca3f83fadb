#pragma once
#include "engine/base/Waits.h"

// An outside network in which the player may have an account.
class SocialNetwork {
 public:
  struct Account {
    std::string id, name;
  };

  virtual ~SocialNetwork() = default;
  virtual Result<bool> LogIn(bool silent) = 0;  // silently only who is known on this device
  virtual void LogOut() = 0;
  virtual Account User() const = 0;  // who is logged in

  static SocialNetwork& Facebook();
};
