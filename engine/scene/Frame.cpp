/*
 * Steps the game by one frame: moves the clocks on, then runs the phases and the shared work
 * between them in a fixed order, so each finds what the earlier ones left.
 */
#include "engine/scene/Frame.h"

#include <array>

#include "engine/base/Clock.h"
#include "engine/base/Log.h"
#include "engine/base/Retire.h"
#include "engine/base/Waits.h"
#include "engine/base/Workers.h"
#include "engine/scene/World.h"

Event<>& Frame::At(Phase phase) {
  static auto& phases = *new std::array<Event<>, size_t(Phase::Count)>;
  return phases[size_t(phase)];
}

void Frame::Step(double seconds) {
  ++FrameTime::count;
  FrameTime::unscaledDelta = float(seconds);
  FrameTime::delta = float(seconds * FrameTime::scale);
  FrameTime::unscaled += seconds;
  // At scale 0.5, a step of 0.02 seconds moves now by 0.01 and unscaled by 0.02.
  FrameTime::now += seconds * FrameTime::scale;

  auto run = [](Phase phase) {
    // Caught for each phase, so an exception that escapes one doesn't keep the later ones from
    // running.
    try {
      At(phase).Raise();
    } catch (...) {
      Log::Exception(std::current_exception());
    }
  };
  run(Phase::Input);
  Log::DeliverFromThreads();
  Workers::DeliverResults();
  run(Phase::Results);
  run(Phase::Timers);
  World::Update();
  run(Phase::AnimationStates);
  run(Phase::Tweens);
  FrameWaits::Advance(seconds * FrameTime::scale, seconds);
  run(Phase::MapInput);
  run(Phase::Camera);
  run(Phase::AfterCamera);
  World::LateUpdate();
  run(Phase::Lists);
  run(Phase::Layout);
  run(Phase::BackKey);
  run(Phase::Draw);
  FrameWaits::EndFrame();
  run(Phase::End);
  World::EndFrame();
  // Comes last, so that what was retired during the frame outlasts all the work above.
  Retired::Free();
}
