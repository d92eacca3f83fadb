#pragma once
#include <string>

#include "engine/base/Routine.h"

// Puts the HUD of that place on the screen, instead of the one that is there.
Routine LoadHud(std::string location, bool isFriend);
