/*
 * Taps a dropdown open, closes it with a touch outside, then opens it again and chooses an option.
 * The caption and the listener's record together show what was chosen.
 */
#include "engine/ui/Dropdown.h"

#include "tests/engine/ui/support/Stage.h"

namespace {

TEST_F(Stage, ADropdownOpensChoosesAndClosesOnATouchElsewhere) {
  auto& object = Show(R"({"components": {"RectTransform": {"size": [200, 40]}, "Graphic": {},
      "Dropdown": {"caption": "Caption", "list": "List", "options": ["one", "two", "three"], "value": 1}}, "children": [
      {"name": "Caption", "components": {"Label": {}}},
      {"name": "List", "components": {"RectTransform": {"size": [200, 120], "position": [0, -100]}, "VerticalLayoutGroup": {}}, "children": [
        {"name": "Item", "active": false, "components": {"RectTransform": {"size": [200, 40]}, "Graphic": {}, "Toggle": {}},
         "children": [{"name": "Text", "components": {"Label": {}}}]}]}]})");
  auto& dropdown = *object.Find<Dropdown>();
  std::vector<int> chosen;
  dropdown.OnValueChanged.On(&dropdown, [&](int value) { chosen.push_back(value); });
  auto caption = [&] { return object.Child("Caption")->Find<Label>()->GetText(); };
  EXPECT_EQ(caption(), "two");

  Tap(Middle(object));
  ASSERT_TRUE(dropdown.IsOpen());
  Tap({10, 10});
  Frames(2);
  EXPECT_FALSE(dropdown.IsOpen());

  Tap(Middle(object));
  Frames(2);
  // The list's middle lies 100 below the dropdown's and its rows are 40 high, so the rows' middles
  // are at -60, -100 and -140.
  Tap(Vector2(800, 450) + Vector2(0, -140));  // the last of three rows
  EXPECT_FALSE(dropdown.IsOpen());
  EXPECT_EQ(caption(), "three");
  // A single entry shows that the touch elsewhere reported no choice.
  EXPECT_EQ(chosen, std::vector{2});
}

}  // namespace
