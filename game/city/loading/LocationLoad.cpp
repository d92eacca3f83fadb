/*
 * Takes the map from one location to another as a sequence of steps. Run goes through the table in
 * Steps, where a step is either a plain call or a routine to wait for, and the tag of a step is
 * put on the loading screen afterwards. The steps share the map, the location and the layout of an
 * expedition, so later ones rely on what earlier ones left there. A step that can't go on sets
 * isOver, which ends Run before Finish.
 */
#include "game/city/loading/LocationLoad.h"

#include "engine/base/JsonMembers.h"
#include "engine/base/Retire.h"
#include "engine/files/Files.h"
#include "game/assets/AssetDestroyer.h"
#include "game/assets/AssetLoads.h"
#include "game/assets/BundleManager.h"
#include "game/assets/HaulProcessor.h"
#include "game/assets/ResourcesManager.h"
#include "game/base/DebugController.h"
#include "game/base/MainController.h"
#include "game/base/SimpleLogProfiler.h"
#include "game/city/entities/EntityController.h"
#include "game/city/hud/LoadHud.h"
#include "game/city/loading/BundleSet.h"
#include "game/city/loading/IterationInterrupter.h"
#include "game/city/loading/LoaderManager.h"
#include "game/city/map/Background.h"
#include "game/city/map/CloudsBehaviour.h"
#include "game/city/map/Expansions.h"
#include "game/city/map/LocationLockModel.h"
#include "game/city/map/LocationRequests.h"
#include "game/city/map/LocationsController.h"
#include "game/city/map/MapController.h"
#include "game/city/placement/CameraBehaviour.h"
#include "game/city/placement/EntityEditModeController.h"
#include "game/city/placement/EntityPlaceManager.h"
#include "game/city/placement/ExpansionInputManager.h"
#include "game/city/placement/PlacementRenderer.h"
#include "game/net/NetworkController.h"
#include "game/profile/Player.h"
#include "game/ui/UIController.h"

// After a tag the next step follows a frame later.
const std::vector<Step<LocationLoad>>& LocationLoad::Steps() {
  using L = LocationLoad;
  // Built once, at the first load. The order matters: the old location is hidden before its land
  // is exchanged, the grid is ready before entities are placed, and the bundles are prepared
  // before the pictures are asked for. In Run, a row with neither a call nor a wait does nothing
  // but show its tag, if it has one.
  static const auto steps = StepOf<LocationLoad>::FillIn({
      {"start", &L::Begin},
      {"layout of an expedition", &L::LoadExpedition},
      {"input of its own", &L::ReplaceInput},
      {"units leave"},
      {"the server is told", &L::TellServer, "mp1"},
      {"edit mode ends", &L::EndEditMode},
      {"old location hides", &L::HideOld, "mp2"},
      {"land", &L::UpdateBackground, "mp3"},
      {"current location", &L::SetCurrent},
      {"disasters"},
      {"expansions", &L::ShowLand, "mp4"},
      {"scenery", &L::LoadScenery, "mp5"},
      {"old entities go", &L::ClearOld},
      {"camera and grid", &L::PrepareCamera, "mp6"},
      {"highway", &L::MakeHighWay, "mp7"},
      {"camera looks home", &L::SetCamToCenter},
      {"where a visit begins"},
      {"moving objects", "mp8"},
      {"footprints", &L::MakeFootprints, "mp9"},
      {"entities off the land", &L::StoreStranded, "mp10"},
      {"bundles of the entities", &L::PrepareBundles, "mp11"},
      {"curse of the location"},
      {"clouds go", &L::HideClouds, "mp12"},
      {"entities are placed", &L::PlaceAllEntities, "mp13"},
      {"pictures of the entities", &L::AwaitEntities, "mp14"},
      {"the location shows", &L::Reveal, "mp15"},
      {"units"},
      {"animations", &L::StartAnimations},
      {"units set out"},
      {"moving objects set out"},
      {"bonuses", &L::RecalculateAllBonuses, "mp16"},
      {"edit mode of this location", &L::StartEditMode},
      {"zones and explorer of an expedition"},
      {"input", &L::PrepareInput},
      {"HUD", &L::LoadHud, "mp.e"},
      {"promotion of an expedition"},
      {"unused assets go", &L::UnloadUnusedAssets},
      {"end", &L::Finish},
  });
  return steps;
}

Routine LocationLoad::Run() {
  for (auto& step : Steps()) {
    if (step.call) step.call(*this);
    if (step.wait) {
      Routine work = step.wait(this);
      co_await std::move(work);
    }
    // Checked before the tag, so a load that was given up reports no further stage. Such a load
    // doesn't reach Finish, and OnLocationLoaded isn't raised for it.
    if (isOver) co_return;
    if (!step.tag) continue;
    Routine tag = Tag(step.tag);
    co_await std::move(tag);
  }
}

// The text is taken by value, because the routine may run on after the caller's temporary string
// is gone. SetTag sends the tag to the server too, and the frame that follows gives the label time
// to appear.
Routine LocationLoad::Tag(std::string tag) {
  MainController::Instance()->LoaderManager().SetTag(tag);
  co_await NextFrame();
}

void LocationLoad::Cancel() {
  BundleManager::Instance().CancelPreparations();
  // PlaceAllEntities raises the priority and AwaitEntities lowers it again. A load stopped between
  // the two would leave it high.
  AssetLoads::backgroundLoadingPriority = Priority::Normal;
  MainController::SetScreenSleepEnabled(true);
}

void LocationLoad::Begin() { map.OnLocationStartLoad.Raise(location.id, isFriend); }

// For those who work on a location.
static std::optional<std::string> ReadLocalLayout(const std::string& id) {
  return Files::Read("content/locations/" + LocationHelper::GetLocationFileName(id));
}

// Without its layout there is nothing to show of an expedition.
Routine LocationLoad::LoadExpedition() {
  if (!location.isExpedition) co_return;
  std::optional<std::string> layout;
  // Only the fetching is guarded. A failed download and a missing local file both leave the layout
  // empty and meet in the check below, which ends the load and forces a reload.
  try {
    if (DebugController::Instance().LoadExpeditionLocal) {
      layout = ReadLocalLayout(location.id);
    } else {
      auto fetched = HaulProcessor::RequestZip(LocationHelper::GetLocationFileName(location.id) + ".zip");
      layout = co_await std::move(fetched);
    }
  } catch (const std::exception& error) {
    Report::Error(std::current_exception(), "layout of " + location.id);
  }
  if (!layout) {
    isOver = true;
    NetworkController::Instance()->SetForceReload(NetStatus::DownloadError, "ZoneManager.Create");
    co_return;
  }
  SimpleLogProfiler profiler("Map: Reuse: deserialize zones");
  ReadJson(Json::Parse(*layout), expeditionData.emplace());
}

// A friend's city never opens a location of the player.
Routine LocationLoad::TellServer() {
  auto& locations = Player::Locations();
  co_await locations.UntilOpened(location.id);  // by an earlier journey that was broken off
  bool isOpen = locations.OpenedVisitedLocations().contains(location.id);
  if (isOpen) {
    NetworkController::Instance()->ObserveRequest(std::make_unique<GoToLocationRequest>(location.id));
    // AddLocalThings changes the player's city as well as answering, so it must stay behind the
    // test for a friend.
    co_await NextFrame();
  } else if (!isFriend && !AddLocalThings()) {
    Routine opening = OpenLocation();
    co_await std::move(opening);
  }
}

// As the server would tell of them. In a layout they count from 1, and what it puts into "adInfo" stands with the thing itself.
static Json::Object ThingsOf(const Json::Object& layout) {
  // The numbers of the layout are moved up by a fresh scene id, so that they don't clash with the
  // player's own things. If that id is 500, the things 1 and 2 become 501 and 502.
  int last = Player::SceneIds().GetNew();
  Json::Object things;
  for (auto* section : {"entities", "notReadyBuildings", "readyBuildings"}) {
    auto* planned = ObjectIn(layout, section);
    if (!planned) continue;
    Json::Object records = *planned;
    for (auto& [name, thing] : *planned) {
      auto* record = records[name].As<Json::Object>();
      if (!record) continue;
      (*record)["sceneId"] = last + NeededMember<int>(*record, "sceneId");
      (*record)["adInfo"] = thing;
    }
    things[section] = std::move(records);
  }
  return things;
}

// Who works on a location looks at it without the server, which knows none of these things.
bool LocationLoad::AddLocalThings() {
  auto layout = DebugController::Instance().LoadExpeditionLocal ? ReadLocalLayout(location.id) : std::nullopt;
  if (!layout) return false;
  bool isFirstVisit = Player::City().EntitiesIn(location.id).empty();
  if (isFirstVisit) Player::City().AddLocation(ThingsOf(*Json::Parse(*layout).As<Json::Object>()));
  // True also on later visits, when the things are there already and nothing is added: the server
  // still isn't asked.
  return true;
}

// It opens whether the player arrives or breaks the journey off.
Routine LocationLoad::OpenLocation() {
  auto opened = Player::Locations().Open(location.id);
  // The callback belongs to the map and holds the map and a copy of the id, not this load, which
  // may be gone when the answer comes. It asks IsOpen first, since an opening that has completed
  // need not have succeeded.
  opened.Completed(&map, [&map = map, id = location.id](auto&) {
    if (Player::Locations().IsOpen(id)) map.expeditionFirstLoad.Next(id);
  });
  NetworkController::Instance()->SendCurrentBatch();  // the player waits for it
  co_await opened;
}

void LocationLoad::HideOld() { map.SetVisible(false); }

// The land lies in a bundle of its own. Where that can't be fetched there would be nothing but sky.
Routine LocationLoad::UpdateBackground() {
  map.IsFriend = isFriend;
  Routine update = map.UpdateBackground(location.id);
  co_await std::move(update);
  auto* land = BundleManager::Instance().FindAssetItem(Background::PathOfLand(location.id));
  // Goes on if there is no such item, if it lies in no bundle, or if its bundle is loaded. What
  // remains is land whose bundle didn't come.
  if (!land || !land->BundleItem || land->BundleItem->Bundle) co_return;
  isOver = true;
  NetworkController::Instance()->SetForceReload(NetStatus::DownloadError, "the land of " + location.id + " has not come");
}

void LocationLoad::SetCurrent() {
  // The map keeps a pointer, so the record of the location has to outlive its stay on the map.
  map.CurrentLocation = &location;
  // Not moved, because LoadScenery still needs the layout.
  map.expeditionData = expeditionData;
}

Routine LocationLoad::ShowLand() {
  // Also for an expedition, which brings no expansions of its own but must not keep those of the
  // last location.
  map.Expansions->Clear();
  if (location.isExpedition) co_return;
  Routine land = map.Expansions->Reuse(location.id, map.background);
  co_await std::move(land);
}

// This and ClearOld are no coroutines themselves: they hand the map's routine straight to Run,
// which waits for it.
Routine LocationLoad::LoadScenery() { return map.Background().LoadNewLocation(location.id, expeditionData); }
Routine LocationLoad::ClearOld() { return map.ClearMapAndHash(); }

// The camera comes first, because the culling made at the end looks through it. The grid gets its
// size before MarkLand writes the expansions from ShowLand into it.
void LocationLoad::PrepareCamera() {
  MapController::Instance()->CameraBehaviour->Initialise();
  Vector2i dimensions = map.GetMapArrayDimensions(location);
  map.Grid.Init(location, dimensions.x, dimensions.y);
  map.Expansions->MarkLand(map.Grid);
  map.Culling = std::make_unique<Culling>(map.Background().Rect, MapController::Instance()->CameraBehaviour->Camera());
}

void LocationLoad::MakeHighWay() {
  if (!location.isExpedition) map.Background().MakeHighWay(location.id);
}

void LocationLoad::SetCamToCenter() { map.SetCamToCenter(location.id); }

void LocationLoad::MakeFootprints() { PlacementRenderer::MakeIndexes(); }

void LocationLoad::StoreStranded() {
  // Comes before the entities are placed, since PlaceAllEntities leaves out the stored ones.
  // Nothing is moved about in a friend's city.
  if (!isFriend) map.FixEntitiesOnDisabledPath(map.Registry()->EntitiesIn(location.id));
}

Routine LocationLoad::PrepareBundles() {
  std::vector<int> ids;
  // One id for each entity, so two of the same kind give the same id twice.
  for (Entity* entity : map.Registry()->Entities.Values()) ids.push_back(entity->Data->id);
  return BundleSet::PrepareBundlesForEntities(std::move(ids));
}

void LocationLoad::HideClouds() { map.Clouds->Clear(); }

// All entities are put on the map first and get their pictures afterwards, those in view before
// the rest, so the part that the camera sees is complete early.
Routine LocationLoad::PlaceAllEntities() {
  AssetLoads::backgroundLoadingPriority = Priority::High;
  SimpleLogProfiler profiler("PlaceAllEntities");
  std::vector<Entity*> entities = map.Registry()->EntitiesIn(location.id);
  std::erase_if(entities, [](Entity* entity) { return entity->Stored(); });
  for (Entity* entity : entities) map.EntityPlaceManager->PlaceEntityOnMap(*entity);

  // The partition is stable, and only the front part is sorted. With A (order 2) and C (order 1)
  // in view and B and D hidden, A B C D becomes C A, then B D.
  auto firstHidden =
      std::stable_partition(entities.begin(), entities.end(), [&](Entity* entity) { return map.Culling->CheckIsInVision(*entity); });
  std::stable_sort(entities.begin(), firstHidden, [](Entity* a, Entity* b) {
    return a->Data->mapData.SmartConnectionVisibilityOrder() < b->Data->mapData.SmartConnectionVisibilityOrder();
  });
  // Showing takes many frames, in which an entity may disappear. A Ref then turns empty, and
  // ShowEntities skips it, where a plain pointer would dangle.
  std::vector<Ref<Entity>> inView(entities.begin(), firstHidden), others(firstHidden, entities.end());

  Routine shown = ShowEntities(std::move(inView), true);
  co_await std::move(shown);
  Routine rest = ShowEntities(std::move(others), false);
  co_await std::move(rest);
  Routine last = Tag("mp7.e");
  co_await std::move(last);
}

Routine LocationLoad::ShowEntities(std::vector<Ref<Entity>> shown, bool visible) {
  auto& loader = MainController::Instance()->LoaderManager();
  auto point = visible ? LoadingPoint::VisibleEntity : LoadingPoint::InvisibleEntity;
  // The first 10 rounds after a break pass without a look at the clock. From the 11th on, a break
  // comes once 60 ms have gone by, and the last item always brings one.
  IterationInterrupter interrupter(std::chrono::milliseconds(60), 10);
  int count = int(shown.size());
  // Reported before the loop, so that a stage without entities still fills its share of the bar.
  loader.SetProgressInLoop(point, count, 0);
  Routine tag = Tag(visible ? "mp7.1" : "mp7.2");
  co_await std::move(tag);
  for (int i = 0; i < count; ++i) {
    if (shown[i]) map.EntityPlaceManager->TryShowEntity(*shown[i], visible);
    if (!interrupter.Skip(count, i)) continue;
    loader.SetProgressInLoop(point, count, i);
    co_await NextFrame();
  }
}

Routine LocationLoad::AwaitEntities() {
  co_await ResourcesManager::Instance()->Entities;
  // The high priority lasts until the pictures are there, and what loads later in the background
  // no longer competes with the game.
  AssetLoads::backgroundLoadingPriority = Priority::Normal;
}

Routine LocationLoad::Reveal() {
  // Set before the map becomes visible, so that whatever reacts to its showing finds it loaded.
  map.IsLoaded = true;
  map.SetVisible(true);
  // Lets the frame in which the location shows come to its end before the next steps take up time.
  co_await EndOfFrame();
}

Routine LocationLoad::StartAnimations() {
  map.ShowAllAnimations();
  co_await ResourcesManager::Instance()->Animations;
}

void LocationLoad::RecalculateAllBonuses() {
  if (!isFriend) map.RecalculateAllBonuses();
}

void LocationLoad::ReplaceInput() {
  // The new input is added early but only initialised in PrepareInput, after the entities and the
  // edit mode are there.
  if (location.isExpedition) UseInput<InputManager>();
  else UseInput<ExpansionInputManager>();
}

// From here until StartEditMode the map has no edit mode controller, so steps in between must not
// count on one.
void LocationLoad::EndEditMode() { map.EntityEditModeController = nullptr; }
Routine LocationLoad::StartEditMode() {
  map.EntityEditModeController = std::make_unique<EntityEditModeController>();
  return map.EntityEditModeController->InitHideAllMode();
}
void LocationLoad::PrepareInput() { map.Object().Find<InputManager>()->Init(); }

// Without the leading colons the name would mean this method itself.
Routine LocationLoad::LoadHud() { return ::LoadHud(location.id, isFriend); }
void LocationLoad::UnloadUnusedAssets() { AssetDestroyer::UnloadUnusedAssets(); }  // takes a second, for which nobody has to wait

// Whoever hears that the location is there may start the next load.
void LocationLoad::Finish() {
  MainController::SetScreenSleepEnabled(true);
  // Run is still inside this load and reads isOver once more after this step, so the load is
  // handed to Retire and not destroyed on the spot. The move also empties map.load before the
  // event is raised.
  Retire(std::move(map.load));
  map.OnLocationLoaded.Raise(location.id, isFriend);
}
