#pragma once
#include "engine/base/Event.h"
#include "engine/scene/Operation.h"

// An event of a control: first the operations that its template names, then the listeners that code has added. The two are kept
// apart, so that code can clear its own and never the template's.
template <class... Args>
class BoundEvent {
 public:
  template <class Owner, class Call>
  Subscription On(Owner* owner, Call call) {
    return added->On(owner, std::move(call));
  }
  // For what belongs to the control itself, such as its sound. It is heard first and stays when code clears its own.
  template <class Owner, class Call>
  Subscription OnAlways(Owner* owner, Call call) {
    return lasting->On(owner, std::move(call));
  }
  void RemoveListeners() { added = std::make_shared<Event<Args...>>(); }
  template <class Owner, class Call>
  Subscription SetListener(Owner* owner, Call call) {
    RemoveListeners();
    return On(owner, std::move(call));
  }
  void SetBindingsEnabled(bool to) { areBindingsOn = to; }

  void Raise(Args... args) const {
    auto own = lasting, listeners = added;  // the control may die in here
    if (areBindingsOn) {
      for (auto& binding : std::vector(bindings)) binding.Call();
    }
    own->Raise(args...);
    listeners->Raise(args...);
  }

  friend void ReadOwnJson(const Json& json, BoundEvent& event, const Path& path) { ReadJson(json, event.bindings, path); }
  // A copy of a control has the template's bindings, and no listener yet.
  BoundEvent() = default;
  BoundEvent(const BoundEvent& other) : bindings(other.bindings), areBindingsOn(other.areBindingsOn) {}
  BoundEvent& operator=(const BoundEvent& other) {
    bindings = other.bindings;
    areBindingsOn = other.areBindingsOn;
    return *this;
  }
  template <class Fields>
  void Describe(Fields& f) {
    f("bindings", bindings);
  }

 private:
  std::vector<Operation> bindings;
  std::shared_ptr<Event<Args...>> lasting = std::make_shared<Event<Args...>>(), added = std::make_shared<Event<Args...>>();
  bool areBindingsOn = true;
};
