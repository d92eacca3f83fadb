#pragma once
#include <map>

#include "engine/base/Json.h"
#include "game/profile/OfPlayer.h"

// Counts how often the player has had each award action, today and ever, since many may be had only so often.
class ActionsEventsController : public OfPlayer<ActionsEventsController> {
 public:
  explicit ActionsEventsController(const Json::Object& awards);

  void Use(int id);
  bool CanUse(int id) const;
  bool CanUsePromotionTotal(const std::vector<int>& ids) const;
  bool IsActionComplete(int id) const { return totals.contains(id); }

 private:
  std::map<int, int64_t> totals, todays;
};
