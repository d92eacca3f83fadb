#pragma once
#include "game/features/promotions/Promotion.h"

namespace PromotionFactory {

// Null for a kind that isn't offered on this device. Throws for one that the game doesn't have.
PromotionPtr CreatePromotion(const PromotionSource& source);

}  // namespace PromotionFactory
