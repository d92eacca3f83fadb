/*
 * Owns the running tweens and plays them frame by frame. AdvanceAll passes the frame's time to
 * each motion's Advance, which waits out the delay and lets GoTo show the moment, by its own step
 * or through its members. Finish is the way out for a motion in the list, whether completed or
 * killed.
 */
#include "engine/animate/TweenMotion.h"

#include <ranges>

#include "engine/base/Clock.h"
#include "engine/base/Log.h"
#include "engine/base/Retire.h"
#include "engine/scene/Frame.h"

namespace {

// Sums of frame times miss a round number by a hair.
constexpr float hair = 1e-5f;

// Take leaves an empty pointer behind until AdvanceAll erases it, so whoever walks this list must
// check for null.
std::vector<std::unique_ptr<TweenMotion>> motions;

struct Turn : Living {
  Turn() { Frame::At(Frame::Phase::Tweens).On(this, &TweenMotion::AdvanceAll); }
};

// An exception is logged here, so that the remaining callbacks and tweens still get their turn.
void Call(const std::function<void()>& call) {
  if (!call) return;
  try {
    auto kept = call;  // it may replace itself
    kept();
  } catch (...) {
    Log::Exception(std::current_exception(), "a tween");
  }
}

}  // namespace

TweenMotion& TweenMotion::Add() {
  // Subscribes to the frame once, with the first tween.
  static Turn turn;
  auto& motion = *motions.emplace_back(std::make_unique<TweenMotion>());
  motion.madeIn = FrameTime::Count();
  return motion;
}

std::unique_ptr<TweenMotion> TweenMotion::Take(TweenMotion& motion) {
  auto found = std::ranges::find(motions, &motion, &std::unique_ptr<TweenMotion>::get);
  if (found == motions.end()) return nullptr;
  return std::move(*found);  // its place is cleared with the next frame
}

std::vector<Ref<TweenMotion>> TweenMotion::All() {
  std::vector<Ref<TweenMotion>> all;
  for (auto& motion : motions) {
    if (motion) all.push_back(motion.get());
  }
  return all;
}

void TweenMotion::AdvanceAll() {
  for (auto& motion : All()) {
    if (!motion || motion->madeIn == FrameTime::Count()) continue;
    // An owner has died: no callback is told, but those who wait are woken.
    if (!motion->IsActive()) motion->Finish(false);
    else if (!motion->isPaused) motion->Advance(motion->isUnscaled ? FrameTime::UnscaledDelta() : FrameTime::Delta());
  }
  std::erase(motions, nullptr);
}

void TweenMotion::Advance(double by) {
  elapsed += by;
  if (elapsed + hair < delay) return;
  float time = float(elapsed) - delay;
  // With a delay of 0.1 and 0.3 seconds to play, this is reached at 0.4; an endless one never gets
  // here.
  if (time + hair >= Total()) return Finish(true);
  GoTo(time);
  if (!isOver) Call(onStep);
}

void TweenMotion::Finish(bool complete) {
  if (isOver) return;
  bool reachesEnd = complete && loops > 0;
  if (reachesEnd) {
    GoTo(Total());
    if (isOver) return;  // a step has ended it
    Call(onStep);
  }
  // Must be asked before isOver is set, which makes IsActive false.
  bool canTell = IsActive();  // the dead hear nothing
  // Set before the callbacks, so that a Kill from within them returns at once.
  isOver = true;
  EndLife();
  if (reachesEnd && canTell) Call(onComplete);
  if (canTell) Call(onKill);
  for (auto& wake : std::exchange(waiting, {})) wake();
  // Finish may have been called from a step of this very motion, whose Advance and GoTo still read
  // its fields afterwards.
  Retire(Take(*this));
}

void TweenMotion::Insert(float at, std::unique_ptr<TweenMotion> member) {
  if (!member) return;
  if (member->loops < 0) member->loops = 1;  // what follows an endless one would never come
  // Inserted at 0.3 with a delay of 0.1 and two rounds of 0.2, a member ends at 0.8.
  seconds = std::max(seconds, at + member->delay + member->Total());
  owners.insert(owners.end(), member->owners.begin(), member->owners.end());
  members.push_back({at + member->delay, std::move(member)});
}

void TweenMotion::GoTo(float time) {
  // Run once only, so later rounds start from the same value as the first.
  if (begin) step = std::exchange(begin, nullptr)();
  int newRound = seconds > 0 ? int((time + hair) / seconds) : loops - 1;
  // Three rounds of 0.5 end at 1.5, which would be the start of a fourth; held in the third, the
  // moment is its end.
  if (loops > 0) newRound = std::min(newRound, loops - 1);
  float inRound = std::min(time - float(newRound) * seconds, seconds);
  if (newRound != round && !members.empty()) {
    // The frame has gone past the end of the round, so members not yet finished are played out and
    // their callbacks told.
    if (loop == Tween::Loop::Restart || round % 2 == 0) PlayMembers(seconds);
    if (!IsActive()) return;
    if (loop == Tween::Loop::Restart) {
      // The last goes first: after moves from 0 to 10 and 10 to 40, the object must end at 0, not
      // 10.
      for (auto& [at, member] : std::views::reverse(members)) member->Rewind();
    }
  }
  round = newRound;
  bool isBackwards = loop == Tween::Loop::Yoyo && round % 2 == 1;
  if (!members.empty()) return PlayMembers(isBackwards ? seconds - inRound : inRound);
  if (!step) return;
  float part = seconds > 0 ? std::clamp(inRound / seconds, 0.f, 1.f) : 1;
  // Exactly 1 makes Mix return the target value itself, free of rounding.
  if (part + hair > 1) part = 1;
  step(Eased(ease, isBackwards ? 1 - part : part));
}

void TweenMotion::PlayMembers(float time) {
  for (auto& [at, member] : std::views::reverse(members)) {
    // In a backward round time falls below the start of members that have played; they return to
    // their beginning.
    if (at > time + hair && member->hasBegun) member->Rewind();
  }
  for (size_t i = 0; i < members.size() && IsActive(); ++i) {
    auto& [at, member] = members[i];
    if (at > time + hair || member->isOver) continue;
    bool isAtEnd = time + hair >= at + member->Total();
    // Already told of its end; without this OnComplete would be called every frame.
    if (isAtEnd && member->isDone) continue;
    member->hasBegun = true;
    member->isDone = isAtEnd;
    member->GoTo(isAtEnd ? member->Total() : std::max(time - at, 0.f));
    Call(member->onStep);
    if (isAtEnd) Call(member->onComplete);
  }
}

void TweenMotion::Rewind() {
  for (auto& [at, member] : std::views::reverse(members)) member->Rewind();
  // Shows the starting value without any callback. A member that never began has nothing to undo.
  if (hasBegun && step) step(0);
  hasBegun = isDone = false;
  round = 0;
}
