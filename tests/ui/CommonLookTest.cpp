/*
 * Checks small helpers for labels, lists, object trees and tweens on real scene objects. The
 * fixture puts a root into the world for each test, which adds what it needs onto or below it, and
 * the destructor takes the root down again. Time moves where a test advances FrameWaits itself.
 */
#include <gtest/gtest.h>

#include "engine/base/Waits.h"
#include "engine/scene/World.h"
#include "engine/ui/Image.h"
#include "game/base/AnimationWaits.h"
#include "game/ui/ScrollRectExt.h"
#include "game/ui/Utils.h"

namespace {

class CommonLookTest : public testing::Test, public Living {
 protected:
  ~CommonLookTest() override { root.DestroyNow(); }

  SceneObject& Box(SceneObject& parent, std::string name, Vector2 size, Vector2 position = {}) {
    auto& object = parent.AddChild(std::move(name));
    auto& frame = RectTransform::Of(object);
    frame.SetSizeDelta(size);
    frame.SetAnchoredPosition(position);
    return object;
  }

  SceneObject& root = World::Add("Root");
};

TEST_F(CommonLookTest, CountersShowWhatIsMet) {
  Label& field = root.Add<Label>();
  // A count above the need is cut to it, 7 of 5 to 5/5, unless canBeOver. With shallCheck, 2/5
  // gets the colour of a met need too. The last case colours just the count, not the need.
  struct {
    int have, need;
    bool shallCheck, canBeOver;
    const char* text;
  } cases[] = {
      {7, 5, false, false, "<color=#c6e745> 5/5</color>"},
      {7, 5, false, true, "<color=#c6e745> 7/5</color>"},
      {2, 5, true, false, "<color=#c6e745> 2/5</color>"},
      {2, 5, false, false, "<color=#fac24e> 2</color>/5"},
  };
  for (auto& [have, need, shallCheck, canBeOver, text] : cases) {
    Utils::SetCounterColorsWithOutline(field, have, need, shallCheck, canBeOver);
    EXPECT_EQ(field.GetText(), text);
  }
}

TEST_F(CommonLookTest, TextAppearsThreeLettersAtATime) {
  Label& field = root.Add<Label>();
  int pauses = 0;
  bool isOver = false;
  // Five letters in eight bytes. The text stands at 1 and at 4 letters and the third step passes
  // the end, which makes two pauses; counting bytes would stop at 1, 4 and 7.
  root.Add<Image>().Start(Utils::ShowTextRoutine(&field, "дом 7", 1, {}, {this, [&] { isOver = true; }}));
  for (; !isOver && pauses < 10; ++pauses) FrameWaits::Advance(1);
  EXPECT_EQ(pauses, 2) << "after 1 and after 4 of 5 letters";
}

TEST_F(CommonLookTest, ListJumpsToAnItem) {
  SceneObject& view = Box(root, "View", {100, 100});
  RectTransform::Of(view).SetPivot({0.5f, 1});
  SceneObject& content = Box(view, "Content", {100, 500});
  RectTransform::Of(content).SetAnchors({{0.5f, 1}, {0.5f, 1}});
  RectTransform::Of(content).SetPivot({0.5f, 1});
  RectTransform::Of(content).SetAnchoredPosition({0, 0});
  // Third's middle lies 250 - 125 = 125 below the content's top, its upper edge 100. Last's upper
  // edge lies at 250 + 225 - 25 = 450, but content of 500 in a view of 100 can move 400 at most.
  RectTransform& third = RectTransform::Of(Box(content, "Third", {100, 50}, {0, 125}));
  RectTransform& last = RectTransform::Of(Box(content, "Last", {100, 50}, {0, -225}));
  auto& list = view.Add<ScrollView>();

  ScrollRectExt::ImmediateScrollTo(list, third);
  EXPECT_EQ(RectTransform::Of(content).AnchoredPosition().y, 0) << "no content yet";

  list.SetContent(&RectTransform::Of(content));
  ScrollRectExt::ImmediateScrollTo(list, third);
  // The second call finds the item in place and must not move it further.
  ScrollRectExt::ImmediateScrollTo(list, third);
  EXPECT_EQ(third.WorldCorners()[1].y, view.Find<RectTransform>()->WorldCorners()[1].y) << "its upper edge is the view's";
  ScrollRectExt::ImmediateScrollTo(list, last);
  EXPECT_EQ(RectTransform::Of(content).AnchoredPosition().y, 400) << "not beyond the end";
}

TEST_F(CommonLookTest, TreesLoseTheRightChildren) {
  SceneObject& parent = root.AddChild("A");
  for (auto* name : {"first", "second", "third"}) parent.AddChild(name);
  parent.Child("first")->Add<Image>();
  parent.Child("third")->Add<Image>();
  EXPECT_EQ(Utils::GetPath(*parent.Child("second")), "Root/A/second");
  // The number counts names from the end, the object's own included; a true after it drops that
  // last name.
  EXPECT_EQ(Utils::GetPath(*parent.Child("second"), 2), "A/second");
  EXPECT_EQ(Utils::GetPath(*parent.Child("second"), 2, true), "A");
  Utils::DestroyChildrenByType<Image>(parent);
  ASSERT_EQ(parent.Children().size(), 1) << "at once, though they live to the end of the frame";
  EXPECT_EQ(parent.Children()[0]->name, "second");
}

TEST_F(CommonLookTest, StreamEndsATweenOnce) {
  Subject<int> until;
  Tween tween = TakeUntil(Tween::Scale(root, 2, 1), this, until);
  until.Next(1);
  EXPECT_FALSE(tween.IsActive());
  until.Next(2);
}

}  // namespace
