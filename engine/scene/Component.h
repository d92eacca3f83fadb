#pragma once
#include "engine/base/Routine.h"

class SceneObject;
class Transform;
struct ComponentClass;

// What a scene object can do. The hooks run in the order they stand here; any of them may destroy anything. An exception that
// leaves a hook goes to the log.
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

  virtual void OnParentChanged(bool isPlaceInWorldKept) { (void)isPlaceInWorldKept; }  // of its own object
  virtual void OnChildrenChanged() {}                                                  // added, removed, moved or switched on and off

  // The whole program: to the background and back, with and without the player's eye on it, and its end.
  virtual void OnApplicationPause(bool isPaused) { (void)isPaused; }
  virtual void OnApplicationFocus(bool hasFocus) { (void)hasFocus; }
  virtual void OnApplicationQuit() {}

  SceneObject& Object() const { return *object; }
  const ComponentClass& Kind() const { return *kind; }
  Transform& Place() const;
  const std::string& Name() const;  // its object's

  bool IsEnabled() const { return isEnabled; }  // its own switch
  bool IsOn() const { return isOn; }            // enabled, and so is everything above
  void SetEnabled(bool enabled);

  // Runs a routine that ends when the object is deactivated or destroyed; switching off the component alone leaves it running.
  // An inactive object starts nothing.
  Running Start(Routine routine);
  void StopRoutines() { routines.StopAll(); }

  void Destroy();  // itself, not its object, at the end of the frame
  void DestroyNow();

 private:
  friend SceneObject;
  friend class World;
  friend struct Twins;
  friend class TemplateLoader;

  template <class... Args>
  void Run(void (Component::*hook)(Args...), Args... args) {
    try {
      (this->*hook)(args...);
    } catch (...) {
      Report(std::current_exception());
    }
  }
  void Report(std::exception_ptr escaped) const;
  void Create();
  void Refresh();
  void RunDestroyHooks();

  SceneObject* object = nullptr;
  const ComponentClass* kind = nullptr;
  Component* twin = nullptr;  // its copy, while its tree is being cloned
  RoutineHost routines;
  bool isEnabled = true;
  bool isOn = false;
  bool isCreated = false;
  bool isStarted = false;
  bool isDestroyed = false;
};
