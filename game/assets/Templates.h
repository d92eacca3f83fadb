#pragma once
#include "engine/scene/SceneObject.h"

// Templates that ship with the program: scenes, and the screens that must work without any download.
struct Templates {
  static const SceneObject& Find(const std::string& path);  // a fault in it is an error that names it
  static SceneObject& Instantiate(const std::string& path, SceneObject* parent = nullptr);
  template <class T>
  static T& Instantiate(const std::string& path, SceneObject* parent = nullptr) {
    return *Instantiate(path, parent).template Find<T>();
  }
};
