#include "game/base/AtStart.h"
#include "game/features/promotions/ActionsEventsController.h"
#include "game/features/promotions/PromotionsController.h"
#include "game/profile/ProfileLoad.h"

static const StepOf<ProfileLoad> load("promotions", [](ProfileLoad& load) {
  static const Json::Object none;
  auto* promotions = load.profile->Find("promotions")->As<Json::Object>();
  if (!promotions) promotions = &none;
  auto* awards = promotions->Find("awards");
  auto* counts = awards ? awards->As<Json::Object>() : nullptr;
  load.Make<ActionsEventsController>(counts ? *counts : none);
  load.Make<PromotionsController>(*promotions);
});
static const StepOf<ProfileLoad> start("start of the promotions", [](ProfileLoad&) { PromotionsController::Current()->StartTracking(); });
