/*
 * Keeps track of the one entity that is being placed or moved. StartAction selects it and listens
 * to map taps and to the end of its action; that end clears the selection and is passed on through
 * OnActionFinish.
 */
#include "game/placement/EntityActionManager.h"

#include "game/placement/InputManager.h"
#include "game/views/EntityBehaviour.h"

bool EntityActionManager::IsPlacing() const {
  using enum MoveEntityAction;
  auto action = EntityAction();
  return action == Placing || action == MovingFromWarehouse || action == ContinuousPlacingCore || action == ContinuousSelecting;
}

void EntityActionManager::StartAction(Entity& entity, MoveEntityAction action) {
  // Comes before the new selection and subscriptions, while finish still listens to the former
  // entity.
  if (selectedEntity != &entity) CancelAction();
  selectedEntity = &entity;
  clicks.End();
  clicks = InputManager::Instance()->OnMapClick.On(this, &EntityActionManager::OnMapClick);
  finish = entity.IsometricData->OnMoveActionFinish.On(
      this, [this, moved = Ref(&entity)](bool applied, MoveEntityAction finished, const Ref<EntityBehaviour>&) {
        // The selection and both subscriptions are cleared before the event is raised, so a
        // listener may start the next action without losing its new subscriptions here.
        if (selectedEntity == moved) selectedEntity = nullptr;
        clicks.End();
        finish.End();
        OnActionFinish.Raise(applied, moved, finished);
      });
  OnActionStart.Raise(&entity, action);
}

void EntityActionManager::CancelAction() {
  if (selectedEntity) selectedEntity->IsometricData->CancelAction();
}

// The tap that ends the long press is a tap on the lifted entity itself.
void EntityActionManager::OnMapClick(const Ref<Component>& object, Vector2i) {
  auto* behaviour = dynamic_cast<EntityBehaviour*>(object.Get());
  // A tap on something that is no entity leaves behaviour null and cancels too.
  if (!behaviour || behaviour->Entity != selectedEntity) CancelAction();
}
