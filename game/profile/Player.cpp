#include "game/profile/Player.h"

#include "game/profile/ProfileController.h"

namespace Player {

CurrencyManager& Currencies() { return *ProfileController::Instance()->currencyManager; }
Inventory& Held() { return *ProfileController::Instance()->inventory; }
::Level& Level() { return *ProfileController::Instance()->level; }
::Energy& Energy() { return *ProfileController::Instance()->energy; }
::Energy& ExpeditionEnergy() { return *ProfileController::Instance()->expeditionEnergy; }
EntityController& City() { return *ProfileController::Instance()->entityController; }
LocationsController& Locations() { return *ProfileController::Instance()->locationsController; }
SceneIDGenerator& SceneIds() { return *ProfileController::Instance()->sceneIDGenerator; }
EventManager& Events() { return *ProfileController::Instance()->eventManager; }
TimerManager& Timers() { return *ProfileController::Instance()->timerManager; }
ClientVars& Vars() { return *ProfileController::Instance()->clientVars; }
ClientSettings& Settings() { return *ProfileController::Instance()->clientSettings; }

}  // namespace Player
