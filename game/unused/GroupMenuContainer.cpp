/*
 * Fills a menu with clones of a button and works out the pages for the PageTurner beside it.
 * Changes of children or size merely set a flag; OnLateUpdate() then measures once, however many
 * changes the frame brought. CalcLayouts() picks the grid or the line, which adjusts its spacing
 * and hands step, page count and offset to the page turner. A click travels from the element to
 * the container, which passes the element's thing to the callback.
 */
#include "game/unused/GroupMenuContainer.h"

#include "engine/ui/Button.h"
#include "engine/ui/LayoutElement.h"
#include "engine/ui/LayoutGroup.h"

void GroupElement::Init(GroupMenuContainer& container, std::any thing) {
  // A second call changes nothing; otherwise one click would be reported twice.
  if (gmc) return;
  gmc = &container;
  paramenetr = std::move(thing);
  if (auto* button = Object().Find<Button>()) {
    button->OnClick.On(this, [this] {
      if (gmc) gmc->ElementClicked(paramenetr);
    });
  }
}

void GroupMenuContainer::OnCreate() {
  page = Object().Find<PageTurner>();
  // Kept because CalcLine() writes the spacing back to the group; adding to its own result would
  // widen the gaps at each pass.
  if (auto* grid = Object().Find<GridLayoutGroup>()) givenSpacing = grid->Spacing();
  else if (auto* line = Object().Find<LinearLayoutGroup>()) givenSpacing = Vector2(line->Spacing());
  resized = RectTransform::Of(Object()).OnResized.On(this, [this] { isDirty = true; });
}

void GroupMenuContainer::ClearButtons() {
  // Takes away just the children with a GroupElement, whereas Clear() destroys all of them.
  for (auto* button : Object().FindAllInChildren<GroupElement>()) button->Object().DestroyNow();
}

void GroupMenuContainer::Init(const std::vector<std::any>& entities, std::function<void(const std::any&)> callBackClick) {
  ClearButtons();
  callBack = std::move(callBackClick);
  for (auto& entity : entities) buttonBase->Object().CloneInto(&Object()).Find<GroupElement>()->Init(*this, entity);
}

void GroupMenuContainer::InitWithoutCreating(const std::vector<SceneObject*>& buttons) {
  ClearButtons();
  for (auto* button : buttons) button->SetParent(&Object(), SceneObject::Keep::PlaceInParent);
}

void GroupMenuContainer::Clear() {
  for (auto* child : Object().ChildList()) child->DestroyNow();
  if (page) page->Clear();
}

void GroupMenuContainer::OnLateUpdate() {
  // The flag is cleared before the work, since CalcLine() may set it again to ask for another try
  // in the next frame.
  if (!std::exchange(isDirty, false)) return;
  if (!page) page = Object().Find<PageTurner>();
  // The calculations below read the first child, so there has to be one.
  if (page && !Object().Children().empty()) CalcLayouts();
}

// An element of 30 in a view of 100 gives a count of 3 and a spare of 100 / 3 - 30, about 3.3 for
// each. One of 150 gives a count of 1 and no spare. `count` is declared before `spare` and must
// stay so, because `spare` is computed from it.
GroupMenuContainer::Fit::Fit(float element, float view)
    : element(element),
      view(view),
      count(element > 0 ? std::max(1, int(view / element)) : 1),
      spare(std::max(0.f, view / float(count) - element)) {}

Vector2 GroupMenuContainer::SizeOf(const RectTransform& element) {
  Vector2 size = element.Size();
  auto* wishes = element.Object().Find<LayoutElement>();
  for (int axis = 0; wishes && axis < 2; ++axis) {
    // A preferred size of -1 means that none is set, and the actual size stands for that axis.
    if (wishes->Preferred()[axis] != -1) size[axis] = wishes->Preferred()[axis];
  }
  return size;
}

void GroupMenuContainer::CalcLayouts() {
  std::vector<RectTransform*> children;
  for (auto* child : Object().ChildList()) children.push_back(&RectTransform::Of(*child));
  auto* grid = Object().Find<GridLayoutGroup>();
  // A flexible grid has no fixed number of columns or rows to count lines by, so it isn't
  // calculated here.
  if (grid && grid->GetConstraint() != GridLayoutGroup::Constraint::Flexible) return CalcGrid(*grid, int(children.size()));
  if (auto* line = Object().Find<LinearLayoutGroup>()) CalcLine(*line, children);
}

void GroupMenuContainer::CalcGrid(GridLayoutGroup& grid, int count) {
  Axis axis = grid.GetConstraint() == GridLayoutGroup::Constraint::Columns ? Axis::Vertical : Axis::Horizontal;
  int i = int(axis), across = std::max(1, grid.ConstraintCount());
  Fit fit(SizeOf(RectTransform::Of(*Object().Children().front()))[i], RectTransform::Of(Object()).Parent()->Size()[i]);
  // Rounds up: 7 elements, 3 across, make 3 lines.
  int lines = (count + across - 1) / across;
  Vector2 spacing = givenSpacing;
  // With automatic spacing the given gap is left out, because the spare room replaces it just
  // below.
  int shown = std::max(1, int(fit.view / (fit.element + (autoSpacing ? 0 : spacing[i]))));
  if (autoSpacing) spacing[i] = fit.spare;
  grid.SetSpacing(spacing);
  float step = grid.CellSize()[i] + spacing[i];
  // A page turns by one line, so 5 lines of which 3 are shown make 3 pages. The offset is the step
  // less what whole steps leave of the view: a view of 100 and a step of 40 leave 20, so it is 20.
  page->Init(step, std::max(1, lines + 1 - shown), axis, CalcOffset(fit.view, step));
}

void GroupMenuContainer::CalcLine(LinearLayoutGroup& line, const std::vector<RectTransform*>& children) {
  Axis axis = dynamic_cast<HorizontalLayoutGroup*>(&line) ? Axis::Horizontal : Axis::Vertical;
  int i = int(axis), count = int(children.size());
  Fit fit(SizeOf(*children.front())[i], RectTransform::Of(Object()).Parent()->Size()[i]);

  // The first child is the measure; if the others are as long as it is, the simpler equal steps
  // below will do.
  bool isUnequal = anywaySamePagesCount && std::ranges::any_of(children, [&](auto* child) { return child->Size()[i] != fit.element; });
  if (isUnequal) {
    std::vector<float> lengths, offsets;
    for (auto* child : children) {
      float length = SizeOf(*child)[i];
      // A length of 0 would put two pages in the same place, so nothing is passed on and the next
      // frame tries again.
      if (length <= 0) {  // not laid out yet
        isDirty = true;
        return;
      }
      lengths.push_back(length + line.Spacing());
      // Negative where the element and its gap are shorter than the view.
      offsets.push_back(lengths.back() - fit.view);
    }
    return page->Init(std::move(lengths), axis, std::move(offsets), line.Spacing(), count);
  }
  if (autoSpacing) line.SetSpacing(givenSpacing[i] + fit.spare + fit.element);
  float step = line.Spacing() + fit.element;
  page->Init(step, std::max(1, count - fit.count + 1), axis, CalcOffset(fit.view, step));
}
