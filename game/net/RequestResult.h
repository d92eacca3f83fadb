#pragma once
#include <functional>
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
    auto kept = state;
    if constexpr (sizeof...(Wanted) == 0) (owner->*method)();
    else (owner->*method)(kept->result);
    return {};
  }
  template <class Owner, class Call>
    requires std::is_invocable_v<Call, const T&>
  Subscription Completed(Owner* owner, Call call) const {
    if (!Done()) return state->completed.On(owner, std::move(call));
    auto kept = state;
    call(kept->result);
    return {};
  }

  // For a call that holds nothing but values and other results.
  void Then(std::function<void(const T&)> call) const {
    if (Done()) call(state->result);
    else state->following.push_back(std::move(call));
  }

  void OnResult(T value = {}) const {
    auto kept = state;
    kept->result = std::move(value);
    kept->done = true;
    kept->completed.Raise(kept->result);
    for (auto& call : std::exchange(kept->following, {})) call(kept->result);
    for (auto& wake : std::exchange(kept->waiting, {})) wake();
  }

  bool await_ready() const { return Done(); }
  void await_suspend(Routine::Frame frame) const { state->waiting.push_back(frame.promise().run->NextWake()); }
  T await_resume() const { return state->result; }

 private:
  struct State {
    bool done = false;
    T result{};
    Event<T> completed;
    std::vector<std::function<void(const T&)>> following;
    std::vector<Run::Wake> waiting;
  };
  std::shared_ptr<State> state = std::make_shared<State>();
};
