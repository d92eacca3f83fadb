/*
 * Makes the yes-or-no checks that hold a promotion back from a state: the arguments are fixed when
 * a check is made, but the game answers each time the check is called, so it can say no now and
 * yes later.
 */
#include "game/features/promotions/Conditions.h"

#include "game/city/map/ExpansionsManager.h"
#include "game/config/DataBaseController.h"
#include "game/features/promotions/ActionsEventsController.h"
#include "game/features/promotions/PromotionsController.h"
#include "game/features/social/SocialController.h"
#include "game/rules/records/DbLocations.h"

Condition Conditions::Never() {
  return [] { return false; };
}

Condition Conditions::AwardCanBeGot(std::vector<int> awards, bool any) {
  return [awards = std::move(awards), any] {
    auto canUse = [](int id) { return ActionsEventsController::Current()->CanUse(id); };
    // An empty list gives false for any_of and true for all_of.
    return any ? std::ranges::any_of(awards, canUse) : std::ranges::all_of(awards, canUse);
  };
}

Condition Conditions::HaveActivePromotionWithType(PromotionType type, bool have) {
  return [type, have] { return PromotionsController::Current()->HaveActivePromotionWithType(type) == have; };
}

Condition Conditions::FBConnected(bool connected) {
  return [connected] { return SocialController::Current()->IsLoggedIn(Socials::Facebook) == connected; };
}

Condition Conditions::CanUnlockAnyExpansion() {
  // Binds the manager when the check is made, so the check must not outlive it.
  return [&land = *ExpansionsManager::Current()] {
    return std::ranges::any_of(DataBaseController::Instance().locationsDB->db.locations, [&](auto& location) {
      return !location.comingSoon && land.GetUnlockedExpansions(location.id).size() < land.GetExpansions(location.id).size();
    });
  };
}
