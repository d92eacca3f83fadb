/*
 * Turns a scroll position, or a hold position set from outside, into the visibility of two edge
 * pictures. Both routes end in DoFade, which starts a tween only when the wanted state changes.
 */
#include "game/ui/ScrollEdges.h"

void FadeElement::DoFade(bool isHidden, bool immediately) {
  // hidden starts out empty, so the first call counts as a change either way.
  if (hidden != isHidden) {
    hidden = isHidden;
    tweener.Kill();
    tweener = Tween::Fade(*Object().Find<Graphic>(), isHidden ? 0 : 1, 0.25f);
  }
  // Also finishes a fade that an earlier call left running.
  if (immediately) tweener.Complete();
}

void FadeContainer::SetHoldPos(HoldPosition holdPosition, bool immediately) {
  if (holdPosition == curHold) return;
  curHold = holdPosition;
  FirstFade->DoFade(curHold == HoldPosition::First, immediately);
  LastFade->DoFade(curHold == HoldPosition::Last, immediately);
}

void FadeContainer::SetActive(bool to) {
  FirstFade->Object().SetActive(to);
  LastFade->Object().SetActive(to);
}

void FadeContainer::OnEnable() {
  if (auto* view = Object().Find<ScrollView>()) {
    moves = view->OnValueChanged.On(this, [this, view](Vector2 position) { Follow(*view, position); });
  }
}

void FadeContainer::Follow(ScrollView& view, Vector2 position) {
  constexpr float atStart = 0.05f, atEnd = 0.95f;
  int axis = view.Horizontal() ? 0 : 1;
  // Content that fits has nothing beyond either edge, so both pictures go at once.
  bool isWhole = view.Content()->Size()[axis] <= view.ViewRect().Size()[axis];
  if (isWhole || (!view.Horizontal() && !view.Vertical())) {
    FirstFade->DoFade(true, true);
    LastFade->DoFade(true, true);
    return;
  }
  FirstFade->DoFade(position[axis] <= atStart, false);
  LastFade->DoFade(position[axis] >= atEnd, false);
}
