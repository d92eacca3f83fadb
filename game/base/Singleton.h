#pragma once
#include "engine/scene/ComponentClass.h"
#include "game/base/Report.h"

// The base of managers that live in a scene and register themselves when it creates them. The newest one wins. Between two
// loads of the main scene there is none, so who may run then asks first.
//
//   class MapController : public SingletonBehaviour<MapController> { ... };
//   MapController::Instance()->Init();
//   if (auto map = MapController::Instance()) map->Init();
template <class T>
class SingletonBehaviour : public Component {
 public:
  static Present<T> Instance() { return instance.Get(); }

  void OnCreate() override {
    if (instance) Report::Error("Trying to create a second instance of a singleton: " + Object().name, 1);
    instance = static_cast<T*>(this);
  }

 private:
  static inline Ref<T> instance;
};

// The base of plain managers, made on first use. They outlive every reload: what must start clean offers an operation for it,
// and a row of the session's end calls that (SessionEnd.h).
template <class T>
class Singleton {
 public:
  static T& Instance() {
    static T& instance = *new T;  // others may still call it while the program ends
    return instance;
  }
};
