/*
 * Keeps two counts for each award action, read from the profile and raised together by Use, which
 * also runs on each accepted purchase whose product belongs to an action. CanUse compares them
 * with the action's limits.
 */
#include "game/features/promotions/ActionsEventsController.h"

#include "engine/base/DescribeJson.h"
#include "game/config/ActionsDB.h"
#include "game/config/DataBaseController.h"
#include "game/features/purchases/BillingController.h"

namespace {

std::map<int, int64_t> CountsIn(const Json::Object& awards, std::string_view name) {
  const Json* json = awards.Find(name);
  if (!json) throw DataError(std::string(name), "is missing");
  std::map<int, int64_t> counts;
  if (json->As<Json::Object>()) ReadJson(*json, counts);  // an empty list stands for no counts
  return counts;
}

// Looks up without operator[], which would enter the id in the map: IsActionComplete takes mere
// presence in totals as done.
int64_t CountOf(const std::map<int, int64_t>& counts, int id) {
  auto found = counts.find(id);
  return found == counts.end() ? 0 : found->second;
}

}  // namespace

ActionsEventsController::ActionsEventsController(const Json::Object& awards)
    : totals(CountsIn(awards, "total")), todays(CountsIn(awards, "today")) {
  BillingController::Instance().OnPurchaseAccepted.On(this, [this](const std::string& productId) {
    if (auto* action = DataBaseController::Instance().GetDataByProductId(productId)) Use(action->id);
  });
}

void ActionsEventsController::Use(int id) {
  ++totals[id];
  ++todays[id];
}

// With limitTotal 3, a count of 2 still passes and 3 doesn't. An unknown action can't be used.
bool ActionsEventsController::CanUse(int id) const {
  auto* action = DataBaseController::Instance().GetActionData(id);
  return action && CountOf(totals, id) < action->limitTotal && CountOf(todays, id) < action->limitPerDay;
}

bool ActionsEventsController::CanUsePromotionTotal(const std::vector<int>& ids) const {
  return std::ranges::all_of(ids, [this](int id) { return CanUse(id); });
}
