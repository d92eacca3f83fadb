#include "game/ui/ScrollEdges.h"

#include "engine/ui/LayoutElement.h"
#include "game/ui/SmallWidgets.h"

void FadeElement::DoFade(bool isHidden, bool immediately) {
  if (hidden != isHidden) {
    hidden = isHidden;
    tweener.Kill();
    tweener = Tween::Fade(*Object().Find<Graphic>(), isHidden ? 0 : 1, 0.25f);
  }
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
  bool isWhole = view.Content()->Size()[axis] <= view.ViewRect().Size()[axis];
  if (isWhole || (!view.Horizontal() && !view.Vertical())) {
    FirstFade->DoFade(true, true);
    LastFade->DoFade(true, true);
    return;
  }
  FirstFade->DoFade(position[axis] <= atStart, false);
  LastFade->DoFade(position[axis] >= atEnd, false);
}

void LayoutElementsFader::Init() {
  canvasGroups.clear();
  for (auto& child : Object().Children()) {
    auto* group = child->Find<CanvasGroup>();
    auto* wishes = child->Find<LayoutElement>();
    if (group && !(wishes && wishes->IgnoresLayout())) canvasGroups.push_back(group);
  }
  moves.End();
  moves = scrollRect->OnValueChanged.On(this, [this](Vector2) { UpdateElementsAlpha(); });
  Layout::RebuildNow(RectTransform::Of(Object()));
  UpdateElementsAlpha();
}

void LayoutElementsFader::UpdateElementsAlpha() {
  // How much is left of an element that stands out by this much.
  auto left = [](float out, float distance) { return out <= 0 ? 1 : distance <= 0 ? 0 : std::max(0.f, 1 - out / distance); };
  Rect view = scrollRect->ViewRect().LocalRect();
  for (auto& group : canvasGroups) {
    if (!group) continue;
    Rect element = RectTransform::Of(group->Object()).BoundsIn(scrollRect->ViewRect().Place());
    group->SetAlpha(left(view.Min().x - element.Min().x, FadeDistanceLeft) * left(view.Min().y - element.Min().y, FadeDistanceBottom) *
                    left(element.Max().x - view.Max().x, FadeDistanceRight) * left(element.Max().y - view.Max().y, FadeDistanceTop));
    if (auto* fader = group->Object().Find<TextEffectFader>()) fader->UpdateEffectAlpha();
  }
}
