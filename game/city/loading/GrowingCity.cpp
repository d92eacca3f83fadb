/*
 * Lays out the ground and the buildings once, the latter at scale 0, and lets them grow in list
 * order as the bar moves. The counter finished only goes up, so a bar that falls back takes no
 * building down and none is started twice.
 */
#include "game/city/loading/GrowingCity.h"

#include "engine/animate/Tween.h"
#include "engine/ui/Image.h"

namespace {
constexpr Vector2 halfCell{48, 24};
}

void GrowingCity::OnCreate() {
  for (auto& sprite : ground) Place({sprite});
  for (auto& building : buildings) {
    standing.push_back(&Place(building));
    standing.back()->transform.SetLocalScale(0);
  }
  progressBar->OnValueChanged.On(this, &GrowingCity::OnProgress);
  OnProgress(progressBar->Value());
}

SceneObject& GrowingCity::Place(const Building& piece) {
  auto& object = Object().AddChild(piece.sprite->name);
  auto& frame = RectTransform::Of(object);
  frame.SetPivot(piece.sprite->pivot);
  frame.SetSizeDelta(piece.sprite->size);
  // Turns a cell into a place on the diamond grid: cell (2, 1) lands at (48, -72).
  frame.SetAnchoredPosition(halfCell * Vector2(piece.cell.x - piece.cell.y, -piece.cell.x - piece.cell.y));
  auto& image = object.Add<Image>();
  image.SetSprite(piece.sprite);
  image.SetRaycastTarget(false);
  return object;
}

void GrowingCity::OnProgress(float progress) {
  // With 4 buildings, a progress of 0.5 makes 2 due. The added 1 lets the last one start before
  // the bar is full.
  size_t due = std::min(standing.size(), size_t(progress * (standing.size() + 1)));
  for (; finished < due; ++finished) Tween::Scale(*standing[finished], 1, 0.6f).SetEase(Ease::OutBack);
}
