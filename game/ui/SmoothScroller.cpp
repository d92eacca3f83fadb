/*
 * Glides a scroll view by damping its normalised position frame by frame, and builds paging on top
 * of that. The overloads of SmoothScrollTo lead to the one that takes a position, which replaces a
 * running glide. GetScrollState finds the element nearest to its resting place; the swipe
 * component notes its neighbours when a drag begins and chooses among them when it ends. Init has
 * to come first, as it supplies the scroll view.
 */
#include "game/ui/SmoothScroller.h"

#include "engine/animate/Damping.h"
#include "engine/base/Clock.h"
#include "engine/base/Waits.h"
#include "game/ui/ScrollRectExt.h"

TwoDirectionsSmoothScroller& TwoDirectionsSmoothScroller::Create(ScrollView& scrollRect, float smoothScrollDuration, Axis axis) {
  auto& scroller = scrollRect.Object().Add<TwoDirectionsSmoothScroller>();
  scroller.Init(scrollRect, smoothScrollDuration, axis);
  return scroller;
}

void TwoDirectionsSmoothScroller::Init(ScrollView& view, float smoothScrollDuration, Axis along) {
  scrollRect = &view;
  duration = smoothScrollDuration;
  axis = along;
}

float TwoDirectionsSmoothScroller::Padding() const {
  auto* layout = scrollRect->Content()->Object().Find<LinearLayoutGroup>();
  if (!layout) return 0;
  return axis == Axis::Vertical ? layout->GetPadding().top : layout->GetPadding().left;
}

TwoDirectionsSmoothScroller::ScrollState TwoDirectionsSmoothScroller::GetScrollState() const {
  int i = int(axis);
  std::vector<RectTransform*> items;
  for (auto& child : scrollRect->Content()->Object().Children()) {
    if (child->IsActive()) items.push_back(&RectTransform::Of(*child));
  }
  // Ascending, so in a vertical list the next element is the one above, just as a higher
  // normalised position lies further up.
  std::stable_sort(items.begin(), items.end(),
                   [i](auto* a, auto* b) { return a->Place().LocalPosition()[i] < b->Place().LocalPosition()[i]; });

  Rect view = scrollRect->ViewRect().LocalRect();
  ScrollState state;
  for (size_t n = 0; n < items.size(); ++n) {
    Rect item = items[n]->BoundsIn(scrollRect->ViewRect().Place());
    // Where its centre is when it stands at the start of the view: at the left, or at the top.
    float room = view.Size()[i] / 2 - Padding() - item.Size()[i] / 2;
    // Horizontal, with a view of 600 centred on 0, padding 20 and an item of 200: room is 180, the
    // centre belongs at -180, and the item's left edge is then 20 inside the view.
    float aligned = view.Center()[i] + (axis == Axis::Vertical ? room : -room);
    float offset = item.Center()[i] - aligned;
    // On a tie the earlier element stays the current one.
    if (state.current && std::abs(offset) >= std::abs(state.offset)) continue;
    state = {n > 0 ? items[n - 1] : nullptr, items[n], n + 1 < items.size() ? items[n + 1] : nullptr, offset};
  }
  return state;
}

void TwoDirectionsSmoothScroller::SmoothScrollTo(const RectTransform& item) {
  SmoothScrollTo(std::max(ScrollRectExt::GetNormalizedPosition(*scrollRect, item, Padding(), axis), 0.f));
}

void TwoDirectionsSmoothScroller::SmoothScrollTo(int index) {
  // The index counts inactive children too, unlike the list in GetScrollState(). at() throws if it
  // is out of range.
  SmoothScrollTo(RectTransform::Of(*scrollRect->Content()->Object().Children().at(size_t(index))));
}

void TwoDirectionsSmoothScroller::SmoothScrollTo(float normalizedPosition) {
  gliding.Stop();
  // While the component is not on, the position is set at once.
  if (IsOn()) gliding = Start(Glide(normalizedPosition));
  else scrollRect->SetNormalizedPosition(normalizedPosition, axis);
}

// What is seen whole rests. It may become so on the way.
Routine TwoDirectionsSmoothScroller::Glide(float target) {
  int i = int(axis);
  float velocity = 0;
  // Asked again on each frame, so a drag, or content that has come to fit, ends the glide midway.
  while (!scrollRect->IsDragging() && scrollRect->Content()->Size()[i] > scrollRect->ViewRect().Size()[i]) {
    float now = scrollRect->NormalizedPosition()[i];
    // Damping only creeps up on its target; within this distance the last bit is jumped.
    if (std::abs(now - target) <= NormalizedPositionEpsilon) {
      scrollRect->SetNormalizedPosition(target, axis);
      co_return;
    }
    scrollRect->SetNormalizedPosition(SmoothDamp(now, target, velocity, duration, FrameTime::Delta()), axis);
    co_await NextFrame();
  }
}

void TwoDirectionsSmoothScroller::SmoothScrollContent(ScrollDirection direction) {
  ScrollState state = GetScrollState();
  // A tolerance of a thousandth of the content, 2 units for 2000, so that an element counts as in
  // place despite small remainders. Without a neighbour on that side, the current element is the
  // target.
  float threshold = scrollRect->Content()->Size()[int(axis)] * 0.001f;
  bool isForward = direction == ScrollDirection::Forward;
  RectTransform* target = isForward ? state.next : state.previous;
  // One that stands beside its place takes that first.
  if (!target || (isForward ? state.offset > threshold : state.offset < -threshold)) target = state.current;
  if (target) SmoothScrollTo(*target);
}

bool TwoDirectionsSmoothScroller::IsCanSmoothScroll(ScrollDirection direction) const {
  if (scrollRect->Content()->Object().Children().size() < 2) return false;
  float position = scrollRect->NormalizedPosition()[int(axis)];
  return direction == ScrollDirection::Forward ? position < 1 - NormalizedPositionEpsilon : position > NormalizedPositionEpsilon;
}

void HorizontalSwipeRect::OnCreate() {
  scrollRect = Object().Find<ScrollView>();
  scrollRect->SetHorizontal(true);
  scroller = &TwoDirectionsSmoothScroller::Create(*scrollRect, 0.12f, Axis::Horizontal);
}

void HorizontalSwipeRect::OnUpdate() {
  bool isDragging = scrollRect->IsDragging();
  // The exchange stores the new state while comparing, so what follows runs once when a drag
  // begins and once when it ends.
  if (isDragging == std::exchange(wasDragging, isDragging)) return;
  if (!isDragging) return Settle();
  // The neighbours are noted now because by the release the nearest element may already be the
  // next one, and a swipe would then turn two pages.
  auto state = scroller->GetScrollState();
  oldPreviousItem = state.previous;
  oldNextItem = state.next;
}

void HorizontalSwipeRect::Settle() {
  float speed = scrollRect->Velocity().x;
  // Content that moves right uncovers what is on the left: a speed of 300 picks the previous
  // element, -300 the next, and 100 neither.
  RectTransform* target = speed > MIN_SWIPE_VELOCITY_UNITS    ? oldPreviousItem.Get()
                          : speed < -MIN_SWIPE_VELOCITY_UNITS ? oldNextItem.Get()
                                                              : nullptr;
  // Also catches a quick swipe beyond the first or last element, where there is no neighbour.
  if (!target) target = scroller->GetScrollState().current;
  if (target) SmoothScrollTo(target->Object().SiblingIndex());
}

void HorizontalSwipeRect::SmoothScrollTo(int index) {
  scroller->SmoothScrollTo(index);
  // Sent on each call, without waiting for the glide to arrive, and also when the index is the
  // same as before.
  currentItemChangeSubject.Next(index);
}
