/*
 * Checks a list that keeps row objects only for the items near its visible part and uses them
 * again while it scrolls. The items go into a vector that the adapter reads, Reuse binds the
 * adapter to the list at an index, and scrolling or notices from a SmartScrollSaver then change
 * which items are shown. Each row takes the number of its item as its name, so the tests read
 * names and positions to see what stands where.
 */
#include "engine/ui/ListView.h"

#include "engine/ui/Label.h"
#include "engine/ui/ListAdapter.h"
#include "tests/engine/ui/support/Stage.h"

namespace {

struct NumberRow : Component {
  // The list calls this when a row gets an item, also for a row that showed another one before.
  void Reuse(int number) { Object().name = std::to_string(number); }
};

// A column 200 high, whose rows are 50 apart.
struct ListViewTest : Stage {
  ListViewTest() {
    static bool isReady = [] {
      ComponentClass::Register<NumberRow>("NumberRow");
      return true;
    }();
    (void)isReady;
    auto& object = Show(R"({"components": {"RectTransform": {"size": [100, 200]}, "Graphic": {},
        "ExtListView": {"horizontal": false, "content": "Content"}}, "children": [
        {"name": "Content", "components": {"RectTransform": {"anchors": "fillTop", "size": [0, 0]},
          "VerticalLayoutGroup": {"spacing": 10}, "ContentSizeFitter": {"vertical": "preferred"}}},
        {"name": "Row", "active": false, "components": {"RectTransform": {"size": [100, 40]}, "NumberRow": {}}}]})");
    list = object.Find<ExtListView>();
    row = object.Child("Row")->Find<NumberRow>();
  }

  // Replaces the data alone. The list learns of it through Reuse or a notice from the saver.
  void Fill(int count) {
    items.clear();
    for (int i = 0; i < count; ++i) items.push_back(std::make_shared<ViewProvider<NumberRow, int>>(*row, i));
  }
  std::string Rows() const {
    std::string names;
    for (auto& child : list->Content()->Object().Children()) names += (names.empty() ? "" : " ") + child->name;
    return names;
  }
  // What stands in the middle of the list.
  int Middle() const {
    for (auto* shown : list->Items()) {
      // A point in the gap of 10 between two rows belongs to neither, and then the result is -1.
      if (shown->Find<RectTransform>()->Contains({0, 0})) return std::stoi(shown->name);
    }
    return -1;
  }

  // Where each row stands that can be seen.
  std::map<int, int> InSight() const {
    std::map<int, int> places;
    for (auto* shown : list->Items()) {
      Rect bounds = shown->Find<RectTransform>()->BoundsIn(list->ViewRect().Place());
      // The view reaches from -100 to 100. The margin of 1 leaves out rows that merely touch its
      // edge, which rounding could otherwise add or drop.
      if (bounds.Max().y > -99 && bounds.Min().y < 99) places[std::stoi(shown->name)] = int(std::lround(bounds.Center().y));
    }
    return places;
  }

  Ref<ExtListView> list;
  Ref<NumberRow> row;
  ListAdapter::Items items;
  // Has to stand after the items, since members are initialised in the order of their declaration.
  // It sees later changes to them.
  ListAdapter adapter{items, {100, 40}};
};

TEST_F(ListViewTest, OnlyRowsNearTheVisiblePartExist) {
  struct Case {
    int count, index;
    const char* rows;
  };
  // Four rows fill the view and eight exist. Around 50 they begin two rows earlier, at 48, and
  // near the end the window is pushed back to 92, so that it stays full.
  for (auto [count, index, rows] : {Case{0, 0, ""},
                                    {3, 2, "0 1 2"},
                                    {100, 0, "0 1 2 3 4 5 6 7"},
                                    {100, 50, "48 49 50 51 52 53 54 55"},
                                    {100, 99, "92 93 94 95 96 97 98 99"}}) {
    Fill(count);
    int setups = 0;
    auto heard = list->OnSetupItems.On(list.Get(), [&] { ++setups; });
    list->Reuse(adapter, index);
    EXPECT_EQ(Rows(), rows) << count << " at " << index;
    // An empty list reports no setup, any other exactly one.
    EXPECT_EQ(setups, count > 0);
    // The listener refers to a variable of this pass of the loop, so it must end before that does.
    heard.End();
    list->Clear();
    Frames(1);
    for (auto* child : list->Content()->Object().ChildList()) child->DestroyNow();
  }
}

TEST_F(ListViewTest, RowsComeBackAtTheOtherEnd) {
  Fill(100);
  list->Reuse(adapter, 10);
  Frames(2);
  int before = Middle();
  for (int i = 0; i < 60; ++i) {
    list->OnScroll({0, -25});
    Frames(1);
  }
  // 60 steps of 25 are 1500, which is 30 rows of 50.
  EXPECT_NEAR(Middle(), before + 30, 1);
  // The number of rows stays the same however far the list has moved.
  EXPECT_EQ(list->Items().size(), 8u);
  for (int i = 0; i < 60; ++i) {
    list->OnScroll({0, 25});
    Frames(1);
  }
  EXPECT_NEAR(Middle(), before, 1);
}

TEST_F(ListViewTest, AnItemGlidesToTheMiddle) {
  Fill(100);
  list->Reuse(adapter, 10);
  Frames(2);
  list->ScrollToCenter(12);
  Pass(1);
  EXPECT_EQ(Middle(), 12);
  list->Reuse(adapter, 0);
  Frames(2);
  list->ScrollToCenter(0);
  Pass(1);
  EXPECT_NEAR(list->NormalizedPosition().y, 1, 0.001f) << "the first item can't leave the edge";
}

TEST_F(ListViewTest, RowsOfTwoKindsShareAList) {
  auto& other = row->Object().CloneInto(row->Object().Parent());
  other.Find<RectTransform>()->SetSize({90, 40});
  Fill(100);
  // Items 0, 3, 6 and so on take the narrower row.
  for (size_t i = 0; i < items.size(); i += 3) {
    items[i] = std::make_shared<ViewProvider<NumberRow, int>>(*other.Find<NumberRow>(), int(i));
  }
  list->Reuse(adapter, 0);
  auto isRight = [&] {
    int last = -1;
    for (auto* shown : list->Items()) {
      int number = std::stoi(shown->name);
      // Rows are reused within their kind but must still stand in the order of the items, without
      // a gap.
      if (last >= 0 && number != last + 1) return false;
      if (shown->Find<RectTransform>()->Size().x != (number % 3 == 0 ? 90 : 100)) return false;
      last = number;
    }
    return true;
  };
  for (int i = 0; i < 120; ++i) {
    list->OnScroll({0, i < 60 ? -30.f : 30.f});
    Frames(1);
    ASSERT_TRUE(isRight()) << "after " << i << " steps";
    ASSERT_LE(list->Items().size(), 8u);
  }
}

// Four rows can be seen: at the start 0 to 3, around 50 the rows 48 to 51 or so, at the end 96 to 99.
TEST_F(ListViewTest, NothingInSightMovesWhenOthersComeAndGo) {
  SmartScrollSaver saver(adapter, *list);
  for (bool isClosed : {false, true}) {
    for (int around : {6, 50, 99}) {
      for (int change : {0, around - 8, around - 4, 99}) {
        // Around 6 the places 6 - 8 and 6 - 4 are -2 and 2, and the negative one is no index.
        if (change < 0) continue;
        for (bool isAdded : {false, true}) {
          Fill(100);
          list->Reuse(adapter, around);
          Pass(1);
          auto shown = InSight();
          // Changing a row in sight would rightly move something, so such places are left out.
          if (shown.contains(change)) continue;
          if (isClosed) {
            // The state has to be saved while the rows still exist. The notice then reaches the
            // saver without a list, and applying the state makes up for it.
            saver.SaveStateAndDetachFromListView();
            list->Clear();
          }
          // The new item is called -1, so it can't pass for one of the numbered rows if it comes
          // into sight.
          if (isAdded) items.insert(items.begin() + change, std::make_shared<ViewProvider<NumberRow, int>>(*row, -1));
          else items.erase(items.begin() + change);
          isAdded ? saver.NotifyItemAdded(change) : saver.NotifyItemRemoved(change);
          if (isClosed) saver.ApplyStateAndAttachToListView();
          Frames(2);
          // Rows are compared by their items' names, not by index: after an insertion at 42, item
          // 48 has index 49 but must stand where it was.
          EXPECT_EQ(InSight(), shown) << (isAdded ? "added at " : "removed at ") << change << " around " << around
                                      << (isClosed ? ", closed" : "");
        }
      }
    }
  }
}

TEST_F(ListViewTest, AnEmptyListShowsWhatComes) {
  list->Reuse(adapter, 0);
  SmartScrollSaver saver(adapter, *list);
  Fill(1);
  // The item is in the vector before the notice is given, as in the other tests.
  saver.NotifyItemAdded(0);
  Frames(1);
  EXPECT_EQ(Rows(), "0");
  items.clear();
  saver.NotifyItemRemoved(0);
  Frames(1);
  EXPECT_TRUE(list->Items().empty());
}

TEST_F(ListViewTest, NothingMovesWhenAScrolledListIsBoundAgain) {
  Fill(100);
  SmartScrollSaver saver(adapter, *list);
  list->Reuse(adapter, 0);
  for (int i = 0; i < 40; ++i) {
    list->OnScroll({0, -25});
    Frames(1);
  }
  // 40 steps of 25 have moved the list by 20 rows, away from the edge.
  int before = Middle();
  // Makes the list bind its rows again with the data unchanged.
  list->SetContentDirty();
  Frames(2);
  EXPECT_EQ(Middle(), before);
  items.insert(items.begin(), std::make_shared<ViewProvider<NumberRow, int>>(*row, -1));
  saver.NotifyItemAdded(0);
  Frames(2);
  EXPECT_EQ(Middle(), before);
  items.erase(items.begin());
  saver.NotifyItemRemoved(0);
  Frames(2);
  EXPECT_EQ(Middle(), before);
}

}  // namespace
