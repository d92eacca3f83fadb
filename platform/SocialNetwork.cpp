#include "platform/SocialNetwork.h"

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
    decision.Then(this, [](bool isIn) {
      if (isIn) Files::Write(File(), "");
    });
    return decision;
  }

  void LogOut() override {
    Note("says goodbye");
    std::filesystem::remove(File());
  }

  Account User() const override { return {Device::ShortId(), "Robin Brimley"}; }

 private:
  static std::filesystem::path File() { return AppFolders::Data() / "facebook"; }
};

}  // namespace

SocialNetwork& SocialNetwork::Facebook() {
  static auto& instance = *new SimulatedFacebook;
  return instance;
}
