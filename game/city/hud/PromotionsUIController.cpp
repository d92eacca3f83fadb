/*
 * Keeps the strip fitted to its content and decides when it scrolls by itself. Refresh follows
 * every change of scroll position or size. A drag or an arrow marks the strip as browsed for a
 * while, which holds back the automatic return to the top that otherwise follows when the last
 * bubble is gone.
 */
#include "game/city/hud/PromotionsUIController.h"

#include "game/ui/TooltipMessage.h"

void PromotionsUIController::OnCreate() {
  scrollController = &TwoDirectionsSmoothScroller::Create(*scrollRect, duration, Axis::Vertical);
  // Refresh always shifts from this first position, never from the current one, so that repeated
  // calls don't add up.
  scrollRectLocalOriginPosition = RectTransform::PlaceOf(scrollRect->Object());
  scrollRect->OnValueChanged.On(this, [this](Vector2) { Refresh(); });
  scrollRect->Content()->OnResized.On(this, [this] { Refresh(); });
  scrollRect->ViewRect().OnResized.On(this, [this] { Refresh(); });
}

bool PromotionsUIController::IsScrollEnabled() const { return scrollRect->Content()->Size().y > scrollRect->ViewRect().Size().y; }

void PromotionsUIController::Refresh() {
  using enum TwoDirectionsSmoothScroller::ScrollDirection;
  bool isLong = IsScrollEnabled();
  background->SetActive(isLong);
  buttonUp->SetActive(isLong && scrollController->IsCanSmoothScroll(Forward));
  buttonDown->SetActive(isLong && scrollController->IsCanSmoothScroll(Backward));
  scrollRect->SetEnabled(isLong);
  scrollRect->Object().GetOrAdd<Graphic>().SetRaycastTarget(isLong);  // a short strip leaves the city between its buttons free
  // With a view of 300 and a content of 200, 100 are missing and the strip moves down by 50.
  float missing = isLong ? 0 : scrollRect->ViewRect().Size().y - scrollRect->Content()->Size().y;
  RectTransform::Put(scrollRect->Object(), scrollRectLocalOriginPosition - Vector2(0, missing / 2));
}

void PromotionsUIController::OnUpdate() {
  bool isDragging = scrollRect->IsDragging();
  if (isDragging) Browse();
  if (isDragging && !wasDragging) OnBeginDrag.Raise();
  wasDragging = isDragging;
}

void PromotionsUIController::Browse() {
  constexpr double seconds = 4;
  // While a drag lasts this is renewed each frame, so the four seconds count from its end.
  browsedUntil = FrameTime::Now() + seconds;
  hasGlided = false;
}

// The bubbles hang on the strip, whichever button speaks.
void PromotionsUIController::OnChildrenChanged() {
  bool speaks = std::ranges::any_of(Object().Children(), [](auto& child) { return child->template Find<TooltipMessage>() != nullptr; });
  if (speaks == isSpeaking) return;
  isSpeaking = speaks;
  if (!speaks && !IsBrowsed() && IsOn()) Start(GoBackToNewest());
}

Routine PromotionsUIController::GoBackToNewest() {
  co_await Seconds(0.5);  // the next one may have something to say
  // The state is checked again after the pause. hasGlided is cleared only when nobody speaks and
  // nobody browses, so one glide to a button earns at most one way back.
  if (!isSpeaking && !IsBrowsed() && std::exchange(hasGlided, false) && IsScrollEnabled()) scrollController->SmoothScrollToTop();
}

void PromotionsUIController::Step(TwoDirectionsSmoothScroller::ScrollDirection direction) {
  Browse();
  ClearTooltips();
  scrollController->SmoothScrollContent(direction);
}

bool PromotionsUIController::SmoothScrollTo(const RectTransform& button) {
  constexpr float trifle = 1;
  Rect view = scrollRect->ViewRect().LocalRect(), place = button.BoundsIn(scrollRect->ViewRect().Place());
  // Up to one unit may stick out at either edge without causing a scroll.
  bool isInView = place.Min().y > view.Min().y - trifle && place.Max().y < view.Max().y + trifle;
  if (isInView || !IsScrollEnabled()) return false;
  hasGlided = true;
  scrollController->SmoothScrollTo(button);
  return true;
}

void PromotionsUIController::OnPromotionStatusChanged(bool isOver) {
  if (!IsScrollEnabled()) return;
  if (isOver) scrollController->SmoothScrollToTop();
  else scrollController->StopSmoothScroll();
}
