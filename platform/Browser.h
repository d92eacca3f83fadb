#pragma once
#include <string>

// Shows a page outside the game.
class Browser {
 public:
  virtual ~Browser() = default;

  // Only http and https. False if the address is another, or the system can't open it.
  bool Open(const std::string& address);

  static Browser& Instance();
  static void Simulate();  // from here on pages are only written down: for scripts and tests

 protected:
  virtual bool Show(const std::string& address) = 0;
};
