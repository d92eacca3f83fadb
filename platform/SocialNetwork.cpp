#include "platform/SocialNetwork.h"

#include <fmt/ranges.h>

#include "engine/files/AppFolders.h"
#include "engine/files/Files.h"
#include "platform/Device.h"
#include "platform/SimulatedService.h"

namespace {

// Everybody has an account here. Who has logged in once stays known on the device.
class SimulatedFacebook : public SocialNetwork, public SimulatedService {
 public:
  SimulatedFacebook() : SimulatedService("Facebook") {}

  Result<bool> LogIn(bool silent) override {
    if (silent && !std::filesystem::exists(File())) {
      Result<bool> unknown;
      unknown.Give(false);
      return unknown;
    }
    Note("asks {}", User().name);
    auto decision = Decide();
    decision.Then(this, [this](bool isIn) {
      if (isIn) Files::Write(File(), "");
      isLoggedIn = isIn;
    });
    return decision;
  }

  bool IsLoggedIn() const override { return isLoggedIn; }
  void LogOut() override {
    isLoggedIn = false;
    Note("says goodbye");
    std::filesystem::remove(File());
  }

  void LogAppEvent(const std::string& name, const std::map<std::string, std::string>& parameters, double value) override {
    Note("{}: {} {}", name, parameters, value);
  }

  Account User() const override { return {Device::ShortId(), "Robin Brimley"}; }

 private:
  static std::filesystem::path File() { return AppFolders::Data() / "facebook"; }

  bool isLoggedIn = false;
};

}  // namespace

SocialNetwork& SocialNetwork::Facebook() {
  static auto& instance = *new SimulatedFacebook;
  return instance;
}
