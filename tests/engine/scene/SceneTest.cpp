/*
 * Checks the life of scene objects and their components, trees built from templates, changes of
 * parent, whole scenes and routines. Teller components add their hooks to the shared `story`,
 * which a test clears before the part it compares. Load registers the components and builds a
 * template from the JSON in `files`; CloneInto then makes the living copy. Objects stand in a
 * world shared by the tests, and some tests count what is there, so each has to end what it adds.
 */
#include <gtest/gtest.h>

#include "engine/base/Retire.h"
#include "engine/base/Waits.h"
#include "engine/scene/Operation.h"
#include "engine/scene/World.h"

namespace {

std::string story;

// Notes its hooks as "t.create " and so on, and can destroy its own object from within the hook
// named by `diesIn`. The hook is noted first, so that those set off by DestroyNow follow it in the
// story.
struct Teller : Component {
  std::string name = "t";
  std::string diesIn;
  void Tell(const std::string& hook) {
    story += name + "." + hook + " ";
    if (hook == diesIn) Object().DestroyNow();
  }
  void OnCreate() override { Tell("create"); }
  void OnEnable() override { Tell("enable"); }
  void OnStart() override { Tell("start"); }
  void OnUpdate() override { Tell("update"); }
  void OnDisable() override { Tell("disable"); }
  void OnDestroy() override { Tell("destroy"); }

  template <class Fields>
  void Describe(Fields& f) {
    f("name", name);
    f("diesIn", diesIn);
  }
};

// A plain record and no component, so that references inside a list of records are tried too.
struct Link {
  Ref<Teller> teller;
  template <class Fields>
  void Describe(Fields& f) {
    f("teller", teller);
  }
};
struct Panel : Component {
  std::string title;
  Ref<SceneObject> close;
  std::vector<Link> links;
  int closed = 0;
  void Close() { ++closed; }
  template <class Fields>
  void Describe(Fields& f) {
    f("title", title);
    f("close", close);
    f("links", links);
  }
};

struct Knob : Component {
  Operation clicked;
  template <class Fields>
  void Describe(Fields& f) {
    f("clicked", clicked);
  }
};
// The operation does nothing; what counts are the demands in its registration: a child "Hinge" and
// something in the template that calls OnOpened. The last two faults in the error test break one
// each.
struct Lid : Component {
  void OnOpened() {}
};

// Shop builds on Window: it changes the title, keeps the inherited close and links, switches Top
// off, drops Hint and puts Rows before Top. Inner is a second whole Window inside it, so names
// such as Top/Close occur twice in one tree. Tests add their own JSON as "Test".
std::map<std::string, std::string> files = {
    {"Window", R"({"components":{"Panel":{"title":"?","close":"Top/Close","links":[{"teller":"Top"}]}},
       "children":[{"name":"Top","components":{"Teller":{"name":"top"}},"children":[
       {"name":"Close","components":{"Knob":{"clicked":"Close"}}}]},{"name":"Hint"}]})"},
    {"Shop", R"({"from":"Window","components":{"Panel":{"title":"Shop"}},"children":[
       {"name":"Top","active":false},{"name":"Hint","remove":true},
       {"name":"Rows","before":"Top","children":[{"name":"Inner","from":"Window"}]}]})"},
};

// Registers on each call, so tests can run alone or in any order. An unknown name gives an empty
// result, from which the loader makes its "there is no template" error.
std::unique_ptr<SceneObject> Load(const std::string& name) {
  ComponentClass::Register<Teller>("Teller");
  ComponentClass::Register<Panel>("Panel").Operation("Close", &Panel::Close);
  ComponentClass::Register<Knob>("Knob");
  ComponentClass::Register<Lid>("Lid").Operation("OnOpened", &Lid::OnOpened).NeedsChild("Hinge").NeedsCall("OnOpened");
  return TemplateLoader::Load(name, [](const std::string& name) -> std::optional<Json> {
    if (!files.contains(name)) return {};
    return Json::Parse(files.at(name));
  });
}

// Objects given to Destroy end in World::EndFrame, so freeing has to come after it.
void EndFrame() {
  World::EndFrame();
  Retired::Free();
}

// Plays a template for two updates, with a bar in the story after the first frame. The story is
// cleared after loading, so only hooks of the copy count. The Ref turns empty when the object
// ends, which keeps one that destroyed itself from being destroyed again.
std::string Play(const std::string& json) {
  files["Test"] = json;
  auto tree = Load("Test");
  story.clear();
  Ref<SceneObject> object = &tree->CloneInto(nullptr);
  World::Update();
  EndFrame();
  story += "| ";
  World::Update();
  if (object) object->Destroy();
  EndFrame();
  EXPECT_FALSE(object);
  return story;
}

TEST(Scene, HooksRunInTheirOrder) {
  // Disable comes only after an enable, and destroy only after a create: an inactive object tells
  // just these two, create and destroy. Parents come before children, except that a child's
  // destroy precedes its parent's. If t dies in create, its child c hears nothing at all. If t
  // dies in update, its neighbour u misses that update but is still disabled and destroyed.
  const std::pair<std::string, std::string> cases[] = {
      {R"({"components":{"Teller":{}}})", "t.create t.enable t.start t.update | t.update t.disable t.destroy "},
      {R"({"active":false,"components":{"Teller":{}}})", "t.create | t.destroy "},
      {R"({"components":{"Teller":{}},"children":[{"components":{"Teller":{"name":"c"}}}]})",
       "t.create c.create t.enable c.enable t.start c.start t.update c.update | t.update c.update t.disable c.disable c.destroy "
       "t.destroy "},
      {R"({"components":{"Teller":{"diesIn":"create"}},"children":[{"components":{"Teller":{"name":"c"}}}]})", "t.create t.destroy | "},
      {R"({"components":{"Teller":{"diesIn":"enable"}}})", "t.create t.enable t.disable t.destroy | "},
      {R"({"components":{"Teller":{"diesIn":"start"}}})", "t.create t.enable t.start t.disable t.destroy | "},
      {R"({"components":{"Teller":{"diesIn":"update"},"Teller#2":{"name":"u"}}})",
       "t.create u.create t.enable u.enable t.start u.start t.update t.disable u.disable t.destroy u.destroy | "},
  };
  for (auto& [json, hooks] : cases) EXPECT_EQ(Play(json), hooks) << json;
}

TEST(Template, InheritsAndLeadsReferencesIntoTheCopy) {
  auto tree = Load("Shop");
  auto& shop = tree->CloneInto(nullptr);
  auto* panel = shop.Find<Panel>();
  EXPECT_EQ(panel->title, "Shop");
  // The template in `tree` has a Top/Close of its own, so this fails if the reference still leads
  // there.
  EXPECT_EQ(panel->close, shop.Child("Top/Close"));
  EXPECT_EQ(panel->links[0].teller, shop.Child("Top")->Find<Teller>());
  EXPECT_FALSE(shop.Child("Top")->IsActiveInTree());
  EXPECT_FALSE(shop.Child("Hint"));
  EXPECT_EQ(shop.Child("Rows")->SiblingIndex(), 0);
  // A part's references stay within it, though it stands in a tree with the same names.
  EXPECT_EQ(shop.Child("Rows/Inner")->Find<Panel>()->close, shop.Child("Rows/Inner/Top/Close"));
  // The knob names just "Close". The call reaches the Panel two levels above it in the copy, even
  // though Top, in between, is inactive.
  shop.Child("Top/Close")->Find<Knob>()->clicked.Call();
  EXPECT_EQ(panel->closed, 1);
  shop.DestroyNow();
  EndFrame();
}

TEST(Template, ErrorsNameThePlaceAndWhatWouldHaveFitted) {
  // Errors begin with the path to the fault, where a child without a name appears by its index, as
  // in Test[0]. Just the beginning is compared, which leaves the rest of a list of names open. The
  // nearest name is expected first, such as Panel for "Pannel".
  const std::pair<std::string, std::string> faults[] = {
      {R"({"components":{"Pannel":{}}})", "Test.Pannel: there is no such component; there are Panel, "},
      {R"({"children":[{"name":"A"},{"name":"B","components":{"Panel":{"close":"Gone"}}}]})",
       "Test.B.Panel.close: there is no object \"Gone\"; there are A, B"},
      {R"({"children":[{"components":{"Teller":{"nam":"x"}}}]})", "Test[0].Teller: has no field \"nam\"; there are name, diesIn"},
      {R"({"childs":[]})", "Test.childs: is unknown; there are children, "},
      {R"({"from":"Test"})", "Test.from: the templates build on each other in a circle"},
      {R"({"from":"Windo"})", "Test.from: there is no template \"Windo\""},
      {R"({"from":"Window","children":[{"name":"Gone","remove":true}]})", "Test.children.Gone: there is none to remove"},
      {R"({"components":{"Knob":{"clicked":"Open"},"Panel":{}}})", "Test.Knob.clicked: there is no operation \"Open\"; there are Close"},
      {R"({"components":{"Lid":{}}})", "Test.Lid: needs a child \"Hinge\""},
      {R"({"components":{"Lid":{}},"children":[{"name":"Hinge"}]})", "Test.Lid: nothing in the template calls its \"OnOpened\""},
  };
  for (auto& [json, error] : faults) {
    files["Test"] = json;
    try {
      Load("Test");
      ADD_FAILURE() << json;
    } catch (DataError& e) {
      EXPECT_TRUE(std::string_view(e.what()).starts_with(error)) << e.what();
    }
  }
}

TEST(Scene, ObjectsChangeParentsAndOrder) {
  auto& left = World::Add("left");
  auto& right = World::Add("right");
  left.transform.SetLocalPosition(Vector2(10, 0));
  auto& child = left.AddChild("child");
  child.Add<Teller>();
  World::Update();
  // The update brings the start hook out of the way, so that the story shows only what the moves
  // below cause.
  story.clear();
  child.SetParent(&right);
  // By default SetParent keeps the place in the world: left stood at 10 and right stands at 0, so
  // the local x goes from 0 to 10.
  EXPECT_EQ(child.transform.LocalPosition().x, 10);
  EXPECT_EQ(child.PathInScene(), "right/child");
  right.AddChild("second").SetAsFirstSibling();
  EXPECT_EQ(child.SiblingIndex(), 1);
  // Moving between two active parents calls no hook.
  EXPECT_EQ(story, "");
  left.SetActive(false);
  child.SetParent(&left, SceneObject::Keep::PlaceInParent);
  // left is switched off, so moving under it is enough to disable the child's component.
  EXPECT_EQ(story, "t.disable ");
  // left is now the parent of child, and the move would close a circle.
  EXPECT_THROW(left.SetParent(&child), std::logic_error);
  // Without the flag, inactive objects are left out. With it, the single Teller is found by its
  // base type.
  EXPECT_EQ(World::FindAll<Teller>().size(), 0u);
  EXPECT_EQ(World::FindAll<Component>(true).size(), 1u);
  EXPECT_EQ(child.Find<Teller>()->Object().FindInParents<Component>(), child.Find<Teller>());
  left.DestroyNow();
  right.DestroyNow();
}

TEST(Scene, ScenesComeAndGoAsAWhole) {
  Load("Window");  // registers the components
  Templates::source = [](const std::string& name) -> std::optional<Json> {
    if (name != "Scenes/City") return {};
    return Json::Parse(R"({"children":[{"name":"Map","components":{"Teller":{"name":"map"}}},
        {"name":"Music","components":{"Teller":{"name":"music"}}}]})");
  };
  story.clear();
  RoutineHost host;
  // Advance lets waiting routines go on, and EndFrame then finishes the frame.
  auto frame = [] { FrameWaits::Advance(0.1), EndFrame(); };
  host.Start(Scene::Load("City"));
  // Starting the routine doesn't finish the load; it takes a frame.
  EXPECT_FALSE(Scene::IsLoaded("City"));
  frame();
  ASSERT_TRUE(Scene::IsLoaded("City"));
  // No World::Update has run, so start is missing.
  EXPECT_EQ(story, "map.create music.create map.enable music.enable ");
  Scene::SetActive(*Scene::Find("City"));
  // New objects go into the active scene. This one has no Teller, so its end doesn't show in the
  // story.
  auto& added = World::Add("added");
  EXPECT_EQ(added.GetScene(), Scene::Find("City"));
  World::Find("Music")->SurviveLoads();
  story.clear();
  auto unloading = host.Start(Scene::Unload("City"));
  frame();
  EXPECT_TRUE(unloading.IsOver());
  EXPECT_FALSE(Scene::IsLoaded("City"));
  // Music outlives its scene and is missing here, which is why it has to be destroyed by hand
  // below.
  EXPECT_EQ(story, "map.disable map.destroy ");
  World::Find("Music")->DestroyNow();
  EndFrame();
}

TEST(Scene, EndsWithWhatItBeganWith) {
  for (auto* name : {"ground", "house"}) World::Add(name).Add<Teller>().name = name;
  story.clear();
  Scene::Kept().Clear();
  // The last object added ends first, and each finishes both hooks before the next begins.
  EXPECT_EQ(story, "house.disable house.destroy ground.disable ground.destroy ");
  EndFrame();
}

// Clears its scene while its own object, still part of that scene, is being destroyed, so the
// clearing runs inside the destruction.
struct LastStraw : Component {
  void OnDestroy() override { Object().GetScene()->Clear(); }
};

TEST(Scene, AnObjectMayClearItsSceneWhileItEnds) {
  Ref<SceneObject> other = &World::Add("other");
  auto& object = World::Add("object");
  object.Add<LastStraw>();
  // The exception must not leave DestroyNow, nor keep the object or the rest of the scene from
  // ending.
  object.OnDestroyed.On(&object, [] { throw std::runtime_error("a listener that fails"); });
  object.DestroyNow();
  EXPECT_FALSE(other);
  EXPECT_TRUE(Scene::Kept().Roots().empty());
  EndFrame();
}

// The loop has no end of its own, so a routine that is over was ended from outside.
struct Worker : Component {
  int rounds = 0;
  Routine Work() {
    while (true) {
      co_await NextFrame();
      ++rounds;
    }
  }
};

TEST(Scene, RoutinesEndWithTheirActiveObjectNotWithTheSwitchOfTheComponent) {
  auto& object = World::Add("object");
  auto& worker = object.Add<Worker>();
  auto working = worker.Start(worker.Work());
  worker.SetEnabled(false);
  FrameWaits::Advance(1);
  // Disabling the component didn't stop the routine: one Advance, one round.
  EXPECT_EQ(worker.rounds, 1);
  object.SetActive(false);
  // Switching the object off ends the routine at once, with no frame in between. One started on an
  // inactive object is over from the beginning, as the next check shows.
  EXPECT_TRUE(working.IsOver());
  EXPECT_TRUE(worker.Start(worker.Work()).IsOver());
  object.DestroyNow();
  EndFrame();
}

}  // namespace
