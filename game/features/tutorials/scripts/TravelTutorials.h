#pragma once
#include "game/features/tutorials/BaseTutorial.h"

class Entity;

// Only the way to another location; nothing if the player is there already. Of several, one that is no expedition goes first.
class TravelTutorial : public BaseTutorial {
 public:
  explicit TravelTutorial(const std::string& location);
  explicit TravelTutorial(std::vector<std::string> locations);
};

// To an expedition that is open for a while, over the map of the world.
class RegularExpeditionTutorial : public BaseTutorial {
 public:
  explicit RegularExpeditionTutorial(const std::string& location);
};

// To what keeps a part of an expedition closed.
class OpenExpeditionZoneTutorial : public BaseTutorial {
 public:
  OpenExpeditionZoneTutorial(std::string locationId, int zoneId);

 private:
  void ShowObstacle(const std::string& locationId, int zoneId);
};
