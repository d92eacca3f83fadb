/*
 * Registers three console commands at start that pass what was typed to UnitsManager and give a
 * text back.
 */
#include "game/base/AtStart.h"
#include "game/base/DeveloperConsole.h"
#include "game/city/units/UnitsManager.h"

static const AtStart commands([] {
  DeveloperConsole::Register("unit", "a character that walks through the city: unit juggler",
                             [](const std::string& name) { return UnitsManager::Instance()->CreateUnit(name, false) ? name : ""; });
  DeveloperConsole::Register("units", "lets all cars and walkers stand still, or go on: units 0, units 1", [](const std::string& enabled) {
    // Only the exact text 0 stops them; anything else lets them go on.
    UnitsManager::Instance()->SetAllEnabled(enabled != "0");
    return enabled;
  });
  DeveloperConsole::Register("zombies", "nothing but boys in the streets: zombies 40", [](const std::string& count) {
    // stoi throws if the text doesn't begin with a number.
    UnitsManager::Instance()->StartZombieApocalypse(std::stoi(count));
    return count;
  });
});
