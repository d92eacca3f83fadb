/*
 * Initialize links an entity and its scene object both ways, places it, starts a requested action,
 * and only then creates the view.
 */
#include "game/views/EntityBehaviour.h"

#include "game/entities/Entity.h"
#include "game/views/StateBubble.h"

void EntityBehaviour::Initialize(::Entity& shown, MoveEntityAction action, bool visible) {
  Entity = &shown;
  inputHandler = EntityInputHandler::Create(shown);
  shown.EntityBehaviour = this;
  shown.IsometricData->SetPixelsPosition();
  shown.IsometricData->Enable();
  if (action != MoveEntityAction::None) shown.IsometricData->StartAction(action);
  EntityView = ::EntityView::Create(*this, visible);
  inputHandler->OnDown.On(this, [this] {
    // While the entity is in an action, such as being moved, a press doesn't reach the view.
    if (Entity->IsometricData->Action == MoveEntityAction::None) EntityView->OnDown();
  });
  if (shown.Data->buildingData) StateBubble::Watch(shown);
}

void EntityBehaviour::Destroy() { Object().Destroy(); }
