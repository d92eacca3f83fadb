#include "game/city/placement/Guide.h"
#include "game/config/EntityData.h"
#include "game/config/ItemData.h"
#include "game/features/promotions/PromotionsController.h"
#include "game/features/promotions/QuestChainPromotion.h"
#include "game/features/tutorials/TutorialController.h"
#include "game/features/tutorials/scripts/LaterWays.h"
#include "game/features/tutorials/scripts/TravelTutorials.h"
#include "game/features/tutorials/steps/WaitingSteps.h"
#include "game/ui/BaseWindow.h"
#include "game/ui/WindowManager.h"

// What a promotion sells is bought in its window, which opens when the lesson is over. Some things stand only where a promotion travels.
static const LaterWay<OfferedEntity> promotions([](const OfferedEntity& wanted) -> std::shared_ptr<BaseTutorial> {
  auto controller = PromotionsController::Current();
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
  if (!offer || offer->Type == PromotionType::bingoShop) return nullptr;  // which points at the thing itself
  auto script = std::make_shared<BaseTutorial>();
  script->Step(std::make_shared<TStepDelayed>([promotion = offer->shared_from_this()] { promotion->ShowWindow(); }));
  return script;
});

// The thanks for one watch of ghosts come before the next one.
static const LaterWay<SourceOfItem> thanks([](const SourceOfItem& wanted) -> std::shared_ptr<BaseTutorial> {
  auto controller = PromotionsController::Current();
  if (!controller || wanted.item.source != ItemSource::ExpeditionDrop) return nullptr;
  auto isReady = [](const QuestChainPromotion& one) {
    return one.ExpeditionGhostsManager && one.Status() == PromotionStatus::canTakeAward;
  };
  auto* chain = controller->GetPromotion<QuestChainPromotion>(isReady);
  if (!chain) return nullptr;
  auto script = std::make_shared<BaseTutorial>();
  script->Step(std::make_shared<TStepDelayed>([promotion = chain->shared_from_this()] { promotion->ShowWindow(); }));
  return script;
});

// The window that says what is missing makes room for that of the offer.
static const Guide currencies([](const HelpRequest& request) -> std::function<void()> {
  auto controller = PromotionsController::Current();
  bool isAsked = request.topic == HelpTopic::Currency && request.resource.IsItem() && controller;
  if (!isAsked || !controller->GetActivePromotionWithCurrencyTutorial({*request.resource.id})) return nullptr;
  return [id = *request.resource.id] {
    auto* offer = PromotionsController::Current()->GetActivePromotionWithCurrencyTutorial({id});
    auto lesson = offer ? offer->GetCurrencyTutorial(id) : nullptr;
    if (!lesson) return;
    auto* window = Windows().CurrentWindow();
    if (window && !lesson->CloseWindowsAutomaticly) window->Close();
    TutorialController::Instance()->StartTutorial(std::move(lesson));
  };
});
