#pragma once
#include "game/base/Singleton.h"

// Lets everybody who may send the player a message know where his device is to be found.
class NotificationsController : public SingletonBehaviour<NotificationsController> {
 public:
  void Init();  // the game has loaded

 private:
  void Register();
  void OnTokenAvailable(const std::string& token);

  std::string currentToken;
};
