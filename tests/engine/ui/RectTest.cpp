/*
 * Checks where interface rectangles end up: by anchors and pivots, under new parents, in layout
 * groups, with fitted sizes and on a scaled canvas. The tests build a small tree from JSON with
 * Show, then compare the places of its children as text, counted from the parent's lower left
 * corner. Anchored places can be read right after Show or a setter. What a layout group or fitter
 * decides needs a frame first, or a direct Layout::RebuildNow.
 */
#include "engine/draw/Screen.h"
#include "engine/ui/CanvasGroup.h"
#include "engine/ui/Image.h"
#include "engine/ui/LayoutElement.h"
#include "engine/ui/LayoutGroup.h"
#include "tests/engine/ui/support/Stage.h"

namespace {

// A local rectangle is counted from the pivot, so the corner of the outer one is subtracted. In a
// 400x200 box with its pivot in the middle, which starts at -200,-100, a centred 100x100 child
// starts at -50,-50 and reads "150,50 100x100". The g format keeps six significant digits, hence
// values like 23.3333 in the expectations.
std::string Where(SceneObject& object, SceneObject& in) {
  Rect outer = RectTransform::Of(in).LocalRect(), rect = RectTransform::Of(object).BoundsIn(in.transform);
  return fmt::format("{:g},{:g} {:g}x{:g}", rect.x - outer.x, rect.y - outer.y, rect.width, rect.height);
}

struct RectTest : Stage {
  // The places of all children, from the lower left corner of their parent.
  std::string Places(SceneObject& parent) {
    std::string all;
    for (auto& child : parent.Children()) all += (all.empty() ? "" : " | ") + Where(*child, parent);
    return all;
  }
};

// A rectangle within one of 400 by 200.
TEST_F(RectTest, AnchorsPlaceAndSize) {
  // A named anchor brings its pivot along: at topLeft, 20 down and 40 high gives 200 - 20 - 40 =
  // 140. Two bare anchor numbers do the same, so [0.25, 0.5] puts a 20 wide box at 100 - 0.25 * 20
  // = 95. Margins run left, bottom, right, top, and count just along an axis on which the anchors
  // spread, so the 99s of fillBottom change nothing. On such an axis the size is added to the
  // spread: 400 - 20 = 380.
  struct {
    std::string fields, expected;
  } cases[] = {
      {R"()", "150,50 100x100"},
      {R"("anchors": "topLeft", "size": [50, 40], "position": [10, -20])", "10,140 50x40"},
      {R"("anchors": "bottomRight", "size": [50, 40], "position": [-10, 20])", "340,20 50x40"},
      {R"("anchors": "right", "pivot": [0, 0], "size": [50, 40])", "400,100 50x40"},
      {R"("anchors": "fill", "margins": [1, 2, 3, 4])", "1,2 396x194"},
      {R"("anchors": "fill", "margins": [10, 0, 0, 0], "pivot": [0, 1])", "10,0 390x200"},
      {R"("anchors": "fillTop", "size": [-20, 30], "position": [0, -5])", "10,165 380x30"},
      {R"("anchors": "fillBottom", "margins": [5, 99, 15, 99], "size": [0, 30])", "5,0 380x30"},
      {R"("anchors": [0.25, 0, 0.5, 1], "size": [0, 0])", "100,0 100x200"},
      {R"("anchors": [0.25, 0.5], "size": [20, 20])", "95,90 20x20"},
  };
  for (auto& [fields, expected] : cases) {
    auto& box = Show(R"({"components": {"RectTransform": {"size": [400, 200]}},
                         "children": [{"name": "Inner", "components": {"RectTransform": {)" +
                     fields + "}}}]}");
    EXPECT_EQ(Places(box), expected) << fields;
  }
}

TEST_F(RectTest, FollowsItsParentAndItsOwnChanges) {
  auto& box = Show(R"({"components": {"RectTransform": {"size": [400, 200]}}, "children": [
      {"name": "Corner", "components": {"RectTransform": {"anchors": "topRight", "size": [50, 50]}}},
      {"name": "Wide", "components": {"RectTransform": {"anchors": "fillBottom", "size": [0, 10]}}}]})");
  auto& frame = RectTransform::Of(box);
  auto& corner = RectTransform::Of(*box.Child("Corner"));
  frame.SetSize({600, 300});
  EXPECT_EQ(Places(box), "550,250 50x50 | 0,0 600x10");

  Rect before = corner.WorldBounds();
  // With false the rectangle stays where it is and the anchored position makes up for the new
  // pivot. Without it, below, the anchored position stays, so the box moves down and left by its
  // own 50x50.
  corner.SetPivot({0, 0}, false);
  EXPECT_EQ(corner.WorldBounds(), before);
  corner.SetPivot({1, 1});
  EXPECT_EQ(Vector2(corner.WorldBounds().x, corner.WorldBounds().y), before.Min() - Vector2(50, 50));

  // Moved by its transform, it keeps that place when the parent grows.
  corner.Place().SetLocalPosition(Vector2(0, 0));
  // The anchor is the top right corner of a 600x300 frame whose origin is its middle, so local 0,0
  // lies 300 to the left of it and 150 below.
  EXPECT_EQ(corner.AnchoredPosition(), Vector2(-300, -150));
  frame.SetSize({800, 300});
  EXPECT_EQ(corner.AnchoredPosition(), Vector2(-300, -150));
}

TEST_F(RectTest, ChangesItsParent) {
  auto& scene = Show(R"({"components": {"RectTransform": {"size": [400, 200]}}, "children": [
      {"name": "A", "components": {"RectTransform": {"size": [100, 100], "position": [-100, 0]}},
       "children": [{"name": "Thing", "components": {"RectTransform": {"anchors": "topLeft", "size": [20, 20], "position": [5, -5]}}}]},
      {"name": "B", "components": {"RectTransform": {"size": [200, 200], "position": [100, 0]}}}]})");
  SceneObject& thing = *scene.Child("A/Thing");
  auto world = RectTransform::Of(thing).WorldBounds();
  // By default a new parent leaves the place in the world as it was, so the anchored position is
  // recalculated, here to -145,-55 from the top left corner of B.
  thing.SetParent(scene.Child("B"));
  EXPECT_EQ(RectTransform::Of(thing).WorldBounds(), world);

  thing.SetParent(scene.Child("A"), SceneObject::Keep::PlaceInParent);
  // The move before has carried the recalculated position along, so it is set anew to have a known
  // value for the next one.
  RectTransform::Of(thing).SetAnchoredPosition({5, -5});
  thing.SetParent(scene.Child("B"), SceneObject::Keep::PlaceInParent);
  // PlaceInParent keeps the anchored values instead: 5 below the top of B, 200 high, gives 200 - 5
  // - 20 = 175. The clone in A, 100 high, gets 75 by the same sum.
  EXPECT_EQ(Where(thing, *scene.Child("B")), "5,175 20x20");

  SceneObject& copy = thing.CloneInto(scene.Child("A"));
  EXPECT_EQ(Where(copy, *scene.Child("A")), "5,75 20x20");
}

// Children of 10x10, 20x20 and 30x30 in a group of 200 by 100.
TEST_F(RectTest, GroupsLayOutTheirChildren) {
  // With expandWidth the spare 200 - 60 = 140 is split evenly, 46.667 to each slot, and a child
  // that isn't resized is aligned within its slot: 46.667 / 2 = 23.3333 for the first. Padding
  // narrows the room before alignment: 20 + (180 - 60) / 2 = 80. In the grid, three cells of 60
  // with gaps of 10 fill the 200 exactly, and a limit of two columns sends the third to 80 - 5 -
  // 20 = 55.
  struct {
    std::string group, fields, expected;
  } cases[] = {
      {"HorizontalLayoutGroup", R"("spacing": 5)", "0,90 10x10 | 15,80 20x20 | 40,70 30x30"},
      {"HorizontalLayoutGroup", R"("alignment": "middleCenter", "padding": {"left": 20})", "80,45 10x10 | 90,40 20x20 | 110,35 30x30"},
      {"HorizontalLayoutGroup", R"("alignment": "lowerRight", "reverse": true)", "190,0 10x10 | 170,0 20x20 | 140,0 30x30"},
      {"HorizontalLayoutGroup", R"("expandWidth": true, "alignment": "upperCenter")", "23.3333,90 10x10 | 80,80 20x20 | 146.667,70 30x30"},
      {"VerticalLayoutGroup", R"("spacing": 1, "controlWidth": true, "expandWidth": true)", "0,90 200x10 | 0,69 200x20 | 0,38 200x30"},
      {"VerticalLayoutGroup", R"("padding": {"top": 7, "right": 10}, "alignment": "upperRight")",
       "180,83 10x10 | 170,63 20x20 | 160,33 30x30"},
      {"GridLayoutGroup", R"("cellSize": [60, 20], "spacing": [10, 5])", "0,80 60x20 | 70,80 60x20 | 140,80 60x20"},
      {"GridLayoutGroup", R"("cellSize": [60, 20], "spacing": [10, 5], "constraint": "columns", "count": 2)",
       "0,80 60x20 | 70,80 60x20 | 0,55 60x20"},
      {"GridLayoutGroup", R"("cellSize": [60, 20], "constraint": "rows", "count": 2, "startAxis": "vertical", "alignment": "lowerLeft")",
       "0,20 60x20 | 0,0 60x20 | 60,20 60x20"},
  };
  for (auto& [group, fields, expected] : cases) {
    auto& box = Show(R"({"components": {"RectTransform": {"size": [200, 100]}, ")" + group + R"(": {)" + fields + R"(}}, "children": [
        {"name": "A", "components": {"RectTransform": {"size": [10, 10]}}},
        {"name": "Hidden", "active": false, "components": {"RectTransform": {"size": [10, 10]}}},
        {"name": "B", "components": {"RectTransform": {"size": [20, 20]}}},
        {"name": "C", "components": {"RectTransform": {"size": [30, 30]}}},
        {"name": "Ignoring", "components": {"RectTransform": {"anchors": "topRight"}, "LayoutElement": {"ignore": true}}}]})");
    Frames(1);
    // These two have to be there while the group lays out, to show that it leaves no room for
    // them. They go before the places are read, and no frame runs in between that could lay out
    // again.
    box.Child("Hidden")->DestroyNow();
    box.Child("Ignoring")->DestroyNow();
    EXPECT_EQ(Places(box), expected) << group << " " << fields;
  }
}

TEST_F(RectTest, SharesRoomByWishes) {
  // An entry of -1 leaves that axis without a wish. First come 60 for Fixed and 40 for Once, then
  // the remaining 200 are split 1 to 2: Once gets 40 + 66.667, Twice 133.333.
  auto& row = Show(
      R"({"components": {"RectTransform": {"size": [300, 50]}, "HorizontalLayoutGroup": {"controlWidth": true}}, "children": [
      {"name": "Fixed", "components": {"RectTransform": {"size": [0, 50]}, "LayoutElement": {"preferred": [60, -1]}}},
      {"name": "Once", "components": {"RectTransform": {"size": [0, 50]}, "LayoutElement": {"min": [40, -1], "flexible": [1, -1]}}},
      {"name": "Twice", "components": {"RectTransform": {"size": [0, 50]}, "LayoutElement": {"flexible": [2, -1]}}}]})");
  Frames(1);
  EXPECT_EQ(Places(row), "0,0 60x50 | 60,0 106.667x50 | 166.667,0 133.333x50");
  // Only 70 are left for wishes of 100, of which 40 are a minimum. The remaining 30 go to Fixed,
  // half of what it prefers, and nothing is left over for the flexible shares.
  RectTransform::Of(row).SetSize({70, 50});  // the fixed one gives way, the minimum doesn't
  Frames(1);
  EXPECT_EQ(Places(row), "0,0 30x50 | 30,0 40x50 | 70,0 0x50");
}

TEST_F(RectTest, ContentSetsTheSizeUpToTheTopOfTheLayout) {
  auto& list = Show(R"({"components": {"RectTransform": {"size": [100, 10], "pivot": [0.5, 1]}, "VerticalLayoutGroup": {"spacing": 10},
        "ContentSizeFitter": {"vertical": "preferred"}}, "children": [
      {"name": "Row", "components": {"RectTransform": {"size": [100, 30]}}},
      {"name": "Group", "components": {"VerticalLayoutGroup": {"padding": {"top": 5}}, "ContentSizeFitter": {"vertical": "preferred"}},
       "children": [{"name": "Leaf", "components": {"RectTransform": {"size": [20, 20]}}}]}]})");
  Frames(1);
  // Row, spacing, then the inner group with 5 of padding and a leaf of 20. One frame has to be
  // enough, so the inner group must have its size before the outer one is measured.
  EXPECT_EQ(RectTransform::Of(list).Size().y, 30 + 10 + 25);
  RectTransform::Of(*list.Child("Group/Leaf")).SetSize({20, 40});
  Frames(1);
  EXPECT_EQ(RectTransform::Of(list).Size().y, 30 + 10 + 45);
  list.Child("Row")->SetActive(false);
  Layout::RebuildNow(RectTransform::Of(list));
  // An inactive child takes its spacing with it, so no 10 remains beside the 45 of the group.
  EXPECT_EQ(RectTransform::Of(list).Size().y, 45);
}

TEST_F(RectTest, AGroupFadesTheCanvasesWithinIt) {
  auto& window = Show(R"({"components": {"RectTransform": {}}, "children": [
      {"name": "Hint", "components": {"Canvas": {"overridesSorting": true}, "Image": {}, "RectTransform": {}}}]})");
  // Draws the inner canvas alone into a fresh list, so any triangle counted is its own.
  auto shown = [&] {
    DrawList list;
    list.Begin(Screen::Area());
    window.Child("Hint")->Find<Canvas>()->Draw(list);
    return list.Triangles() > 0;
  };
  EXPECT_TRUE(shown());
  // The inner canvas sorts by itself but still takes its alpha from the group above, and at 0 it
  // adds no triangles.
  window.Add<CanvasGroup>().SetAlpha(0);
  EXPECT_FALSE(shown());
}

TEST_F(RectTest, TheScalerFitsTheReferenceToTheScreen) {
  auto& scaler = canvas->Add<CanvasScaler>();
  scaler.SetReferenceResolution({800, 900});
  // Until a match is set the width decides: 1600 / 800 = 2, which leaves the canvas 800x450 units.
  // A match of 1 goes by the height, 900 / 900 = 1, and one halfway takes the geometric mean, the
  // root of 2 * 1.
  EXPECT_FLOAT_EQ(scaler.ScaleFactorFor({1600, 900}), 2);
  EXPECT_EQ(RectTransform::Of(*canvas).Size(), Vector2(800, 450));
  scaler.SetMatch(1);
  EXPECT_EQ(RectTransform::Of(*canvas).Size(), Vector2(1600, 900));
  scaler.SetMatch(0.5f);
  EXPECT_FLOAT_EQ(canvas->Find<Canvas>()->ScaleFactor(), std::sqrt(2.f));
  EXPECT_EQ(canvas->Find<Canvas>()->ScreenToWorld({800, 450}), Vector2(0, 0));
}

}  // namespace
