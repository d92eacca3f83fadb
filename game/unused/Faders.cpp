/*
 * Turns changing numbers into what interface elements look like. Scrolling makes
 * LayoutElementsFader set the alpha of a canvas group from its place in the view, and a
 * TextEffectFader on the same object then reads that alpha to recolour its shadows, so the alpha
 * has to be set first. DissolveHelper passes an animated value on to a material, and
 * HUDAnimElementScale runs a scale tween together with a fade.
 */
#include "game/unused/Faders.h"

#include "engine/ui/LayoutElement.h"

void TextEffectFader::OnStart() {
  canvasGroup = Object().Find<CanvasGroup>();
  // The shadows are kept because UpdateEffectAlpha() overwrites the style; mixing from an already
  // faded colour would lose the original.
  for (auto* label : Object().FindAllInChildren<Label>()) texts.push_back({label, label->Style().shadows});
}

void TextEffectFader::UpdateEffectAlpha() {
  float alpha = canvasGroup->Alpha();
  for (auto& [label, shadows] : texts) {
    if (!label) continue;
    TextStyle style = label->Style();
    style.shadows = shadows;
    // At alpha 1 the saved colour comes back, at 0 it is all FadeColor, and at 0.25 three quarters
    // of it are FadeColor.
    for (auto& shadow : style.shadows) shadow.color = FadeColor * (1 - alpha) + shadow.color * alpha;
    label->SetStyle(std::move(style));
  }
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
  // The bounds read next come from the layout, so it has to be up to date first.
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
    // The four sides multiply: 4 units out on the left and 5 at the bottom, with distances of 10,
    // leave 0.6 * 0.5 = 0.3.
    group->SetAlpha(left(view.Min().x - element.Min().x, FadeDistanceLeft) * left(view.Min().y - element.Min().y, FadeDistanceBottom) *
                    left(element.Max().x - view.Max().x, FadeDistanceRight) * left(element.Max().y - view.Max().y, FadeDistanceTop));
    if (auto* fader = group->Object().Find<TextEffectFader>()) fader->UpdateEffectAlpha();
  }
}

void DissolveHelper::OnEnable() {
  if (!MapElementImage || !Material) return;
  // A copy, so that dissolving this picture leaves the shared material as it was.
  auto own = Material->Copy();
  own->Set("_Range", 0.f);
  // Matches the 0 just written, so a Range that is already different gets through at the next
  // update.
  range = 0;
  MapElementImage->SetMaterial(std::move(own));
}

void DissolveHelper::OnUpdate() {
  if (Range == range || !MapElementImage || !MapElementImage->GetMaterial()) return;
  range = Range;
  MapElementImage->GetMaterial()->Set("_Range", range);
}

void HUDAnimElementScale::ScaleTo(float from, float to) {
  Object().transform.SetLocalScale(from);
  slide = Tween::Scale(Object(), to, durationSec).SetEase(Ease::OutBounce).SetDelay(delaySec);
  FadeTo(to);
  EndWith(slide);
}

void HUDAnimElementScale::Show() {
  Object().SetActive(true);
  Begin(false);
  ScaleTo(0, 1);
}

void HUDAnimElementScale::Hide(bool) {
  Begin(true);
  ScaleTo(1, 0);
}
