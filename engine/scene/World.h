#pragma once
#include "engine/scene/SceneObject.h"

// A named set of objects that comes and goes as a whole, beside the others.
class Scene : public Living {
 public:
  // Its objects are the children of the template "Scenes/NAME", and are there when the routine ends. A scene is loaded only once.
  static Routine Load(std::string name);
  static Routine Unload(std::string name);
  static bool IsLoaded(std::string_view name) { return Find(name); }

  static Scene* Find(std::string_view name);
  static std::vector<Scene*> All();  // in the order in which they were loaded
  static Scene& Active();            // takes the new objects that have no parent
  static void SetActive(Scene& scene);
  static Scene& Kept();  // is never unloaded

  explicit Scene(std::string name) : name(std::move(name)) {}

  const std::string name;
  const std::vector<std::unique_ptr<SceneObject>>& Roots() const { return roots; }
  std::vector<SceneObject*> AllObjects() const;  // each root with all below, parents first
  SceneObject* Child(std::string_view path) const;
  bool IsUnloading() const { return isUnloading; }
  void Clear();  // destroys all its objects

 private:
  friend SceneObject;
  friend class World;

  std::vector<std::unique_ptr<SceneObject>> roots;
  bool isUnloading = false;
};

// All living objects, and the frame that moves them.
class World {
 public:
  // Without a parent it becomes a root of the active scene.
  static SceneObject& Add(std::unique_ptr<SceneObject> object, SceneObject* parent = nullptr);
  static SceneObject& Add(std::string name, SceneObject* parent = nullptr) {
    return Add(std::make_unique<SceneObject>(std::move(name)), parent);
  }

  // In all scenes.
  template <class T>
  static std::vector<T*> FindAll(bool withInactive = false) {
    std::vector<T*> all;
    for (Scene* scene : Scene::All()) {
      for (auto& root : scene->Roots()) {
        auto below = root->template FindAllInChildren<T>(withInactive);
        all.insert(all.end(), below.begin(), below.end());
      }
    }
    return all;
  }
  static SceneObject* Find(std::string_view path);  // "Canvas/Windows", in the first scene that has it

  // Calls a hook on every component that is on: World::Tell(&Component::OnApplicationPause, true).
  template <class... Args>
  static void Tell(void (Component::*hook)(Args...), Args... args) {
    for (auto* found : FindAll<Component>()) {
      Ref<Component> component = found;  // one before may have ended it
      if (component && component->isOn) component->Run(hook, args...);
    }
  }

  static void Update();
  static void LateUpdate();
  static void EndFrame();

 private:
  friend Component;
  friend Scene;
  friend SceneObject;

  struct Ending {
    Ref<SceneObject> object;
    Ref<Component> component;
  };

  static void Create(SceneObject& object);
  static void RunAll(std::vector<Ref<Component>>& list, void (Component::*hook)());

  static inline std::vector<Ending> ending;
  static inline std::vector<Ref<Component>> starting, updating, updatingLate;
};
