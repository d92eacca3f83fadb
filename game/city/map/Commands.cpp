#include "game/base/AtStart.h"
#include "game/base/DeveloperConsole.h"
#include "game/base/MainController.h"
#include "game/city/loading/FriendProfileController.h"
#include "game/city/loading/LoaderManager.h"
#include "game/city/map/MapController.h"
#include "game/city/map/SnowfallController.h"

static const AtStart commands([] {
  using Text = const std::string&;
  auto travel = [](const char* name, const char* help, void (*go)(Text)) {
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
  DeveloperConsole::Register("snow", "Switch the snowfall of winter on or off", [](Text) {
    SnowfallController::ToggleSnowfall();
    return SnowfallController::IsSnowOn() ? "on" : "off";
  });
});
