/*
 * Drives the bar, the percentage and the small labels of a loading screen. SetProgress only notes
 * a move, and OnUpdate carries it out frame by frame through SetProgressInstantly, which writes
 * both the bar and its text.
 */
#include "game/city/loading/LoaderBehaviour.h"

#include "engine/base/Clock.h"
#include "engine/scene/Template.h"
#include "game/ui/WindowPlace.h"

void LoaderBehaviour::OnCreate() {
  SetProgressInstantly(0);
  Templates::Instantiate("Prefabs/UI/Loaders/content/Preloader", preloaderPlaceHolder.Get());
  auto& frame = RectTransform::Of(Object());
  auto fit = [&frame] {
    constexpr float widest = 1320;  // the bar, and some air
    // A parent 660 wide allows 660 / 1320 = 0.5, even where the panels would scale by more.
    WindowPlace::Enlarge(frame, std::min(WindowPlace::ScaleOfPanels(), frame.Parent()->Size().x / widest));
  };
  frame.Parent()->OnResized.On(this, fit);
  fit();
}

void LoaderBehaviour::Init(LoaderType type) {
  if (tipsView) tipsView->Init(type, StreamOf(download.Get(), &DownloadDataBinder::DownloadTextChanged));
}

void LoaderBehaviour::SetProgressInstantly(float value) {
  value = std::clamp(value, 0.f, 1.f);
  if (progressBar) progressBar->SetValue(value);
  // The cast cuts off the fraction, so 0.999 still reads 99%.
  if (progressField) progressField->SetText(fmt::format("{}%", int(value * 100)));
}

void LoaderBehaviour::SetProgress(float value, float seconds) {
  // Starts from what the bar shows now, so a call in the middle of a move doesn't make it jump.
  from = Progress();
  target = value;
  elapsed = 0;
  duration = std::max(seconds, MinDurationToDesireValue);
}

void LoaderBehaviour::OnUpdate() {
  if (!progressBar || !progressField || elapsed >= duration) return;
  elapsed += FrameTime::Delta();
  SetProgressInstantly(from + (target - from) * std::min(elapsed / duration, 1.f));
}

void LoaderBehaviour::SetPlayerId(const std::string& id) {
  if (playerId) playerId->SetText("ID: " + id);
}

void LoaderBehaviour::SetTag(const std::string& tag) {
  if (loadingTag) loadingTag->SetText(tag);
}
