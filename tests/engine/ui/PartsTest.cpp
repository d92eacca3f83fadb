/*
 * Loads the built-in gallery template from disk and uses its controls as a player would: it
 * switches tabs, presses a button, drags a slider, flips a toggle, types a name and scrolls a
 * list. The fixture registers the component that the template expects before anything is loaded,
 * and clones the result into the stage's canvas.
 */
#include <filesystem>
#include <fstream>
#include <sstream>

#include "engine/scene/Template.h"
#include "engine/ui/Button.h"
#include "engine/ui/Image.h"
#include "engine/ui/InputField.h"
#include "engine/ui/Label.h"
#include "engine/ui/ScrollView.h"
#include "engine/ui/Slider.h"
#include "engine/ui/Toggle.h"
#include "tests/engine/ui/support/Stage.h"

namespace {

// The path is relative, so the tests have to run from the directory that holds "content". A file
// that can't be opened gives an empty result.
std::optional<Json> ReadTemplate(const std::string& name) {
  std::ifstream file("content/builtin/templates/" + name + ".json");
  if (!file) return {};
  std::stringstream text;
  text << file.rdbuf();
  return Json::Parse(text.str());
}

// On the face of price buttons. The game brings the real one.
struct PriceTag : Component {
  Ref<Label> count;
  Ref<Image> icon;
  Color tooDear;

  template <class Fields>
  void Describe(Fields& f) {
    f("count", count, Required);
    f("icon", icon, Required);
    f("tooDear", tooDear);
  }
};

struct PartsTest : Stage {
  PartsTest() {
    // The comma operator registers the class and yields true, once for the whole process.
    static const bool isKnown = (ComponentClass::Register<PriceTag>("PriceTag"), true);
    (void)isKnown;
  }
  SceneObject& Open(const std::string& name) { return TemplateLoader::Load(name, ReadTemplate)->CloneInto(canvas.Get()); }
};

// The gallery shows every part, so what fails in one of them fails here.
TEST_F(PartsTest, TheGalleryCanBeUsed) {
  SceneObject& gallery = Open("Gallery");
  Frames(2);
  SceneObject& panel = *gallery.Child("Content/Panel");
  EXPECT_TRUE(panel.Child("Cards")->IsActiveInTree());
  Tap(Middle(*gallery.Child("Content/Tabs/Controls")));
  EXPECT_FALSE(panel.Child("Cards")->IsActiveInTree());
  // An assertion, since everything below works on this panel and would mean nothing if it were
  // hidden.
  ASSERT_TRUE(panel.Child("Controls")->IsActiveInTree());
  SceneObject& controls = *panel.Child("Controls");

  int bought = 0;
  SceneObject& green = *controls.Child("Buttons/Green");
  green.Find<Button>()->OnClick.On(&green, [&] { ++bought; });
  // Measured before the press, as the face sinks while the button is held and must come back to
  // exactly this height.
  float resting = RectTransform::Of(*green.Child("Face")).AnchoredPosition().y;
  Press(Middle(green));
  EXPECT_LT(RectTransform::Of(*green.Child("Face")).AnchoredPosition().y, resting);
  Release();
  EXPECT_EQ(RectTransform::Of(*green.Child("Face")).AnchoredPosition().y, resting);
  EXPECT_EQ(bought, 1);

  auto& volume = *controls.Child("Settings/Volume")->Find<Slider>();
  Press(Middle(volume.Object()));
  // Moving in two steps lets the first start a drag and the second continue it.
  MoveTo(Middle(volume.Object()) + Vector2(30, 0));
  MoveTo(Middle(volume.Object()) + Vector2(60, 0));
  Release();
  EXPECT_GT(volume.Value(), 0.6f);

  auto& sound = *controls.Child("Settings/Sound")->Find<Toggle>();
  Tap(Middle(sound.Object()));
  EXPECT_TRUE(sound.IsToggledOn());

  auto& name = *controls.Child("Settings/Name")->Find<InputField>();
  Tap(Middle(name.Object()));
  Input::Type("Oak\U0001F600\u200Dmill");  // no letter that the fonts don't have
  Frames(2);
  EXPECT_EQ(controls.Child("Settings/Name/Area/Text")->Find<Label>()->GetText(), "Oakmill");

  auto& list = *controls.Child("List")->Find<ScrollView>();
  EXPECT_FLOAT_EQ(list.NormalizedPosition().y, 1);
  Press(Middle(list.Object()));
  // Pulls the content up in eight steps of 30, so the position falls from 1, the upper end,
  // towards 0.
  for (int i = 1; i < 9; ++i) MoveTo(Middle(list.Object()) + Vector2(0, 30 * i));
  Release();
  EXPECT_LT(list.NormalizedPosition().y, 0.9f);
}

}  // namespace
