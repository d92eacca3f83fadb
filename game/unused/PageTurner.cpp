/*
 * Moves a strip of elements page by page. Init() turns sizes into two lists of places, one for
 * each hold position, and all later movement looks up its target in the list that curHoldPosition
 * selects. A drag moves the strip directly; letting go leads to MoveToPage(), which eases to a
 * page, or to a fling that OnUpdate() slows down until it too ends in MoveToPage(). Moves
 * requested before the first Init() wait for it. PageContainer is separate: it slides two whole
 * pages at a time, and each PageSide reports when it has arrived.
 */
#include "game/unused/PageTurner.h"

#include "engine/animate/Damping.h"
#include "engine/base/Clock.h"
#include "engine/base/Waits.h"
#include "engine/ui/Canvas.h"

namespace {

constexpr float leastPower = 0.5f;  // with less a strip doesn't glide on

}  // namespace

void PageTurner::Init(float widthInElement, int elementsCount, Axis moveAxis, float offset) {
  Recalculate({false, {widthInElement}, {offset}, 0}, moveAxis, elementsCount);
}

void PageTurner::Init(std::vector<float> widthInElements, Axis moveAxis, std::vector<float> offsets, float spacing, int steps) {
  Recalculate({true, std::move(widthInElements), std::move(offsets), spacing}, moveAxis, steps);
}

void PageTurner::RemoveAndAddPage(size_t index, float width, float offset) {
  if (pagingBaseInfo.IsDiffElements) {
    // at() throws for an index that Init() gave no element for. With equal sizes the values are
    // ignored and the places are just computed again.
    pagingBaseInfo.WidthInElements.at(index) = width;
    pagingBaseInfo.Offsets.at(index) = offset;
  }
  RecalcPage();
}

void PageTurner::Recalculate(PagingBaseInfo info, Axis moveAxis, int steps) {
  axis = moveAxis;
  // Taken once, because at a later Init() the strip may stand on another page, and that place
  // would pass for the first.
  if (!start) start = Object().Find<RectTransform>()->AnchoredPosition();
  pagingBaseInfo = std::move(info);
  stepsCount = steps;
  RecalcPage();
}

void PageTurner::RecalcPage() {
  if (!start) return;
  auto& [isDiff, widths, offsets, spacing] = pagingBaseInfo;
  Places first, last;
  float place = (*start)[int(axis)];
  int count = isDiff ? std::min(stepsCount, int(widths.size())) : stepsCount;
  for (int i = 0; i < count; ++i) {
    size_t element = isDiff ? size_t(i) : 0;
    // With equal sizes the offset has the step taken off. For a horizontal strip from 0 with step
    // 40 and offset 20, the first places are 0, -40, -80 and the last ones 20, -20, -60.
    float beyondView = offsets[element] - (isDiff ? 0 : widths[element]);
    if (isDiff) beyondView += 1 - (axis == Axis::Vertical ? spacing : 0);
    first.push_back(place);
    last.push_back(place + Way() * beyondView);
    place += Way() * widths[element];
  }
  // Even an empty strip gets one place, since front(), back() and the clamp in GetPosByIndex()
  // need one.
  if (first.empty()) first = last = {place};
  pages[int(HoldPosition::First)] = std::move(first);
  pages[int(HoldPosition::Last)] = std::move(last);
  if (fadeContainer) fadeContainer->Init(curHoldPosition);
  // Runs after the places are stored, as the waiting move reads them, and is emptied first so that
  // it runs once.
  if (auto waiting = std::exchange(afterRecalculation, {})) waiting();
  OnRecalculated.Raise();
}

float PageTurner::Place() const { return Object().Find<RectTransform>()->AnchoredPosition()[int(axis)]; }

void PageTurner::Put(float place) {
  auto& frame = *Object().Find<RectTransform>();
  Vector2 to = frame.AnchoredPosition();
  to[int(axis)] = place;
  frame.SetAnchoredPosition(to);
}

// curStep isn't reset when the strip gets shorter; the clamp makes an old index mean the last
// page.
float PageTurner::GetPosByIndex(int index) const { return Pages()[size_t(std::clamp(index, 0, int(Pages().size()) - 1))]; }

int PageTurner::FindClosestPageBy(float value) const {
  auto distance = [value](float a, float b) { return std::abs(a - value) < std::abs(b - value); };
  // Of two pages equally near, the earlier one wins.
  return int(std::ranges::min_element(Pages(), distance) - Pages().begin());
}

// Measured from where the current page belongs plus the way dragged, not from where the strip is
// at the moment.
int PageTurner::Nearest() const { return FindClosestPageBy(GetPosByIndex(curStep) + imaginaryDelta); }

float PageTurner::UnitsPerPixel() const {
  auto* canvas = Canvas::Of(*Object().Find<RectTransform>());
  return canvas ? 1 / canvas->ScaleFactor() : 1;
}

void PageTurner::OnDragBegin(const PointerEvent&) {
  if (!active || !start) return;
  // Clearing curPower ends a fling, and StopElastic() below ends an easing move; either would go
  // on moving the strip against the finger.
  realDelta = curPower = deltaMove = imaginaryDelta = 0;
  startPoint = Place();
  startDragTime = FrameTime::Unscaled();
  StopElastic();
}

// What the strip follows of the finger: beyond its ends less and less, and never by more than the view is long.
float PageTurner::Banded(float delta) const {
  float target = startPoint + realDelta * UnitsPerPixel();
  // Horizontal places fall towards later pages and vertical ones rise, hence the sorting.
  auto [low, high] = std::minmax(Pages().front(), Pages().back());
  float end = std::clamp(target, low, high);
  if (end == target) return delta;
  float view = Object().Find<RectTransform>()->Parent()->Size()[int(axis)], beyond = std::abs(target - end);
  // With a view of 100, a pull of 100 beyond the end moves the strip by about 35, and no pull gets
  // it past 100.
  float pulled = view > 0 ? (1 - 1 / (beyond * 0.55f / view + 1)) * view : 0;
  // The way from the present place to the wanted one, turned back into pixels because OnDrag()
  // counts in them.
  return (end + std::copysign(pulled, target - end) - Place()) / UnitsPerPixel();
}

void PageTurner::OnDrag(const PointerEvent& event) {
  if (!active || !start) return;
  float delta = event.delta[int(axis)];
  if (delta == 0) return;
  // Turning back starts the count afresh, so that at the end the last direction decides and not
  // the sum of both.
  if (delta * deltaMove < 0) deltaMove = 0;
  // The raw movement has to be added before Banded(), which works out its target from the sum.
  realDelta += delta;
  delta = Banded(delta);
  deltaMove += delta;
  imaginaryDelta += delta * UnitsPerPixel();
  Put(startPoint + imaginaryDelta);
  OnGoImaginary.Raise(Nearest());
}

void PageTurner::OnDragEnd(const PointerEvent&) {
  if (!active || !start) return;
  if (verisonOfDrag == DragVersion::OneByOne) {
    // Way() makes later pages positive on both axes: 60 pixels to the left on a horizontal strip
    // are 60 onward, more than the default 50, and go one page on.
    float onward = deltaMove * Way();
    return MoveToPage(curStep + (onward > PixesDeltaToStep) - (onward < -PixesDeltaToStep));
  }
  float seconds = float(FrameTime::Unscaled() - startDragTime);
  bool isQuick = seconds > 0 && seconds < DragEndMaxTime;
  // A drag that took too long has speed 0, so it falls through to the nearest page.
  float speed = isQuick ? deltaMove / seconds : 0;
  // 600 pixels in 0.25 seconds are 2400 a second; divided by the default 800 that skips 3 pages.
  // Fractions are dropped, so 2.9 skips 2.
  if (float skipped = speed / float(DragEndPowerCoef); verisonOfDrag == DragVersion::Long && std::abs(skipped) > 0.25f) {
    return MoveToPage(curStep + int(skipped * Way()));
  }
  if (float power = speed / 30; verisonOfDrag == DragVersion::Inertial && std::abs(power) > leastPower) return DoInertialScroll(power);
  MoveToPage(Nearest());
}

void PageTurner::OnUpdate() {
  if (std::abs(curPower) <= leastPower || !start) return;
  float sixtieths = FrameTime::UnscaledDelta() * 60;
  // The power makes the slowing independent of the frame rate: a frame of a thirtieth of a second
  // counts as two steps, 0.98 * 0.98 = 0.9604.
  curPower *= std::pow(friction, sixtieths);
  float place = Place() + curPower * sixtieths;
  // The strip ends where its first page begins or where its last one ends, whichever is farther out.
  const auto &first = pages[int(HoldPosition::First)], &last = pages[int(HoldPosition::Last)];
  float begin = first.front();
  float end = axis == Axis::Horizontal ? std::max(first.back(), last.back()) : std::min(first.back(), last.back());
  // Multiplied by Way(), a positive difference means further on for both axes.
  bool isBefore = (place - begin) * Way()<0, isBeyond = (place - end) * Way()> 0;
  if (isBefore || isBeyond) {
    // Set before the search for the closest page, which looks in the list that this selects.
    curHoldPosition = isBefore ? HoldPosition::First : HoldPosition::Last;
    place = isBefore ? begin : end;
  }
  Put(place);
  curStep = FindClosestPageBy(place);
  OnGoToPage.Raise(curStep, false);
  // Below 1.6 the fling gives way to an easing move to the closest page. A power of 1 therefore
  // glides for one frame.
  if (!isBefore && !isBeyond && std::abs(curPower) >= 1.6f) return;
  // Otherwise the next update would push on against the move that starts here.
  curPower = 0;
  MoveToPage(curStep);
}

void PageTurner::MoveToPage(int page, std::function<void()> onMoveEnd, bool immediately, bool resetHold) {
  // Compared with the page asked for, before it is clamped.
  if (resetHold) curHoldPosition = stepsCount == page + 1 ? HoldPosition::Last : HoldPosition::First;
  if (!start) {
    // Only the latest request waits, as it replaces an earlier one. The hold position is already
    // settled above, so resetHold isn't passed on.
    afterRecalculation = [this, page, onMoveEnd = std::move(onMoveEnd), immediately] { MoveToPage(page, onMoveEnd, immediately); };
    return;
  }
  curStep = std::clamp(page, 0, int(Pages().size()) - 1);
  // May change the hold position, so it comes before the place is looked up.
  CheckHold(immediately);
  MoveTo(GetPosByIndex(curStep), std::move(onMoveEnd), immediately);
  OnGoToPage.Raise(curStep, immediately);
}

void PageTurner::CheckHold(bool immediately) {
  // Pages in between keep the hold they were reached with: going back from the last page, the
  // strip stays aligned to the end until it reaches the first. A single page is both, and the last
  // check wins unless cantSetLastHolder is set.
  if (curStep == 0) curHoldPosition = HoldPosition::First;
  if (curStep + 1 == int(Pages().size()) && !cantSetLastHolder) curHoldPosition = HoldPosition::Last;
  if (fadeContainer) fadeContainer->SetHoldPos(curHoldPosition, immediately);
}

void PageTurner::MoveTo(float target, std::function<void()> onMoveEnd, bool immediately) {
  StopElastic();
  // When the component isn't on, the strip is put there at once instead of starting a routine.
  if (!immediately && IsOn()) {
    elasticRoutine = Start(Glide(target, std::move(onMoveEnd)));
    return;
  }
  Put(target);
  if (onMoveEnd) onMoveEnd();
}

Routine PageTurner::Glide(float target, std::function<void()> onMoveEnd) {
  // Lives across frames because SmoothDamp() carries the speed of one step over to the next.
  float velocity = 0;
  // Easing gets slower and slower near its target, so the last unit is covered in one go.
  while (std::abs(Place() - target) > 1) {
    Put(SmoothDamp(Place(), target, velocity, 0.1f, FrameTime::UnscaledDelta()));
    co_await NextFrame();
  }
  Put(target);
  if (onMoveEnd) onMoveEnd();
}

bool PageTurner::ToLeft() {
  if (curStep <= 0) return false;
  MoveToPage(curStep - 1);
  return true;
}

bool PageTurner::ToRight() {
  if (curStep + 1 >= int(Pages().size())) return false;
  MoveToPage(curStep + 1);
  return true;
}

void PageTurner::Clear() {
  curHoldPosition = HoldPosition::First;
  // A glide still running would carry the strip away from the place set below.
  StopElastic();
  auto& frame = *Object().Find<RectTransform>();
  frame.SetAnchoredPosition({frame.AnchoredPosition().x, 0});
}

void PageSide::Init(float toSpeed, float toWidth) {
  speed = toSpeed;
  width = toWidth;
}

void PageSide::Move(Side2Move to, std::function<void(PageSide&)> onMoveEnd) {
  // A page that is still moving ignores the call, and the new callback is dropped with it.
  if (side != Side2Move::no) return;
  Object().SetActive(true);
  side = to;
  OnMoveEnd = std::move(onMoveEnd);
  endPoint = RectTransform::PlaceOf(Object()) + Vector2(side == Side2Move::right ? width : -width, 0);
}

void PageSide::OnUpdate() {
  if (side == Side2Move::no) return;
  Vector2 now = RectTransform::PlaceOf(Object()), left = endPoint - now;
  float step = speed * FrameTime::Delta(), distance = glm::length(left);
  // The division happens only while the step is shorter than the way left, so the distance isn't 0
  // there. A last step that would overshoot lands exactly on the end.
  RectTransform::Put(Object(), step < distance ? now + left / distance * step : endPoint);
  if (step < distance) return;
  // The side is cleared and the callback taken out before it runs, so that it can start another
  // move of this page.
  side = Side2Move::no;
  if (auto ended = std::exchange(OnMoveEnd, {})) ended(*this);
}

void PageContainer::OnCreate() {
  for (auto* child : Object().ChildList()) {
    auto* page = child->Find<PageSide>();
    if (!page) continue;
    page->Init(speed, width);
    child->SetActive(false);
    pages.push_back(page);
  }
}

void PageContainer::OnLeftClick() { Turn(-1); }
void PageContainer::OnRightClick() { Turn(1); }

void PageContainer::Turn(int by) {
  int next = currentPage + by;
  // Clicks are ignored during a turn and at either end; there is no wrapping round.
  if (isAnimating || next < 0 || next >= int(pages.size())) return;
  isAnimating = true;
  auto &leaving = *pages[size_t(currentPage)], &coming = *pages[size_t(next)];
  currentPage = next;
  // The coming page waits one width to the side and travels to 0. With a width of 50, turning
  // onward starts it at -50 while the other page leaves to the right by the same 50.
  RectTransform::Put(coming.Object(), {by > 0 ? -width : width, 0});
  auto hide = [](PageSide& page) { page.Object().SetActive(false); };
  // The coming page's arrival is what allows the next turn.
  auto arrive = [this](PageSide&) { isAnimating = false; };
  by > 0 ? leaving.ToRight(hide) : leaving.ToLeft(hide);
  by > 0 ? coming.ToRight(arrive) : coming.ToLeft(arrive);
}
