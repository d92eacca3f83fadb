#pragma once
#include <coroutine>
#include <exception>
#include <utility>

constexpr struct NextStep {
} nextStep;

// A routine without a host: its owner steps it and keeps the stack of those that wait for an inner one.
//
//   SteppedRoutine Walker::Cross() {
//     co_yield Move(3);                    // run this one first
//     while (IsBlocked()) co_yield nextStep;  // the owner steps again in its next round
//   }
class [[nodiscard]] SteppedRoutine {
 public:
  enum class Step { Waiting, Inner, Finished };

  class promise_type {
   public:
    SteppedRoutine get_return_object() { return SteppedRoutine(std::coroutine_handle<promise_type>::from_promise(*this)); }
    std::suspend_always initial_suspend() noexcept { return {}; }
    std::suspend_always final_suspend() noexcept { return {}; }
    std::suspend_always yield_value(NextStep) { return {}; }
    std::suspend_always yield_value(SteppedRoutine wanted);
    void return_void() {}
    void unhandled_exception() { throw; }

   private:
    friend SteppedRoutine;
    std::coroutine_handle<promise_type> inner;
  };

  SteppedRoutine() = default;
  SteppedRoutine(SteppedRoutine&& other) noexcept : frame(std::exchange(other.frame, {})) {}
  SteppedRoutine& operator=(SteppedRoutine&& other) noexcept {
    std::swap(frame, other.frame);
    return *this;
  }
  ~SteppedRoutine() {
    if (!frame) return;
    if (auto inner = frame.promise().inner) inner.destroy();
    frame.destroy();
  }

  explicit operator bool() const { return bool(frame); }

  // Runs it to its next pause. An exception that leaves it arrives here, and it is finished.
  Step Next() {
    if (!frame || frame.done()) return Step::Finished;
    frame.resume();
    if (frame.done()) return Step::Finished;
    return frame.promise().inner ? Step::Inner : Step::Waiting;
  }

  // The one to run first, after a step that said `Inner`.
  SteppedRoutine TakeInner() { return SteppedRoutine(std::exchange(frame.promise().inner, {})); }

 private:
  explicit SteppedRoutine(std::coroutine_handle<promise_type> frame) : frame(frame) {}

  std::coroutine_handle<promise_type> frame;
};

inline std::suspend_always SteppedRoutine::promise_type::yield_value(SteppedRoutine wanted) {
  inner = std::exchange(wanted.frame, {});
  return {};
}
