/*
 * Gives an element's children their places in a line or a grid, or gives an element the size of
 * its content. LayoutGroup keeps what the groups share: padding, alignment and the totals that
 * Measure finds, which it offers as the element's own wishes so that groups can stand inside
 * groups. The subclasses supply Measure and Arrange, each for one axis at a time.
 * ContentSizeFitter instead reads the wishes of its own element and sets that element's size.
 * Arrays of two are indexed by axis, horizontal first.
 */
#pragma once
#include "engine/ui/Layout.h"

struct Padding {
  float left = 0, right = 0, top = 0, bottom = 0;

  // Both sides together, as it is taken off a size; where the children start depends on left or
  // top alone.
  float Along(Axis axis) const { return axis == Axis::Horizontal ? left + right : top + bottom; }
  bool operator==(const Padding&) const = default;
  template <class Fields>
  void Describe(Fields& f) {
    f("left", left);
    f("right", right);
    f("top", top);
    f("bottom", bottom);
  }
};

// The order is part of the arithmetic: AlignmentOn gets the column from the value % 3 and the row
// from the value / 3, so a new or moved entry would shift the others.
enum class ChildAlignment { UpperLeft, UpperCenter, UpperRight, MiddleLeft, MiddleCenter, MiddleRight, LowerLeft, LowerCenter, LowerRight };
constexpr auto NamesOf(ChildAlignment) {
  using enum ChildAlignment;
  return Names<ChildAlignment>({{"upperLeft", UpperLeft},
                                {"upperCenter", UpperCenter},
                                {"upperRight", UpperRight},
                                {"middleLeft", MiddleLeft},
                                {"middleCenter", MiddleCenter},
                                {"middleRight", MiddleRight},
                                {"lowerLeft", LowerLeft},
                                {"lowerCenter", LowerCenter},
                                {"lowerRight", LowerRight}});
}

// The base of what lays out an element's children. Switched off, it leaves them where they are, so that they can fly.
class LayoutGroup : public Component, public LayoutSource, public LayoutController {
 public:
  const Padding& GetPadding() const { return padding; }

  // These three return what the last Measure of that axis stored, and don't look at the children
  // again.
  float MinSize(Axis axis) const override { return total[int(axis)].min; }
  float PreferredSize(Axis axis) const override { return total[int(axis)].preferred; }
  float FlexibleSize(Axis axis) const override { return total[int(axis)].flexible; }

  void OnEnable() override;
  void OnDisable() override;

  // Not virtual: a subclass has its own Describe and must call this one, or padding and alignment
  // are missing from its fields.
  template <class Fields>
  void Describe(Fields& f) {
    f("padding", padding);
    f("alignment", alignment);
  }

 protected:
  std::vector<RectTransform*> Children() const;  // those that take part
  // `taken` is the size of the children with the gaps between them, but without the padding.
  float StartOffset(Axis axis, float taken) const;
  float AlignmentOn(Axis axis) const;  // 0: left or top, 1: right or bottom
  float SizeOn(Axis axis) const;       // of the element itself
  void Changed();

  Padding padding;
  ChildAlignment alignment = ChildAlignment::UpperLeft;
  // Padding is included in min and preferred, but not in flexible, which is a share and not a
  // length.
  Layout::Sizes total[2];
};

// Children in a row or a column. Room that is left goes to those that are flexible.
class LinearLayoutGroup : public LayoutGroup {
 public:
  float Spacing() const { return spacing; }
  void SetSpacing(float to);

  void Measure(Axis axis) override;
  void Arrange(Axis axis) override;

  template <class Fields>
  void Describe(Fields& f) {
    LayoutGroup::Describe(f);
    f("spacing", spacing);
    f("controlWidth", controls[0]);
    f("controlHeight", controls[1]);
    f("expandWidth", expands[0]);
    f("expandHeight", expands[1]);
    f("reverse", isReversed);
  }

 protected:
  // Protected, since the direction is fixed by the subclass and never changes afterwards.
  explicit LinearLayoutGroup(Axis main) : main(main) {}

 private:
  Layout::Sizes SizesOf(const RectTransform& child, Axis axis) const;
  void Put(RectTransform& child, Axis axis, float place, float room) const;
  void ArrangeAlong(const std::vector<RectTransform*>& children);
  void ArrangeAcross(const std::vector<RectTransform*>& children, Axis axis);

  // Measure and Arrange compare their axis with this one to choose between lining the children up
  // and fitting each one across.
  const Axis main;
  float spacing = 0;
  bool controls[2] = {false, false};  // sets the children's size; else they keep it
  // Raises a child's flexible share to at least 1; a larger share of its own stays. Without
  // control over the size, the child is only aligned inside the larger room.
  bool expands[2] = {false, false};   // every child takes a part of the room that is left
  bool isReversed = false;
};
// ExtListView looks for this type on its content to tell a row from a column, so another kind of
// group there makes it scroll vertically.
class HorizontalLayoutGroup : public LinearLayoutGroup {
 public:
  HorizontalLayoutGroup() : LinearLayoutGroup(Axis::Horizontal) {}
};
class VerticalLayoutGroup : public LinearLayoutGroup {
 public:
  VerticalLayoutGroup() : LinearLayoutGroup(Axis::Vertical) {}
};

// Cells of one size, row by row.
class GridLayoutGroup : public LayoutGroup {
 public:
  // Flexible takes as many columns as fit the width. The other two fix one count, and the other
  // count follows from the number of cells.
  enum class Constraint { Flexible, Columns, Rows };

  Vector2 CellSize() const { return cellSize; }
  Vector2 Spacing() const { return spacing; }
  void SetSpacing(Vector2 to);
  Constraint GetConstraint() const { return constraint; }
  int ConstraintCount() const { return constraintCount; }
  void SetStartAxis(Axis to);

  void Measure(Axis axis) override;
  void Arrange(Axis axis) override;

  template <class Fields>
  void Describe(Fields& f) {
    LayoutGroup::Describe(f);
    f("cellSize", cellSize);
    f("spacing", spacing);
    f("constraint", constraint);
    f("count", constraintCount);
    f("startAxis", startAxis);
  }

 private:
  // Each cell gets exactly this size, whatever the child itself wants.
  Vector2 cellSize{100}, spacing{0};
  int Columns(int cells) const;

  Constraint constraint = Constraint::Flexible;
  // Has to be above zero, as the cells are divided by it or by the columns it gives. Flexible
  // doesn't read it.
  int constraintCount = 2;
  // Horizontal fills one row after the other; Vertical fills one column after the other.
  Axis startAxis = Axis::Horizontal;
};
constexpr auto NamesOf(GridLayoutGroup::Constraint) {
  using enum GridLayoutGroup::Constraint;
  return Names<GridLayoutGroup::Constraint>({{"flexible", Flexible}, {"columns", Columns}, {"rows", Rows}});
}
constexpr auto NamesOf(Axis) { return Names<Axis>({{"horizontal", Axis::Horizontal}, {"vertical", Axis::Vertical}}); }

// Makes an element as big as its content wants to be.
class ContentSizeFitter : public Component, public LayoutController {
 public:
  // Unconstrained leaves the size of that axis as it is, so the fitter changes nothing until an
  // axis is set to another value.
  enum class Size { Unconstrained, Min, Preferred };

  void Fit(Axis axis) override;
  void OnEnable() override;
  void OnDisable() override;

  template <class Fields>
  void Describe(Fields& f) {
    f("horizontal", fits[0]);
    f("vertical", fits[1]);
  }

 private:
  Size fits[2] = {Size::Unconstrained, Size::Unconstrained};
};
constexpr auto NamesOf(ContentSizeFitter::Size) {
  using enum ContentSizeFitter::Size;
  return Names<ContentSizeFitter::Size>({{"unconstrained", Unconstrained}, {"min", Min}, {"preferred", Preferred}});
}
