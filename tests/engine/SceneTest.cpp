/*
 * Tests the life of scene objects and the templates they are cloned from. Teller components append
 * each hook they get to one shared story, and Play runs a template through two frames and returns
 * that story for comparison. Templates are JSON texts in the files map, where tests replace the
 * entry "Test" with their own. The other tests check inheritance between templates, references
 * inside a clone, the wording of errors, and print how long cloning takes.
 */
#include <gtest/gtest.h>

#include <chrono>

#include "engine/base/Waits.h"
#include "engine/base/Retire.h"
#include "engine/scene/Template.h"
#include "engine/scene/World.h"

namespace {

std::string story;

struct Teller : Component {
  std::string name = "t";
  std::string diesIn;
  // The hook is written down before the object dies in it, so the story shows the fatal hook first
  // and what the destruction sets off after it.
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

  // Names the fields for the loader, which is how a JSON text can set the name and the hook to die
  // in.
  template <class Fields>
  void Describe(Fields& f) {
    f("name", name);
    f("diesIn", diesIn);
  }
};

// Holds a reference inside a list, one level below the component, so that the loader has to follow
// references through nested records too.
struct Link {
  Ref<Teller> teller;
  template <class Fields>
  void Describe(Fields& f) { f("teller", teller); }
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

// References are written as paths from the object that has the component: close names an object,
// teller the Teller on the object Top. Shop builds on Window, changes the title, switches off the
// Top it inherits by naming it again, and adds Rows.
std::map<std::string, std::string> files = {
    {"Window", R"({"components":{"Panel":{"title":"?","close":"Top/Close","links":[{"teller":"Top"}]}},
       "children":[{"name":"Top","components":{"Teller":{"name":"top"}},"children":[{"name":"Close"}]}]})"},
    {"Shop", R"({"from":"Window","components":{"Panel":{"title":"Shop"}},"children":[{"name":"Top","active":false},{"name":"Rows"}]})"},
};

// Registers the components on every call, so registering a class again must do no harm. The loader
// asks the callback for each template by name, which is also how it gets the one named in "from".
std::unique_ptr<SceneObject> Load(const std::string& name) {
  ComponentClass::Register<Teller>("Teller");
  ComponentClass::Register<Panel>("Panel").Operation("Close", &Panel::Close);
  return TemplateLoader::Load(name, [](const std::string& name) { return Json::Parse(files.at(name)); });
}

void EndFrame() {
  World::EndFrame();
  Retired::Free();
}

std::string Play(const std::string& json) {
  files["Test"] = json;
  auto tree = Load("Test");
  // Cleared after loading, so that the story holds only the hooks of the clone.
  story.clear();
  Ref<SceneObject> object = &tree->CloneInto(nullptr);
  World::Update();
  EndFrame();
  // The bar separates the first frame from the second. An object that dies in its first frame
  // leaves nothing behind it.
  story += "| ";
  World::Update();
  // The reference becomes empty when its object dies, so an object that ended itself isn't
  // destroyed twice.
  if (object) object->Destroy();
  EndFrame();
  EXPECT_FALSE(object);
  return story;
}

TEST(Scene, HooksRunInTheirOrder) {
  // Each hook goes through the whole tree before the next one begins, parents first, except that
  // children are destroyed before their parents. An object that was never active gets neither
  // enable nor disable. Dying in create spares the child all its hooks, and dying in update keeps
  // the second Teller from updating, though both are still disabled and destroyed.
  const std::pair<std::string, std::string> cases[] = {
      {R"({"components":{"Teller":{}}})", "t.create t.enable t.start t.update | t.update t.disable t.destroy "},
      {R"({"active":false,"components":{"Teller":{}}})", "t.create | t.destroy "},
      {R"({"components":{"Teller":{}},"children":[{"components":{"Teller":{"name":"c"}}}]})",
       "t.create c.create t.enable c.enable t.start c.start t.update c.update | t.update c.update t.disable c.disable c.destroy t.destroy "},
      {R"({"components":{"Teller":{"diesIn":"create"}},"children":[{"components":{"Teller":{"name":"c"}}}]})",
       "t.create t.destroy | "},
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
  // The reference must lead to the object in the clone, not to its counterpart in the template.
  EXPECT_EQ(panel->close, shop.Child("Top/Close"));
  EXPECT_EQ(panel->links[0].teller, shop.Child("Top")->Find<Teller>());
  EXPECT_FALSE(shop.Child("Top")->IsActiveInTree());
  EXPECT_TRUE(shop.Child("Rows"));
  // Calls Close by its registered name, without the caller knowing the type of the component.
  ComponentClass::all["Panel"]->operations["Close"](*panel);
  EXPECT_EQ(panel->closed, 1);
  shop.DestroyNow();
  EndFrame();
}

TEST(Template, ErrorsNameTheTemplateAndThePlace) {
  // An error starts with the template and then gives the path in its JSON, with list positions
  // counted from 0. The last template builds on itself, which has to be noticed instead of loading
  // it without end.
  const std::pair<std::string, std::string> faults[] = {
      {R"({"components":{"Pannel":{}}})", "Test.components.Pannel: there is no such component"},
      {R"({"children":[{"components":{"Panel":{"title":"x","close":"Gone"}}}]})",
       "Test.children[0].components.Panel.close: there is no object \"Gone\""},
      {R"({"from":"Test"})", "from: the templates build on each other in a circle"},
  };
  for (auto& [json, error] : faults) {
    files["Test"] = json;
    try {
      Load("Test");
      // Reached only if loading didn't throw, which would otherwise pass unnoticed.
      ADD_FAILURE() << json;
    } catch (DataError& e) {
      EXPECT_EQ(e.what(), error);
    }
  }
}

struct Image : Component {
  std::string sprite;
  float x = 0, y = 0, width = 1, height = 1;
  template <class Fields>
  void Describe(Fields& f) {
    f("sprite", sprite);
    f("x", x);
    f("y", y);
    f("width", width);
    f("height", height);
  }
};

TEST(Template, ClonesQuickly) {
  ComponentClass::Register<Image>("Image");
  std::string rows;
  for (int i = 0; i < 9; ++i) {
    // At 25 characters the path is too long for the inline buffer of the common std::string
    // implementations, so copying the string costs an allocation.
    rows += (i ? "," : "") + std::string(R"({"name":"Row","components":{"Image":{"sprite":"a sprite with a long path","x":3}}})");
  }
  files["Test"] = R"({"components":{"Image":{"sprite":"a"}},"children":[)" + rows + "]}";
  auto tree = Load("Test");
  auto& root = World::Add(std::make_unique<SceneObject>("root"));
  auto now = [] { return std::chrono::duration<double, std::milli>(std::chrono::steady_clock::now().time_since_epoch()).count(); };
  double start = now();
  // One root and nine rows make ten objects, so this adds 30,000 to the world.
  for (int i = 0; i < 3000; ++i) tree->CloneInto(&root);
  double cloned = now();
  // The first frame is timed apart from the second because it includes the work done once for new
  // objects, such as their start.
  World::Update();
  EndFrame();
  double first = now();
  World::Update();
  EndFrame();
  double idle = now();
  root.Destroy();
  EndFrame();
  // The times are only printed. No limit is checked, so a slow machine can't fail the test.
  printf("3,000 clones of ten objects: %.1f ms; first frame %.1f; idle frame %.3f; destroyed in %.1f\n", cloned - start, first - cloned, idle - first, now() - idle);
}

}  // namespace
