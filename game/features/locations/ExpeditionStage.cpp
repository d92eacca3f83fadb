/*
 * Sets up what an expedition adds to a loaded map, as a step in the loading of a location. Show
 * attaches the stage to the map object, Begin creates the zones and the input that obeys them, and
 * BringExplorer then places the explorer, whose start position is worked out from those zones.
 * ChooseFirst runs on beside the game until the player has a quiet moment, then selects what
 * FirstToClear picks and draws a way to it. OnDestroy undoes all this when another location starts
 * to load.
 */
#include "game/features/locations/ExpeditionStage.h"

#include "game/assets/ResourcesManager.h"
#include "game/base/MainController.h"
#include "game/base/Report.h"
#include "game/city/loading/LoaderManager.h"
#include "game/city/loading/LocationLoad.h"
#include "game/city/map/MapController.h"
#include "game/city/placement/InputManagerMiddleMan.h"
#include "game/city/tooltips/ActionTooltip.h"
#include "game/city/views/EntityBehaviour.h"
#include "game/features/locations/DottedWay.h"
#include "game/features/tutorials/TutorialController.h"
#include "game/features/tutorials/scenes/CutSceneManager.h"
#include "game/ui/Analytics.h"
#include "game/ui/UIController.h"
#include "game/ui/WindowManager.h"

namespace {

// Nobody touches what lies behind a closed zone or under clouds.
class ZoneInputManager : public InputManager {
 protected:
  bool CanClickOnMapObject(const Entity& entity) const override {
    auto zones = ZoneManager::Current();
    // Without a current ZoneManager nothing is held back, so every entity may be clicked.
    return !zones || zones->CanClickOnMapObject(entity);
  }
};

}  // namespace

static const StepOf<LocationLoad> stage("zones and explorer of an expedition", &ExpeditionStage::Show);

Routine ExpeditionStage::Show(Ref<LocationLoad> load) {
  if (!load->location.isExpedition) co_return;
  Ref<ExpeditionStage> stage = &load->map.Object().Add<ExpeditionStage>();
  stage->Begin(*load);
  Routine explorer = stage->BringExplorer();
  co_await std::move(explorer);
}

void ExpeditionStage::Begin(LocationLoad& load) {
  load.map.OnLocationStartLoad.On(this, [this](const std::string&, bool) { DestroyNow(); });
  zones = std::make_unique<ZoneManager>(*load.map.expeditionData);
  load.UseInput<ZoneInputManager>();
  zones->Init();
  // The id is copied because the handler runs long after Begin, when `load` may be gone.
  zones->OnZoneUnlocked().On(this, [id = load.location.id](int zoneId) { Analytics::TrackZoneUnlocked(id, zoneId); });
}

Routine ExpeditionStage::BringExplorer() {
  auto& map = *Object().Find<Map>();
  auto& character = map.expeditionData->character;
  // Without a character the map still loads with its zones, but no explorer appears and
  // ChooseFirst is not started.
  if (!character) {
    Report::Error("ExpeditionCharacter: Init: missing 'character' section in location config");
    co_return;
  }
  auto request = ResourcesManager::Instance()->LoadAssetAsync<SceneObject>(character->name);
  Asset<SceneObject> look = co_await request;
  if (!look) {
    Report::Error("there is no explorer " + character->name);
    co_return;
  }
  explorer = &look->CloneInto(map.Object().Child("Buildings"));
  explorer->Find<ExpeditionCharacter>()->Init(ExpeditionCharacter::GetStartPosition(*map.expeditionData, *zones), *zones, *character);
  // Started, not awaited: ChooseFirst waits until loading is over, and this routine is itself a
  // part of the loading.
  Start(ChooseFirst());
}

// What can be cleared first shows its price as soon as the player has time to look, unless he has chosen something himself.
Routine ExpeditionStage::ChooseFirst() {
  constexpr double moment = 0.5;
  for (double quiet = 0; quiet < moment;) {
    co_await NextFrame();
    bool isBusy = MainController::Instance()->LoaderManager().IsLoading() || CutSceneManager::Current()->IsPlaying() ||
                  Windows().IsAnyWindowInQueueOrOpen() || TutorialController::Instance()->IsAnyTutorOpenOrInQueue();
    // One busy frame sets the count back to 0. With a delta of 0.25, two quiet frames in a row
    // reach 0.5 and end the loop, but a window that opens after the first makes the wait begin
    // anew.
    quiet = isBusy ? 0 : quiet + FrameTime::Delta();
  }
  // The explorer is looked up only after the wait, since he may have gone meanwhile. An open
  // ActionTooltip means that the player has already chosen.
  auto* character = explorer ? explorer->Find<ExpeditionCharacter>() : nullptr;
  if (!character || UIController::Instance()->ActionTooltips().Object().FindInChildren<ActionTooltip>()) co_return;
  Entity* first = FirstToClear();
  // Null if there is nothing to clear, if the entity has no behaviour, or if its handler cannot be
  // selected; then no way is drawn either.
  auto* handler = first && first->EntityBehaviour ? dynamic_cast<ISelectable*>(first->EntityBehaviour->InputHandler()) : nullptr;
  if (!handler) co_return;
  MainController::Instance()->InputManager->SelectObject(handler);
  steps = &Object().AddChild("Steps");
  steps->Add<DottedWay>().Lead(*character, *first);
}

// It leads to what keeps the next zone closed.
Entity* ExpeditionStage::FirstToClear() const {
  // The explorer must exist here, which ChooseFirst checks before it calls.
  auto& character = *explorer->Find<ExpeditionCharacter>();
  auto& paths = zones->PathMap();
  auto& map = *Object().Find<Map>();
  // Zones are tried in the order of the data, and the first with a lock still on the map decides.
  // Zones whose locks are all gone are passed over.
  for (auto& zone : map.expeditionData->zones) {
    auto& locks = zones->GetZoneData(zone.id)->lockingEntities;
    auto isLock = [&](const Entity& one) { return one.EditorId && std::ranges::find(locks, *one.EditorId) != locks.end(); };
    Entity* nearest = nullptr;
    // Squares are enough to compare: offsets (3, 4) and (0, 6) give 25 and 36, so the first is
    // nearer. On a tie the earlier entity stays.
    auto distance = [&](const Entity& one) { return (one.IsometricData->Position() - character.Cell()).sqrMagnitude(); };
    for (auto& one : map.Entities()) {
      if (one && isLock(*one) && (!nearest || distance(*one) < distance(*nearest))) nearest = one.Get();
    }
    // A lock that is still out of reach is replaced by what the explorer has to clear on his way
    // to it.
    if (nearest) return paths.IsEntityAvailable(*nearest) ? nearest : character.NextOnTheWayTo(*nearest);
  }
  return paths.NearestOpened(character.Cell());
}

void ExpeditionStage::OnDestroy() {
  if (steps) steps->Destroy();
  // The explorer was given a reference to the zones, so he goes before they do.
  if (explorer) explorer->DestroyNow();
  zones = nullptr;
}
