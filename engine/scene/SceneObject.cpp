/*
 * Keeps the tree of scene objects: who owns whom, which objects are on, and how they are copied
 * and destroyed. A parent owns its children and a scene its roots, so a move takes the unique_ptr
 * out of one list and puts it into another. Hooks may change a list while it is being walked, so
 * loops that run them go over a Snapshot. Activity spreads downwards through Refresh; destruction
 * runs the hooks of the whole tree, then ends the lives, then retires the memory.
 */
#include "engine/scene/SceneObject.h"

#include <algorithm>

#include "engine/base/Log.h"
#include "engine/base/Retire.h"
#include "engine/scene/ComponentClass.h"
#include "engine/scene/Snapshot.h"
#include "engine/scene/World.h"

namespace {

// A listener that fails must not leave an object half ended.
void Raise(const Event<>& event, const SceneObject& object) {
  try {
    event.Raise();
  } catch (...) {
    Log::Exception(std::current_exception(), object.PathInScene());
  }
}

}  // namespace

// The first child with a matching name decides: "Panel/Close" looks for "Close" in the first
// "Panel" and doesn't try a second one.
SceneObject* SceneObject::Child(std::string_view path) const {
  size_t slash = path.find('/');
  for (auto& child : children) {
    if (child->name != path.substr(0, slash)) continue;
    return slash == path.npos ? child.get() : child->Child(path.substr(slash + 1));
  }
  return nullptr;
}

std::vector<SceneObject*> SceneObject::ChildList() const {
  Snapshot all(children);
  return {all.begin(), all.end()};
}

SceneObject& SceneObject::AddChild(std::string name) { return World::Add(std::move(name), this); }

bool SceneObject::Contains(const SceneObject& other) const { return &other == this || (other.parent && Contains(*other.parent)); }

std::string SceneObject::PathInScene() const { return parent ? parent->PathInScene() + "/" + name : name; }

Scene* SceneObject::GetScene() const { return parent ? parent->GetScene() : scene; }

std::vector<std::unique_ptr<SceneObject>>& SceneObject::Siblings() const { return parent ? parent->children : scene->roots; }

// Hands the ownership to the caller. Parent and scene must still be the old ones here, as Siblings
// finds the list by them.
std::unique_ptr<SceneObject> SceneObject::Leave() {
  auto& siblings = Siblings();
  auto place = siblings.begin() + SiblingIndex();
  auto self = std::move(*place);
  siblings.erase(place);
  return self;
}

int SceneObject::SiblingIndex() const {
  auto& siblings = Siblings();
  return int(std::ranges::find(siblings, this, &std::unique_ptr<SceneObject>::get) - siblings.begin());
}

void SceneObject::SetSiblingIndex(int index) {
  if (isDestroyed) return;
  auto& siblings = Siblings();
  auto from = siblings.begin() + SiblingIndex();
  auto to = siblings.begin() + std::clamp<int64_t>(index, 0, int64_t(siblings.size()) - 1);
  if (from == to) return;
  // Moves one entry and shifts those between: in A B C D, A to 2 gives B C A D, and D to 1 gives A
  // D B C.
  if (from < to) std::rotate(from, from + 1, to + 1);
  else std::rotate(to, from, from + 1);
  if (parent) parent->TellChildrenChanged();
}

void SceneObject::SetParent(SceneObject* to, Keep keep) {
  if (isDestroyed || to == parent) return;
  if (to && Contains(*to)) throw std::logic_error(PathInScene() + " can't move below itself");
  // Copied before the move, while the old parents still count. Asking for it also makes the place
  // known, so that ParentChanged gets through to the followers.
  Matrix place = transform.ToWorld();
  Scene* home = GetScene();
  Ref<SceneObject> from = parent;
  auto self = Leave();
  parent = to;
  scene = to ? nullptr : home;
  Siblings().push_back(std::move(self));
  if (keep == Keep::PlaceInWorld) transform.ParentChanged(place);
  else transform.ParentChanged();

  if (from) from->TellChildrenChanged();
  if (parent) parent->TellChildrenChanged();
  for (auto* component : Snapshot(components)) component->Run(&Component::OnParentChanged, keep == Keep::PlaceInWorld);
  Refresh();
  if (parent && parent->isDestroyed) DestroyNow();  // a child of the dying dies with them
}

void SceneObject::SurviveLoads() {
  // A scene's list holds roots, so the object leaves its parent first. The hooks this runs may
  // destroy it, hence the check that follows.
  SetParent(nullptr);
  if (isDestroyed || scene == &Scene::Kept()) return;
  auto self = Leave();
  scene = &Scene::Kept();
  scene->roots.push_back(std::move(self));
}

void SceneObject::TellChildrenChanged() {
  if (!isInWorld || isDestroyed) return;
  for (auto* component : Snapshot(components)) {
    if (component->isCreated) component->Run(&Component::OnChildrenChanged);
  }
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
  for (auto& component : components) {
    component->twin = &copy->Attach(*component->kind);
    component->twin->isEnabled = component->isEnabled;
  }
  for (auto& child : children) copy->children.emplace_back(child->Copy())->parent = copy.get();
  return copy;
}

void SceneObject::CopyFields() const {
  for (auto& component : components) component->kind->copy(*component, *component->twin);
  for (auto& child : children) child->CopyFields();
}

void SceneObject::ForgetTwins() const {
  twin = nullptr;
  for (auto& component : components) component->twin = nullptr;
  for (auto& child : children) child->ForgetTwins();
}

// The whole tree of copies must stand before the first field is copied, since a reference may lead
// to an object that comes later. The twins tell which copy belongs to which original, and are
// cleared so that none is left pointing into a finished copy.
std::unique_ptr<SceneObject> SceneObject::CopyTree() const {
  auto copy = Copy();
  CopyFields();
  ForgetTwins();
  return copy;
}

SceneObject& SceneObject::CloneInto(SceneObject* parent) const { return World::Add(CopyTree(), parent); }

void SceneObject::Create() {
  isInWorld = true;
  for (auto* component : Snapshot(components)) component->Create();
  for (auto* child : Snapshot(children)) child->Create();
}

void SceneObject::SetActive(bool active) {
  if (isActive == active) return;
  isActive = active;
  Refresh();
  if (parent) parent->TellChildrenChanged();
}

bool SceneObject::IsActiveInTree() const { return isActive && !isDestroyed && (parent ? parent->IsActiveInTree() : isInWorld); }

void SceneObject::Refresh() {
  if (!isInWorld || isBeingCreated) return;
  bool on = isActive && !isDestroyed && (!parent || parent->isOn);
  if (on == isOn) return;
  // Set before the hooks run, so that a Refresh from inside one compares with the new state. The
  // children's Refresh reads it too, as their parent's isOn.
  isOn = on;
  for (auto* component : Snapshot(components)) component->Refresh();
  for (auto* child : Snapshot(children)) child->Refresh();
  // A hook may have switched the object on again in the meantime; then the event is left out.
  if (!on && !isOn) Raise(OnDisabled, *this);
}

void SceneObject::Destroy() { World::ending.push_back({this, nullptr}); }

void SceneObject::DestroyNow() {
  if (isDestroyed) return;
  // A handle and not a pointer, since the hooks may destroy the parent too.
  Ref<SceneObject> above = parent;
  RunDestroyHooks();
  EndLives();
  Retire(Leave());
  if (above) above->TellChildrenChanged();
}

void SceneObject::RunDestroyHooks() {
  // Marked first, so that Refresh switches the tree off and a DestroyNow from inside a hook
  // returns at once.
  isDestroyed = true;
  Refresh();
  for (auto* child : Snapshot(children)) {
    // A child that a hook has moved elsewhere is no longer part of this tree and lives on.
    if (!child->isDestroyed && child->parent == this) child->RunDestroyHooks();
  }
  for (auto* component : Snapshot(components)) component->RunDestroyHooks();
  Raise(OnDestroyed, *this);
}

void SceneObject::EndLives() {
  for (auto& component : components) component->EndLife();
  for (auto& child : children) child->EndLives();
  EndLife();
}
