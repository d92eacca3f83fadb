/*
 * Stands in for an attribution service by noting each call; nothing is kept or answered.
 */
#include "platform/Attribution.h"

#include <fmt/ranges.h>

#include "platform/SimulatedService.h"

namespace {

class SimulatedAttribution : public Attribution, public SimulatedService {
 public:
  SimulatedAttribution() : SimulatedService("Attribution") {}

  // Only the application's id is noted; key and device id are ignored.
  void Init(const std::string&, const std::string&, const std::string& appId) override { Note("starts for {}", appId); }
  void SetCustomerUserId(const std::string& id) override { Note("the player is {}", id); }
  // The note shows at most six characters of the token; a shorter one appears whole.
  void UpdateUninstallToken(const std::string& pushToken) override { Note("push token {}...", pushToken.substr(0, 6)); }
  void TrackEvent(const std::string& name, const std::map<std::string, std::string>& values) override { Note("{}: {}", name, values); }
};

}  // namespace

Attribution& Attribution::Instance() {
  static auto& instance = *new SimulatedAttribution;
  return instance;
}
