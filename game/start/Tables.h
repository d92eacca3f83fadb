#pragma once
#include "game/base/SessionEnd.h"
#include "game/base/StartUp.h"
#include "game/profile/ProfileLoad.h"

// The tables that lead through a session. Their order is fixed, and features have filled in their rows.
const std::vector<Step<StartUp>>& StartUpSteps();
const std::vector<Step<ProfileLoad>>& ProfileLoadSteps();
const std::vector<Step<SessionEnd>>& SessionEndSteps();

Routine RunStartUp(Ref<StartUp> start);

// Builds the player's managers from the profile that the server has sent, waits for what they still need from it, and starts them.
Routine LoadProfile(Answer profile);
