/*
 * Sends touches, wheel turns, keys and typed text through simulated input and checks how interface
 * elements and colliders answer. Most tests build a small tree from a template, let frames pass so
 * that layout and input take effect, and then compare positions, states or a text. Many handlers
 * write to one shared string, which the fixture empties before each test, so the order of its
 * words is the order of the calls. On the screen y grows upwards.
 */
#include "engine/input/EventSystem.h"

#include "engine/draw/Camera.h"
#include "engine/input/Collider.h"
#include "engine/scene/Template.h"
#include "engine/scene/World.h"
#include "engine/ui/Button.h"
#include "engine/ui/CanvasGroup.h"
#include "engine/ui/InputField.h"
#include "engine/ui/ScrollView.h"
#include "engine/ui/Slider.h"
#include "engine/ui/Toggle.h"
#include "tests/engine/ui/support/Stage.h"

namespace {

// Outlives the single test, because it is global, so the fixture's constructor has to clear it.
std::string story;

// Gives templates two operations to name in "onClick": one that leaves a trace in the story, and
// one that ends the object while its button is still handling the click.
struct Desk : Component {
  void Buy() { story += "buy "; }
  void Leave() { Object().DestroyNow(); }
};

struct EventSystemTest : Stage {
  EventSystemTest() {
    // The fixture is built anew for each test, but the static initialiser runs once in the
    // process, so the class is registered once.
    static bool isReady = [] {
      ComponentClass::Register<Desk>("TestDesk").Operation("Buy", &Desk::Buy).Operation("Leave", &Desk::Leave);
      return true;
    }();
    (void)isReady;
    story.clear();
  }
  // Joins the names front first, with a space after each, so an empty string means that nothing
  // was hit.
  static std::string NamesUnder(Vector2 point) {
    std::string names;
    for (auto* graphic : EventSystem::Under(point)) names += graphic->Name() + " ";
    return names;
  }
};

// The screen's middle is 800, 450.
TEST_F(EventSystemTest, FindsWhatLiesUnderAPointFrontFirst) {
  auto& root = Show(R"({"components": {"RectTransform": {"size": [400, 400]}}, "children": [
      {"name": "Back", "components": {"Image": {}, "RectTransform": {"size": [400, 400]}}},
      {"name": "Group", "components": {"CanvasGroup": {}, "RectTransform": {"size": [400, 400]}}, "children": [
        {"name": "Inner", "components": {"Image": {}, "RectTransform": {"size": [200, 200]}}},
        {"name": "Free", "components": {"Image": {}, "RectTransform": {"size": [50, 50]}, "CanvasGroup": {"ignoreParentGroups": true}}}]},
      {"name": "Text", "components": {"Image": {"raycastTarget": false}, "RectTransform": {"size": [400, 400]}}},
      {"name": "Window", "components": {"Mask": {}, "RectTransform": {"size": [100, 100], "position": [150, 150]}}, "children": [
        {"name": "Long", "components": {"Image": {}, "RectTransform": {"size": [100, 600]}}}]}]})");
  Vector2 middle(800, 450);
  // Free comes after Inner among the siblings and so lies in front of it. Text covers the same
  // point but is no raycast target, so it is missing.
  EXPECT_EQ(NamesUnder(middle), "Free Inner Back ");
  // Window's mask reaches from 100 to 200 both ways, measured from the middle. Inner ends at 100
  // and is not hit here.
  EXPECT_EQ(NamesUnder(middle + Vector2(150, 150)), "Long Back ");
  // Long is 600 high and would reach this point, but 90 lies below the mask's lower edge at 100.
  EXPECT_EQ(NamesUnder(middle + Vector2(150, 90)), "Back ");  // the mask has cut it off
  EXPECT_EQ(NamesUnder({10, 10}), "");

  auto* group = root.Child("Group")->Find<CanvasGroup>();
  group->SetBlocksRaycasts(false);
  // Inner obeys its parent's group and lets the touch through, while Free ignores parent groups
  // and still stops it.
  EXPECT_EQ(NamesUnder(middle), "Free Back ");
  group->SetBlocksRaycasts(true);

  // Depth doesn't matter, a flat element can't be hit, a turned one only where it is.
  SceneObject& inner = *root.Child("Group/Inner");
  // A depth of zero must not count as flat, since the element still has its full area on the
  // screen.
  inner.transform.SetLocalScale(Vector3(1, 1, 0));
  EXPECT_EQ(NamesUnder(middle + Vector2(90, 90)), "Inner Back ");
  inner.transform.SetLocalAngle(45);
  // Turned by 45 degrees, the square's sides are 100 from its middle, while this point is about
  // 127 away along the diagonal.
  EXPECT_EQ(NamesUnder(middle + Vector2(90, 90)), "Back ");
  // The turned square's corners reach about 141 along the axes, so 130 is still inside.
  EXPECT_EQ(NamesUnder(middle + Vector2(130, 0)), "Inner Back ");
  // Without width the element has no area left, so Inner drops out of this check and the later
  // ones.
  inner.transform.SetLocalScale(Vector3(0, 1, 1));
  EXPECT_EQ(NamesUnder(middle + Vector2(0, 60)), "Back ");

  root.Child("Back")->SetAsLastSibling();
  EXPECT_EQ(NamesUnder(middle), "Back Free ");

  // A canvas of its own stands before or behind the others.
  auto& own = root.Child("Back")->Add<Canvas>();
  own.SetOverridesSorting(true);
  // The sorting order outweighs the place among the siblings: Back is still the last child, yet it
  // now lies behind Free.
  own.SetSortingOrder(-1);
  EXPECT_EQ(NamesUnder(middle), "Free Back ");
}

TEST_F(EventSystemTest, ACanvasOnTheMapIsTouchedThroughTheCameraAndBehindTheOverlay) {
  auto& camera = World::Add("Camera").Add<Camera>();  // shows a unit in a pixel
  // The camera looks at x = 1000, so the world's x = 1000 appears in the middle of the screen, at
  // 800.
  camera.Place().SetLocalPosition(Vector2(1000, 0));
  auto made = TemplateLoader::Load("Test", [](const std::string&) {
    return Json::Parse(R"({"components": {"Canvas": {"kind": "world"}, "RectTransform": {"size": [100, 100]}}, "children": [
        {"name": "Bubble", "components": {"Image": {}, "RectTransform": {"size": [40, 40], "position": [200, 0]}}}]})");
  });
  SceneObject& bubble = made->CloneInto(nullptr);
  bubble.transform.SetPosition(Vector2(1100, 0));
  // Bubble stands at 1100 + 200 = 1300 in the world, which is 300 to the right of the camera, and
  // a unit is a pixel here.
  Vector2 place(800 + 300, 450);
  EXPECT_EQ(NamesUnder(place), "Bubble ");
  // Halving the size from 450, half the screen's height, doubles the scale: Bubble moves from 300
  // to 600 pixels right of the middle, and its old place is empty.
  camera.SetOrthographicSize(225);
  EXPECT_EQ(NamesUnder(place), "");
  EXPECT_EQ(NamesUnder({800 + 600, 450}), "Bubble ");
  Show(R"({"name": "Window", "components": {"Image": {}, "RectTransform": {"size": [1600, 900]}}})");
  // Window is on the overlay and covers the whole screen, so it comes first, but Bubble behind it
  // is still reported.
  EXPECT_EQ(NamesUnder({800 + 600, 450}), "Window Bubble ");
  // These two were put into the world by this test itself, so it takes them out again before
  // others run.
  bubble.DestroyNow();
  camera.Object().DestroyNow();
}

TEST_F(EventSystemTest, ButtonsCallTheTemplateThenTheCode) {
  auto& desk = Show(R"({"components": {"TestDesk": {}, "RectTransform": {"size": [400, 400]}}, "children": [
      {"name": "Buy", "components": {"Image": {}, "Button": {"onClick": ["Buy"]}, "RectTransform": {"size": [100, 50]}}}]})");
  auto* button = desk.Child("Buy")->Find<Button>();
  auto listener = [](const char* word) { return [word] { story += std::string(word) + " "; }; };
  button->OnClick.On(button, listener("code"));
  Tap(Middle(button->Object()));
  // The operation bound in the template runs before the listener added in code.
  EXPECT_EQ(story, "buy code ");

  // SetListener takes the place of what this owner had added, so "code" is gone, while the
  // template's "buy" remains.
  button->OnClick.SetListener(button, listener("other"));
  button->Click();
  EXPECT_EQ(story, "buy code buy other ");
  button->OnClick.RemoveListeners();
  // With no listeners left and the template's bindings off, a click has nothing to call.
  button->OnClick.SetBindingsEnabled(false);
  button->Click();
  EXPECT_EQ(story, "buy code buy other ");

  button->OnClick.SetBindingsEnabled(true);
  story.clear();
  // The group sits on the parent, so this shows that a button takes its disabled state from above.
  desk.GetOrAdd<CanvasGroup>().SetInteractable(false);
  EXPECT_EQ(button->GetState(), Selectable::State::Disabled);
  Tap(Middle(button->Object()));
  desk.Find<CanvasGroup>()->SetInteractable(true);
  // A click needs the release on the button too. Together with the tap on the disabled button this
  // must leave the story empty.
  Press(Middle(button->Object()));
  EXPECT_EQ(button->GetState(), Selectable::State::Pressed);
  MoveTo({10, 10});  // let go elsewhere
  Release();
  EXPECT_EQ(story, "");

  SceneObject& copy = desk.CloneInto(canvas.Get());
  // The original goes first, so the word can only come from the copy: its binding must lead to the
  // copy's own TestDesk and not to the one it was cloned from.
  desk.DestroyNow();
  Tap(Middle(*copy.Child("Buy")));
  EXPECT_EQ(story, "buy ");
}

TEST_F(EventSystemTest, TheSecondTapOfADoubleTapLeavesWhatHasJustComeAlone) {
  auto& root = Show(R"({"components": {"RectTransform": {"size": [400, 400]}}, "children": [
      {"name": "Below", "components": {"Image": {}, "Button": {}, "RectTransform": {"size": [100, 100], "position": [-100, 0]}}},
      {"name": "Next", "components": {"Image": {}, "Button": {}, "RectTransform": {"size": [100, 100], "position": [-100, 0]}}},
      {"name": "Other", "components": {"Image": {}, "Button": {}, "RectTransform": {"size": [100, 100], "position": [100, 0]}}}]})");
  for (auto* button : root.FindAllInChildren<Button>()) {
    button->OnClick.On(button, [button] { story += button->Name() + " "; });
  }
  // The places are kept as points because Next is destroyed later and could no longer be asked.
  Vector2 next = Middle(*root.Child("Next")), other = Middle(*root.Child("Other"));
  // Starts with an empty story and returns what these taps alone have added. The pause afterwards
  // keeps the next series from counting as a continuation of this one.
  auto taps = [](Vector2 place, int count) {
    story.clear();
    while (count--) Tap(place);
    Pass(0.6);
    return story;
  };
  // By default both taps of a double tap count.
  EXPECT_EQ(taps(next, 2), "Next Next ");  // as one turns pages
  Tap(other);
  EXPECT_EQ(taps(next, 1), "Next ");  // a quick finger elsewhere means it

  auto* button = root.Child("Next")->Find<Button>();
  // This is added beside the first listener of the same owner, which goes on writing the name.
  button->OnClick.On(button, [] { EventSystem::IgnoreSecondTap(); });
  EXPECT_EQ(taps(next, 2), "Next ");
  // Just the second tap of the series is dropped, so five taps give four clicks, although each
  // click asks again for the second to be ignored.
  EXPECT_EQ(taps(next, 5), "Next Next Next Next ");  // who taps on means it

  // Next now vanishes with its click, and Below, at the same place, is what the second tap would
  // hit. That tap is dropped, and after the pause a new one reaches Below.
  button->OnClick.On(button, [button] { button->Object().Destroy(); });
  EXPECT_EQ(taps(next, 2), "Next ");
  EXPECT_EQ(taps(next, 1), "Below ");

  // While Other is inactive, the tap finds no button there. Other then appears under the finger,
  // and the quick second tap must not press it although no handler has asked for that.
  root.Child("Other")->SetActive(false);
  Tap(other);  // a house, whose window opens
  root.Child("Other")->SetActive(true);
  EXPECT_EQ(taps(other, 1), "");

  // The order covers the touch that begins next, up to its release, even when that comes 0.6
  // seconds later. The tap after it counts again.
  EventSystem::IgnoreTapsForNow();
  Press(other);
  Pass(0.6);
  Release();  // however long the finger has rested there
  EXPECT_EQ(story, "");
  EXPECT_EQ(taps(other, 1), "Other ");
}

TEST_F(EventSystemTest, TheSelectionMovesWithEveryPress) {
  auto& root = Show(R"({"components": {"RectTransform": {"size": [400, 400]}}, "children": [
      {"name": "Panel", "components": {"Image": {}, "Selectable": {}, "RectTransform": {"size": [100, 100], "position": [-100, 0]}}, "children": [
        {"name": "Picture", "components": {"Image": {}, "RectTransform": {"size": [20, 20]}}}]},
      {"name": "Button", "components": {"Image": {}, "Button": {}, "RectTransform": {"size": [100, 100], "position": [100, 0]}}}]})");
  root.Child("Panel")->Find<Selectable>()->Select();
  Tap(Middle(*root.Child("Panel/Picture")));
  // Picture can't be selected itself, so the touch goes to the nearest selectable above it, and
  // the selection stays on Panel.
  EXPECT_EQ(EventSystem::Selected(), root.Child("Panel"));
  Press(Middle(*root.Child("Button")));
  // Checked before the release, since the selection moves when the finger comes down and not with
  // the click.
  EXPECT_EQ(EventSystem::Selected(), root.Child("Button"));
  Release();
  Tap({5, 5});
  // A press on empty ground takes the selection away.
  EXPECT_EQ(EventSystem::Selected(), nullptr);
  EXPECT_FALSE(EventSystem::IsPointerOverInterface());
}

// A list of 200 by 100 with five buttons of 50 each.
constexpr auto list = R"({"components": {"RectTransform": {"size": [200, 100]}, "Mask": {}, "Graphic": {},
      "ScrollView": {"horizontal": false, "content": "Content"}}, "children": [
    {"name": "Content", "components": {"RectTransform": {"anchors": "fillTop", "size": [0, 0]}, "VerticalLayoutGroup": {},
        "ContentSizeFitter": {"vertical": "preferred"}}, "children": [
      {"name": "0", "components": {"Image": {}, "Button": {}, "RectTransform": {"size": [200, 50]}}},
      {"name": "1", "components": {"Image": {}, "Button": {}, "RectTransform": {"size": [200, 50]}}},
      {"name": "2", "components": {"Image": {}, "Button": {}, "RectTransform": {"size": [200, 50]}}},
      {"name": "3", "components": {"Image": {}, "Button": {}, "RectTransform": {"size": [200, 50]}}},
      {"name": "4", "components": {"Image": {}, "Button": {}, "RectTransform": {"size": [200, 50]}}}]}]})";

TEST_F(EventSystemTest, AListScrollsUnderTheFinger) {
  auto& view = *Show(list).Find<ScrollView>();
  for (auto* button : view.Object().FindAllInChildren<Button>()) {
    button->OnClick.On(button, [button] { story += button->Name() + " "; });
  }
  // Layout and fitter need these frames to make the content 5 * 50 = 250 high. Before that there
  // is nothing to scroll.
  Frames(2);
  // The view reaches from 400 to 500 on the screen, so these are the middles of the upper and the
  // lower visible row.
  Vector2 upper(800, 475), lower(800, 425);
  Tap(upper);
  Tap(lower);
  EXPECT_EQ(story, "0 1 ");
  EXPECT_EQ(view.NormalizedPosition().y, 1);

  // The list takes the finger from the button that it was pressed on.
  Press(lower);
  // The first move only starts the drag. The content follows from there, so the next one, from 25
  // to 75, moves it by 50.
  MoveTo(lower + Vector2(30, 25));
  MoveTo(lower + Vector2(30, 75));
  EXPECT_EQ(view.Content()->AnchoredPosition(), Vector2(0, 50));
  // Holding still lets the speed die down. Otherwise the list would glide on after the release and
  // the next tap would meet another row.
  Pass(0.5);  // at rest
  Release();
  Frames(5);
  Tap(upper);
  // Row 1 has moved up by 50 into the upper place, so the tap adds the last "1". The dragged press
  // has added nothing.
  EXPECT_EQ(story, "0 1 1 ");

  // Let go in motion, it glides on and comes to rest at the end.
  Press(lower);
  for (int i = 1; i <= 4; ++i) MoveTo(lower + Vector2(0, float(i) * 25));
  Release();
  // The speed is read straight after the release, before a frame can slow it.
  EXPECT_GT(view.Velocity().y, 100);
  Pass(3);
  EXPECT_EQ(view.Velocity().y, 0);
  // At the lower end the content stands at 250 - 100 = 150, and the view shows rows 3 and 4, which
  // is why the lower tap hits 4.
  EXPECT_NEAR(view.NormalizedPosition().y, 0, 0.01f);
  Tap(lower);
  EXPECT_EQ(story, "0 1 1 4 ");
}

TEST_F(EventSystemTest, AStripInAListLeavesItTheWayUpAndDown) {
  auto& outer =
      *Show(
           R"({"components": {"RectTransform": {"size": [200, 100]}, "Graphic": {}, "ScrollView": {"horizontal": false, "content": "Content"}},
      "children": [{"name": "Content", "components": {"RectTransform": {"anchors": "fillTop", "size": [0, 400]}}, "children": [
        {"name": "Strip", "components": {"RectTransform": {"anchors": "fill", "size": [0, 0]}, "Graphic": {}, "ScrollView": {"vertical": false, "content": "Long"}},
         "children": [{"name": "Long", "components": {"RectTransform": {"anchors": "fillLeft", "size": [900, 0]}}}]}]}]})")
           .Find<ScrollView>();
  auto& strip = *outer.Content()->Object().Child("Strip")->Find<ScrollView>();
  Frames(2);
  struct {
    // The expected places add up over the cases: the second drag leaves the outer list at the 30
    // that the first one gave it.
    Vector2 way, outer, strip;
  } cases[] = {{{5, 30}, {0, 30}, {0, 0}}, {{-30, 5}, {0, 30}, {-30, 0}}};
  for (auto& [way, outerPlace, stripPlace] : cases) {
    Press({800, 450});
    // The first part decides which of the two views takes the drag, and the second moves it by one
    // whole way. The 5 across the main direction has no effect on either.
    for (float part : {1.f, 2.f}) MoveTo(Vector2(800, 450) + way * part);
    // Letting the finger rest before the release keeps inertia from carrying the content further.
    Pass(1);
    Release();
    EXPECT_EQ(glm::round(outer.Content()->AnchoredPosition()), outerPlace);
    EXPECT_EQ(glm::round(strip.Content()->AnchoredPosition()), stripPlace);
  }
}

TEST_F(EventSystemTest, AListEndsAsItIsTold) {
  struct {
    std::string movement;
    float pulled, released;  // by 60 beyond the upper end, while the finger holds it and a while later
  } cases[] = {{"elastic", -24.8f, 0}, {"clamped", 0, 0}, {"unrestricted", -60, -60}};
  for (auto& [movement, pulled, released] : cases) {
    std::string json = list;
    // Replacing no characters inserts the settings before an existing key of the ScrollView.
    // Inertia is off, so that a movement after the release can only be the elastic return.
    json.replace(json.find("\"horizontal\": false"), 0, "\"inertia\": false, \"movement\": \"" + movement + "\", ");
    auto& view = *Show(json).Find<ScrollView>();
    Frames(2);
    Press({800, 480});
    MoveTo({800, 450});
    // The drag starts at 450, so the pull is 60 downwards at the upper end: elastic yields by
    // about 24.8, clamped not at all and unrestricted by all 60.
    MoveTo({800, 390});
    EXPECT_NEAR(view.Content()->AnchoredPosition().y, pulled, 0.1f) << movement;
    Release();
    Pass(2);
    EXPECT_NEAR(view.Content()->AnchoredPosition().y, released, 0.1f) << movement;
    // The next case builds its list at the same place, so this one has to be gone by then.
    view.Object().DestroyNow();
  }
}

TEST_F(EventSystemTest, TheWheelTurnsTheListAndItsBar) {
  std::string json = list;
  json.replace(json.find("\"horizontal\": false"), 0, "\"movement\": \"clamped\", \"verticalBar\": \"Bar\", ");
  // The last "]}" closes the children of the root, so the bar becomes a sibling of Content within
  // the view.
  json.replace(json.rfind("]}"), 0,
               R"(, {"name": "Bar", "components": {"Graphic": {}, "Scrollbar": {"direction": "bottomToTop", "handle": "Handle"},
      "RectTransform": {"anchors": "right", "size": [10, 100]}}, "children": [{"name": "Handle", "components": {"Graphic": {}, "RectTransform": {"size": [10, 0]}}}]})");
  auto& view = *Show(json).Find<ScrollView>();
  auto& bar = *view.Object().FindInChildren<Scrollbar>();
  view.OnValueChanged.On(&view, [](Vector2 at) { story = fmt::format("{:.2f}", at.y); });
  Frames(2);
  // The handle shows the visible share: 100 of 250.
  EXPECT_FLOAT_EQ(bar.HandleSize(), 0.4f);
  Input::TurnWheel({0, -1}, {800, 450});
  Frames(1);
  EXPECT_EQ(view.Content()->AnchoredPosition().y, 40);
  // One notch has moved the content by 40 of the 150 it can go, and 1 - 40 / 150 is about 0.733,
  // since 1 is the upper end.
  EXPECT_EQ(story, "0.73");
  EXPECT_NEAR(bar.Value(), 0.733f, 0.001f);

  Press(Middle(*bar.Object().Child("Handle")));
  MoveTo({895, 300});  // below the bar
  // The second move carries the drag that the first one started. The finger is far below the bar,
  // whose lower end is at 400, and the value stops at 0.
  MoveTo({895, 299});
  Release();
  Frames(1);
  EXPECT_EQ(view.NormalizedPosition().y, 0);
  EXPECT_EQ(view.Content()->AnchoredPosition().y, 150);
}

TEST_F(EventSystemTest, OneToggleOfAGroupIsOn) {
  auto& tabs = Show(R"({"components": {"ToggleGroup": {}, "RectTransform": {"size": [300, 50]}, "HorizontalLayoutGroup": {}}, "children": [
      {"name": "A", "components": {"Image": {}, "Toggle": {"group": "", "on": true, "whenOn": ["Mark"]}}, "children": [{"name": "Mark"}]},
      {"name": "B", "components": {"Image": {}, "Toggle": {"group": "", "whenOn": ["Mark"]}}, "children": [{"name": "Mark"}]}]})");
  for (auto* toggle : tabs.FindAllInChildren<Toggle>()) {
    toggle->OnValueChanged.On(toggle, [toggle](bool on) { story += toggle->Name() + (on ? "+ " : "- "); });
  }
  Frames(1);
  EXPECT_FALSE(tabs.Child("B/Mark")->IsActive());
  Tap(Middle(*tabs.Child("B")));
  // Keeps the two taps apart, so that the second is judged as a tap of its own.
  Pass(1);
  Tap(Middle(*tabs.Child("B")));  // it can't be switched off
  // The toggle that goes off reports before the one that comes on, and the tap on B while it is on
  // reports nothing.
  EXPECT_EQ(story, "A- B+ ");
  EXPECT_TRUE(tabs.Child("B/Mark")->IsActive());
  EXPECT_FALSE(tabs.Child("A/Mark")->IsActive());
  // Even without an event the group keeps its rule: A comes on and B goes off, and the story stays
  // as it was.
  tabs.Child("A")->Find<Toggle>()->SetWithoutEvent(true);
  EXPECT_EQ(tabs.Find<ToggleGroup>()->ActiveToggles(), std::vector{tabs.Child("A")->Find<Toggle>()});
  EXPECT_EQ(story, "A- B+ ");
  // The group itself may leave no toggle on, which a tap can't do.
  tabs.Find<ToggleGroup>()->SetAllTogglesOff();
  EXPECT_FALSE(tabs.Find<ToggleGroup>()->AnyTogglesOn());
}

TEST_F(EventSystemTest, ASliderFollowsTheFinger) {
  auto& object = Show(
      R"({"components": {"Image": {}, "RectTransform": {"size": [200, 20]}, "Slider": {"max": 10, "wholeNumbers": true, "fill": "Fill"}},
      "children": [{"name": "Fill", "components": {"Image": {}, "RectTransform": {"anchors": "fill", "size": [0, 0]}}}]})");
  auto& slider = *object.Find<Slider>();
  slider.OnValueChanged.On(&slider, [](float value) { story += fmt::format("{} ", value); });
  Press({800, 450});
  MoveTo({845, 450});
  MoveTo({2000, 450});
  Release();
  // The slider reaches from 700 to 900. The press at 800 gives 5 at once, 845 gives 7.25 and so 7,
  // and 2000 is held at the maximum of 10.
  EXPECT_EQ(story, "5 7 10 ");
  slider.SetNormalizedValue(0.52f);
  // 0.52 of 10 is 5.2, which is rounded to 5, so the fill takes exactly half of the 200.
  EXPECT_EQ(RectTransform::Of(*object.Child("Fill")).Size(), Vector2(100, 20));
}

TEST_F(EventSystemTest, AFieldTakesWhatIsTyped) {
  auto& object = Show(
      R"({"components": {"Image": {}, "RectTransform": {"size": [300, 40]}, "InputField": {"label": "Text", "placeholder": "Hint", "characterLimit": 8}},
      "children": [{"name": "Text", "components": {"Label": {"align": "left"}, "RectTransform": {"anchors": "fill", "size": [0, 0]}}},
                   {"name": "Hint"}]})");
  auto& field = *object.Find<InputField>();
  field.OnEndEdit.On(&field, [](const std::string& text) { story += text + "! "; });
  // No field has the focus yet, so this text must not turn up in the first step below.
  Input::Type("lost");
  Frames(1);
  Tap(Middle(object));
  EXPECT_TRUE(field.IsFocused());

  struct {
    std::function<void()> act;
    std::string text;
    // Counted in characters and not in bytes: after "Zoë" it is 3, although the text takes four
    // bytes in UTF-8.
    size_t caret;
  } steps[] = {
      {[] { Input::Type("Zoë"); }, "Zoë", 3},
      {[] { Input::Press(Key::Left); }, "Zoë", 2},
      {[] { Input::Type("l\n"); }, "Zolë", 3},
      {[] { Input::Press(Key::Backspace); }, "Zoë", 2},
      {[] { Input::Press(Key::Home), Input::Press(Key::Delete); }, "oë", 0},
      {[] { Input::Press(Key::End), Input::Press(Key::Left, true), Input::Type("é町町町町町町町町"); }, "oé町町町町町町", 8},
      {[] { Input::Press(Key::SelectAll), Input::Type("Hill"); }, "Hill", 4},
  };
  // The steps build on each other, so their order matters. In the step before the last, ë is
  // selected and replaced, and of the nine characters typed seven fit beside the "o" within the
  // limit of 8.
  for (auto& [act, text, caret] : steps) {
    act();
    Frames(3);
    EXPECT_EQ(field.GetText(), text);
    EXPECT_EQ(field.CaretPosition(), caret) << text;
  }
  EXPECT_FALSE(object.Child("Hint")->IsActive());
  Input::Press(Key::Enter);
  Frames(1);
  // A single entry also shows that the line break typed earlier was dropped and did not end the
  // edit.
  EXPECT_EQ(story, "Hill! ");
  EXPECT_FALSE(field.IsFocused());

  // The first tap takes the line whole, the next one a place in it.
  Tap(Middle(object));
  EXPECT_EQ(field.SelectedText(), "Hill");
  Tap(Middle(object));
  EXPECT_EQ(field.SelectedText(), "");
  Input::Press(Key::Enter);
  Frames(1);

  // The back key first leaves the field, and only then the window.
  int backs = 0;
  Input::OnBackKey().On(&field, [&] { ++backs; });
  Tap(Middle(object));
  Input::Type("top");
  // Leaving with the back key gives up what was typed and restores "Hill".
  Input::Press(Key::Back);
  Frames(2);
  EXPECT_EQ(field.GetText(), "Hill");
  EXPECT_FALSE(field.IsFocused());
  // The field has used up the first back key, so the listener hears the second one only.
  EXPECT_EQ(backs, 0);
  Input::Press(Key::Back);
  Frames(1);
  EXPECT_EQ(backs, 1);
}

TEST_F(EventSystemTest, ALongTextScrollsInItsField) {
  auto& object = Show(R"({"components": {"Image": {}, "Mask": {}, "RectTransform": {"size": [200, 40]}, "InputField": {"label": "Text"}},
      "children": [{"name": "Text", "components": {"Label": {"align": "left"}, "RectTransform": {"anchors": "fill", "size": [0, 0]}}}]})");
  auto& field = *object.Find<InputField>();
  auto& label = *object.Child("Text")->Find<Label>();
  // Where the text begins and ends in the field.
  auto span = [&] {
    Rect line = label.GetLayout().Lines()[0].area;
    // The label scrolls by moving its frame, so the line's place in the field is the frame's
    // position plus the line's own offset.
    float left = label.Frame().AnchoredPosition().x + line.x;
    return Vector2(left, left + line.width);
  };
  Tap(Middle(object));
  for (auto* word : {"a long name for a small town", "اسم طويل جدا لمدينة صغيرة جدا"}) {
    // The first byte is enough to tell the two texts apart.
    bool isRightToLeft = word[0] != 'a';
    field.SetText(word);
    // A position past the end is brought back to the end of the text.
    field.SetCaretPosition(SIZE_MAX);
    Frames(1);
    // The end of the text must be in view. For left to right it is the line's right edge, at 197
    // of the field's 200, for right to left the left edge, at 0.
    EXPECT_NEAR(isRightToLeft ? span().x : span().y, isRightToLeft ? 0 : 197, 0.1f) << word;
    Input::Press(Key::Home);
    Frames(1);
    EXPECT_NEAR(isRightToLeft ? span().y : span().x, isRightToLeft ? 197 : 0, 0.1f) << word;
    // The arrows move the caret as seen on the screen, so in right to left text Left is the key
    // that goes forward from 0 to 1.
    Input::Press(isRightToLeft ? Key::Left : Key::Right);
    Frames(1);
    EXPECT_EQ(field.CaretPosition(), 1u) << word;
    field.SetText("Hill");
    Frames(1);
    EXPECT_EQ(span().x, 0) << "what is short again stands at its beginning";
  }
}

TEST_F(EventSystemTest, AHandlerMayEndTheWholeWindow) {
  auto& desk = Show(R"({"components": {"TestDesk": {}, "RectTransform": {"size": [400, 400]}}, "children": [
      {"name": "Leave", "components": {"Image": {}, "Button": {"onClick": ["Leave", "Buy"]}}}]})");
  // The reference becomes empty when its object is destroyed, so it can be asked safely where the
  // plain one can't.
  Ref<SceneObject> ref = &desk;
  Tap(Middle(*desk.Child("Leave")));
  EXPECT_FALSE(ref);
  // "Buy" stands after "Leave" in the list and must not run any more once its desk is gone.
  EXPECT_EQ(story, "");
}

TEST_F(EventSystemTest, CollidersAnswerForPointsAndOverlaps) {
  auto house = [](const std::string& name, Vector2 at, Collider::Paths paths) -> SceneObject& {
    SceneObject& object = World::Add(name);
    object.transform.SetLocalPosition(at);
    object.Add<PolygonCollider>().SetPaths(std::move(paths));
    return object;
  };
  auto names = [](const std::vector<Collider*>& all) {
    std::string text;
    for (auto* collider : all) text += collider->Name() + " ";
    return text;
  };
  Collider::Paths diamond{{{0, -50}, {100, 0}, {0, 50}, {-100, 0}}};
  auto ring = diamond;
  // A second path inside the first cuts a hole, 20 to each side and 10 up and down.
  ring.push_back({{0, -10}, {20, 0}, {0, 10}, {-20, 0}});
  SceneObject& one = house("One", {0, 0}, diamond);
  SceneObject& two = house("Two", {60, 0}, ring);
  SceneObject& far = house("Far", {5000, -3000}, diamond);
  auto ground = std::make_shared<Mesh>();
  ground->vertices = {{-100, -100, 0}, {100, -100, 0}, {100, 100, 0}, {-100, 100, 0}};
  // Two triangles make up a square that reaches 100 from the middle each way.
  ground->triangles = {0, 1, 2, 0, 2, 3};
  SceneObject& lawn = World::Add("Lawn");
  lawn.Add<MeshCollider>().SetMesh(ground);

  // From Two's middle at 60 this point is 30 to the left, past the hole's edge at 20 and still
  // inside the diamond.
  EXPECT_EQ(names(Collider::Under({30, 0})), "Lawn One Two ");
  EXPECT_EQ(names(Collider::Under({60, 0})), "Lawn One ");  // through the hole
  // Inside the bounding boxes of both diamonds but outside their slanted edges: for One, 90 / 100
  // + 40 / 50 is more than 1.
  EXPECT_EQ(names(Collider::Under({90, 40})), "Lawn ");
  EXPECT_EQ(names(Collider::Under({5000, -2960})), "Far ");
  EXPECT_EQ(names(one.Find<Collider>()->Overlapping()), "Two Lawn ");
  // The argument limits how many are returned. Four characters are one name of three letters and
  // its space.
  EXPECT_EQ(names(one.Find<Collider>()->Overlapping(1)).size(), 4u);

  // Mirrored, stretched and without depth, the shape must still answer: 120 / 3 = 40 is within its
  // half height of 50, while Lawn ends at 100.
  two.transform.SetLocalScale(Vector3(-1, 3, 0));
  EXPECT_EQ(names(Collider::Under({60, 120})), "Two ");
  far.transform.SetLocalPosition(Vector2(0, 0));
  two.Find<Collider>()->SetEnabled(false);
  // Far is found at its new place, and Two is left out while its collider is disabled.
  EXPECT_EQ(names(Collider::Under({30, 0})), "Lawn One Far ");
  for (auto* object : {&one, &two, &far, &lawn}) object->DestroyNow();
  // Destroyed colliders must no longer be found.
  EXPECT_EQ(names(Collider::Under({30, 0})), "");
}

TEST_F(EventSystemTest, EvenAQuickTapIsSeenToBeginAndToEnd) {
  // Four events of one finger arrive before a single frame has passed.
  Input::TouchDown(3, {10, 10});
  Input::TouchMove(3, {20, 10});
  Input::TouchUp(3, {30, 10});
  Input::TouchDown(3, {40, 10});
  std::string phases;
  for (int i = 0; i < 5; ++i) {
    Frames(1);
    if (const Touch* touch = Input::Find(3)) phases += fmt::format("{}@{:g} ", int(touch->phase), touch->position.x);
    else phases += "- ";
  }
  // The first frame joins the beginning with the move to 20, the second shows the end at 30, and
  // only the third begins the new touch at 40, which then rests. Without this spreading the whole
  // tap would be lost between two frames.
  EXPECT_EQ(phases, "0@20 3@30 0@40 2@40 2@40 ");
  Input::TouchCancel(3);
  Frames(1);
  // A cancelled touch counts as released for the frame in which it ends, and is gone from the list
  // in the next.
  EXPECT_TRUE(Input::WasReleased());
  Frames(1);
  EXPECT_TRUE(Input::Touches().empty());

  int backs = 0;
  Input::OnBackKey().On(canvas.Get(), [&] { ++backs; });
  Input::Press(Key::Back);
  Frames(2);
  // Two frames have passed, but one key press calls the listener once.
  EXPECT_EQ(backs, 1);
}

}  // namespace
