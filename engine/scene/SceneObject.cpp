#include "engine/scene/SceneObject.h"

#include <algorithm>

#include "engine/scene/ComponentClass.h"

namespace {

// Hooks change the lists they are called from. What they remove stays in memory until the end of the frame.
template <class T>
std::vector<T*> Snapshot(const std::vector<std::unique_ptr<T>>& list) {
  std::vector<T*> all;
  all.reserve(list.size());
  for (auto& item : list) all.push_back(item.get());
  return all;
}

}  // namespace

void Component::SetEnabled(bool enabled) {
  isEnabled = enabled;
  object->Refresh();
}

SceneObject* SceneObject::Child(std::string_view path) const {
  size_t slash = path.find('/');
  for (auto& child : children) {
    if (child->name != path.substr(0, slash)) continue;
    return slash == path.npos ? child.get() : child->Child(path.substr(slash + 1));
  }
  return nullptr;
}

void SceneObject::SetActive(bool active) {
  isActive = active;
  Refresh();
}

Component& SceneObject::Attach(const ComponentClass& kind) {
  auto& component = *components.emplace_back(kind.make());
  component.object = this;
  component.kind = &kind;
  return component;
}

std::unique_ptr<SceneObject> SceneObject::Copy() const {
  auto copy = std::make_unique<SceneObject>(name);
  copy->isActive = isActive;
  copy->transform.CopyFrom(transform);
  copy->components.reserve(components.size());
  copy->children.reserve(children.size());
  twin = copy.get();
  for (auto& component : components) component->twin = &copy->Attach(*component->kind);
  for (auto& child : children) copy->children.emplace_back(child->Copy())->parent = copy.get();
  return copy;
}

void SceneObject::CopyFields() const {
  for (auto& component : components) component->kind->copy(*component, *component->twin);
  for (auto& child : children) child->CopyFields();
}

SceneObject& SceneObject::CloneInto(SceneObject* parent) const {
  struct Forget {
    static void Twins(const SceneObject& object) {
      object.twin = nullptr;
      for (auto& component : object.components) component->twin = nullptr;
      for (auto& child : object.children) Twins(*child);
    }
  };
  auto copy = Copy();
  CopyFields();
  Forget::Twins(*this);
  return World::Add(std::move(copy), parent);
}

void SceneObject::Create(Component& component) {
  if (isDestroyed || component.isCreated) return;  // a hook before may have ended or created it
  component.isCreated = true;
  component.OnCreate();
}

void SceneObject::Create() {
  isInWorld = true;
  for (auto* component : Snapshot(components)) Create(*component);
  for (auto* child : Snapshot(children)) {
    if (!child->isDestroyed) child->Create();
  }
}

void SceneObject::Refresh() {
  if (!isInWorld) return;
  for (auto* component : Snapshot(components)) {
    bool on = component->isEnabled && component->isCreated && !isDestroyed && IsActiveInTree();
    if (component->isOn == on) continue;
    component->isOn = on;
    if (on) {
      if (!component->isStarted) World::starting.push_back(component);
      component->OnEnable();
    } else {
      component->OnDisable();
      component->routines.StopAll();
    }
  }
  for (auto* child : Snapshot(children)) child->Refresh();
}

void SceneObject::Destroy() { World::ending.push_back(this); }

void SceneObject::DestroyNow() {
  if (isDestroyed) return;
  RunDestroyHooks();
  EndLives();
  auto& siblings = parent ? parent->children : World::roots;
  auto place = std::find_if(siblings.begin(), siblings.end(), [&](auto& one) { return one.get() == this; });
  World::gone.push_back(std::move(*place));
  siblings.erase(place);
}

void SceneObject::RunDestroyHooks() {
  isDestroyed = true;
  Refresh();
  for (auto* child : Snapshot(children)) {
    if (!child->isDestroyed) child->RunDestroyHooks();
  }
  for (auto* component : Snapshot(components)) {
    if (component->isCreated) component->OnDestroy();
  }
}

void SceneObject::EndLives() {
  for (auto& component : components) component->EndLife();
  for (auto& child : children) child->EndLives();
  EndLife();
}

SceneObject& World::Add(std::unique_ptr<SceneObject> object, SceneObject* parent) {
  auto& added = *object;
  added.parent = parent;
  added.transform.ParentChanged();
  (parent ? parent->children : roots).push_back(std::move(object));
  if (parent && !parent->isInWorld) return added;
  added.Create();
  added.Refresh();
  if (parent && parent->isDestroyed) added.DestroyNow();  // a child of the dying dies with them
  return added;
}

void World::Update() {
  for (auto& component : std::exchange(starting, {})) {
    if (!component || component->isStarted) continue;
    if (!component->isOn) continue;  // the next enabling puts it back on the list
    component->isStarted = true;
    if (component->kind->updates) updating.push_back(component);
    if (component->kind->updatesLate) updatingLate.push_back(component);
    component->OnStart();
  }
  for (size_t i = 0, count = updating.size(); i < count; ++i) {
    Component* component = updating[i].Get();
    if (component && component->isOn) component->OnUpdate();
  }
}

void World::LateUpdate() {
  for (size_t i = 0, count = updatingLate.size(); i < count; ++i) {
    Component* component = updatingLate[i].Get();
    if (component && component->isOn) component->OnLateUpdate();
  }
}

void World::EndFrame() {
  for (auto& object : std::exchange(ending, {})) {
    if (object) object->DestroyNow();
  }
  std::erase_if(updating, [](auto& component) { return !component; });
  std::erase_if(updatingLate, [](auto& component) { return !component; });
  std::exchange(gone, {}).clear();
}
