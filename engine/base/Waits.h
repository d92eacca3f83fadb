#pragma once
#include <algorithm>
#include <optional>
#include <queue>
#include <variant>

#include "engine/base/Event.h"
#include "engine/base/Routine.h"

// The waits that the frame loop ends. Time is given: tests call these two as the game does.
class FrameWaits {
 public:
  static void Advance(double seconds) { Advance(seconds, seconds); }
  static void Advance(double seconds, double realSeconds);  // where the frame runs its routines
  static void EndFrame();

  struct Wait {
    std::vector<RunWake>& list;
    bool await_ready() const { return false; }
    void await_suspend(Routine::Frame frame) { list.push_back(frame.NextWake()); }
    void await_resume() const {}
  };

  // Game time, which stands still in a paused game, or real time.
  struct Time {
    struct Timed {
      double until;
      uint64_t order;
      RunWake wake;
      bool operator<(const Timed& other) const { return until != other.until ? until > other.until : order > other.order; }
    };
    double now = 0;
    uint64_t last = 0;
    std::priority_queue<Timed> waiting;

    void WakeDue();
  };
  struct TimedWait {
    Time& time;
    double until;
    bool await_ready() const { return until <= time.now; }
    void await_suspend(Routine::Frame frame) { time.waiting.push({until, ++time.last, frame.NextWake()}); }
    void await_resume() const {}
  };

 private:
  friend Wait NextFrame();
  friend Wait EndOfFrame();
  friend TimedWait Seconds(double);
  friend TimedWait RealSeconds(double);

  static Time game, real;
  static std::vector<RunWake> nextFrame, endOfFrame;
};

inline FrameWaits::Wait NextFrame() { return {FrameWaits::nextFrame}; }
inline FrameWaits::Wait EndOfFrame() { return {FrameWaits::endOfFrame}; }
inline FrameWaits::TimedWait Seconds(double seconds) { return {FrameWaits::game, FrameWaits::game.now + seconds}; }
inline FrameWaits::TimedWait RealSeconds(double seconds) { return {FrameWaits::real, FrameWaits::real.now + seconds}; }

// Looks once a frame. For what tells nobody that it is over.
Routine Until(std::function<bool()> isOver);

// A value that comes later, or is already there. Copies stand for the same result.
template <class T>
class Result {
 public:
  void Give(T value) const { Settle(std::move(value)); }
  void Fail(std::exception_ptr error) const { Settle(std::move(error)); }

  bool IsSettled() const { return state->outcome.index() != 0; }
  bool IsOver() const { return IsSettled(); }

  // Calls back at once if the value is there. A failure only reaches those who await.
  template <class Owner, class Call>
  void Then(Owner* owner, Call call) const {
    if (auto* value = std::get_if<T>(&state->outcome)) std::invoke(call, *value);
    else state->given.On(owner, std::move(call));
  }

  void WakeWhenOver(RunWake wake) const { state->waiting.push_back(wake); }

  bool await_ready() const { return IsSettled(); }
  void await_suspend(Routine::Frame frame) const { WakeWhenOver(frame.NextWake()); }
  T await_resume() const {
    if (auto* error = std::get_if<std::exception_ptr>(&state->outcome)) std::rethrow_exception(*error);
    return std::get<T>(state->outcome);
  }

 private:
  struct State {
    std::variant<std::monostate, T, std::exception_ptr> outcome;
    Event<T> given;
    std::vector<RunWake> waiting;
  };

  template <class Outcome>
  void Settle(Outcome outcome) const {
    if (IsSettled()) return;  // the first answer stands
    auto kept = state;
    kept->outcome = std::move(outcome);
    if (auto* value = std::get_if<T>(&kept->outcome)) kept->given.Raise(*value);
    for (auto& wake : std::exchange(kept->waiting, {})) wake();
  }

  std::shared_ptr<State> state = std::make_shared<State>();
};

// Anything under way that can be asked whether it is over: a started routine, a result, whatever has these two operations.
class Pending {
 public:
  template <class Wait>
  requires requires(Wait wait) { wait.WakeWhenOver(RunWake{}); }
  Pending(Wait wait) : isOver([wait] { return wait.IsOver(); }), wakeWhenOver([wait](RunWake wake) { wait.WakeWhenOver(wake); }) {}

  bool IsOver() const { return isOver(); }
  void WakeWhenOver(RunWake wake) const { wakeWhenOver(wake); }

  bool await_ready() const { return IsOver(); }
  void await_suspend(Routine::Frame frame) const { WakeWhenOver(frame.NextWake()); }
  void await_resume() const {}

 private:
  std::function<bool()> isOver;
  std::function<void(RunWake)> wakeWhenOver;
};

// `co_await AllOf(offers, prices, animation)`. A failed result counts as over; whoever then awaits that result gets the failure.
Routine AllOf(std::vector<Pending> waits);
template <class... Waits>
Routine AllOf(Waits... waits) {
  return AllOf(std::vector<Pending>{Pending(waits)...});
}

// Goes on as soon as one of them is over, and leaves the others alone.
struct AnyOf {
  std::vector<Pending> waits;

  explicit AnyOf(std::vector<Pending> waits) : waits(std::move(waits)) {}
  template <class... Waits>
  explicit AnyOf(Waits... waits) : waits{Pending(waits)...} {}

  bool await_ready() const { return std::ranges::any_of(waits, &Pending::IsOver); }
  void await_suspend(Routine::Frame frame) const {
    for (auto& wait : waits) wait.WakeWhenOver(frame.NextWake());
  }
  void await_resume() const {}
};
