/*
 * Drives a page turner by calls, drags and flings, and checks both the page it reports and the
 * place of the strip. Tests add a turner to a strip and tell it the pages by Init before they drag
 * it. Frames and Pass let time run, which motion needs unless a move is asked to happen at once. A
 * menu that measures its own pages and a listener for swipes are tried on the same stage.
 */
#include "game/unused/PageTurner.h"

#include "engine/ui/Button.h"
#include "game/ui/SwipeListener.h"
#include "game/unused/GroupMenuContainer.h"
#include "tests/engine/ui/support/Stage.h"

namespace {

// Ten elements of 100 behind a view of 350: seven more pages after the first, and half an element is left over on the last.
struct PagesTest : Stage {
  // Anchored at the top left, the strip starts at 0 and can move 1000 - 350 = 650.
  SceneObject& view = Show(R"({
    "components": {"RectTransform": {"size": [350, 350]}, "Mask": {}},
    "children": [{"name": "Strip", "components": {"RectTransform": {"anchors": "topLeft", "size": [1000, 1000]}, "Graphic": {}}}]
  })");
  SceneObject& strip = *view.Child("Strip");
  float Place(Axis axis) { return RectTransform::Of(strip).AnchoredPosition()[int(axis)]; }
};

TEST_F(PagesTest, TheLastPageEndsWhereTheViewDoes) {
  auto& turner = strip.Add<PageTurner>();
  bool hasArrived = false;
  // A move asked for before Init is kept, and its callback comes when Init is called.
  turner.MoveToPage(
      1, [&] { hasArrived = true; }, true);
  EXPECT_FALSE(hasArrived) << "nobody knows its pages yet";
  for (Axis axis : {Axis::Horizontal, Axis::Vertical}) {
    // Later pages lie to the right, so the strip goes left, below 0; vertically they lie further
    // down, so it goes up, above 0.
    float way = axis == Axis::Horizontal ? -1 : 1;
    turner.Init(100, 8, axis, 50);
    EXPECT_TRUE(hasArrived);
    turner.MoveToPage(3, {}, true);
    EXPECT_EQ(Place(axis), way * 300);
    // 99 is cut to page 7, whose 700 is less the 50 of the half element: 650.
    turner.MoveToPage(99, {}, true);
    EXPECT_EQ(Place(axis), way * 650);
    EXPECT_FALSE(turner.ToRight());
    turner.MoveToPage(0, {}, true);
    EXPECT_FALSE(turner.ToLeft());
    EXPECT_EQ(Place(axis), 0);
  }
  // Unequal pages: the second starts after the first one's 100.
  turner.Init({100, 300, 200}, Axis::Horizontal, {-250, -50, -150}, 0, 3);
  turner.MoveToPage(1, {}, true);
  EXPECT_EQ(Place(Axis::Horizontal), -100);
  turner.Init(100, 0, Axis::Horizontal, 50);
  turner.MoveToPage(5, {}, true);
  EXPECT_EQ(Place(Axis::Horizontal), 0) << "a strip without pages stays";
}

TEST_F(PagesTest, EachKindOfDragChoosesItsPage) {
  using enum DragVersion;
  // All start on page 3, at 300. Nearest: 180 further is 480, so page 5; vertically 140 more is
  // 440, so page 4. OneByOne goes a single page for 280 and none for 40. Long and Inertial at a
  // slow 300 reach 600, page 6.
  struct {
    DragVersion version;
    Axis axis;
    float way;  // of the finger
    int frames;
    int page;  // after page 3
  } cases[] = {
      {Nearest, Axis::Horizontal, -180, 10, 5},  {Nearest, Axis::Vertical, 140, 10, 4},   {Nearest, Axis::Horizontal, 30, 10, 3},
      {OneByOne, Axis::Horizontal, -280, 10, 4}, {OneByOne, Axis::Vertical, -280, 10, 2}, {OneByOne, Axis::Horizontal, 40, 10, 3},
      {Long, Axis::Horizontal, -300, 10, 5},                                               // 1800 pixels a second skip two
      {Long, Axis::Horizontal, -300, 60, 6},                                               // a slow one doesn't skip
      {Inertial, Axis::Horizontal, -300, 60, 6}, {Inertial, Axis::Horizontal, -7, 30, 3},  // too slow to glide on
  };
  for (auto& [version, axis, way, frames, page] : cases) {
    strip.Add<PageTurner>();
    auto& turner = *strip.Find<PageTurner>();
    ReadJson(Json::Parse(fmt::format(R"({{"dragVersion": "{}"}})", NameOf(version))), turner);
    turner.Init(100, 8, axis, 50);
    turner.MoveToPage(3, {}, true);
    PointerEvent event;
    turner.OnDragBegin(event);
    for (int i = 0; i < frames; ++i) {
      event.delta = Vector2(0);
      // Even steps, so the speed stays the same up to the end of the drag.
      event.delta[int(axis)] = way / float(frames);
      turner.OnDrag(event);
      Frames(1);
    }
    turner.OnDragEnd(event);
    Pass(1);
    EXPECT_EQ(turner.CurrentPage(), page) << NameOf(version) << " by " << way << " in " << frames << " frames";
    // Page * 100 holds up to page 6; the last page would stop at 650.
    EXPECT_EQ(std::abs(Place(axis)), float(page) * 100);
    turner.MoveToPage(0, {}, true);
    // The next case adds a new turner and finds the strip back at 0.
    turner.DestroyNow();
  }
}

TEST_F(PagesTest, AFlingGlidesOnAndEndsOnAPage) {
  auto& turner = strip.Add<PageTurner>();
  turner.Init(100, 8, Axis::Horizontal, 50);
  // The sign is the finger's: below 0 leads on to later pages. This fling reaches the end; the one
  // of 6 after it glides back and must stop on pages 3 to 6.
  turner.DoInertialScroll(-20);
  Pass(5);
  EXPECT_EQ(turner.CurrentPage(), 7);
  EXPECT_EQ(Place(Axis::Horizontal), -650);
  turner.DoInertialScroll(6);
  Pass(5);
  EXPECT_GT(turner.CurrentPage(), 2);
  EXPECT_LT(turner.CurrentPage(), 7);
}

TEST_F(PagesTest, ADragBeyondTheEndStretchesAndSpringsBack) {
  for (DragVersion version : {DragVersion::Nearest, DragVersion::OneByOne}) {
    auto& turner = strip.Add<PageTurner>();
    ReadJson(Json::Parse(fmt::format(R"({{"dragVersion": "{}"}})", NameOf(version))), turner);
    turner.Init(100, 8, Axis::Horizontal, 50);
    PointerEvent event;
    turner.OnDragBegin(event);
    float last = 0;
    // Page 0 is pulled away from its edge. Each 100 of the finger must move the strip further, yet
    // less far than the finger went and less than the view's 350.
    for (int pulled = 100; pulled <= 1000; pulled += 100) {
      event.delta = {100, 0};
      turner.OnDrag(event);
      EXPECT_GT(Place(Axis::Horizontal), last);
      EXPECT_LT(Place(Axis::Horizontal), std::min(float(pulled), 350.f));
      last = Place(Axis::Horizontal);
    }
    turner.OnDragEnd(event);
    Pass(1);
    EXPECT_EQ(Place(Axis::Horizontal), 0);
    turner.DestroyNow();
  }
}

TEST_F(PagesTest, AMenuMeasuresItsPages) {
  SceneObject& menu = Show(R"({
    "components": {"RectTransform": {"size": [350, 100]}},
    "children": [
      {
        "name": "Menu",
        "components": {"RectTransform": {"anchors": "topLeft"}, "HorizontalLayoutGroup": {}}
      },
      {"name": "Sample", "active": false, "components": {"RectTransform": {"size": [100, 100]}, "Button": {}}}
    ]
  })");
  SceneObject& line = *menu.Child("Menu");
  auto& turner = line.Add<PageTurner>();
  auto& container = line.Add<GroupMenuContainer>();
  ReadJson(Json::Parse(R"({"autoSpacing": false})"), container);
  Frames(2);
  EXPECT_EQ(turner.PagesCount(), 0) << "an empty menu leaves its pages alone";
  std::vector<SceneObject*> buttons;
  for (int i = 0; i < 10; ++i) {
    auto& button = menu.Child("Sample")->CloneInto(&menu);
    button.SetActive(true);
    buttons.push_back(&button);
  }
  container.InitWithoutCreating(buttons);
  Frames(2);
  // (1000 - 350) / 100 = 6.5, rounded up to 7, and the first page.
  EXPECT_EQ(turner.PagesCount(), 8);

  ReadJson(Json::Parse(R"({"autoSpacing": false, "unequal": true})"), container);
  // The first button keeps 100 and nine get 200, in all 1900, so the line ends at 350 - 1900 =
  // -1550.
  for (size_t i = 1; i < buttons.size(); ++i) RectTransform::Of(*buttons[i]).SetSize({200, 100});
  // Sizes changed here without a child coming or going, so the container is told by hand.
  container.OnChildrenChanged();
  Frames(2);
  turner.MoveToPage(99, {}, true);
  EXPECT_NEAR(RectTransform::Of(line).AnchoredPosition().x, 350 - (100 + 9 * 200), 1) << "the last button ends where the view does";
}

TEST_F(PagesTest, SwipesHaveADirection) {
  auto& listener = view.Add<SwipeListener>();
  std::vector<SwipeDir> swipes;
  std::vector<bool> ends;
  listener.OnSwipe.On(&view, [&](SwipeDir way) { swipes.push_back(way); });
  listener.OnTouchEnded.On(&view, [&](bool isLast) { ends.push_back(isLast); });
  auto swipe = [&](Vector2 by) {
    listener.BeginTouch(0, {100, 100});
    listener.EndTouch(0, Vector2(100) + by);
  };
  swipe({30, 10});
  swipe({-50, 10});
  EXPECT_EQ(swipes, std::vector{SwipeDir::Right}) << "the second came too soon";
  // The longer side decides, and y counts upwards. The 10 by 10 adds no swipe, so four of the six
  // are heard.
  for (Vector2 way : {Vector2(-30, 5), {5, 40}, {5, -40}, {10, 10}}) {
    Pass(0.2);
    swipe(way);
  }
  EXPECT_EQ(swipes, (std::vector{SwipeDir::Right, SwipeDir::Left, SwipeDir::Up, SwipeDir::Down}));
  // The swipes above have reported their ends too.
  ends.clear();
  listener.BeginTouch(1, {0, 0});
  listener.BeginTouch(2, {0, 0});
  // Reports false while touch 2 is still down; the next line then reports true.
  listener.EndTouch(1, {0, 0});
  listener.EndTouch(2, {0, 0});
  listener.BeginTouch(3, {0, 0});
  // Switching off forgets touch 3, so its end reports nothing.
  listener.SetInteractable(false);
  listener.SetInteractable(true);
  listener.EndTouch(3, {0, 0});
  EXPECT_EQ(ends, (std::vector{false, true}));
}

}  // namespace
