/*
 * Moves content behind a view rectangle by drag, wheel, scrollbar or code. Input handlers place
 * the content straight away; the late update then rebuilds changed layouts, measures the speed of
 * a drag or glides on, and refreshes the bars and raises the event if anything changed. OffsetInto
 * is the common judge of the ends: it compares the two bounds, both in the view's space, so
 * UpdateBounds has to run after a move and before the next question.
 */
#include "engine/ui/ScrollView.h"

#include "engine/animate/Damping.h"
#include "engine/base/Clock.h"
#include "engine/ui/Layout.h"

namespace {

// Beyond its end the content follows the finger less and less, and never by more than the view is long.
float Rubber(float pulled, float view) {
  if (view <= 0) return 0;
  // The result has the sign of the pull. In a view of 110, a pull of 200 gives 200 * 0.55 / 110 =
  // 1, so (1 - 1/2) * 110 = 55.
  return std::copysign((1 - 1 / (std::abs(pulled) * 0.55f / view + 1)) * view, pulled);
}

}  // namespace

RectTransform& ScrollView::ViewRect() const { return viewport ? *viewport : RectTransform::Of(Object()); }

void ScrollView::OnCreate() {
  for (Axis axis : {Axis::Horizontal, Axis::Vertical}) {
    auto& bar = bars[int(axis)].bar;
    if (bar) bar->OnValueChanged.On(this, [this, axis](float value) { FollowBar(axis, value); });
  }
}

void ScrollView::OnDisable() {
  isDragging = false;
  velocity = Vector2(0);
}

void ScrollView::SetContentPosition(Vector2 anchored) {
  if (!content) return;
  Vector2 now = content->AnchoredPosition();
  for (int axis = 0; axis < 2; ++axis) {
    if (!IsFree(axis)) anchored[axis] = now[axis];
  }
  if (anchored == now) return;
  content->SetAnchoredPosition(anchored);
  UpdateBounds();
}

void ScrollView::UpdateBounds() {
  viewBounds = ViewRect().LocalRect();
  contentBounds = content ? content->BoundsIn(ViewRect().Place()) : Rect{};
  if (!content) return;
  // Content that is smaller than the view rests where its pivot holds it.
  Vector2 low = contentBounds.Min(), size = contentBounds.Size();
  // Widens the bounds to the view's size, split by the pivot. Content 60 tall in a view of 100
  // with its pivot at the top gets all 40 below it, so it rests at the upper edge.
  Vector2 missing = glm::max(viewBounds.Size() - size, Vector2(0));
  contentBounds = Rect::Between(low - missing * content->Pivot(), low + size + missing * (Vector2(1) - content->Pivot()));
}

Vector2 ScrollView::OffsetInto(Vector2 moved) const {
  Vector2 offset(0);
  if (movement == Movement::Unrestricted) return offset;
  for (int axis = 0; axis < 2; ++axis) {
    if (!IsFree(axis)) continue;
    // A negative `below` is a gap at the low end, a positive `above` one at the high end. View 0
    // to 100 and content 20 to 300 give below = -20, which is the way back.
    float low = contentBounds.Min()[axis] + moved[axis], high = contentBounds.Max()[axis] + moved[axis];
    float below = viewBounds.Min()[axis] - low, above = viewBounds.Max()[axis] - high;
    // The beginning of a list wins: its left, or its upper edge.
    bool firstHigh = axis == 1;
    if (firstHigh ? above > 0.001f : below < -0.001f) offset[axis] = firstHigh ? above : below;
    else if (firstHigh ? below < -0.001f : above > 0.001f) offset[axis] = firstHigh ? below : above;
  }
  return offset;
}

void ScrollView::OnDragPrepared(const PointerEvent&) { velocity = Vector2(0); }

void ScrollView::OnDragBegin(const PointerEvent& event) {
  if (!IsOn() || !content) return;
  UpdateBounds();
  pointerStart = ViewRect().FromScreen(event.position);
  contentStart = content->AnchoredPosition();
  isDragging = true;
}

void ScrollView::OnDrag(const PointerEvent& event) {
  if (!isDragging || !IsOn() || !content) return;
  UpdateBounds();
  // Counted from where the drag began, not from the last event, so the resistance applied below
  // does not add up.
  Vector2 position = contentStart + ViewRect().FromScreen(event.position) - pointerStart;
  Vector2 offset = OffsetInto(position - content->AnchoredPosition());
  position += offset;
  if (movement == Movement::Elastic) {
    // The position is at the edge now and the offset points back inside, so taking off its rubber
    // share lets part of the pull show. Pulled 200 too far right in a view of 110, the content
    // stands 55 beyond the edge.
    position -= Vector2(Rubber(offset.x, viewBounds.width), Rubber(offset.y, viewBounds.height));
  }
  SetContentPosition(position);
}

void ScrollView::OnDragEnd(const PointerEvent&) { isDragging = false; }

void ScrollView::OnWheel(const PointerEvent& event) {
  float notch = horizontal ? 160 : 40;                           // half a card, or a line
  Vector2 delta(-event.wheel.x * notch, event.wheel.y * notch);  // down and right go on
  if (vertical && !horizontal && delta.y == 0) delta.y = delta.x;
  if (horizontal && !vertical && delta.x == 0) delta.x = delta.y;
  OnScroll(delta);
}

void ScrollView::OnScroll(Vector2 delta) {
  if (!IsOn() || !content) return;
  UpdateBounds();
  Vector2 by = Vector2(delta.x, -delta.y) * scrollSensitivity;
  // Elastic content may overshoot here; Glide brings it back.
  if (movement == Movement::Clamped) by += OffsetInto(by);
  SetContentPosition(content->AnchoredPosition() + by);
}

void ScrollView::OnLateUpdate() {
  if (!content) return;
  Layout::RebuildChanged();
  UpdateBounds();
  float seconds = FrameTime::UnscaledDelta();
  if (isDragging && inertia && seconds > 0) {
    Vector2 measured = (content->AnchoredPosition() - previousPosition) / seconds;
    // Blends the measured speed in by frame time, a fifth at 0.02 seconds, so one uneven frame
    // does not decide the glide after release.
    velocity = glm::mix(velocity, measured, std::min(seconds * 10, 1.f));
  }
  if (!isDragging && seconds > 0) Glide(seconds);
  ShowBars();
  bool hasMoved = viewBounds != previousViewBounds || contentBounds != previousContentBounds ||
                  content->AnchoredPosition() != previousPosition || velocity != Vector2(0);
  if (!hasMoved) return;
  UpdateScrollbars(OffsetInto(Vector2(0)));
  // Remembered before the event, so that content moved by a listener counts as moved in the next
  // update.
  RememberState();
  OnValueChanged.Raise(NormalizedPosition());
}

void ScrollView::Glide(float seconds) {
  Vector2 offset = OffsetInto(Vector2(0));
  if (offset == Vector2(0) && velocity == Vector2(0)) return;
  Vector2 position = content->AnchoredPosition();
  for (int axis = 0; axis < 2; ++axis) {
    if (movement == Movement::Elastic && offset[axis] != 0) {
      position[axis] = SmoothDamp(position[axis], position[axis] + offset[axis], velocity[axis], elasticity, seconds);
    } else if (inertia) {
      // A power of the time makes the slowing independent of the frame rate: at 0.135, a speed of
      // 1000 is 135 after a second, however many frames that took.
      velocity[axis] *= std::pow(decelerationRate, seconds);
      position[axis] += velocity[axis] * seconds;
    } else {
      velocity[axis] = 0;
    }
    // Less than one unit a second counts as rest, which lets the late update stop raising its
    // event.
    if (std::abs(velocity[axis]) < 1) velocity[axis] = 0;
  }
  if (movement == Movement::Clamped) position += OffsetInto(position - content->AnchoredPosition());
  SetContentPosition(position);
}

void ScrollView::RememberState() {
  previousPosition = content ? content->AnchoredPosition() : Vector2(0);
  previousViewBounds = viewBounds;
  previousContentBounds = contentBounds;
}

Vector2 ScrollView::NormalizedPosition() {
  UpdateBounds();
  return Normalized(contentBounds);
}

Vector2 ScrollView::Normalized(Rect whole) const {
  Vector2 normalized;
  for (int axis = 0; axis < 2; ++axis) {
    float hidden = whole.Size()[axis] - viewBounds.Size()[axis];
    float before = viewBounds.Min()[axis] - whole.Min()[axis];
    normalized[axis] = hidden > 0.01f ? before / hidden : before > 0 ? 1 : 0;
  }
  return normalized;
}

void ScrollView::SetNormalizedPosition(Vector2 to) {
  SetNormalizedPosition(to.x, Axis::Horizontal);
  SetNormalizedPosition(to.y, Axis::Vertical);
}

void ScrollView::SetNormalizedPosition(float to, Axis axis) {
  if (!content) return;
  Layout::RebuildChanged();
  UpdateBounds();
  int i = int(axis);
  float hidden = contentBounds.Size()[i] - viewBounds.Size()[i];
  Vector2 position = content->AnchoredPosition();
  // With content of 300 in a view of 100, 0.25 puts the content's low end 50 before the view's.
  // This goes past SetContentPosition, so it also moves an axis that is not free.
  position[i] += viewBounds.Min()[i] - to * hidden - contentBounds.Min()[i];
  velocity[i] = 0;
  content->SetAnchoredPosition(position);
  UpdateBounds();
}

void ScrollView::FollowBar(Axis axis, float value) { SetNormalizedPosition(value, axis); }

void ScrollView::UpdateScrollbars(Vector2 offset) {
  Vector2 normalized = NormalizedPosition();
  for (int axis = 0; axis < 2; ++axis) {
    auto& bar = bars[axis].bar;
    if (!bar) continue;
    float whole = contentBounds.Size()[axis];
    // Pulled beyond the end, the handle shrinks: view 100, content 400 and a pull of 20 give 0.2
    // in place of 0.25.
    bar->SetHandleSize(whole > 0 ? (viewBounds.Size()[axis] - std::abs(offset[axis])) / whole : 1);
    // An event here would come back through FollowBar and stop the glide.
    bar->SetWithoutEvent(normalized[axis]);
  }
}

void ScrollView::ShowBars() {
  for (int axis = 0; axis < 2; ++axis) {
    auto& [bar, visibility, spacing] = bars[axis];
    if (!bar || visibility == BarVisibility::Permanent) continue;
    bool isNeeded = content->Size()[axis] > ViewRect().Size()[axis] + 0.01f;
    // The bar's activity also records whether its room is taken from the viewport, so the room
    // changes once per switch. The viewport's starting rectangle has to match the bar's starting
    // activity.
    if (bar->Object().IsActive() == isNeeded) continue;
    bar->Object().SetActive(isNeeded);
    if (visibility != BarVisibility::AutoHideAndExpandViewport || !viewport) continue;
    // A vertical bar stands at the right of the viewport, a horizontal one below it.
    float room = (RectTransform::Of(bar->Object()).Size()[1 - axis] + spacing) * (isNeeded ? 1.f : -1.f);
    Vector2 size = viewport->SizeDelta(), place = viewport->AnchoredPosition();
    size[1 - axis] -= room;
    // Shifts the pivot so that the edge away from the bar stays: room 20 and pivot 0.5 turn a
    // width of 200 into 180 and move the place left by 10.
    place[1 - axis] += axis == 1 ? -room * (1 - viewport->Pivot().x) : room * (1 - viewport->Pivot().y);
    viewport->SetSizeDelta(size);
    viewport->SetAnchoredPosition(place);
  }
}
