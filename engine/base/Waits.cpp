/*
 * Holds the waits of the frame loop and wakes them in turn: next-frame ones, then due timers.
 */
#include "engine/base/Waits.h"

FrameWaits::Time FrameWaits::game, FrameWaits::real;
std::vector<RunWake> FrameWaits::nextFrame, FrameWaits::endOfFrame;

void FrameWaits::Time::WakeDue() {
  while (!waiting.empty() && waiting.top().until <= now) {
    // Popped before the call, since a wake may push new waits here.
    auto wake = waiting.top().wake;
    waiting.pop();
    wake();
  }
}

void FrameWaits::Advance(double seconds, double realSeconds) {
  game.now += seconds;
  real.now += realSeconds;
  Run::TakeTurns();
  // Emptied first, so whoever waits again meanwhile is woken next frame.
  for (auto& wake : std::exchange(nextFrame, {})) wake();
  game.WakeDue();
  real.WakeDue();
}

void FrameWaits::EndFrame() {
  for (auto& wake : std::exchange(endOfFrame, {})) wake();
}

Routine Until(std::function<bool()> isOver) {
  while (!isOver()) co_await NextFrame();
}

Routine AllOf(std::vector<Pending> waits) {
  for (auto& wait : waits) co_await wait;
}
