#include "game/config/EntityData.h"
#include "game/features/promotions/PromotionsController.h"
#include "game/features/tutorials/scripts/LaterWays.h"
#include "game/features/tutorials/scripts/TravelTutorials.h"
#include "game/features/tutorials/steps/WaitingSteps.h"

// What a promotion sells is bought in its window, which opens when the lesson is over. Some things stand only where a promotion travels.
static const LaterWay<OfferedEntity> promotions([](const OfferedEntity& wanted) -> std::shared_ptr<BaseTutorial> {
  auto* controller = PromotionsController::Current();
  if (!controller) return nullptr;
  if (!wanted.data.shopData) {
    for (auto& promotion : controller->ActivePromotions()) {
      for (auto& location : promotion->TravelLocations) {
        if (wanted.data.mapData.IsAllowedInLocation(location)) return std::make_shared<TravelTutorial>(location);
      }
    }
    return nullptr;
  }
  auto* offer = controller->GetActivePromotionWithEntityOffer(wanted.data.id);
  if (!offer) return nullptr;
  auto script = std::make_shared<BaseTutorial>();
  script->Step(std::make_shared<TStepDelayed>([promotion = offer->shared_from_this()] { promotion->ShowWindow(); }));
  return script;
});
