#pragma once
#include "game/base/Later.h"
#include "game/base/Vector2i.h"

class Entity;
class SceneObject;

// Who walks through an expedition. Elsewhere there is nobody.
class IExplorer : public Later<IExplorer> {
 public:
  virtual SceneObject* Object() const { return nullptr; }
  virtual std::string CharacterId() const { return ""; }  // of his portrait
  virtual Vector2i Cell() const { return {}; }
  virtual Vector2i NextCellTo(const Entity& /*target*/) const { return {}; }  // where his way there begins
  virtual Entity* NextOnTheWayTo(const Entity&) const { return nullptr; }     // what can be cleared now, and lies nearest to it
  virtual bool CanReach(const Entity& /*target*/) const { return true; }      // no closed zone lies around it
};
