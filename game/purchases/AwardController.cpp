#include "game/purchases/AwardController.h"

#include "game/profile/ProfileController.h"

void AwardController::GiveBuildingAwards(const std::vector<Resource>& awards, int, bool) {
  ProfileController::Instance()->AddResources(awards);
}

void AwardController::GiveAwards(const std::vector<Resource>& awards, Vector2) {
  ProfileController::Instance()->AddResources(awards);
}

void AwardController::ShowStickers(const std::vector<int>&) {}
