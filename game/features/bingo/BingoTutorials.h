#pragma once
#include "game/features/bingo/BingoShopPromotion.h"
#include "game/features/promotions/PromotionTutorial.h"

// Picks a card, if none is chosen yet, and begins with a quest.
class BingoTutorialShow : public BaseTutorial {
 public:
  BingoTutorialShow();
  void End() override;
  void Skip() override;
};

// Hands in the first quest that is done.
class BingoTutorialCollect : public BaseTutorial {
 public:
  BingoTutorialCollect();
  void Skip() override;
};

void ArmLessonsOfBingo();

// In the shop beside the bingo: the first offer of a kind, or one alone; without a kind, where its currencies come from.
class BingoShopStep : public WindowedTutorialStep {
 public:
  BingoShopStep(const Promotion& shop, std::optional<OfferType> offerType, std::optional<int> id)
      : WindowedTutorialStep(shop.WindowTemplatePath()), OfferType(offerType), Id(id) {}

  const std::optional<::OfferType> OfferType;
  const std::optional<int> Id;  // of the offer, or of the currency
};

class BingoShopOfferTutorial : public PromotionTutorial {
 public:
  BingoShopOfferTutorial(Promotion& shop, OfferType type, std::optional<int> id = {})
      : PromotionTutorial(shop, std::make_shared<BingoShopStep>(shop, type, id)) {}
};

class BingoShopTooltipTutorial : public PromotionTutorial {
 public:
  BingoShopTooltipTutorial(Promotion& shop, std::optional<int> itemId)
      : PromotionTutorial(shop, std::make_shared<BingoShopStep>(shop, std::nullopt, itemId)) {}
};

// From there to the cards.
class BingoShopHintTooltipTutorial : public BaseTutorial {
 public:
  explicit BingoShopHintTooltipTutorial(bool canPass);
};
