#pragma once
#include <memory>
#include <string>
#include <string_view>
#include <vector>

#include "engine/base/Event.h"
#include "engine/scene/Component.h"
#include "engine/scene/Transform.h"

class Scene;

// A thing in a scene: a name, a place, components and children.
class SceneObject : public Living {
 public:
  explicit SceneObject(std::string name) : name(std::move(name)) {}

  std::string name;
  Transform transform{*this};

  Event<> OnDisabled;  // no longer active in its tree
  Event<> OnDestroyed;

  // Components are found by their type, a base of it, or an interface.
  template <class T>
  T& Add();
  template <class T>
  T* Find() const;
  template <class T>
  T& GetOrAdd();
  template <class T>
  std::vector<T*> FindAll() const;
  // The whole tree, this object first.
  template <class T>
  T* FindInChildren(bool withInactive = true) const;
  template <class T>
  std::vector<T*> FindAllInChildren(bool withInactive = true) const;
  // This object, then all above.
  template <class T>
  T* FindInParents() const;

  const std::vector<std::unique_ptr<Component>>& Components() const { return components; }

  SceneObject* Parent() const { return parent; }
  SceneObject* Child(std::string_view path) const;  // "Panel/Close"
  const std::vector<std::unique_ptr<SceneObject>>& Children() const { return children; }
  std::vector<SceneObject*> ChildList() const;  // stands still while hooks change the children
  SceneObject& AddChild(std::string name);
  bool Contains(const SceneObject& other) const;  // itself or anywhere below
  std::string PathInScene() const;                // the names from the root, joined by "/"

  enum class Keep { PlaceInWorld, PlaceInParent };
  void SetParent(SceneObject* parent, Keep keep = Keep::PlaceInWorld);  // as its last child; null makes it a root of its scene
  int SiblingIndex() const;
  void SetSiblingIndex(int index);  // beyond the end is the end
  void SetAsFirstSibling() { SetSiblingIndex(0); }
  void SetAsLastSibling() { SetSiblingIndex(INT32_MAX); }

  void SetActive(bool active);
  bool IsActive() const { return isActive; }  // its own switch
  bool IsActiveInTree() const;

  void Destroy();     // at the end of the frame
  void DestroyNow();  // hooks run and handles read null at once; the memory stays until the end of the frame
  bool IsDestroyed() const { return isDestroyed; }

  Scene* GetScene() const;
  bool IsTemplate() const { return !isInWorld; }  // a tree that never entered a scene
  void SurviveLoads();                            // leaves its scene for the one that is never unloaded

  // A copy of the tree, with references into the tree leading into the copy. Without a parent it goes to the active scene.
  SceneObject& CloneInto(SceneObject* parent) const;

 private:
  friend Component;
  friend Transform;
  friend Scene;
  friend class World;
  friend struct Twins;
  friend class TemplateLoader;

  Component& Attach(const ComponentClass& kind);
  std::vector<std::unique_ptr<SceneObject>>& Siblings() const;
  std::unique_ptr<SceneObject> Leave();
  std::unique_ptr<SceneObject> Copy() const;
  std::unique_ptr<SceneObject> CopyTree() const;
  void CopyFields() const;
  void ForgetTwins() const;
  void Create();
  void Refresh();  // enables or disables what a change above has touched
  void RunDestroyHooks();
  void EndLives();
  void TellChildrenChanged();

  SceneObject* parent = nullptr;
  Scene* scene = nullptr;  // of a root
  std::vector<std::unique_ptr<SceneObject>> children;
  std::vector<std::unique_ptr<Component>> components;
  mutable SceneObject* twin = nullptr;
  bool isActive = true;
  bool isOn = false;  // active, and so is everything above
  bool isInWorld = false;
  bool isBeingCreated = false;
  bool isDestroyed = false;
};

template <class T>
T* SceneObject::Find() const {
  for (auto& component : components) {
    if (auto* found = dynamic_cast<T*>(component.get())) return found;
  }
  return nullptr;
}

template <class T>
T& SceneObject::GetOrAdd() {
  T* found = Find<T>();
  return found ? *found : Add<T>();
}

template <class T>
std::vector<T*> SceneObject::FindAll() const {
  std::vector<T*> all;
  for (auto& component : components) {
    if (auto* found = dynamic_cast<T*>(component.get())) all.push_back(found);
  }
  return all;
}

template <class T>
T* SceneObject::FindInChildren(bool withInactive) const {
  if (!withInactive && !isOn) return nullptr;
  if (T* found = Find<T>()) return found;
  for (auto& child : children) {
    if (T* found = child->FindInChildren<T>(withInactive)) return found;
  }
  return nullptr;
}

template <class T>
std::vector<T*> SceneObject::FindAllInChildren(bool withInactive) const {
  if (!withInactive && !isOn) return {};
  std::vector<T*> all = FindAll<T>();
  for (auto& child : children) {
    auto below = child->FindAllInChildren<T>(withInactive);
    all.insert(all.end(), below.begin(), below.end());
  }
  return all;
}

template <class T>
T* SceneObject::FindInParents() const {
  T* found = Find<T>();
  return found || !parent ? found : parent->FindInParents<T>();
}

#include "engine/scene/ComponentClass.h"  // what Add() makes
