#pragma once
#include <optional>
#include <queue>
#include <variant>

#include "engine/base/Event.h"
#include "engine/base/Routine.h"

// The waits that the frame loop ends. Time is given: tests call these two as the game does.
class FrameWaits {
 public:
  static void Advance(double seconds);  // where the frame runs its routines
  static void EndFrame();

  struct Wait {
    std::vector<Run::Wake>& list;
    bool await_ready() const { return false; }
    void await_suspend(Routine::Frame frame) { list.push_back(frame.promise().run->NextWake()); }
    void await_resume() const {}
  };
  struct TimedWait {
    double until;
    bool await_ready() const { return until <= now; }
    void await_suspend(Routine::Frame frame) { timed.push({until, ++lastTimed, frame.promise().run->NextWake()}); }
    void await_resume() const {}
  };

 private:
  friend Wait NextFrame();
  friend Wait EndOfFrame();
  friend TimedWait Seconds(double);

  struct Timed {
    double until;
    uint64_t order;
    Run::Wake wake;
    bool operator<(const Timed& other) const {
      return until != other.until ? until > other.until : order > other.order;
    }
  };

  static inline double now = 0;
  static inline uint64_t lastTimed = 0;
  static inline std::vector<Run::Wake> nextFrame, endOfFrame;
  static inline std::priority_queue<Timed> timed;
};

inline FrameWaits::Wait NextFrame() { return {FrameWaits::nextFrame}; }
inline FrameWaits::Wait EndOfFrame() { return {FrameWaits::endOfFrame}; }
inline FrameWaits::TimedWait Seconds(double seconds) { return {FrameWaits::now + seconds}; }

inline void FrameWaits::Advance(double seconds) {
  now += seconds;
  for (auto& wake : std::exchange(nextFrame, {})) wake();
  while (!timed.empty() && timed.top().until <= now) {
    auto wake = timed.top().wake;
    timed.pop();
    wake();
  }
}
inline void FrameWaits::EndFrame() {
  for (auto& wake : std::exchange(endOfFrame, {})) wake();
}

// A value that comes later, or is already there. Copies stand for the same result.
template <class T>
class Result {
 public:
  void Give(T value) const { Settle(std::move(value)); }
  void Fail(std::exception_ptr error) const { Settle(std::move(error)); }

  bool IsSettled() const { return state->outcome.index() != 0; }

  // Calls back at once if the value is there. A failure only reaches those who await.
  template <class Owner, class Call>
  void Then(Owner* owner, Call call) const {
    if (auto* value = std::get_if<T>(&state->outcome)) std::invoke(call, *value);
    else state->given.On(owner, std::move(call));
  }

  bool await_ready() const { return IsSettled(); }
  void await_suspend(Routine::Frame frame) const { state->waiting.push_back(frame.promise().run->NextWake()); }
  T await_resume() const {
    if (auto* error = std::get_if<std::exception_ptr>(&state->outcome)) std::rethrow_exception(*error);
    return std::get<T>(state->outcome);
  }

 private:
  struct State {
    std::variant<std::monostate, T, std::exception_ptr> outcome;
    Event<T> given;
    std::vector<Run::Wake> waiting;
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
