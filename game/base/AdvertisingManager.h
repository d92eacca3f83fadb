#pragma once
#include <string>

// Remembers who has led the player to the game. The server is told when the session opens.
class NanigansManager {
 public:
  void Init(const std::string& pid) {
    nanPid = pid;
    initialized = true;
  }
  bool Initialized() const { return initialized; }
  const std::string& NanPid() const { return nanPid; }

 private:
  std::string nanPid;
  bool initialized = false;
};

struct AdvertisingManager {
  NanigansManager Nanigans;
};
