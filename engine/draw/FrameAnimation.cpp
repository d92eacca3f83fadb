/*
 * Advances a time in seconds, turns it into a frame and draws that frame's parts as quads.
 * OnUpdate() lets the time run on over many cycles, and CurrentFrame() folds it into the clip
 * according to the wrap mode.
 */
#include "engine/draw/FrameAnimation.h"

#include "engine/base/Clock.h"

void FrameAnimation::SetClip(std::shared_ptr<const FrameClip> to) {
  clip = std::move(to);
  bounds = {};
  time = 0;
  if (!clip) return;
  Vector2 low(0), high(0);
  // The first part sets both corners, because starting from the zeros would pull the origin into
  // the bounds.
  bool isFirst = true;
  for (auto& frame : clip->frames) {
    for (auto& part : frame.parts) {
      low = isFirst ? part.place.Min() : glm::min(low, part.place.Min());
      high = isFirst ? part.place.Max() : glm::max(high, part.place.Max());
      isFirst = false;
    }
  }
  bounds = Rect::Between(low, high);
  AreaChanged();
}

void FrameAnimation::SetMaterials(std::vector<std::shared_ptr<Material>> to) { pages = std::move(to); }

void FrameAnimation::Play() { isPlaying = true; }
void FrameAnimation::Pause() { isPlaying = false; }

void FrameAnimation::GoToAndPlay(int frame) {
  GoToAndPause(frame);
  isPlaying = true;
}

void FrameAnimation::GoToAndPause(int frame) {
  if (clip) time = frame / clip->framesPerSecond;
  isPlaying = false;
}

int FrameAnimation::CurrentFrame() const {
  int count = clip ? int(clip->frames.size()) : 0;
  if (count < 2) return 0;
  int frame = int(time * clip->framesPerSecond);
  if (wrap == WrapMode::Once) return std::clamp(frame, 0, count - 1);
  if (wrap == WrapMode::Loop) return frame % count;
  // Runs forth and back without showing either end twice: four frames have a period of six, 0 1 2
  // 3 2 1, where frame 4 becomes 6 - 4 = 2.
  frame %= 2 * count - 2;
  return frame < count ? frame : 2 * count - 2 - frame;
}

void FrameAnimation::OnUpdate() {
  if (!isPlaying || !clip || clip->frames.empty()) return;
  double length = clip->frames.size() / double(clip->framesPerSecond);
  int cycles = int(time / length);
  time += FrameTime::Delta() * speed;
  if (int(time / length) == cycles) return;
  if (wrap == WrapMode::Once) {
    // This time gives the frame count itself, which CurrentFrame() clamps to the last frame.
    time = length;
    isPlaying = false;
  }
  OnCycleCompleted.Raise();
}

void FrameAnimation::Draw(DrawList& list) {
  if (!clip || clip->frames.empty() || int(pages.size()) < clip->pages) return;
  list.SetPlace(Object().transform.ToWorld());
  for (auto& part : clip->frames[CurrentFrame()].parts) {
    const Material& material = *pages[part.page];
    const Texture& page = material.MainPage();
    Vector2 size = page.Size();
    // Areas count from the top of the page, so the lower edge has the larger value: y 10 and
    // height 20 on a page 100 high give 0.3 for the bottom and 0.1 for the top.
    Vector4 corners(part.area.x / size.x, (part.area.y + part.area.height) / size.y, (part.area.x + part.area.width) / size.x,
                    part.area.y / size.y);
    list.Quad(part.place, page, corners, color.WithAlpha(color.a * part.alpha), &material);
  }
}
