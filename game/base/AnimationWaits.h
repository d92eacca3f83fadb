#pragma once
#include "engine/animate/AnimationStates.h"
#include "engine/animate/Tween.h"
#include "engine/base/Streams.h"
#include "engine/base/Waits.h"
#include "game/base/Report.h"

// Waits until the animation that was just triggered has played through once: for a transition to begin and end, then for the end of
// the state. With `instantTransition` the current state counts.
//
//   door->SetTrigger("Open");
//   co_await PlayedThrough(door);
inline Routine PlayedThrough(Ref<AnimationStates> animator, bool instantTransition = false) {
  while (animator && !instantTransition && !animator->IsInTransition()) co_await NextFrame();
  while (animator && !instantTransition && animator->IsInTransition()) co_await NextFrame();
  std::string state = animator ? animator->CurrentState() : "";  // which may leave by itself
  while (animator && animator->IsInState(state) && animator->NormalizedTime() <= 1) co_await NextFrame();
}

// The first value of the stream ends the tween where it is.
template <class T>
Tween TakeUntil(Tween tween, const Living* owner, const Stream<T>& until) {
  if (!tween.IsActive()) return tween;
  until.First().On(
      owner, [tween]() mutable { tween.Kill(); }, {}, [](std::exception_ptr error) { Report::Error(error, std::nullopt); });
  return tween;
}
