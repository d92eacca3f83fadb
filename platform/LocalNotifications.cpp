/*
 * Plays the device's notifications by writing down each order and each cancellation; nothing is
 * ever shown or held back for later.
 */
#include "platform/LocalNotifications.h"

#include <fmt/chrono.h>

#include "platform/SimulatedService.h"

namespace {

class SimulatedLocalNotifications : public LocalNotifications, public SimulatedService {
 public:
  SimulatedLocalNotifications() : SimulatedService("LocalNotifications") {}

  void Schedule(const std::string& text, Moment at) override {
    // Cut down, not rounded: 12:34:59 is written as 12:34.
    Note("{:%Y-%m-%d %H:%M} UTC: {}", std::chrono::floor<std::chrono::minutes>(at), text);
  }
  void CancelAll() override { Note("all are cancelled"); }
};

}  // namespace

LocalNotifications& LocalNotifications::Instance() {
  static auto& instance = *new SimulatedLocalNotifications;
  return instance;
}
