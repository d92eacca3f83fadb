#pragma once

class ClientSettings;
class ClientVars;
class CurrencyManager;
class Energy;
class EntityController;
class EventManager;
class Inventory;
class Level;
class LocationsController;
class SceneIDGenerator;
class TimerManager;

// What belongs to the player, one by one, for whoever doesn't need the whole ProfileController. It lasts as long as that one.
//
//   Player::Currencies().TryToUseResources(step.price, {this, &House::OnPaid});
namespace Player {

CurrencyManager& Currencies();
Inventory& Held();  // items
::Level& Level();
::Energy& Energy();
::Energy& ExpeditionEnergy();
EntityController& City();  // never that of a friend on a visit
LocationsController& Locations();
SceneIDGenerator& SceneIds();
EventManager& Events();
TimerManager& Timers();  // they end with the session
ClientVars& Vars();
ClientSettings& Settings();

}  // namespace Player
