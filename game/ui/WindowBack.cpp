/*
 * Fades the layer behind the windows in and out and passes on the taps that land on it. Show and
 * Hide can be called repeatedly; only a change starts a new fade.
 */
#include "game/ui/WindowBack.h"

#include "engine/input/EventSystem.h"
#include "game/ui/WindowManager.h"

void WindowBack::OnCreate() {
  canvasGroup = &Object().GetOrAdd<CanvasGroup>();
  canvasGroup->SetAlpha(0);
}

void WindowBack::Show(bool toDim) {
  if (showed && isDimming == toDim) return;
  showed = true;
  isDimming = toDim;
  Object().SetActive(true);
  // Without dimming it is invisible but still active, so it goes on taking taps.
  FadeTo(toDim ? 1 : 0);
}

void WindowBack::Hide() {
  if (!std::exchange(showed, false)) return;
  FadeTo(0);
  // It is switched off only after the fade, which would otherwise not be seen.
  fading.OnComplete(this, [](WindowBack* back) { back->Object().SetActive(false); });
}

void WindowBack::SetPicture(const SpriteHandle& custom) {
  if (!picture) return;
  picture->SetSprite(custom);
  picture->Object().SetActive(bool(custom));
}

void WindowBack::FadeTo(float alpha) {
  // The fade before must stop, or two would drive the same alpha.
  fading.Kill();
  fading = Tween::Fade(*canvasGroup, alpha, 0.2f).SetUnscaled();
}

// A tap beside a window closes it, but no swipe: that one was for the city.
void WindowBack::OnPointerClick(const PointerEvent& event) {
  bool isTap = glm::distance(event.position, event.pressPosition) <= EventSystem::DragThreshold();
  if (isTap && isInteractable && CanvasGroup::IsInteractable(Object())) Windows().OnClickFreeZone();
}
