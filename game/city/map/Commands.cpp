/*
 * Registers the developer console's commands for the map when the program starts: journeys to a
 * location, to another player and home, buying land, and switching the snow. The three journeys
 * share one wrapper, which refuses them while there is no city. Buying land is a routine that
 * outlasts its command.
 */
#include "game/base/AtStart.h"
#include "game/base/DeveloperConsole.h"
#include "game/base/MainController.h"
#include "game/city/loading/FriendProfileController.h"
#include "game/city/loading/LoaderManager.h"
#include "game/city/map/ExpansionsManager.h"
#include "game/city/map/MapController.h"
#include "game/city/map/SnowfallController.h"
#include "game/profile/CurrencyManager.h"
#include "game/profile/Player.h"
#include "game/profile/ProfileController.h"
#include "game/rules/records/DbLocations.h"
#include "game/rules/records/DbMap.h"

// One piece after the other, as far as the gems last: each makes the next one dearer.
static Routine BuyExpansions() {
  auto& land = *ExpansionsManager::Current();
  for (auto* piece : land.GetExpansions(MapController::Instance()->Map->CurrentLocation->id)) {
    // The list is gone through once. A piece that is still locked at its turn isn't tried again,
    // even if a later purchase would open it.
    if (!land.CanUnlock(piece->id)) continue;
    Resource price(AwardType::cash, land.PriceOf(piece->id, AwardType::cash));
    // Ends the whole run at the first piece that is too dear, even if a cheaper one follows.
    if (!Player::Currencies().HaveResource(price)) co_return;
    auto bought = land.TryToBuyExpansion(piece->id, price, PayConfirmType::IgnoreConfirm);
    // Waits for the purchase to end before the next price is asked.
    co_await bought;
  }
}

static const AtStart commands([] {
  using Text = const std::string&;
  auto travel = [](const char* name, const char* help, void (*go)(Text)) {
    // The handler is called long after travel has returned, so it holds `go` by value.
    DeveloperConsole::Register(name, help, [go](Text where) {
      if (!MapController::Instance()) throw std::runtime_error("there is no city to leave");
      go(where);
      return "";
    });
  };
  travel("location", "Travel to a location of the player, such as \"valley\"",
         [](Text id) { MainController::Instance()->LoaderManager().LoadLocationAsync(id, false); });
  travel("visit", "Travel to another player's city, by the player's id",
         [](Text id) { FriendProfileController::Instance()->LoadFriendCity(std::stoi(id)); });
  travel("home", "Travel back from another player's city", [](Text) { FriendProfileController::Instance()->LeaveFriendCity(); });
  DeveloperConsole::Register("land", "Buy the land of this location, as far as the gems last", [](Text) {
    // The routine runs on the profile controller and the command answers at once, while the
    // purchases go on.
    ProfileController::Instance()->Start(BuyExpansions());
    return "";
  });
  DeveloperConsole::Register("snow", "Switch the snowfall of winter on or off", [](Text) {
    SnowfallController::ToggleSnowfall();
    return SnowfallController::IsSnowOn() ? "on" : "off";
  });
});
