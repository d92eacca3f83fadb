// Random births, deaths and switches of scene objects inside one another's hooks. Run it under the sanitizers.
#include <cstdio>
#include <cstdlib>
#include <random>
#include "engine/base/Retire.h"
#include "engine/base/Waits.h"
#include "engine/scene/Template.h"
#include "engine/scene/World.h"

std::minstd_rand chance;
int Any(int count) { return int(chance() % count); }
// depth counts the nested DoAnything calls, and main sets it to 9 to stop them; faults decides the
// exit code.
int depth = 0, hooks = 0, faults = 0;
std::unique_ptr<SceneObject> tree;
std::vector<Ref<SceneObject>> known(30);
void DoAnything();

// Checks the order of its own hooks by stage: 0 to 1 on creation, 1 to 2 and back on enabling and
// disabling, 1 to 3 on destruction. An enabled one must thus hear OnDisable before OnDestroy.
struct Actor : Component {
  std::string name = "a name on the heap, which a dead actor has no more";
  static inline int alive = 0;
  Actor() { ++alive; }
  ~Actor() { --alive; }
  int stage = 0;  // 1 created, 2 enabled, 3 destroyed
  bool started = false;
  void Expect(bool right) {
    hooks += int(name.size() > 9);
    if (!right) ++faults;
  }
  // May kill its own object, or the parent, in the middle of a hook. The hook then goes on and
  // reads name again, which needs the dead to keep their memory.
  void Act() {
    if (depth < 4 && Any(12) == 0) (Any(2) && Object().Parent() ? *Object().Parent() : Object()).DestroyNow();
    DoAnything();
  }
  void OnCreate() override {
    Expect(stage == 0);
    // Set before Act, since Act may lead to the next hook at once, and that one checks the stage.
    stage = 1;
    Act();
    Expect(!name.empty());
  }
  void OnEnable() override {
    Expect(stage == 1);
    stage = 2;
    // The routine takes the name by value and so has a copy of its own to hold against the member
    // later.
    Start(Live(name));
    Act();
    Expect(!name.empty());
  }
  void OnStart() override {
    Expect(stage == 2 && !started);
    started = true;
    Act();
    Expect(!name.empty());
  }
  void OnUpdate() override {
    Expect(stage == 2 && started);
    Act();
    Expect(!name.empty());
  }
  void OnDisable() override {
    Expect(stage == 2);
    stage = 1;
    Act();
    Expect(!name.empty());
  }
  void OnDestroy() override {
    Expect(stage == 1);
    stage = 3;
    Act();
    Expect(!name.empty());
  }
  Routine Live(std::string text) {
    while (true) {
      co_await NextFrame();
      // Stage 1 passes here: the check asks for an active object, not for an enabled component.
      Expect(stage < 3 && Object().IsActiveInTree() && text == name);
      Act();
      Expect(text == name);  // the memory of the dead stays until the end of the frame
    }
  }
  template <class Fields>
  void Describe(Fields& f) {
    f("name", name);
  }
};
void DoAnything() {
  if (depth > 3) return;
  ++depth;
  // Taken once, before the switch. A clone of tree brings four actors, so 200 alive can still
  // become 204, and more through nested calls.
  bool isFull = Actor::alive > 200;
  SceneObject* object = known[Any(30)].Get();
  switch (Any(13)) {
    case 0:
    case 1:
      // The right side runs first: hooks of the clone may change known, or destroy the clone,
      // before its slot is drawn.
      if (!isFull) known[Any(30)] = &tree->CloneInto(object);
      break;
    case 2:
      if (object) object->DestroyNow();
      break;
    case 3:
      if (object) object->Destroy();
      break;
    case 4:
    case 5:
      if (object) object->SetActive(Any(2));
      break;
    case 6:
      if (object && !isFull) object->Add<Actor>();
      break;
    case 7:
      if (object)
        if (auto* actor = object->Find<Actor>()) actor->SetEnabled(Any(2));
      break;
    case 8:
      if (object && !isFull) known[Any(30)] = &object->CloneInto(nullptr);
      break;
    case 9:
      if (object)
        if (auto* actor = object->Find<Actor>()) actor->DestroyNow();
      break;
    case 10:
      if (object)
        if (auto* actor = object->Find<Actor>()) actor->Destroy();
      break;
    case 11:
      if (object) object->SetSiblingIndex(Any(5));
      break;
    case 12: {
      SceneObject* parent = known[Any(30)].Get();
      // An object can't go below itself; a null parent is allowed.
      if (object && !(parent && object->Contains(*parent))) object->SetParent(parent);
      break;
    }
  }
  --depth;
}
int main(int argc, char** argv) {
  ComponentClass::Register<Actor>("Actor");
  tree = TemplateLoader::Load("Test", [](auto&) {
    return Json::Parse(
        R"({"components":{"Actor":{}},"children":[{"name":"a","active":false,"components":{"Actor":{}}},{"name":"b","components":{"Actor":{},"Actor#2":{}}}]})");
  });
  auto& root = World::Add(std::make_unique<SceneObject>("root"));
  for (int seed = 1; seed <= (argc > 1 ? atoi(argv[1]) : 100); ++seed) {
    chance.seed(seed);
    for (int frame = 0; frame < 40; ++frame) {
      DoAnything();
      World::Update();
      FrameWaits::Advance(0.1);
      // Free comes last, because hooks and routines of this frame may still read the dead.
      World::EndFrame(), Retired::Free();
    }
    // Above the limits in DoAnything and Act, so the hooks of this clearing neither make nor kill
    // anything more.
    depth = 9;
    for (auto& object : known)
      if (object) object->DestroyNow();
    World::EndFrame(), Retired::Free();
    depth = 0;
  }
  root.DestroyNow();
  printf("%d hooks, %d out of order\n", hooks, faults);
  return faults > 0;
}
