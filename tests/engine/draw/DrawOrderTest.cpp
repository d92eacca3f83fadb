/*
 * Draws things that append their name to one string, so a single word shows both the order and who
 * was left out. Things enter the order with Show, leave it with Hide or by dying, and have to
 * report a new area through AreaChanged. The order is shared by the tests, so things must be gone
 * when their test ends.
 */
#include "engine/draw/DrawOrder.h"

#include <gtest/gtest.h>

#include <climits>

namespace {

std::string drawn;

struct Thing : Drawable {
  char name;
  Rect area;

  explicit Thing(char name, Rect area = {0, 0, 10, 10}) : name(name), area(area) {}
  std::optional<Rect> Area() const override { return area; }
  void Draw(DrawList&) override { drawn += name; }
  void MoveTo(Rect to) {
    area = to;
    AreaChanged();
  }
};

std::string Draw(const Rect& view = {0, 0, 100, 100}) {
  static DrawList list;
  drawn.clear();
  list.Begin(view);
  DrawOrder::Of(Drawable::Space::World).Draw(list);
  return drawn;
}

}  // namespace

TEST(DrawOrder, FollowsLayerThenOrderThenWhoCameFirst) {
  Thing a('a'), b('b'), c('c'), d('d'), e('e');
  for (Thing* thing : {&a, &b, &c, &d, &e}) thing->Show();
  EXPECT_EQ(Draw(), "abcde");
  // The thing e keeps its default sorting and comes before layer A1. Within A1 the order decides:
  // c at -32767, b at 65535, d at 1048576. The layer outweighs the order, so a comes last in C2
  // even with INT_MIN.
  a.SetSorting(SortingLayer::C2, INT_MIN);
  b.SetSorting(SortingLayer::A1, 65535);
  c.SetSorting(SortingLayer::A1, -32767);
  d.SetSorting(SortingLayer::A1, 1 << 20);
  EXPECT_EQ(Draw(), "ecbda");
  d.SetSorting(SortingLayer::A1, 65535);
  EXPECT_EQ(Draw(), "ecbda") << "a tie goes to the older one";
  b.Hide();
  b.Show();
  EXPECT_EQ(Draw(), "ecbda") << "and it stays the older one";
  {
    Thing f('f');
    f.Show();
    f.SetSorting(SortingLayer::B1, 0);
    EXPECT_EQ(Draw(), "ecbdfa");
  }
  EXPECT_EQ(Draw(), "ecbda") << "the dead are not drawn";
}

TEST(DrawOrder, AsksOnlyWhatIsInView) {
  Thing near('n', {10, 10, 5, 5}), far('f', {500, 10, 5, 5});
  near.Show();
  far.Show();
  EXPECT_EQ(Draw(), "n");
  EXPECT_EQ(Draw({450, 0, 100, 100}), "f");
  // Now it reaches from 98 into the view that ends at 100, while the other one ends at -1, just
  // outside.
  far.MoveTo({98, 98, 50, 50});
  near.MoveTo({-6, 0, 5, 5});
  EXPECT_EQ(Draw(), "f");
}

TEST(DrawOrder, SurvivesAnyChangeInTheMiddleOfDrawing) {
  struct Killer : Thing {
    std::unique_ptr<Thing> victim = std::make_unique<Thing>('v');
    Killer() : Thing('k') {}
    void Draw(DrawList& list) override {
      Thing::Draw(list);
      // The victim stands next in the pass that is running, so the pass must not touch it after
      // this.
      victim = nullptr;
      // The new place counts from the next pass on: this one still gives "kl" and doesn't draw k a
      // second time.
      SetSorting(SortingLayer::C1, 5);
    }
  };
  Killer killer;
  Thing last('l');
  killer.Show();
  killer.victim->Show();
  last.Show();
  EXPECT_EQ(Draw(), "kl");
  EXPECT_EQ(Draw(), "lk");
}
