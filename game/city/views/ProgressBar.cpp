/*
 * Fades and scales the bar in, then watches its fill: SetProgress must change it between updates,
 * or the bar disposes of itself.
 */
#include "game/city/views/ProgressBar.h"

#include "game/assets/AudioController.h"

void ProgressBar::Init() {
  progressBarAlphaTween = Tween::Fade(*group, 1, 0.264f);
  progressBarScaleTween = Tween::Scale(Object(), 1, 0.264f);
  AudioController::Instance()->PlaySound(AudioClipType::BuildingLongTapBar);
}

void ProgressBar::OnUpdate() {
  if (IsGoing()) return;
  if (image->FillAmount() == lastFrame) Dispose();
  lastFrame = image->FillAmount();
}

void ProgressBar::Dispose() {
  progressBarScaleTween.Kill();
  progressBarAlphaTween.Kill();
  if (IsGoing()) return;
  // A bar caught half faded in, at alpha 0.5, needs only half the time to go.
  float duration = group->Alpha() * 0.297f;
  Tween::Scale(Object(), 0.9f, duration);
  destroyTween = Tween::Fade(*group, 0, duration).OnComplete([this] { Object().Destroy(); });
}
