#pragma once
#include "engine/base/Living.h"
#include "engine/base/Vectors.h"
#include "game/city/placement/ISelectable.h"

class Entity;

// Shows which obstacles are chosen and what they cost, and clears them.
class ISelectDirector : public Living {
 public:
  virtual ~ISelectDirector() = default;

  virtual void OnSelected(Entity& obstacle) = 0;
  virtual void OnUnselected(Entity& obstacle, UnselectReason reason) = 0;
  virtual void Demolish(Entity& obstacle) = 0;
};

// A location that lies under a curse can only be touched where the curse is broken.
class ILockController : public Living {
 public:
  virtual ~ILockController() = default;
  virtual bool IsLocked(int entityId) const = 0;
};
