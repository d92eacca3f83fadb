/*
 * Places the children of an element in a row, a column or a grid, and sizes an element to its
 * content. Measure gathers what the children want into total, and Arrange shares out the room that
 * the element really has. A linear group reads total when it arranges its main axis, so Measure of
 * that axis has to come first. Across that axis, and in a grid, Arrange works the sizes out again.
 * The setters store a value and leave the rest to Layout::Changed.
 */
#include "engine/ui/LayoutGroup.h"

#include "engine/ui/LayoutElement.h"

void LayoutGroup::OnEnable() { Layout::AddController(*this, 1); }
void LayoutGroup::OnDisable() { Layout::AddController(*this, -1); }
void LayoutGroup::Changed() { Layout::Changed(RectTransform::Of(Object())); }

std::vector<RectTransform*> LayoutGroup::Children() const {
  std::vector<RectTransform*> all;
  for (auto& child : Object().Children()) {
    auto* element = child->Find<LayoutElement>();
    if (!child->IsActive() || (element && element->IsOn() && element->IgnoresLayout())) continue;
    // The order of the children is the order of their places. One without a RectTransform has
    // nothing to place and is left out.
    if (auto* frame = child->Find<RectTransform>()) all.push_back(frame);
  }
  return all;
}

// The enum runs through three columns in each of three rows. MiddleRight is 5: 5 % 3 = 2 gives 1
// for the right edge, 5 / 3 = 1 gives 0.5 for the middle.
float LayoutGroup::AlignmentOn(Axis axis) const { return float(axis == Axis::Horizontal ? int(alignment) % 3 : int(alignment) / 3) / 2; }

float LayoutGroup::SizeOn(Axis axis) const { return RectTransform::Of(Object()).Size()[int(axis)]; }

float LayoutGroup::StartOffset(Axis axis, float taken) const {
  // Negative when the children need more than there is; the overflow is then split by the same
  // alignment. With a size of 100, padding of 10 on both sides and 60 taken, 20 is left, and
  // centred children start at 10 + 10 = 20.
  float left = SizeOn(axis) - taken - padding.Along(axis);
  return (axis == Axis::Horizontal ? padding.left : padding.top) + left * AlignmentOn(axis);
}

void LinearLayoutGroup::SetSpacing(float to) {
  spacing = to;
  Changed();
}

Layout::Sizes LinearLayoutGroup::SizesOf(const RectTransform& child, Axis axis) const {
  float size = child.Size()[int(axis)];
  // A child whose size isn't controlled counts with the size it has now, which can neither shrink
  // nor grow.
  Layout::Sizes sizes = controls[int(axis)] ? Layout::SizesOf(child, axis) : Layout::Sizes{size, size, 0};
  if (expands[int(axis)]) sizes.flexible = std::max(sizes.flexible, 1.f);
  return sizes;
}

void LinearLayoutGroup::Measure(Axis axis) {
  auto children = Children();
  Layout::Sizes all;
  for (auto* child : children) {
    Layout::Sizes one = SizesOf(*child, axis);
    if (axis == main) {
      // Along the main axis the wishes add up; across it the largest one decides.
      all = {all.min + one.min, all.preferred + one.preferred, all.flexible + one.flexible};
    } else {
      all = {std::max(all.min, one.min), std::max(all.preferred, one.preferred), std::max(all.flexible, one.flexible)};
    }
  }
  float around = padding.Along(axis);
  // There is one gap fewer than children. The check for empty matters because size() is unsigned,
  // and 0 - 1 would wrap to a huge number.
  if (axis == main && !children.empty()) around += spacing * float(children.size() - 1);
  total[int(axis)] = {all.min + around, all.preferred + around, all.flexible};
}

void LinearLayoutGroup::Arrange(Axis axis) {
  auto children = Children();
  if (axis == main) ArrangeAlong(children);
  else ArrangeAcross(children, axis);
}

void LinearLayoutGroup::ArrangeAlong(const std::vector<RectTransform*>& inOrder) {
  // A copy, so that reversing it leaves the caller's order alone.
  auto children = inOrder;
  if (isReversed) std::ranges::reverse(children);
  auto& [min, preferred, flexible] = total[int(main)];
  float size = SizeOn(main);
  float left = std::max(size - preferred, 0.f);
  // Too little room takes from all what they have above their minimum.
  float wish = preferred > min ? std::clamp((size - min) / (preferred - min), 0.f, 1.f) : 0;
  // Flexible children use up what is left, so they start right at the padding. Otherwise the block
  // is aligned; min and preferred include the padding, which StartOffset takes off itself, so it
  // is subtracted here.
  float place = flexible > 0 ? (main == Axis::Horizontal ? padding.left : padding.top)
                             : StartOffset(main, std::clamp(size, min, std::max(min, preferred)) - padding.Along(main));
  for (auto* child : children) {
    Layout::Sizes sizes = SizesOf(*child, main);
    // Halfway between both totals, a child with a minimum of 50 and a preferred size of 100 gets
    // 75. With 60 left over, one that holds 1 of 3 flexible parts gets 20 more.
    float room = std::lerp(sizes.min, sizes.preferred, wish) + (flexible > 0 ? left * sizes.flexible / flexible : 0);
    Put(*child, main, place, room);
    place += room + spacing;
  }
}

void LinearLayoutGroup::ArrangeAcross(const std::vector<RectTransform*>& children, Axis axis) {
  float inside = SizeOn(axis) - padding.Along(axis);
  for (auto* child : children) {
    Layout::Sizes sizes = SizesOf(*child, axis);
    // With 80 inside, a child that wants 20 to 50 gets 50, or all 80 if it is flexible. The inner
    // max keeps the upper bound from falling below the lower one, which std::clamp demands.
    float room = std::clamp(inside, sizes.min, std::max(sizes.min, sizes.flexible > 0 ? inside : sizes.preferred));
    Put(*child, axis, StartOffset(axis, room), room);
  }
}

// Puts a child into its room, as big as the room or as big as it is.
void LinearLayoutGroup::Put(RectTransform& child, Axis axis, float place, float room) const {
  float size = controls[int(axis)] ? room : child.Size()[int(axis)];
  child.SetInset(axis, place + (room - size) * AlignmentOn(axis), size);
}

void GridLayoutGroup::SetStartAxis(Axis to) {
  startAxis = to;
  Changed();
}

void GridLayoutGroup::SetSpacing(Vector2 to) {
  spacing = to;
  Changed();
}

int GridLayoutGroup::Columns(int cells) const {
  if (constraint == Constraint::Columns) return constraintCount;
  // Rounds up: 7 cells in 3 rows need 3 columns.
  if (constraint == Constraint::Rows) return (cells + constraintCount - 1) / constraintCount;
  float inside = SizeOn(Axis::Horizontal) - padding.Along(Axis::Horizontal);
  // The last cell has no gap after it, so one gap is added before dividing: 320 inside with cells
  // of 100 and gaps of 10 gives 330 / 110 = 3. The small extra keeps a rounding error from costing
  // a column.
  return std::max(1, int((inside + spacing.x + 0.001f) / (cellSize.x + spacing.x)));
}

void GridLayoutGroup::Measure(Axis axis) {
  int cells = int(Children().size());
  auto sizeOf = [&](int count) {
    int i = int(axis);
    return padding.Along(axis) + float(count) * (cellSize[i] + spacing[i]) - (count > 0 ? spacing[i] : 0);
  };
  int columns = Columns(cells);
  if (axis == Axis::Vertical) {
    // The height follows from the columns, which may depend on the current width, so the width has
    // to be settled first.
    float height = sizeOf((cells + columns - 1) / columns);
    total[1] = {height, height, -1};
  } else if (constraint == Constraint::Flexible) {
    // One column is enough at the least; preferred is a grid that is about square, so 10 cells ask
    // for 4 columns.
    total[0] = {sizeOf(1), sizeOf(int(std::ceil(std::sqrt(float(cells))))), -1};
  } else {
    total[0] = {sizeOf(columns), sizeOf(columns), -1};
  }
}

void GridLayoutGroup::Arrange(Axis axis) {
  auto children = Children();
  int cells = int(children.size());
  if (cells == 0) return;
  int columns = Columns(cells), rows = (cells + columns - 1) / columns;
  // Two cells in a grid of five columns are aligned as a block of two.
  int shown = std::min(axis == Axis::Horizontal ? columns : rows, cells);
  int i = int(axis);
  float start = StartOffset(axis, float(shown) * (cellSize[i] + spacing[i]) - spacing[i]);
  for (int n = 0; n < cells; ++n) {
    bool alongRows = startAxis == Axis::Horizontal;
    // With 5 cells in 3 columns and 2 rows, cell 3 stands in column 0 of row 1 when filled along
    // rows, but in column 1 of row 1 when filled along columns.
    int column = alongRows ? n % columns : n / rows, row = alongRows ? n / columns : n % rows;
    int place = axis == Axis::Horizontal ? column : row;
    children[size_t(n)]->SetInset(axis, start + float(place) * (cellSize[i] + spacing[i]), cellSize[i]);
  }
}

void ContentSizeFitter::Fit(Axis axis) {
  Size size = fits[int(axis)];
  if (size == Size::Unconstrained) return;
  auto& frame = RectTransform::Of(Object());
  Layout::Sizes wishes = Layout::SizesOf(frame, axis);
  frame.SetSize(axis, size == Size::Min ? wishes.min : wishes.preferred);
}

void ContentSizeFitter::OnEnable() { Layout::AddController(*this, 1); }
void ContentSizeFitter::OnDisable() { Layout::AddController(*this, -1); }
