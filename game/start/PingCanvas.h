#pragma once
#include "game/base/NetStatus.h"
#include "game/base/Singleton.h"

class ErrorScreen;
class NetworkController;

// Shows how the session with the server stands: a wait sign while it is slow, and for every status that ends it the screen that
// says why and leads on.
class PingCanvas : public SingletonBehaviour<PingCanvas> {
 public:
  void Init(NetworkController& net);
  void SetStatus(NetStatus status, const std::string& message);
  static ErrorScreen& ShowError(NetStatus status, const std::string& message);

  template <class Fields>
  void Describe(Fields& f) {
    f("waitPing", waitPing, Required);
  }

 private:
  Ref<SceneObject> waitPing;
  bool isInited = false;
};
