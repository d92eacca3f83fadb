/*
 * Collects elements whose arrangement is out of date and rebuilds them in the frame's layout
 * phase. Changed climbs to the topmost element that has to be arranged again and queues it, and
 * RebuildChanged works through the queue with RebuildNow. For each axis, sizes are measured from
 * the leaves up, then places are given from the root down.
 */
#include "engine/ui/Layout.h"

#include "engine/scene/Frame.h"

namespace {

std::vector<Ref<RectTransform>> changed;
RectTransform* rebuilding = nullptr;

// Runs at the end of the frame's late part, from the first change on.
struct Turn : Living {
  Turn() { Frame::At(Frame::Phase::Layout).On(this, &Layout::RebuildChanged); }
};

template <class Part, class Call>
void ForEach(const SceneObject& object, Call call) {
  for (auto& component : object.Components()) {
    if (!component->IsOn()) continue;
    if (auto* part = dynamic_cast<Part*>(component.get())) call(*part);
  }
}

}  // namespace

void Layout::AddController(Component& controller, int count) {
  auto& element = RectTransform::Of(controller.Object());
  element.layoutControllers += count;
  Changed(element);
}

void Layout::Changed(RectTransform& element) {
  if (rebuilding && rebuilding->Object().Contains(element.Object())) return;  // its turn comes
  RectTransform* top = element.layoutControllers > 0 ? &element : nullptr;
  // Climbs while the parents have controllers: a label in a row in a list in a plain panel queues
  // the list, and nothing is queued if no controller is met.
  for (auto* above = element.Parent(); above && above->layoutControllers > 0; above = above->Parent()) top = above;
  if (!top) return;
  static Turn turn;
  if (std::ranges::find(changed, top) == changed.end()) changed.push_back(top);
}

void Layout::RebuildChanged() {
  // What is arranged can change others by its events, but not for ever.
  for (int round = 0; round < 10 && !changed.empty(); ++round) {
    // The queue is swapped out, since a rebuild may add to it while the loop runs. What is left
    // after ten rounds waits for the next turn.
    for (auto& element : std::exchange(changed, {})) {
      if (element && element->Object().IsActiveInTree()) RebuildNow(*element);
    }
  }
}

void Layout::RebuildNow(RectTransform& element) {
  struct Rebuilding {
    // Put back on leaving, so that a nested rebuild gives the outer one its mark again.
    RectTransform* outer;
    ~Rebuilding() { rebuilding = outer; }
  } now{std::exchange(rebuilding, &element)};
  // Width is finished before height is measured, because the height of a wrapped text depends on
  // it.
  for (Axis axis : {Axis::Horizontal, Axis::Vertical}) {
    Measure(element.Object(), axis);
    Arrange(element.Object(), axis);
  }
}

void Layout::Measure(SceneObject& object, Axis axis) {
  for (auto& child : object.Children()) {
    if (child->IsActive()) Measure(*child, axis);
  }
  ForEach<LayoutSource>(object, [&](LayoutSource& source) { source.Measure(axis); });
  ForEach<LayoutController>(object, [&](LayoutController& controller) { controller.Fit(axis); });
}

void Layout::Arrange(SceneObject& object, Axis axis) {
  ForEach<LayoutController>(object, [&](LayoutController& controller) { controller.Arrange(axis); });
  for (auto& child : object.Children()) {
    if (child->IsActive()) Arrange(*child, axis);
  }
}

Layout::Sizes Layout::SizesOf(const RectTransform& element, Axis axis) {
  struct Wish {
    float value = 0;
    int priority = INT32_MIN;

    void Hear(float wanted, int from) {
      // A source that says nothing does not shut out a lower one: -1 at priority 2 and 40 at 0
      // give 40. At equal priority the larger wins.
      if (wanted < 0 || from < priority) return;
      value = from == priority ? std::max(value, wanted) : wanted;
      priority = from;
    }
  } min, preferred, flexible;
  ForEach<LayoutSource>(element.Object(), [&](LayoutSource& source) {
    int priority = source.LayoutPriority();
    min.Hear(source.MinSize(axis), priority);
    preferred.Hear(source.PreferredSize(axis), priority);
    flexible.Hear(source.FlexibleSize(axis), priority);
  });
  // Preferred is at least the minimum: 40 with a minimum of 50 gives 50. With no wishes all three
  // are 0.
  return {min.value, std::max(min.value, preferred.value), flexible.value};
}
