#include "game/views/EntityBehaviour.h"

#include "game/entities/Entity.h"

void EntityBehaviour::Initialize(::Entity& shown, MoveEntityAction action, bool visible) {
  Entity = &shown;
  shown.EntityBehaviour = this;
  shown.IsometricData->SetPixelsPosition();
  shown.IsometricData->Enable();
  if (action != MoveEntityAction::None) shown.IsometricData->StartAction(action);
  EntityView = ::EntityView::Create(*this, visible);
}

void EntityBehaviour::Destroy() { Object().Destroy(); }
