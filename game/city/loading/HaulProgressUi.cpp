/*
 * Draws the downloaded share as a strip whose colour depends on the total size. The latest state
 * shows for up to a second unless another follows, and an empty state hides the strip at once.
 */
#include "game/city/loading/HaulProgressUi.h"

#include "engine/base/Clock.h"

void HaulProgressUi::OnCreate() {
  if (auto downloads = HaulProgressor::Instance()) {
    downloads->StateObservable().On(this, &HaulProgressUi::OnDownloadStateChanged);
  }
}

void HaulProgressUi::OnDownloadStateChanged(const std::optional<HaulProgressor::State>& state) {
  lastState = state;
  if (state) enabledTime = ShowEnabledTime;
}

void HaulProgressUi::OnUpdate() {
  if (enabledTime > 0) enabledTime -= FrameTime::Delta();
}

void HaulProgressUi::Draw(DrawList& list) {
  if (!lastState || enabledTime <= 0) return;
  uint64_t required = lastState->TotalRequiredBytes;
  // Red carries the kilobytes beyond whole megabytes, green the megabytes: 300 MB and 512 KB give
  // 127 and 74.
  float red = uint8_t(required / 1024 % 1024 / 1023.f * 255), green = uint8_t(required / 1048576 / 1023.f * 255);
  Color color{red / 255, green / 255, 127 / 255.f, 1};
  float progress = required ? float(lastState->TotalDownloadedBytes) / required : 0;

  Rect strip = LocalRect();
  strip.height = Height / list.PixelsPerUnit();
  // Keeps a mark on the screen while the progress is still near 0.
  list.Box({strip.x, strip.y, AlwaysVisibleSizeWidth / list.PixelsPerUnit(), strip.height}, color);
  list.Box({strip.x, strip.y, strip.width * progress, strip.height}, color);
}
