#pragma once
#include "game/profile/Energy.h"

// Awards that the server has booked and a window holds, or waits to show. Who leaves before it has closed has them at once: quests
// count what they see.
class AwardsToCome : public Living {
 public:
  explicit AwardsToCome(std::vector<Resource> booked);

  std::vector<Resource> Take();  // to give them; nothing is left

 private:
  std::vector<Resource> awards;
  EnergyToCome energy;
};
