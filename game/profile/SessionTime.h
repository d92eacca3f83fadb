#pragma once
#include "engine/base/Living.h"

class ClientSettings;
class NetworkController;

// Tells the server how long the player plays at a stretch, and now and then how loud. A stretch is a run of good answers
// with at most a minute between them; its two ends outlive the program.
class SessionTime : public Living {
 public:
  void Follow(NetworkController& controller);  // listens to its answers
  void OnGoodAnswer(NetworkController& controller, int playerId, const ClientSettings& settings);

 private:
  bool volumeSent = false;
};
