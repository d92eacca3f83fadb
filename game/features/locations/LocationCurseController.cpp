/*
 * Lays a veil over the valley while its keeper is locked and lifts it once the keeper's building
 * is finished. A step of the location load calls Init, which drops the former curse and makes a
 * new ValleyCurse if one is needed. That curse listens to the keeper's build steps, plays its own
 * removal and raises OnNeedRemove, whereupon the controller gives it up, refreshes the signs on
 * the buildings and may scroll the camera. As long as the controller holds a curse, IsLocked lets
 * through only the curse's building.
 */
#include "game/features/locations/LocationCurseController.h"

#include "engine/base/Retire.h"
#include "game/assets/ResourcesManager.h"
#include "game/base/MainController.h"
#include "game/city/entities/BuildingEntity.h"
#include "game/city/entities/EntityController.h"
#include "game/city/loading/FriendProfileController.h"
#include "game/city/loading/LocationLoad.h"
#include "game/city/map/LocationsController.h"
#include "game/city/map/MapController.h"
#include "game/city/placement/CameraBehaviour.h"
#include "game/city/placement/EntityActionManager.h"
#include "game/city/views/EntityBehaviour.h"
#include "game/city/views/EntityView.h"
#include "game/config/DataBaseController.h"
#include "game/profile/Player.h"
#include "game/rules/records/DbLocations.h"
#include "game/ui/ITutorials.h"
#include "game/ui/UIController.h"
#include "game/ui/WindowManager.h"

// Does nothing if the map's lock controller is of another kind, since the cast then gives null.
static const StepOf<LocationLoad> veil("curse of the location", [](LocationLoad& load) {
  auto* curses = dynamic_cast<LocationCurseController*>(load.map.lockController.Get());
  if (curses) curses->Init(load.map.Object(), load.location.id, load.isFriend);
});

// The map must exist before this object is made, as the controller enters itself there; the load
// step finds it through that entry.
LocationCurseController::LocationCurseController() { MapController::Instance()->Map->lockController = this; }

void LocationCurseController::Init(SceneObject& parent, const std::string& location, bool isFriend) {
  CleanUp();
  // Clouds and veil exclude each other: any location but the valley, and a valley without a curse,
  // get clouds and no veil.
  needClouds = location != "valley" || !ValleyCurse::NeedCurse(isFriend);
  if (needClouds) return;
  auto valley = std::make_unique<ValleyCurse>(parent, isFriend);
  valley->OnNeedRemove.On(this, [this] {
    CleanUp();
    ShowSigns();
    ShowGround();
  });
  // The curse is in place before the signs are refreshed, so whoever asks IsLocked in answer gets
  // the new state.
  curse = std::move(valley);
  ShowSigns();
}

// The removal handler gets here from inside an event of the curse itself, so the curse is handed
// to Retire and not simply reset.
void LocationCurseController::CleanUp() { Retire(std::move(curse)); }

// Under the veil nothing asks for a tap.
void LocationCurseController::ShowSigns() {
  for (auto& entity : MapController::Instance()->Map->Entities()) {
    if (entity && entity->EntityBehaviour) entity->EntityBehaviour->EntityView->OnCloudsMoved.Raise();
  }
}

// The player's own ground lies out of sight of the keeper. Whoever has turned to something else finds it by himself.
void LocationCurseController::ShowGround() {
  auto& maps = *MapController::Instance();
  // The player's own city is the right one here, because a friend's curse never listens to its
  // keeper and so is never lifted. The valley's data must name the unlocking building.
  Entity* keeper =
      Player::City().GetEntityByEntityId(*DataBaseController::Instance().GetLocationData("valley").objectUnlockBuildingMode, false);
  bool isWatching = keeper && maps.CameraBehaviour->IsVisibleByCam(keeper->IsometricData->Position());
  bool isBusy = maps.EntityActionManager->SelectedEntity || ITutorials::Current().IsActive() ||
                UIController::Instance()->WindowManager().IsAnyWindowOpen();
  if (isWatching && !isBusy) maps.CameraBehaviour->ConstSpeedScrollCameraTo(maps.Map->GetCamCenterPosition("valley"));
}

bool ValleyCurse::NeedCurse(bool isFriend) {
  auto& valley = DataBaseController::Instance().GetLocationData("valley");
  if (isFriend) return !FriendLocationModel(valley, LocationState::CanBeVisited).KeeperUnlocked();
  return LocationsController::LockObject(valley.id).has_value();
}

ValleyCurse::ValleyCurse(SceneObject& parent, bool isFriend) {
  CurseBuilding = DataBaseController::Instance().GetLocationData("valley").objectUnlockBuildingMode.value_or(0);
  CurseSceneObject = ResourcesManager::Instance()->TryInstantiateTemplate("Prefabs/Map/MapBackgrounds/valley/valley_curse", &parent);
  auto* city = isFriend ? FriendProfileController::Instance()->EntityController.get() : &Player::City();
  Entity* keeper = city ? city->GetEntityByEntityId(CurseBuilding, false) : nullptr;
  // Without a keeper the veil stays where its template puts it, and no build step is listened to.
  if (!keeper) return;
  if (CurseSceneObject)
    CurseSceneObject->transform.SetLocalPosition(Vector2(MapUtils::MakePixelsFromIsometric(keeper->IsometricData->Position())));
  // Stays empty for a friend's city, which makes that veil a mere picture during the visit.
  valleyKeeperEntity = isFriend ? nullptr : dynamic_cast<BuildingEntity*>(keeper);
  if (valleyKeeperEntity) valleyKeeperEntity->OnBuildStepFinished.On(this, &ValleyCurse::OnBuildStepFinished);
}

ValleyCurse::~ValleyCurse() {
  EndLife();
  // The veil hangs under the parent given by the map, so it would outlast the curse if it were not
  // destroyed here.
  if (CurseSceneObject) CurseSceneObject->Destroy();
}

// On the main controller: no view that may go can stop it.
void ValleyCurse::OnBuildStepFinished() {
  if (valleyKeeperEntity->IsBuildingFinished()) MainController::Instance()->Start(Remove(this));
}

// Holds the curse by Ref and tests it after each wait, since a new load may drop it meanwhile.
// Every frame moves scale and mist by part of what is still missing: at 5 seconds that is 1 -
// cos(45°), about 0.29. The variable left multiplies up the remaining share, and the loop ends
// when it is down to 0.01, not when RemovalAnimLength is over.
Routine ValleyCurse::Remove(Ref<ValleyCurse> curse) {
  constexpr float unseen = 0.01f;
  co_await Seconds(7);
  for (float time = 0, left = 1; curse && left > unseen; time += FrameTime::Delta()) {
    auto* veil = curse->CurseSceneObject ? curse->CurseSceneObject->Find<ValleyCurseObject>() : nullptr;
    if (!veil) break;
    float part = 1 - std::cos(time / RemovalAnimLength * float(M_PI) / 2);
    left *= 1 - part;
    veil->pivot->transform.SetLocalScale(glm::mix(veil->pivot->transform.LocalScale(), Vector3(15, 15, 10), part));
    for (auto& mist : veil->mist) mist->SetColor(mist->GetColor().WithAlpha(glm::mix(mist->GetColor().a, 0.f, part)));
    co_await EndOfFrame();
  }
  // Also reached when the veil has no picture to animate, so that the lock is lifted all the same.
  if (curse) curse->OnNeedRemove.Raise();
}
