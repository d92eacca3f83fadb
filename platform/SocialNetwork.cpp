/*
 * Plays a social network and the device's sign-in service, each with a record and a chosen answer.
 * What must outlast a start lies in the data folder as an empty file: one says that the player is
 * logged in, the other that he has signed out of the game services. Whether the network is
 * initialized and the game services are signed in is known in memory only, so both have to be
 * asked for again after a start.
 */
#include "platform/SocialNetwork.h"

#include <fmt/ranges.h>

#include "engine/files/AppFolders.h"
#include "engine/files/Files.h"
#include "engine/files/Preferences.h"
#include "platform/Device.h"
#include "platform/SimulatedService.h"

namespace {

// A result that is settled from the beginning, for answers that never wait.
template <class T>
Result<T> At(T value) {
  Result<T> result;
  result.Give(std::move(value));
  return result;
}

// Everybody has an account here. Who has logged in once stays known on the device.
class SimulatedFacebook : public SocialNetwork, public SimulatedService {
 public:
  SimulatedFacebook() : SimulatedService("Facebook") {}

  bool IsInitialized() const override { return isInitialized; }
  Result<bool> Initialize() override {
    isInitialized = true;
    return At(true);
  }
  void ActivateApp() override { Note("the game has been opened"); }
  void LogAppEvent(const std::string& event, const std::map<std::string, std::string>& parameters, double value) override {
    Note("{}: {} {}", event, parameters, value);
  }

  bool IsLoggedIn() const override { return std::filesystem::exists(File()); }
  Result<bool> LogIn(const std::string& permissions) override {
    Note("asks {} for {}", name, permissions);
    auto decision = Decide();
    // Only a success changes anything: whoever is logged in already stays so after a refusal.
    decision.Then(this, [](bool isIn) {
      if (isIn) Files::Write(File(), "");
    });
    return decision;
  }
  void LogOut() override {
    Note("says goodbye");
    // Without a file this does nothing, so logging out twice does no harm.
    std::filesystem::remove(File());
  }
  bool IsTokenValid() const override { return true; }
  Result<bool> RefreshToken() override { return At(true); }

  // A developer may be somebody else here, for instance one who has another city already.
  std::string UserId() const override { return Preferences::Has(accountKey) ? Preferences::Get(accountKey) : Device::ShortId(); }

  Result<std::optional<Json::Object>> Query(const std::string& address) override {
    // Only a refusal makes a query fail. Late and Never are answered at once like a success, as
    // Decide isn't asked here.
    if (answer == ServiceAnswer::Refusal) return At(std::optional<Json::Object>());
    bool asksForFriends = address.starts_with("me/friends");
    const char* page = R"({"data": [{"id": "second friend"}]})";
    // The friends come on two pages. "me/friends" brings the first and names "the second page" as
    // the next address; that address matches neither beginning, so it brings the second friend and
    // no further page.
    if (asksForFriends) page = R"({"data": [{"id": "first friend"}], "paging": {"next": "the second page"}})";
    // This address begins with a slash and the one for the friends doesn't. Everything that
    // matches neither gets the last page.
    if (address.starts_with("/me?"))
      return At(std::optional(*Json::Parse(R"({"name": "Robin Brimley", "locale": "en_GB"})").As<Json::Object>()));
    return At(std::optional(*Json::Parse(page).As<Json::Object>()));
  }

 private:
  // This `name` hides the one of the service, so the note about logging in speaks of the player.
  static constexpr const char *name = "Robin Brimley", *accountKey = "SIMULATED_ACCOUNT";
  static std::filesystem::path File() { return AppFolders::Data() / "facebook"; }

  bool isInitialized = false;
};

// It knows the player by his device, until he signs out there.
class SimulatedGameServices : public GameServices, public SimulatedService {
 public:
  SimulatedGameServices() : SimulatedService("GameServices") {}

  bool IsAuthenticated() const override { return isIn; }
  Result<bool> Authenticate(bool silent) override {
    Note("signs {} in{}", Device::ShortId(), silent ? " without a word" : "");
    // Who has signed out isn't brought back silently, whatever answer is chosen. Only an open
    // request gets past the file.
    if (silent && std::filesystem::exists(Farewell())) return At(false);
    auto decision = Decide();
    decision.Then(this, [this](bool isKnown) {
      isIn = isKnown;
      // From now on the silent way is open again at the next start.
      if (isKnown) std::filesystem::remove(Farewell());
    });
    return decision;
  }
  void SignOut() override {
    Note("signs the player out");
    isIn = false;
    Files::Write(Farewell(), "");
  }
  std::string UserId() const override { return "player " + Device::ShortId(); }
  void SetDebugLog(bool) override {}

 private:
  static std::filesystem::path Farewell() { return AppFolders::Data() / "signed out"; }

  bool isIn = false;
};

}  // namespace

SocialNetwork& SocialNetwork::Facebook() {
  static auto& instance = *new SimulatedFacebook;
  return instance;
}

GameServices& GameServices::GooglePlay() {
  static auto& instance = *new SimulatedGameServices;
  return instance;
}
