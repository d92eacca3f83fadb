#pragma once
#include <optional>
#include <vector>

#include "game/rules/Resource.h"

// What a tap can ask of a workshop.
class IProductionQueue {
 public:
  virtual int LastCompleteSlotIndex() const = 0;                                    // -1 if there is none
  virtual std::optional<std::vector<Resource>> LootProductionSlot(int slot) = 0;  // null for one that isn't complete

 protected:
  ~IProductionQueue() = default;
};
