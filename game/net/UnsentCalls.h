#pragma once
#include "game/net/NetworkController.h"

// Calls that no feature sends yet. They lie in their feature's folder, in a file that goes when the feature sends them itself. Until then
// the command "calls" shows that the server knows them.
class UnsentCalls {
 public:
  using Send = std::function<void(Request*)>;

  explicit UnsentCalls(void (*calls)(const Send& send)) { All().push_back(calls); }

  static void SendAll(NetworkController& net) {
    auto send = [&net](Request* call) { net.SendRequest(std::unique_ptr<Request>(call), true, false); };
    for (auto* calls : All()) calls(send);
  }

 private:
  static std::vector<void (*)(const Send&)>& All() {
    static std::vector<void (*)(const Send&)> all;
    return all;
  }
};
