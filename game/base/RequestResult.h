/*
 * Holds an outcome in a state shared by all copies, so one copy can deliver what another waits
 * for. OnResult stores the value, then calls the listeners, then wakes the waiting coroutines.
 * Those who come after that get the result at once.
 */
#pragma once
#include <memory>
#include <utility>
#include <variant>
#include <vector>

#include "engine/base/Event.h"
#include "engine/base/Routine.h"

// An outcome that comes later, if ever: an answer, a purchase, a decision in a window. Copies stand for the same outcome.
//
//   bought.Completed(this, &Shop::OnBought);
//   auto answer = co_await net->InitSession(platformId);
template <class T = std::monostate>
class RequestResult {
 public:
  RequestResult() = default;
  RequestResult(T value) { OnResult(std::move(value)); }

  bool Done() const { return state->done; }
  const T& Result() const { return state->result; }

  // At once if the outcome is there.
  template <class Owner, class Class, class... Wanted>
  Subscription Completed(Owner* owner, void (Class::*method)(Wanted...)) const {
    if (!Done()) return state->completed.On(owner, method);
    // The local pointer keeps the result alive even if the call destroys this object.
    auto kept = state;
    if constexpr (sizeof...(Wanted) == 0) (owner->*method)();
    else (owner->*method)(kept->result);
    // An empty subscription, as the call has already been made and there is nothing to end.
    return {};
  }
  template <class Owner, class Call>
  requires std::is_invocable_v<Call, const T&> Subscription Completed(Owner* owner, Call call)
  const {
    if (!Done()) return state->completed.On(owner, std::move(call));
    auto kept = state;
    call(kept->result);
    return {};
  }

  void OnResult(T value = {}) const {
    auto kept = state;
    // The result is stored before done is set, and both before anyone is told, so a listener that
    // asks Done() or Result() sees the new outcome.
    kept->result = std::move(value);
    kept->done = true;
    kept->completed.Raise(kept->result);
    // The list is emptied before the first wake, so a coroutine that registers while being woken
    // isn't added to the list being walked. A second OnResult raises the event again with the new
    // value, but doesn't wake earlier waiters twice.
    for (auto& wake : std::exchange(kept->waiting, {})) wake();
  }

  bool IsOver() const { return Done(); }
  void WakeWhenOver(RunWake wake) const { state->waiting.push_back(wake); }

  bool await_ready() const { return Done(); }
  void await_suspend(Routine::Frame frame) const { WakeWhenOver(frame.NextWake()); }
  T await_resume() const { return state->result; }

 private:
  struct State {
    bool done = false;
    // T must be default-constructible; until Done(), Result() gives this initial value.
    T result{};
    Event<T> completed;
    std::vector<RunWake> waiting;
  };
  std::shared_ptr<State> state = std::make_shared<State>();
};
