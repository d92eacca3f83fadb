#pragma once
#include "game/entities/Entity.h"
#include "game/placement/IPlacementActions.h"
#include "game/shell/Singleton.h"

// One placement runs at a time. A new one, or a tap elsewhere, ends the one before.
class EntityActionManager : public IPlacementActions, public Singleton<EntityActionManager> {
 public:
  Event<Ref<Entity>, MoveEntityAction> OnActionStart;
  Event<bool, Ref<Entity>, MoveEntityAction> OnActionFinish;

  Entity* SelectedEntity() const { return selectedEntity.Get(); }
  MoveEntityAction EntityAction() const { return SelectedEntity() ? SelectedEntity()->IsometricData->Action : MoveEntityAction::None; }
  bool IsPlacing() const;  // something new; taps on others are swallowed meanwhile
  void CancelAction();

  void StartAction(Entity& entity, MoveEntityAction action) override;
  void StartContinuousPlacing(Entity&) override {}
  void CancelContinuousPlacing() override {}
  void StartContinuousSelecting(Entity&) override {}
  void CancelContinuousSelecting() override {}

 private:
  void OnMapClick(const Ref<Component>& object, Vector2i cell);

  Ref<Entity> selectedEntity;
  Subscription clicks, finish;
};
