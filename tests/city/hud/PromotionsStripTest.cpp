/*
 * Builds a strip of buttons from a JSON layout and checks how its controller reacts to the length
 * of the content. Two buttons are shorter than the scroll area and stand in the middle without
 * arrows; five are longer and can be scrolled. The steps build on one another, as every scroll
 * begins where the last one ended.
 */
#include "game/city/hud/PromotionsUIController.h"
#include "tests/engine/ui/support/Stage.h"

namespace {

using PromotionsStripTest = Stage;

TEST_F(PromotionsStripTest, AShortStripOfPromotionsStandsInTheMiddle) {
  // The JSON names the component by this string, so the class has to be registered before Show
  // reads the layout.
  ComponentClass::Register<PromotionsUIController>("PromotionsUIController");
  SceneObject& hud = Show(R"({
    "components": {
      "RectTransform": {"size": [100, 400]},
      "PromotionsUIController": {"scrollView": "Scroll", "up": "Up", "down": "Down", "background": "Back"}
    },
    "children": [
      {"name": "Back", "active": false}, {"name": "Up", "active": false}, {"name": "Down", "active": false},
      {
        "name": "Scroll",
        "components": {"RectTransform": {"size": [100, 300]}, "ScrollView": {"horizontal": false, "content": "Content"}},
        "children": [
          {
            "name": "Content",
            "components": {
              "RectTransform": {"anchors": "fillTop", "size": [0, 0]}, "VerticalLayoutGroup": {}, "ContentSizeFitter": {"vertical": "preferred"}
            }
          }
        ]
      }
    ]
  })");
  SceneObject& scroll = *hud.Child("Scroll");
  SceneObject& content = *scroll.Child("Content");
  auto isOn = [&](const char* part) { return hud.Child(part)->IsActive(); };
  for (int i = 0; i < 2; ++i) RectTransform::Of(content.AddChild("Button")).SetSizeDelta({100, 100});
  Frames(3);
  // Two buttons fill 200 of the 300, and half of the free 100 moves the strip down to -50.
  EXPECT_EQ(RectTransform::Of(scroll).AnchoredPosition().y, -50);
  EXPECT_FALSE(isOn("Back") || isOn("Up") || isOn("Down"));
  EXPECT_FALSE(scroll.Find<Graphic>()->IsRaycastTarget()) << "the city between its buttons can be touched";

  for (int i = 0; i < 3; ++i) RectTransform::Of(content.AddChild("Button")).SetSizeDelta({100, 100});
  Frames(3);
  // Five buttons make 500 against a view of 300, so the strip returns to its place and 200 can be
  // scrolled.
  EXPECT_EQ(RectTransform::Of(scroll).AnchoredPosition().y, 0);
  EXPECT_TRUE(isOn("Back") && isOn("Down") && !isOn("Up"));
  EXPECT_TRUE(scroll.Find<Graphic>()->IsRaycastTarget());
  auto& strip = *hud.Find<PromotionsUIController>();
  strip.OnButtonDownClick();
  Pass(1);
  EXPECT_TRUE(isOn("Up") && isOn("Down"));
  EXPECT_NEAR(RectTransform::Of(content).AnchoredPosition().y, 100, 1);
  // The second press brings the content from 100 to its limit of 200, so the down arrow goes.
  strip.OnButtonDownClick();
  Pass(1);
  EXPECT_TRUE(isOn("Up") && !isOn("Down"));
  auto button = [&](size_t which) -> auto& { return RectTransform::Of(*content.Children().at(which)); };
  // At 200 the view covers 200 to 500, which holds button 3 at 300 to 400. Button 1, at 100 to
  // 200, lies just above and needs a scroll.
  EXPECT_FALSE(strip.SmoothScrollTo(button(3))) << "it is in view, and nothing jumps";
  EXPECT_TRUE(strip.SmoothScrollTo(button(1)));
  // This has to bring the strip back to its top, which the missing up arrow shows.
  strip.OnPromotionStatusChanged(true);
  Pass(1);
  EXPECT_FALSE(isOn("Up"));
}

}  // namespace
