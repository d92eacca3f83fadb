#pragma once
#include "game/features/promotions/Promotion.h"

namespace PromotionFactory {

// Null for a kind that isn't offered on this device. Throws for one that the game doesn't have.
PromotionPtr CreatePromotion(const PromotionSource& source);

template <class T>
PromotionPtr Make(const PromotionSource& source) {
  return std::make_shared<T>(source);
}

// A kind of promotion joins from its own file:
//
//   static const PromotionFactory::Kind gift(PromotionType::simple_gift, PromotionFactory::Make<SimpleGiftPromotion>);
struct Kind {
  Kind(PromotionType type, PromotionPtr (*make)(const PromotionSource&));
};

}  // namespace PromotionFactory
