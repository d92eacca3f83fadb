/*
 * Checks an address and hands it to the current browser, which is the system's until Simulate puts
 * one in its place that only notes it.
 */
#include "platform/Browser.h"

#include <SDL.h>

#include <memory>

#include "platform/SimulatedService.h"

namespace {

class SystemBrowser : public Browser {
  // The library starts the system's opener with the address as its one argument, without a shell.
  bool Show(const std::string& address) override { return SDL_OpenURL(address.c_str()) == 0; }
};

class SimulatedBrowser : public Browser, public SimulatedService {
 public:
  SimulatedBrowser() : SimulatedService("Browser") {}

 private:
  bool Show(const std::string& address) override {
    Note("{}", address);
    return answer != ServiceAnswer::Refusal;
  }
};

// Simulate destroys the former browser, so a reference from Instance mustn't be kept across it.
std::unique_ptr<Browser>& Current() {
  static auto& current = *new std::unique_ptr<Browser>(std::make_unique<SystemBrowser>());
  return current;
}

}  // namespace

bool Browser::Open(const std::string& address) {
  constexpr std::string_view storePage = "market://";
  // The rest after the prefix, such as "details?id=x", moves behind the store's web address and
  // passes the checks below.
  if (address.starts_with(storePage)) return Open("https://play.google.com/store/apps/" + address.substr(storePage.size()));
  bool isPage = address.starts_with("https://") || address.starts_with("http://");
  // Without the cast, bytes above 127 could be negative and be refused like spaces and control
  // characters.
  bool isPlain = std::ranges::all_of(address, [](char c) { return uint8_t(c) > ' ' && c != 127; });
  return isPage && isPlain && Show(address);
}

Browser& Browser::Instance() { return *Current(); }
void Browser::Simulate() { Current() = std::make_unique<SimulatedBrowser>(); }
