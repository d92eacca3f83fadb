#pragma once
#include <functional>
#include <vector>

#include "game/features/promotions/PromotionStatus.h"

// What must hold at the moment when a promotion would move on.
using Condition = std::function<bool()>;

namespace Conditions {

Condition Never();
Condition AwardCanBeGot(std::vector<int> awards, bool any);            // one of them, or all
Condition HaveActivePromotionWithType(PromotionType type, bool have);  // or none, if that is wanted
Condition FBConnected(bool connected);
Condition CanUnlockAnyExpansion();

}  // namespace Conditions
