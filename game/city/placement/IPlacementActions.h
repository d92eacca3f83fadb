#pragma once
#include "engine/base/Callback.h"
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

// Who walks to the obstacles of an expedition and clears them, one after the other.
class IObstacleWorker {
 public:
  using Finish = Callback<>;
  using OnWork = Callback<Finish>;

  virtual Rect Figure() const = 0;  // in map pixels, from his feet
  virtual bool IsObstacleInQueue(const Entity& obstacle) const = 0;
  // `onWork` comes when the work begins. What it is given ends the work.
  virtual void AddObstacleInQueue(Entity& obstacle, OnWork onWork) = 0;
  virtual Living::Handle GetHandle() const = 0;

 protected:
  ~IObstacleWorker() = default;
};

// A location that lies under a curse can only be touched where the curse is broken.
class ILockController : public Living {
 public:
  virtual ~ILockController() = default;
  virtual bool IsLocked(int entityId) const = 0;
  virtual bool NeedClouds() const { return true; }  // over the map when all of it is seen
};
