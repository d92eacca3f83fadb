/*
 * Fills two rows with clones of their samples and shows progress by making the upper row's items
 * opaque or transparent.
 */
#include "game/ui/PartialSlider.h"

namespace {

// Surplus items are deactivated, not destroyed: going from 5 to 3 keeps two for later.
void Prepare(SceneObject& row, const SceneObject& sample, int count) {
  while (int(row.Children().size()) < count) sample.CloneInto(&row);
  int index = 0;
  for (SceneObject* item : row.ChildList()) item->SetActive(index++ < count);
}

}  // namespace

void PartialSlider::SetMax(int to) {
  maxProgress = to;
  Prepare(*backgroundItems, *backgroundItem, maxProgress);
  Prepare(*progressItems, progressItem->Object(), maxProgress);
}

void PartialSlider::SetProgress(int progress) {
  if (progress > maxProgress) SetMax(progress);
  auto items = progressItems->ChildList();
  for (int i = 0; i < maxProgress; ++i) items[size_t(i)]->Find<CanvasGroup>()->SetAlpha(i < progress ? 1 : 0);
}
