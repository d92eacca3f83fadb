/*
 * Take empties the list as it hands it over, so awards already taken by the window are not added
 * again on leaving. An empty list sets no listener.
 */
#include "game/profile/AwardsToCome.h"

#include "game/net/NetworkController.h"
#include "game/profile/ProfileController.h"

AwardsToCome::AwardsToCome(std::vector<Resource> booked) : awards(std::move(booked)), energy(awards) {
  if (awards.empty()) return;
  NetworkController::Instance()->OnLeaving.On(this, [this] { ProfileController::Instance()->AddResources(Take()); });
}

std::vector<Resource> AwardsToCome::Take() {
  energy.Land();
  return std::exchange(awards, {});
}
