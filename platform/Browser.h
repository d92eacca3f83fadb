#pragma once
#include <string>

// Shows a page outside the game.
class Browser {
 public:
  virtual ~Browser() = default;

  // Only http, https, and an application's page in the store ("market://details?id="), which a desktop shows on the web. False if
  // the address is another, or the system can't open it.
  bool Open(const std::string& address);

  static Browser& Instance();
  static void Simulate();  // from here on pages are only written down: for scripts and tests

 protected:
  virtual bool Show(const std::string& address) = 0;
};
