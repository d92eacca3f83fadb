/*
 * Builds the player's side of the game from the answer that opened the session. LoadProfile checks
 * the answer, gives the player new event and timer managers, and then walks the table in
 * ProfileLoadSteps from top to bottom. The steps share one ProfileLoad: they read the JSON through
 * it and leave their managers in load.player, where later steps find them. The managers are made
 * first, then the entities are initialised and untangled, and only after that are the listeners
 * told and the registered systems started.
 */
#include "game/profile/ProfileLoad.h"

#include "engine/base/JsonMembers.h"
#include "game/base/SimpleLogProfiler.h"
#include "game/city/entities/Entity.h"
#include "game/city/entities/EntityController.h"
#include "game/city/map/LocationsController.h"
#include "game/config/DataBaseController.h"
#include "game/net/NetworkController.h"
#include "game/profile/ClientVars.h"
#include "game/profile/CurrencyManager.h"
#include "game/profile/Energy.h"
#include "game/profile/EventManager.h"
#include "game/profile/Inventory.h"
#include "game/profile/Level.h"
#include "game/profile/PlayersDay.h"
#include "game/profile/ProfileController.h"
#include "game/profile/SessionTime.h"
#include "game/rules/records/DbEnergyClient.h"
#include "game/start/Tables.h"

namespace {

void MakeSettings(ProfileLoad& load) {
  load.player.clientSettings = std::make_unique<ClientSettings>(*load.profile);
  load.player.sessionTime = std::make_unique<SessionTime>();
  load.player.sessionTime->Follow(*NetworkController::Instance());
}

// ObjectIn hands back a pointer, null when the profile has no such object. It goes on to the
// constructor as it is, here and for the inventory below.
void MakeVars(ProfileLoad& load) { load.player.clientVars = std::make_unique<ClientVars>(ObjectIn(*load.profile, "clientVars")); }
void MakeInventory(ProfileLoad& load) { load.player.inventory = std::make_unique<Inventory>(ObjectIn(*load.profile, "inventory")); }
void MakeCurrencies(ProfileLoad& load) { load.player.currencyManager = std::make_unique<CurrencyManager>(load.player.Data()); }

void MakeLevel(ProfileLoad& load) {
  auto& data = load.player.Data();
  load.player.level = std::make_unique<Level>(data.level, data.experienceOnLevel);
}

void MakeEnergies(ProfileLoad& load) {
  ShowAdData ads;
  Path root;
  // One read fills the advertising data of both energies. The section is marked Required, so its
  // absence is not taken for an empty one.
  JsonReader(*load.profile, root)("showAd", ads, Required);
  auto& energies = load.player.Data().energies;
  // The limits shown to the player come from the database, so the start-up has to have it open and
  // checked before it calls LoadProfile.
  auto& ui = DataBaseController::Instance().energyClientDB->db;
  load.player.energy = std::make_unique<Energy>(AwardType::energy, energies.basic, ads.energy, ui.basic);
  load.player.expeditionEnergy =
      std::make_unique<Energy>(AwardType::expedition_energy, energies.expedition, ads.expeditionEnergy, ui.expedition);
}

void MakeEntities(ProfileLoad& load) {
  load.player.sceneIDGenerator = std::make_shared<SceneIDGenerator>();
  load.player.entityController = std::make_shared<EntityController>();
  // Both objects are already in the player at this point, so whatever Load reaches through the
  // player finds them.
  load.player.entityController->Load(*load.profile, false);
}

void MakeLocations(ProfileLoad& load) {
  auto* locations = ObjectIn(*load.profile, "locations");
  // A profile without locations still gets a controller, made from an empty object, so the pointer
  // is set in either case.
  load.player.locationsController = std::make_shared<LocationsController>(locations ? *locations : Json::Object());
}

void FixEntities(ProfileLoad& load) {
  SimpleLogProfiler profiler("FixIntersectedEntities");
  load.player.entityController->FixIntersectedEntities();
}

}  // namespace

const std::vector<Step<ProfileLoad>>& ProfileLoadSteps() {
  // Built at the first call and kept for later loads. A function that takes a ProfileLoad& is done
  // when it returns; one that takes a Ref gives back a Routine, which is awaited before the next
  // entry. An entry with a name alone does nothing but hold its place in the order.
  static const auto steps = StepOf<ProfileLoad>::FillIn({
      {"identity", [](ProfileLoad& load) { load.player.ReadIdentity(*load.profile); }},
      {"new player", [](ProfileLoad& load) { load.player.GreetNewPlayer(); }},
      {"day", [](ProfileLoad& load) { load.Make<PlayersDay>(*load.profile); }},
      {"wake-up data"},
      {"simple gifts"},
      {"period awards"},
      {"client settings", MakeSettings},
      {"client variables", MakeVars},
      {"inventory", MakeInventory},
      {"currencies", MakeCurrencies},
      {"level", MakeLevel},
      {"energies", MakeEnergies},
      {"entities", MakeEntities},
      {"friends' requests"},
      {"population"},
      {"expansions"},
      {"consumers"},
      {"quests"},
      {"regular random quests"},
      {"locations", MakeLocations},
      {"expeditions"},
      {"disasters"},
      {"promotions"},
      {"cut scenes"},
      {"messages"},
      {"social networks"},
      {"bingo"},
      {"shared links"},
      {"chests"},
      {"news"},
      {"skins"},
      {"leaderboards"},
      {"stickerbook"},
      {"fortune wheel"},
      {"wait for the period awards"},
      {"wait for the social login and the gifts"},
      {"start of the entities", [](ProfileLoad& load) { load.player.entityController->Init(); }},
      {"start of the leaderboards"},
      {"list of the quests"},
      {"wait for the sea order board"},
      {"start of the quests"},
      {"start of the promotions"},
      {"start of the cut scenes"},
      {"needs of the quests"},
      {"needs of the bingo"},
      {"needs of the regular random quests"},
      {"needs of the buildings"},
      {"start of the messages"},
      {"received help"},
      {"achievements"},
      {"start of the expeditions"},
      {"overlapping entities", FixEntities},
      {"everybody is told", [](ProfileLoad& load) { load.player.OnInit.Raise(); }},
      {"first tutorial"},
      {"warehouse order", [](ProfileLoad& load) { load.player.ReadWarehouseOrder(); }},
      {"daily roll"},
      {"daily expedition energy"},
      {"states of the registered", [](Ref<ProfileLoad> load) { return load->player.AwaitStates(); }},
      {"start of the registered", [](ProfileLoad& load) { load.player.StartSystems(); }},
  });
  return steps;
}

Routine LoadProfile(Answer profile) {
  // Checked before the player is touched, so a refused answer leaves the managers as they were. A
  // section that is there but null counts as missing, while an empty object passes.
  for (auto needed : {"promotions", "dailyRollAuto"}) {
    const Json* section = profile->Find(needed);
    if (!section || section->IsNull()) throw DataError(needed, "is missing");
  }
  auto& player = *ProfileController::Instance();
  player.eventManager = std::make_unique<EventManager>();
  player.timerManager = std::make_unique<TimerManager>();
  // Lives in the coroutine's frame, so the pointer that a waiting step receives stays valid until
  // that step has finished.
  ProfileLoad load(player, profile);
  for (auto& step : ProfileLoadSteps()) {
    if (step.call) step.call(load);
    if (!step.wait) continue;
    Routine work = step.wait(&load);
    co_await std::move(work);
  }
}
