#pragma once
#include <vector>

#include "engine/base/Living.h"

// Some recipes and some loot belong to promotions.
class IPromotions {
 public:
  virtual bool IsAnyActive(const std::vector<int>& ids) const = 0;
  virtual bool IsCraftUnlocked(int craftId) const = 0;  // by how far its promotion has come
  virtual bool Introduce(int id) const = 0;             // the promotion speaks first if the player hasn't taken it up yet
  virtual Living::Handle GetHandle() const = 0;         // of who implements this

  static inline Ref<IPromotions> current;  // null while no player has loaded

 protected:
  ~IPromotions() = default;
};
