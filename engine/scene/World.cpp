/*
 * Keeps the loaded scenes in one ordered list, brings objects into them and out again, and runs
 * the components' hooks frame by frame. New objects, whether from a template in Load or singly
 * through Add, are first linked into the tree, then created, then refreshed. Components wait in
 * starting until Update calls their OnStart and enters them in the update lists. What is queued in
 * ending is destroyed by EndFrame, which also drops the empty references that the loops have
 * passed over.
 */
#include "engine/scene/World.h"

#include <algorithm>

#include "engine/base/Waits.h"
#include "engine/scene/Snapshot.h"
#include "engine/scene/Template.h"

namespace {

// The first one is never unloaded.
std::vector<std::unique_ptr<Scene>>& Scenes() {
  // Allocated and never freed, so the list outlives other statics at exit and no scene is
  // destroyed then.
  static auto& scenes = *new std::vector<std::unique_ptr<Scene>>;
  if (scenes.empty()) scenes.push_back(std::make_unique<Scene>(""));
  return scenes;
}
Ref<Scene> active;

}  // namespace

Scene& Scene::Kept() { return *Scenes().front(); }

Scene* Scene::Find(std::string_view name) {
  for (auto& scene : Scenes()) {
    if (scene->name == name) return scene.get();
  }
  return nullptr;
}

std::vector<Scene*> Scene::All() {
  Snapshot all(Scenes());
  return {all.begin(), all.end()};
}

// While no active scene is set, the one loaded last stands in. There is one at all times, since
// Scenes() puts the kept scene in first.
Scene& Scene::Active() { return active ? *active : *Scenes().back(); }

void Scene::SetActive(Scene& scene) { active = &scene; }

Routine Scene::Load(std::string name) {
  if (IsLoaded(name)) throw std::logic_error("the scene " + name + " is loaded already");
  auto content = Templates::Get("Scenes/" + name)->CopyTree();
  co_await NextFrame();
  auto* scene = Scenes().emplace_back(std::make_unique<Scene>(name)).get();
  // The top object of the copy only carries the roots, so they must stop pointing to it as their
  // parent before the scene takes them over.
  for (auto& root : content->children) {
    root->parent = nullptr;
    root->scene = scene;
    root->transform.ParentChanged();
  }
  scene->roots = std::move(content->children);
  // Creating an object may add further roots, which would upset a loop over the vector itself. All
  // are created before the first is refreshed.
  Snapshot roots(scene->roots);
  for (auto* root : roots) World::Create(*root);
  for (auto* root : roots) root->Refresh();
}

Routine Scene::Unload(std::string name) {
  Ref<Scene> scene = Find(name);
  if (!scene || scene == &Kept()) throw std::logic_error("there is no scene " + name + " to unload");
  scene->isUnloading = true;
  scene->Clear();
  co_await NextFrame();
  scene->Clear();  // of what others have added since
  // Looked up anew, because other scenes may have come or gone during the wait.
  std::erase_if(Scenes(), [&](auto& one) { return one.get() == scene.Get(); });
}

// What came later rests on what came before, so the last one goes first.
void Scene::Clear() {
  // One that is just ending may have asked for this. It leaves by itself.
  auto next = [this] { return std::find_if(roots.rbegin(), roots.rend(), [](auto& root) { return !root->IsDestroyed(); }); };
  // Searched from the back again after each one, as an iterator into roots may not survive a
  // destruction.
  for (auto root = next(); root != roots.rend(); root = next()) (*root)->DestroyNow();
}

std::vector<SceneObject*> Scene::AllObjects() const {
  std::vector<SceneObject*> all;
  auto add = [&all](auto& self, SceneObject& object) -> void {
    all.push_back(&object);
    for (auto& child : object.Children()) self(self, *child);
  };
  for (auto& root : roots) add(add, *root);
  return all;
}

SceneObject* Scene::Child(std::string_view path) const {
  size_t slash = path.find('/');
  for (auto& root : roots) {
    // Only the first root of a matching name is followed: with two called "Canvas",
    // "Canvas/Windows" is looked for in the first alone.
    if (root->name != path.substr(0, slash)) continue;
    return slash == path.npos ? root.get() : root->Child(path.substr(slash + 1));
  }
  return nullptr;
}

SceneObject* World::Find(std::string_view path) {
  for (auto& scene : Scenes()) {
    if (auto* found = scene->Child(path)) return found;
  }
  return nullptr;
}

SceneObject& World::Add(std::unique_ptr<SceneObject> object, SceneObject* parent) {
  auto& added = *object;
  added.parent = parent;
  // Only a root notes its scene; a child has none of its own.
  added.scene = parent ? nullptr : &Scene::Active();
  added.transform.ParentChanged();
  added.Siblings().push_back(std::move(object));
  // Below a parent that isn't in the world yet the object is only linked, and neither created nor
  // refreshed here.
  if (parent && !parent->isInWorld) return added;
  Create(added);
  added.Refresh();
  if (parent) parent->TellChildrenChanged();
  if (parent && parent->isDestroyed) added.DestroyNow();  // a child of the dying dies with them
  return added;
}

void World::Create(SceneObject& object) {
  object.isBeingCreated = true;
  object.Create();
  object.isBeingCreated = false;
}

void World::Update() {
  // The list is taken out first, so what an OnStart adds to it waits for the next Update. Those
  // started here still get their OnUpdate in this one.
  for (auto& component : std::exchange(starting, {})) {
    if (!component || component->isStarted) continue;
    if (!component->isOn) continue;  // the next enabling puts it back on the list
    component->isStarted = true;
    if (component->kind->updates) updating.push_back(component);
    if (component->kind->updatesLate) updatingLate.push_back(component);
    component->Run(&Component::OnStart);
  }
  RunAll(updating, &Component::OnUpdate);
}

void World::LateUpdate() { RunAll(updatingLate, &Component::OnLateUpdate); }

void World::RunAll(std::vector<Ref<Component>>& list, void (Component::*hook)()) {
  // Going by index with the count taken beforehand, the loop withstands a hook that lengthens the
  // list.
  for (size_t i = 0, count = list.size(); i < count; ++i) {
    Component* component = list[i].Get();
    if (component && component->isOn) component->Run(hook);
  }
}

void World::EndFrame() {
  // As with starting, what is queued during these destructions is left for the next EndFrame.
  for (auto& [object, component] : std::exchange(ending, {})) {
    if (object) object->DestroyNow();
    if (component) component->DestroyNow();
  }
  std::erase_if(updating, [](auto& component) { return !component; });
  std::erase_if(updatingLate, [](auto& component) { return !component; });
}
