/*
 * Turns transparent whatever covers the entity in the player's hand, and keeps a flat plan of the
 * city that can be shown instead. The start of a move sets a timer going, and each tick of Track
 * compares what covers the entity now with what did before. The end of the move restores
 * everything, unless a row is being selected. The plan hangs under a root of its own, is drawn
 * over several frames and then follows what the grid adds and removes. ActivateAlphaMode shows it
 * and stops the tracking.
 */
#include "game/city/placement/EntityEditModeController.h"

#include "game/base/MainController.h"
#include "game/city/entities/Entity.h"
#include "game/city/loading/IterationInterrupter.h"
#include "game/city/loading/LoaderManager.h"
#include "game/city/map/Background.h"
#include "game/city/map/EditModeApplicable.h"
#include "game/city/map/MapController.h"
#include "game/city/placement/PlacementViewModel.h"
#include "game/city/views/EntityBehaviour.h"
#include "game/city/views/EntityView.h"

namespace {

constexpr Duration trackingStep = std::chrono::milliseconds(100);

Map& TheMap() { return *MapController::Instance()->Map; }

// A reference whose object is gone gives null, both casts then fail, and nothing happens. So lists
// may outlive what they hold.
void Apply(const Ref<Component>& to, EditMode mode, bool apply) {
  if (auto* behaviour = dynamic_cast<EntityBehaviour*>(to.Get())) behaviour->EntityView->ApplyEditMode(mode, apply);
  else if (auto* scenery = dynamic_cast<EditModeApplicable*>(to.Get())) scenery->ApplyEditMode(mode, apply);
}

// What stands wholly behind the moved one hides nothing of it.
bool IsOverlapped(const EntityIsometricData& moved, const EntityIsometricData& other) {
  // The other one hides something only if it reaches beyond the near edge of the moved one on both
  // axes. With both 2 by 2 and the moved one at (10,10), its edge is 9: another at (8,10) reaches
  // 8 + 1 = 9 and is behind, one at (9,10) reaches 10 and hides it.
  Vector2i from = moved.Position(), fromSize = moved.Size(), to = other.Position(), toSize = other.Size();
  return from.x - fromSize.x / 2 < to.x + (toSize.x + 1) / 2 && from.y - fromSize.y / 2 < to.y + (toSize.y + 1) / 2;
}

bool IsHiding(const EntityBehaviour& behaviour, const EntityBehaviour& moved) {
  auto& entity = behaviour.Entity;
  if (&behaviour == &moved || !entity || entity->Stored()) return false;
  return EntityEditModeController::RequirementsMet(*entity->Data) && IsOverlapped(*moved.Entity->IsometricData, *entity->IsometricData);
}

}  // namespace

EntityEditModeController::EntityEditModeController() {
  auto& actions = *MapController::Instance()->EntityActionManager;
  actions.EntityStartMoveObservable().On(this, &EntityEditModeController::OnMoveStart);
  actions.EntityEndMoveObservable().On(this, &EntityEditModeController::OnMoveEnd);
}

EntityEditModeController::~EntityEditModeController() {
  EndLife();
  if (tracking) tracking->Stop();
  if (placementsRoot) placementsRoot->DestroyNow();
}

bool EntityEditModeController::RequirementsMet(const EntityData& data) {
  if (data.isNoTransparent || TheMap().IsExpedition()) return false;
  // Whatever isn't a building must have decorData, which is read here without a test.
  return data.type == EntityType::Building || data.decorData->type == DecorType::Decor;
}

void EntityEditModeController::OnMoveStart(const EntityMoveData& move) {
  if (isAlphaModeActivated) return;
  // In a row the transparent ones stay as they are between two pieces, and the next Track changes
  // only what differs.
  if (!move.IsContinuousSelecting) StopTracking();
  tracking = MainController::Instance()->TimerManager().MakeTimer(trackingStep, true);
  tracking->OnTimer.On(this, &EntityEditModeController::Track);
}

// Who selects a row goes on with the next piece.
void EntityEditModeController::OnMoveEnd(const EntityFinishMoveData& move) {
  if (tracking) tracking->Stop();
  if (!move.IsContinuousSelecting) StopTracking();
}

void EntityEditModeController::StopTracking() {
  if (tracking) tracking->Stop();
  // Taking the list out leaves it empty, so a second call, as at the start of the next move, has
  // nothing to undo.
  for (auto& hidden : std::exchange(overlapped, {})) Apply(hidden, EditMode::HIDE_OVERLAP, false);
}

void EntityEditModeController::Track() {
  tracking->Restart(trackingStep);  // from now: after a long sleep there is nothing to catch up with
  Ref<EntityBehaviour> moved = MapController::Instance()->EntityActionManager->SelectedEntity;
  if (!moved || !moved->EntityView || !moved->EntityView->Collider()) return;
  // The entity may have been made transparent while another one was moved, and in the hand it has
  // to be seen.
  Apply(moved, EditMode::HIDE_OVERLAP, false);
  // Only differences are applied: if A and B covered it before and B and C do now, C turns
  // transparent, A turns back and B isn't touched.
  auto before = std::exchange(overlapped, QueryCollidingEntities(*moved));
  for (auto& one : overlapped) {
    if (!std::ranges::count(before, one)) Apply(one, EditMode::HIDE_OVERLAP, true);
  }
  for (auto& one : before) {
    if (!std::ranges::count(overlapped, one)) Apply(one, EditMode::HIDE_OVERLAP, false);
  }
}

std::vector<Ref<Component>> EntityEditModeController::QueryCollidingEntities(EntityBehaviour& moved) {
  constexpr size_t atMost = 50;
  std::vector<Ref<Component>> found;
  for (Collider* collider : moved.EntityView->Collider()->Overlapping(atMost)) {
    auto* behaviour = collider->Object().FindInParents<EntityBehaviour>();
    // The sign over a roof hides with its building. If it counted, the two would take turns.
    if (behaviour && (collider != behaviour->EntityView->Collider() || !IsHiding(*behaviour, moved))) continue;
    // A collider without an entity may belong to scenery, which counts without the test of its
    // position. Several colliders can lead to the same owner, so each owner is added once.
    Component* one = behaviour;
    if (!one) one = collider->Object().FindInParents<EditModeApplicable>();
    if (one && !std::ranges::count(found, one)) found.push_back(one);
  }
  return found;
}

Routine EntityEditModeController::InitHideAllMode() {
  auto& map = TheMap();
  if (map.IsFriend || !PlacementViewModel::HasTemplates()) co_return;  // nobody arranges the city of a friend
  placementsRoot = &map.Object().AddChild(PLACEMENTS_KEY);
  placementsRoot->SetActive(false);
  // Subscribed before the drawing starts, because the loop below gives frames away and the city
  // may change in between.
  map.Grid.EntityAddedObservable.On(this, &EntityEditModeController::OnEntityAdd);
  map.Grid.EntityRemovedObservable.On(this, &EntityEditModeController::OnEntityRemove);

  std::vector<Ref<Entity>> shown = map.Entities();
  std::erase_if(shown, [](auto& entity) { return !entity || !RequirementsMet(*entity->Data); });
  int count = int(shown.size());
  auto& loader = MainController::Instance()->LoaderManager();
  loader.SetProgressInLoop(LoadingPoint::EditModeEntity, count, 0);
  IterationInterrupter interrupter(std::chrono::milliseconds(60), 10);
  for (int i = 0; i < count; ++i) {
    OnEntityAdd(shown[i]);
    if (!interrupter.Skip(count, i)) continue;
    loader.SetProgressInLoop(LoadingPoint::EditModeEntity, count, i);
    co_await NextFrame();
  }
}

// What has no view has no picture that a piece could stand for.
void EntityEditModeController::OnEntityAdd(const Ref<Entity>& entity) {
  if (!entity || !entity->EntityBehaviour || !RequirementsMet(*entity->Data)) return;
  // An entity can come both from the grid's event and from the first drawing. Removing its former
  // piece leaves it with one.
  OnEntityRemove(entity);
  placements[entity.Get()] = &PlacementViewModel::Create(*entity, *placementsRoot).Object();
}

// At once, or it would give back a picture that its successor has just hidden.
void EntityEditModeController::OnEntityRemove(const Ref<Entity>& entity) {
  // For an entity without a piece extract returns an empty node, so removing it, even twice, does
  // no harm.
  auto piece = placements.extract(entity.Get());
  if (!piece.empty() && piece.mapped()) piece.mapped()->DestroyNow();
}

void EntityEditModeController::ActivateAlphaMode(bool enable) {
  // The exchange returns the former state, so asking for the same state again ends here. Switching
  // the plan off doesn't resume the tracking, which begins with the next move.
  if (std::exchange(isAlphaModeActivated, enable) == enable) return;
  if (enable) StopTracking();
  if (auto* highway = TheMap().Background().Highway()) Apply(highway->Find<EditModeApplicable>(), EditMode::HIDE_ALL, enable);
  if (placementsRoot) placementsRoot->SetActive(enable);
}

SeeThrough::SeeThrough(EntityBehaviour& hidden) {
  // The list is taken once and not renewed. The destructor restores exactly these, wherever things
  // stand by then.
  if (hidden.EntityView && hidden.EntityView->Collider()) before = EntityEditModeController::QueryCollidingEntities(hidden);
  for (auto& one : before) Apply(one, EditMode::HIDE_OVERLAP, true);
}

SeeThrough::~SeeThrough() {
  for (auto& one : before) Apply(one, EditMode::HIDE_OVERLAP, false);
}
