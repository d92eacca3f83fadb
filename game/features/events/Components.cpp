/*
 * Creates the three event controllers while the profile loads and calls their Init in the step for
 * a location, so that Init has to bear being called again.
 */
#include "game/city/loading/LocationLoad.h"
#include "game/features/events/Disasters.h"
#include "game/features/events/KidColossus.h"
#include "game/features/events/SaucerController.h"
#include "game/profile/ProfileLoad.h"

static const StepOf<ProfileLoad> load("disasters", [](ProfileLoad& load) {
  load.Make<DisasterController>();
  load.Make<KidColossusLogic>();
  load.Make<SaucerController>();
});
static const StepOf<LocationLoad> begin("disasters", [](LocationLoad&) {
  DisasterController::Current()->Init();
  KidColossusLogic::Current()->Init();
  SaucerController::Current()->Init();
});
