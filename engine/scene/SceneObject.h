#pragma once
#include <memory>
#include <string>
#include <string_view>
#include <vector>

#include "engine/base/Routine.h"
#include "engine/scene/Transform.h"

class SceneObject;
struct ComponentClass;

// What a scene object can do. The hooks run in the order they stand here; any of them may destroy anything.
class Component : public Living {
 public:
  virtual ~Component() = default;

  virtual void OnCreate() {}  // with the whole tree, active or not, before "instantiate" returns
  virtual void OnEnable() {}
  virtual void OnStart() {}  // before the first update
  virtual void OnUpdate() {}
  virtual void OnLateUpdate() {}
  virtual void OnDisable() {}
  virtual void OnDestroy() {}  // fields, children and handles still work

  SceneObject& Object() const { return *object; }
  bool IsOn() const { return isOn; }
  void SetEnabled(bool enabled);
  Running Start(Routine routine) { return routines.Start(std::move(routine)); }  // ends when this is disabled

 private:
  friend SceneObject;
  friend class World;
  friend struct Twins;
  friend class TemplateLoader;

  SceneObject* object = nullptr;
  const ComponentClass* kind = nullptr;
  Component* twin = nullptr;  // its copy, while its tree is being cloned
  RoutineHost routines;
  bool isEnabled = true;
  bool isOn = false;  // enabled, and so is everything above
  bool isCreated = false;
  bool isStarted = false;
};

class SceneObject : public Living {
 public:
  explicit SceneObject(std::string name) : name(std::move(name)) {}

  template <class T>
  T& Add();
  // The first component of this type or derived from it.
  template <class T>
  T* Find() const {
    for (auto& component : components) {
      if (auto* found = dynamic_cast<T*>(component.get())) return found;
    }
    return nullptr;
  }
  SceneObject* Child(std::string_view path) const;
  SceneObject* Parent() const { return parent; }

  void SetActive(bool active);
  bool IsActiveInTree() const { return isActive && (parent ? parent->IsActiveInTree() : isInWorld); }

  void Destroy();     // at the end of the frame
  void DestroyNow();  // hooks run and handles read null at once; the memory stays until the end of the frame

  // A copy of the tree, with references into the tree leading into the copy. A template is a tree that never entered the world.
  SceneObject& CloneInto(SceneObject* parent) const;

  std::string name;
  Transform transform{*this};

 private:
  friend Component;
  friend Transform;
  friend class World;
  friend struct Twins;
  friend class TemplateLoader;

  Component& Attach(const ComponentClass& kind);
  void Create(Component& component);
  std::unique_ptr<SceneObject> Copy() const;
  void CopyFields() const;
  void Create();
  void Refresh();  // enables or disables what a change above has touched
  void RunDestroyHooks();
  void EndLives();

  SceneObject* parent = nullptr;
  std::vector<std::unique_ptr<SceneObject>> children;
  std::vector<std::unique_ptr<Component>> components;
  mutable SceneObject* twin = nullptr;
  bool isActive = true;
  bool isInWorld = false;
  bool isDestroyed = false;
};

// All living objects, and the frame that moves them.
class World {
 public:
  static SceneObject& Add(std::unique_ptr<SceneObject> object, SceneObject* parent = nullptr);
  static void Update();
  static void LateUpdate();
  static void EndFrame();

 private:
  friend Component;
  friend SceneObject;

  static inline std::vector<std::unique_ptr<SceneObject>> roots;
  static inline std::vector<Ref<SceneObject>> ending;
  static inline std::vector<std::unique_ptr<SceneObject>> gone;  // hooks and routines may still stand in their code
  static inline std::vector<Ref<Component>> starting, updating, updatingLate;
};
