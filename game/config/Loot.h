#pragma once
#include <optional>
#include <vector>

#include "engine/base/Clock.h"
#include "game/rules/Resource.h"

// One thing that a purchase, a production or a drop may bring.
struct Loot {
  Resource resource;
  float rate = 1;     // the chance of it
  bool need = false;  // the chance counts only while the item is needed
  std::optional<Moment> dateStartUtc;
  std::optional<Moment> dateFinishUtc;
  std::vector<int> promotionsId;  // it comes only while one of them runs

  static Loot Create(const DbResource& record);
  static std::vector<Loot> CreateAll(const std::vector<DbResource>& records);

  bool Promoted() const { return !promotionsId.empty(); }
  bool IsInDateWindow(Moment now) const;  // both ends included
};
