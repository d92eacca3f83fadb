#pragma once
#include <algorithm>
#include <functional>
#include <memory>
#include <type_traits>
#include <vector>

#include "engine/base/Living.h"

// Ends one subscription early. Without it, the subscription ends with its owner or its event.
class Subscription {
 public:
  class List {
   public:
    virtual ~List() = default;
    virtual void Remove(uint64_t id) = 0;
  };

  Subscription() = default;
  Subscription(std::weak_ptr<List> list, uint64_t id) : list(std::move(list)), id(id) {}

  void End() {
    if (auto living = list.lock()) living->Remove(id);
    list.reset();
  }

 private:
  std::weak_ptr<List> list;
  uint64_t id = 0;
};

// Calls its handlers in the order of subscription. A handler may subscribe, unsubscribe, raise again, or destroy anybody,
// the owner of the event included. A raise goes to those who were subscribed when it began, also to one that is unsubscribed
// meanwhile, but never to the dead.
template <class... Args>
class Event {
  // The arguments often are fields of the raiser, which may die before the last handler has run.
  static_assert((!std::is_reference_v<Args> && ...), "an event carries values, not references");

 public:
  Event() = default;
  Event(const Event&) = delete;
  Event& operator=(const Event&) = delete;

  template <class Owner, class Class, class... Wanted>
  Subscription On(Owner* owner, void (Class::*method)(Wanted...)) {
    return Add(owner, [owner, method](const Args&... args) { (owner->*method)(args...); });
  }
  template <class Owner, class Call>
  requires std::is_invocable_v<Call, const Args&...> Subscription On(Owner* owner, Call call) { return Add(owner, std::move(call)); }

  void Raise(Args... args) const {
    auto kept = handlers;  // the event itself may die in here
    if (kept) kept->Raise(args...);
  }

 private:
  struct Handler {
    uint64_t id;
    Living::Handle owner;
    std::function<void(const Args&...)> call;
    uint64_t endedAt = 0;

    bool IsOver() const { return endedAt || !owner.IsAlive(); }
    bool Hears(uint64_t raisedAt) const { return owner.IsAlive() && (!endedAt || endedAt > raisedAt); }
  };

  struct Handlers : Subscription::List {
    std::vector<std::unique_ptr<Handler>> all;  // each in its own place: the list grows while a handler runs
    uint64_t lastId = 0;
    uint64_t moment = 0;  // counts raises and endings, to tell which came first
    size_t sweepAt = 8;
    int raising = 0;

    void Raise(const Args&... args) {
      struct Depth {
        Handlers& handlers;
        ~Depth() {
          if (--handlers.raising == 0) handlers.Sweep();
        }
      } depth{*this};
      ++raising;
      uint64_t raisedAt = ++moment;
      for (size_t i = 0, count = all.size(); i < count; ++i) {
        if (all[i]->Hears(raisedAt)) all[i]->call(args...);
      }
    }

    void Remove(uint64_t id) override {
      for (auto& handler : all) {
        if (handler->id == id && !handler->endedAt) handler->endedAt = ++moment;
      }
      if (raising == 0) Sweep();
    }

    void Sweep() {
      // Destroying what a handler has captured may come back to this list, so it happens last.
      std::vector<std::unique_ptr<Handler>> over;
      auto kept = all.begin();
      for (auto& handler : all) {
        if (handler->IsOver()) over.push_back(std::move(handler));
        else *kept++ = std::move(handler);
      }
      all.erase(kept, all.end());
      sweepAt = std::max<size_t>(8, 2 * all.size());
    }
  };

  Subscription Add(const Living* owner, std::function<void(const Args&...)> call) {
    if (!handlers) handlers = std::make_shared<Handlers>();
    // An event that is never raised must not collect the handlers of the dead.
    if (handlers->raising == 0 && handlers->all.size() >= handlers->sweepAt) handlers->Sweep();
    uint64_t id = ++handlers->lastId;
    handlers->all.push_back(std::make_unique<Handler>(Handler{id, owner->GetHandle(), std::move(call)}));
    return {handlers, id};
  }

  std::shared_ptr<Handlers> handlers;  // most events are never listened to and stay this small
};
