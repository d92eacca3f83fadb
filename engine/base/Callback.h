#pragma once
#include <functional>
#include <type_traits>

#include "engine/base/Living.h"

// Calls back whoever asked, unless that one is gone by then. Leaving it out is always allowed.
//
//   net->Request().ClickBuilding(sceneId, bonus, {this, &House::OnCollected});
template <class... Args>
class Callback {
 public:
  Callback() = default;
  Callback(std::nullptr_t) {}

  template <class Owner, class Class, class... Wanted>
  Callback(Owner* owner, void (Class::*method)(Wanted...))
      : call([owner, life = owner->GetHandle(), method](const Args&... args) {
          if (life.IsAlive()) (owner->*method)(args...);
        }) {}
  template <class Owner, class Call>
  requires std::is_invocable_v<Call, const Args&...> Callback(Owner* owner, Call called)
      : call([life = owner->GetHandle(), called = std::move(called)](const Args&... args) {
          if (life.IsAlive()) called(args...);
        }) {}

  // For a call that holds nothing but values, results and handles of its own.
  template <class Call>
  static Callback OfValues(Call called) {
    Callback callback;
    callback.call = std::move(called);
    return callback;
  }

  void operator()(const Args&... args) const {
    if (call) call(args...);
  }
  explicit operator bool() const { return bool(call); }

 private:
  std::function<void(const Args&...)> call;
};
