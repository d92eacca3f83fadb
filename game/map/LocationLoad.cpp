/*
 * Loads a location by walking one table of steps in order, where a step is a plain call, a routine
 * that is awaited, or just a name. The steps share the map, the location's record and the list of
 * entities, which TakeEntities fills and PlaceAllEntities places, sorts and shows. Later steps
 * lean on earlier ones: the grid is set up before entities are checked against it, and old views
 * go before new ones come.
 */
#include "game/map/LocationLoad.h"

#include "game/assets/BundleSet.h"
#include "game/assets/ResourcesManager.h"
#include "game/entities/EntityController.h"
#include "game/map/IterationInterrupter.h"
#include "game/map/MapController.h"
#include "game/placement/EntityActionManager.h"
#include "game/placement/EntityPlaceManager.h"
#include "game/placement/InputManager.h"
#include "game/shell/LoaderManager.h"
#include "game/shell/MainController.h"
#include "game/shell/SimpleLogProfiler.h"
#include "game/ui/UIController.h"

// A step without a call waits for its feature to be written. After a tag the next step follows a frame later.
struct LocationLoad::Step {
  using Call = void (LocationLoad::*)();
  using Wait = Routine (LocationLoad::*)();

  const char* name;
  Call call = nullptr;
  Wait wait = nullptr;
  const char* tag = nullptr;

  // The return type of the member function picks the constructor: void fills call, Routine fills
  // wait, so a step never has both.
  Step(const char* name, const char* tag = nullptr) : name(name), tag(tag) {}
  Step(const char* name, Call call, const char* tag = nullptr) : name(name), call(call), tag(tag) {}
  Step(const char* name, Wait wait, const char* tag = nullptr) : name(name), wait(wait), tag(tag) {}
};

const std::vector<LocationLoad::Step>& LocationLoad::Steps() {
  using L = LocationLoad;
  static const std::vector<Step> steps{
      {"start", &L::Begin},
      {"expedition layout"},
      {"units of the old location"},
      {"the server is told", "mp1"},
      {"edit mode"},
      {"old location hides", &L::HideOld, "mp2"},
      {"path map", "mp3"},
      {"land", &L::UpdateBackground},
      {"current location", &L::SetCurrent, "mp4"},
      {"scenery", &L::LoadScenery, "mp5"},
      {"old entities go", &L::ClearOld},
      {"camera and grid", &L::PrepareCamera, "mp6"},
      {"highway", &L::MakeHighWay, "mp7"},
      {"camera looks home", &L::CenterCamera, "mp8"},
      {"path map of this land", "mp9"},
      {"entities on closed paths", &L::TakeEntities, "mp10"},
      {"bundles of the entities", &L::PrepareBundles, "mp11"},
      {"curse of the location", "mp12"},
      {"entities", &L::PlaceAllEntities, "mp13"},
      {"pictures of the entities", &L::AwaitEntities, "mp14"},
      {"the location shows", &L::Reveal, "mp15"},
      {"units"},
      {"life", &L::StartLife, "mp16"},
      {"edit mode of this location"},
      {"input", &L::PrepareInput},
      {"HUD", &L::LoadHud, "mp.e"},
      {"promotion of an expedition"},
      {"end", &L::Finish},
  };
  return steps;
}

std::vector<std::string> LocationLoad::EmptySteps() {
  std::vector<std::string> names;
  for (auto& step : Steps()) {
    // A tag doesn't make a step count as filled: "path map" does nothing itself, yet Run still
    // reports "mp3" for it and waits a frame.
    if (!step.call && !step.wait) names.push_back(step.name);
  }
  return names;
}

Routine LocationLoad::Run() {
  for (auto& step : Steps()) {
    if (step.call) (this->*step.call)();
    if (step.wait) {
      Routine work = (this->*step.wait)();
      co_await std::move(work);
    }
    if (!step.tag) continue;
    Routine tag = Tag(step.tag);
    co_await std::move(tag);
  }
}

// The tag is taken by value so that the routine owns its text for as long as it lives.
Routine LocationLoad::Tag(std::string tag) {
  MainController::Instance()->LoaderManager().SetTag(tag);
  co_await NextFrame();
}

void LocationLoad::Cancel() { BundleManager::Instance().CancelPreparations(); }

void LocationLoad::Begin() {
  map.CurrentLocationRxProperty.Next({});
  map.OnLocationStartLoad.Raise(location.id, isFriend);
}

void LocationLoad::HideOld() { map.SetVisible(false); }

// Nothing here waits. IsFriend has to be set before the camera is centred, as GetCamCenterPosition
// reads it.
Routine LocationLoad::UpdateBackground() {
  map.IsFriend = isFriend;
  co_return;
}

// The map keeps this pointer after the load has ended, so the record has to outlive both.
void LocationLoad::SetCurrent() { map.CurrentLocation = &location; }
Routine LocationLoad::LoadScenery() { return map.Background().LoadNewLocation(location.id); }
Routine LocationLoad::ClearOld() { return map.ClearMapAndHash(); }

// Culling takes the background's Rect and the camera, so this step follows the scenery and the
// camera is initialised first.
void LocationLoad::PrepareCamera() {
  MapController::Instance()->CameraBehaviour->Initialise();
  map.Grid.Init(location);
  map.Culling = std::make_unique<Culling>(map.Background().Rect, *MapController::Instance()->CameraBehaviour);
}

void LocationLoad::MakeHighWay() { map.Background().MakeHighWay(location.id); }

void LocationLoad::CenterCamera() {
  MapController::Instance()->CameraBehaviour->ScrollCameraTo(map.GetCamCenterPosition(location.id), 0);
}

void LocationLoad::TakeEntities() {
  entities = map.Registry()->EntitiesIn(location.id);
  // Entities that this puts into storage are dropped by the erase below, so the order matters. A
  // friend's entities are left as they are, since the fix also saves to the server.
  if (!isFriend) map.FixEntitiesOnDisabledPath(entities);
  std::erase_if(entities, [](Entity* entity) { return entity->Stored(); });
}

Routine LocationLoad::PrepareBundles() {
  std::vector<int> ids;
  // These are all the entities of the registry, not only those of this location.
  for (Entity* entity : map.Registry()->Entities.Values()) ids.push_back(entity->Data->id);
  return BundleSet::PrepareBundlesForEntities(std::move(ids));
}

Routine LocationLoad::PlaceAllEntities() {
  SimpleLogProfiler profiler("PlaceAllEntities");
  for (Entity* entity : entities) map.EntityPlaceManager->PlaceEntityOnMap(*entity);

  // Entities in view come first, and only they are sorted; the rest keep their order. If the first
  // is out of view and the second and third are in view with orders 2 and 1, the list becomes
  // third, second, first.
  auto firstHidden = std::stable_partition(entities.begin(), entities.end(), [&](Entity* entity) { return map.Culling->CheckIsInVision(*entity); });
  std::stable_sort(entities.begin(), firstHidden, [](Entity* a, Entity* b) {
    return a->Data->mapData.SmartConnectionVisibilityOrder() < b->Data->mapData.SmartConnectionVisibilityOrder();
  });
  // Refs take the place of the raw pointers because frames pass before the entities are used, and
  // ShowEntities tests each one again.
  std::vector<Ref<Entity>> inView(entities.begin(), firstHidden), others(firstHidden, entities.end());

  Routine first = Tag("mp7.1");
  co_await std::move(first);
  Routine shown = ShowEntities(std::move(inView), true);
  co_await std::move(shown);
  Routine second = Tag("mp7.2");
  co_await std::move(second);
  Routine rest = ShowEntities(std::move(others), false);
  co_await std::move(rest);
  Routine last = Tag("mp7.e");
  co_await std::move(last);
}

Routine LocationLoad::ShowEntities(std::vector<Ref<Entity>> shown, bool visible) {
  auto point = visible ? LoadingPoint::VisibleEntity : LoadingPoint::InvisibleEntity;
  IterationInterrupter interrupter(std::chrono::milliseconds(60), 10);
  int count = int(shown.size());
  MainController::Instance()->LoaderManager().SetProgressInLoop(point, count, 0);
  for (int i = 0; i < count; ++i) {
    if (shown[i]) map.EntityPlaceManager->TryShowEntity(*shown[i], visible);
    // A true result from Skip ends the work of this frame. Progress is the index, so for 20
    // entities it goes no higher than 19.
    if (!interrupter.Skip(count, i)) continue;
    MainController::Instance()->LoaderManager().SetProgressInLoop(point, count, i);
    co_await NextFrame();
  }
}

Routine LocationLoad::AwaitEntities() {
  co_await ResourcesManager::Instance()->Entities;
}

Routine LocationLoad::Reveal() {
  // From here on Map::IsLoading is false, though the steps after this one still have to run.
  map.IsLoaded = true;
  map.SetVisible(true);
  co_await EndOfFrame();
}

void LocationLoad::StartLife() {
  map.ShowAllAnimations();
  if (!isFriend) map.RecalculateAllBonuses();
}

void LocationLoad::PrepareInput() {
  IPlacementActions::current = &EntityActionManager::Instance();
  InputManager::Instance()->OnBuildingModeOff();
}

Routine LocationLoad::LoadHud() { return UIController::Instance()->LoadHud(location.id, isFriend); }

// Turns screen sleep back on after MapController::LoadLocation turned it off. The location is
// published before the event is raised, so listeners to OnLocationLoaded no longer find the
// default value that Begin set.
void LocationLoad::Finish() {
  MainController::SetScreenSleepEnabled(true);
  map.CurrentLocationRxProperty.Next({location.id, isFriend});
  map.OnLocationLoaded.Raise(location.id, isFriend);
}
