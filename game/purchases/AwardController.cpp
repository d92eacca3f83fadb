/*
 * Decides whether awards count at once, fly now or wait. The static methods look for the current
 * controller and credit the profile directly if there is none. Awards from a window fly
 * immediately; those on the map go through Drop, which queues them while windows are open, and
 * DropNext takes them up when the last one closes. Awards of a building that is still preparing
 * are held in entitiesAwards until it changes state or is destroyed.
 */
#include "game/purchases/AwardController.h"

#include "game/config/DataBaseController.h"
#include "game/entities/EntityController.h"
#include "game/map/MapController.h"
#include "game/map/MapUtils.h"
#include "game/profile/ProfileController.h"
#include "game/purchases/AwardDivision.h"
#include "game/ui/DefHud.h"
#include "game/ui/UIController.h"
#include "game/ui/WindowManager.h"
#include "game/views/EntityBehaviour.h"

namespace {

WindowManager& Windows() { return UIController::Instance()->WindowManager(); }
void AddAtOnce(const std::vector<Resource>& awards) { ProfileController::Instance()->AddResources(awards); }

}  // namespace

AwardController::AwardController() { Windows().OnLastWindowClosed.On(this, &AwardController::DropNext); }

// Null unless the map, the interface and its HUD all exist, as a flight needs a place to start and
// one to land.
AwardController* AwardController::Current() {
  auto* map = MapController::Instance();
  auto* ui = UIController::Instance();
  return map && ui && ui->Hud() ? map->AwardController.get() : nullptr;
}

Award& AwardController::Add(const std::vector<Resource>& awards, Award::Start start) {
  // Finished awards are cleared out here, at the next addition, and not when they land.
  std::erase_if(flying, [](auto& award) { return award->IsOver(); });
  return *flying.emplace_back(std::make_shared<Award>(AwardDivision::Divide(awards), std::move(start)));
}

void AwardController::GiveAwards(const std::vector<Resource>& awards, Vector2 mapPixels) {
  if (auto* current = Current()) current->Drop(awards, mapPixels);
  else AddAtOnce(awards);
}

void AwardController::GiveAwards(const std::vector<Resource>& awards, std::function<void()> onAllPartsReleased) {
  if (auto* current = Current()) {
    return current->Drop(awards, MapController::Instance()->CameraBehaviour->LocalPosition(), std::move(onAllPartsReleased));
  }
  AddAtOnce(awards);
  if (onAllPartsReleased) onAllPartsReleased();
}

void AwardController::GiveAwards(const std::vector<Resource>& awards, BaseWindow& window, std::optional<Vector2> onCanvas) {
  auto* current = Current();
  if (!current) return AddAtOnce(awards);
  // No queue here: these parts fly above the window, so an open one doesn't hide them.
  current->Add(awards, {onCanvas.value_or(Vector2(window.Place().Position())), &window}).Release();
}

void AwardController::GiveBuildingAwards(const std::vector<Resource>& awards, int sceneId, bool friendly) {
  auto* current = Current();
  // For a friendly call the entity isn't even looked up, which leads to crediting at once.
  Entity* entity = current && !friendly ? ProfileController::Instance()->entityController->Entities.TryGetEntityBySceneId(sceneId) : nullptr;
  if (!entity || !entity->EntityBehaviour) return AddAtOnce(awards);
  if (entity->HasState(EntityStateType::Preparing)) return current->AwaitEntity(*entity, awards);
  current->Drop(awards, Vector2(entity->EntityBehaviour->Place().Position()));
}

void AwardController::AwaitEntity(Entity& entity, const std::vector<Resource>& awards) {
  // The first award for a building subscribes to its events; later ones only join the list, so
  // there is one release for all of them.
  auto [place, isNew] = entitiesAwards.try_emplace(entity.SceneId);
  auto& waiting = place->second;
  waiting.awards.push_back(awards);
  if (!isNew) return;
  // Noted now, because after its destruction the building could no longer tell its place.
  waiting.place = Vector2(entity.EntityBehaviour->Place().Position());
  auto release = [this, sceneId = entity.SceneId] { ReleaseEntityAwards(sceneId); };
  waiting.stateChange = entity.OnEntityStateChanged.On(this, [release](const Ref<EntityState>&) { release(); });
  waiting.destruction = entity.OnDestroyEventView.On(this, [release](const Ref<Entity>&) { release(); });
}

void AwardController::ReleaseEntityAwards(int sceneId) {
  // Taking the entry out first makes the release happen once: whichever event comes second finds
  // no entry and returns.
  auto node = entitiesAwards.extract(sceneId);
  if (!node) return;
  node.mapped().stateChange.End();
  node.mapped().destruction.End();
  for (auto& awards : node.mapped().awards) Drop(awards, node.mapped().place);
}

void AwardController::Drop(const std::vector<Resource>& awards, Vector2 mapPixels, std::function<void()> callback) {
  Add(awards, {mapPixels});
  // The new award is the last in flying, and the queue shares ownership of it.
  Drop({flying.back(), std::move(callback)});
}

void AwardController::Drop(Waiting drop) {
  // An award without parts has nothing to hide, so it skips the queue and merely runs its
  // callback.
  if (drop.award->HaveParts() && Windows().IsAnyWindowInQueueOrOpen()) return waitingAwards.push_back(std::move(drop));
  drop.award->Release(std::move(drop.callback));
}

// One after the other; a window that opens meanwhile keeps the rest back.
void AwardController::DropNext() {
  if (waitingAwards.empty()) return;
  Waiting drop = std::move(waitingAwards.front());
  waitingAwards.pop_front();
  // Chains the queue: when the last part of this award has started, its own callback runs and then
  // the next award drops. The Ref covers a controller that is gone by then, and the award's
  // callback still runs.
  drop.callback = [self = Ref(this), callback = std::move(drop.callback)] {
    if (callback) callback();
    if (self) self->DropNext();
  };
  Drop(std::move(drop));
}

Vector2 AwardController::GetDestination(const ResourceType& kind) {
  auto* ui = UIController::Instance();
  auto* hud = ui ? dynamic_cast<HudBehaviour*>(ui->Hud()) : nullptr;
  // Without a HUD, or without a counter for this kind, the flight goes to the canvas origin.
  if (!hud) return Vector2(0);
  auto* target = hud->FlightTarget(kind);
  return target ? Vector2(target->Object().transform.ToWorld(target->LocalRect().Center())) : Vector2(0);
}

void AwardController::ShowStickers(const std::vector<int>&) {}
