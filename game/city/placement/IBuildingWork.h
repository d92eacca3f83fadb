#pragma once
#include <optional>
#include <vector>

#include "game/rules/Resource.h"

// What a tap can ask of a building that works. The kinds of building that do implement it.
class IBusiness {
 public:
  virtual void StartBussines() = 0;  // it has been paid for

 protected:
  ~IBusiness() = default;
};

class IProductionQueue {
 public:
  virtual int LastCompleteSlotIndex() const = 0;                                    // -1 if there is none
  virtual std::optional<std::vector<Resource>> LootProductionSlot(int slot) = 0;  // null for one that isn't complete

 protected:
  ~IProductionQueue() = default;
};
