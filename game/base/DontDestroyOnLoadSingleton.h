#pragma once
#include "engine/base/TypeName.h"
#include "engine/scene/World.h"
#include "game/base/Report.h"

// The base of services that outlive every scene. Whoever asks first makes one, unless a scene has brought it. It goes with the program,
// and from then on there is none.
template <class T>
class DontDestroyOnLoadSingleton : public Component {
 public:
  static T* Instance() {
    if (applicationIsQuitting) {
      Report::Error("[Singleton] Instance '" + NameOfType(typeid(T)) +
                        "' already destroyed on application quit. Won't create again - returning null.",
                    1);
      return nullptr;
    }
    if (!instance) instance = &FindOrMake();
    return instance.Get();
  }

  void OnDestroy() override { applicationIsQuitting = true; }

 private:
  static T& FindOrMake() {
    auto found = World::FindAll<T>();
    if (found.size() == 1) return *found[0];
    if (!found.empty()) {
      Report::Error(
          "[Singleton] Something went really wrong  - there should never be more than 1 singleton! "
          "Reopening the scene might fix it.",
          1);
    }
    SceneObject& object = World::Add("");
    object.SurviveLoads();
    return object.Add<T>();
  }

  static inline Ref<T> instance;
  static inline bool applicationIsQuitting = false;
};
