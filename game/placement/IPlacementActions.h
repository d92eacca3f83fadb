#pragma once
#include "engine/base/Living.h"
#include "game/placement/MoveEntityAction.h"

class Entity;

// What the placement of entities asks of the player's tools, if there are any: the manager of the running action, and the drawing and
// selecting of connected decor.
class IPlacementActions : public Living {
 public:
  virtual ~IPlacementActions() = default;

  virtual void StartAction(Entity& entity, MoveEntityAction action) = 0;
  virtual void StartContinuousPlacing(Entity& core) = 0;
  virtual void CancelContinuousPlacing() = 0;
  virtual void StartContinuousSelecting(Entity& root) = 0;
  virtual void CancelContinuousSelecting() = 0;

  static inline Ref<IPlacementActions> current;
};
