/*
 * Hands awards straight to the profile controller when no derived class overrides these methods.
 */
#include "game/profile/EconomyWindows.h"

#include "game/profile/ProfileController.h"

void EconomyWindows::GiveFullScreen(const Resource& award) { ProfileController::Instance()->AddResource(award); }
void EconomyWindows::GiveAwards(const std::vector<Resource>& awards) { ProfileController::Instance()->AddResources(awards); }
