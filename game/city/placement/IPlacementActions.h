#pragma once
#include "engine/base/Living.h"
#include "engine/base/Vectors.h"
#include "game/city/placement/ISelectable.h"

class Entity;

// Draws rows of roads, fences and paths in one go, from a first piece.
class IContinuousPlacing : public Living {
 public:
  virtual ~IContinuousPlacing() = default;

  virtual void Start(Entity& core) = 0;
  virtual void BeginDrag() = 0;
  virtual void ProcessDrag(Vector2 delta) = 0;
  virtual void Up() = 0;
  virtual void Cancel() = 0;
};

// Selects such rows, to take them away together.
class IContinuousSelecting : public Living {
 public:
  virtual ~IContinuousSelecting() = default;

  virtual void Init(Entity& root) = 0;
  virtual bool TryBeginDrag(Entity& from) = 0;
  virtual void ProcessDrag(Vector2 delta) = 0;
  virtual void EndDrag() = 0;
  virtual void Cancel() = 0;
};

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
