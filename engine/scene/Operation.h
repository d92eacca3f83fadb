#pragma once
#include "engine/scene/Template.h"

// A call that a template names: "Close", an operation of a component on this object or the nearest above it that has one of that
// name, or "Panel/Tabs:Next", one of that very object.
class Operation {
 public:
  void Call() const;
  const std::string& Name() const { return name; }

  // The component on this object that has an operation of this name.
  static Component* FindOn(SceneObject& object, std::string_view name);
  static bool Call(Component& component, std::string_view name);

  friend void ReadOwnJson(const Json& json, Operation& operation, const Path& path);
  template <class Fields>
  void Describe(Fields& f) {
    f("target", target);
  }  // so that a copy calls its own tree

 private:
  Ref<Component> target;
  std::string name;
};
