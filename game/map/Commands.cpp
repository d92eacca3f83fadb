/*
 * Adds four developer console commands whose lambdas look up their controllers only when a command
 * runs, so registering them needs none of those controllers yet.
 */
#include "game/map/Commands.h"

#include "game/map/SnowfallController.h"
#include "game/shell/DeveloperConsole.h"
#include "game/shell/LoaderManager.h"
#include "game/shell/MainController.h"
#include "game/social/FriendProfileController.h"

void RegisterMapCommands() {
  using Text = const std::string&;
  DeveloperConsole::Register("location", "Travel to a location of the player, such as \"valley\"", [](Text id) {
    MainController::Instance()->LoaderManager().LoadLocationAsync(id, false);
    return "";
  });
  // The text has to start with a number, or std::stoi throws before any travel is asked for.
  DeveloperConsole::Register("visit", "Travel to another player's city, by the player's id", [](Text id) {
    FriendProfileController::Instance()->LoadFriendCity(std::stoi(id));
    return "";
  });
  DeveloperConsole::Register("home", "Travel back from another player's city", [](Text) {
    FriendProfileController::Instance()->LeaveFriendCity();
    return "";
  });
  DeveloperConsole::Register("snow", "Switch the snowfall of winter on or off", [](Text) {
    SnowfallController::ToggleSnowfall();
    // The state is read after the switch, so the answer is the new one.
    return SnowfallController::IsSnowOn() ? "on" : "off";
  });
}
