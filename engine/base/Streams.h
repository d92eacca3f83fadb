#pragma once
#include <deque>
#include <optional>

#include "engine/base/Event.h"

struct Unit {};  // the value of a stream that only signals

// How long somebody hears a stream.
struct Hearing : Subscription::List {
  Hearing(Living::Handle owner, std::shared_ptr<Hearing> behind) : owner(owner), behind(std::move(behind)) {}

  bool IsOver() const { return ended || (behind ? behind->IsOver() : !owner.IsAlive()); }
  void Remove(uint64_t) override { ended = true; }

  Living::Handle owner;
  std::shared_ptr<Hearing> behind;
  bool ended = false;
};

// Who hears a stream: the subscriber at its end, or an operator on the way there. It hears values and then perhaps one end, which
// carries an error if the stream has failed.
template <class T>
class Observer {
 public:
  using Next = std::function<void(const T&)>;
  using End = std::function<void(std::exception_ptr)>;

  Observer(const Living* owner, Next next, End end)
      : ear(std::make_shared<Ear>(owner->GetHandle(), nullptr, std::move(next), std::move(end))) {}

  // An operator's observer: over at the latest when the one behind it is.
  template <class Behind>
  Observer(const Observer<Behind>& behind, Next next, End end)
      : ear(std::make_shared<Ear>(Living::Handle{}, behind.ear, std::move(next), std::move(end))) {}
  template <class Behind>
  Observer(const Observer<Behind>& behind, Next next)
      : Observer(behind, std::move(next), [behind](std::exception_ptr error) { behind.Finish(error); }) {}

  void Hear(const T& value) const {
    auto kept = ear;
    if (!kept->IsOver()) kept->next(value);
  }
  void Finish(std::exception_ptr error = nullptr) const {
    auto kept = ear;
    if (kept->IsOver()) return;
    kept->ended = true;
    kept->end(error);
  }
  bool IsOver() const { return ear->IsOver(); }

  Subscription Token() const { return {ear, 0}; }

 private:
  template <class>
  friend class Observer;

  struct Ear : Hearing {
    Ear(Living::Handle owner, std::shared_ptr<Hearing> behind, Next next, End end)
        : Hearing(owner, std::move(behind)), next(std::move(next)), end(std::move(end)) {}

    Next next;
    End end;
  };

  std::shared_ptr<Ear> ear;
};

// Values over time. A stream does nothing until somebody subscribes, then it delivers at once and in order.
//
//   energy.Where(IsLow).TakeUntil(OnClosed).On(this, &Shop::OfferEnergy);
//
// A subscription ends with its owner, by its token, or when the stream ends. Ended, it hears nothing more.
template <class T>
class Stream {
 public:
  using Source = std::function<void(Observer<T>)>;

  explicit Stream(Source source) : source(std::move(source)) {}

  // Each subscriber gets all the values and the end within its call.
  static Stream From(std::vector<T> values) {
    return Stream([values](Observer<T> observer) {
      for (const T& value : values) observer.Hear(value);
      observer.Finish();
    });
  }

  // `next` is a method of the owner or any call, with the value or without. A failure that nobody handles is thrown to its cause.
  template <class Owner, class Next>
  Subscription On(Owner* owner, Next next, std::function<void()> completed = {},
                  std::function<void(std::exception_ptr)> failed = {}) const {
    Observer<T> observer(owner, Handler(owner, std::move(next)), [completed, failed](std::exception_ptr error) {
      if (error && !failed) std::rethrow_exception(error);
      if (error) failed(error);
      else if (completed) completed();
    });
    Connect(observer);
    return observer.Token();
  }

  void Connect(Observer<T> observer) const {
    if (!observer.IsOver()) source(std::move(observer));
  }

  template <class Test>
  Stream Where(Test test) const {
    return Before<T>([test](Observer<T> behind) {
      return [behind, test](const T& value) {
        if (std::invoke(test, value)) behind.Hear(value);
      };
    });
  }

  template <class Call, class Other = std::decay_t<std::invoke_result_t<Call, const T&>>>
  Stream<Other> Select(Call call) const {
    return Before<Other>(
        [call](Observer<Other> behind) { return [behind, call](const T& value) { behind.Hear(std::invoke(call, value)); }; });
  }
  Stream<Unit> SelectUnit() const {
    return Select([](const T&) { return Unit{}; });
  }

  Stream First() const {
    return Before<T>([](Observer<T> behind) {
      return [behind, isGiven = false](const T& value) mutable {
        if (std::exchange(isGiven, true)) return;
        behind.Hear(value);
        behind.Finish();
      };
    });
  }

  Stream Skip(int count) const {
    return Before<T>([count](Observer<T> behind) {
      return [behind, left = count](const T& value) mutable {
        if (left > 0) --left;
        else behind.Hear(value);
      };
    });
  }

  template <class Test>
  Stream SkipWhile(Test test) const {
    return Before<T>([test](Observer<T> behind) {
      return [behind, test, isSkipping = true](const T& value) mutable {
        isSkipping = isSkipping && std::invoke(test, value);
        if (!isSkipping) behind.Hear(value);
      };
    });
  }

  template <class Test>
  Stream TakeWhile(Test test) const {
    return Before<T>([test](Observer<T> behind) {
      return [behind, test](const T& value) {
        if (std::invoke(test, value)) behind.Hear(value);
        else behind.Finish();
      };
    });
  }

  // Completes with the first value of the other stream. That other one is heard first.
  template <class Other>
  Stream TakeUntil(Stream<Other> until) const {
    return Stream([self = *this, until](Observer<T> behind) {
      until.Connect({behind, [behind](const Other&) { behind.Finish(); },
                     [behind](std::exception_ptr error) {
                       if (error) behind.Finish(error);
                     }});
      self.Connect({behind, [behind](const T& value) { behind.Hear(value); }});
    });
  }

  Stream StartWith(T first) const {
    return Stream([self = *this, first](Observer<T> behind) {
      behind.Hear(first);
      self.Connect(behind);
    });
  }

  // Completes when both have.
  Stream Merge(Stream other) const {
    return Stream([self = *this, other](Observer<T> behind) {
      auto end = BothEnded(behind);
      auto next = [behind](const T& value) { behind.Hear(value); };
      self.Connect({behind, next, end});
      other.Connect({behind, next, end});
    });
  }

  // The latest values of both, from the moment when each has one.
  template <class Other>
  Stream<std::pair<T, Other>> CombineLatest(Stream<Other> other) const {
    using Both = std::pair<T, Other>;
    return Stream<Both>([self = *this, other](Observer<Both> behind) {
      auto end = BothEnded(behind);
      auto first = std::make_shared<std::optional<T>>();
      auto second = std::make_shared<std::optional<Other>>();
      auto give = [behind, first, second] {
        if (*first && *second) behind.Hear({**first, **second});
      };
      self.Connect({behind, [first, give](const T& value) { first->emplace(value), give(); }, end});
      other.Connect({behind, [second, give](const Other& value) { second->emplace(value), give(); }, end});
    });
  }

 private:
  template <class>
  friend class Stream;

  // A stream that passes this one's values through an operator. What the operator remembers starts anew for each subscriber.
  template <class Other, class Operator>
  Stream<Other> Before(Operator makeNext) const {
    return Stream<Other>([self = *this, makeNext](Observer<Other> behind) { self.Connect({behind, makeNext(behind)}); });
  }

  template <class Behind>
  static auto BothEnded(Observer<Behind> behind) {
    return [behind, open = std::make_shared<int>(2)](std::exception_ptr error) {
      if (--*open == 0 || error) behind.Finish(error);
    };
  }

  template <class Owner, class Next>
  static typename Observer<T>::Next Handler(Owner* owner, Next next) {
    if constexpr (std::is_invocable_v<Next, Owner*, const T&>) {
      return [owner, next](const T& value) { std::invoke(next, owner, value); };
    } else if constexpr (std::is_invocable_v<Next, const T&>) {
      return next;
    } else if constexpr (std::is_member_function_pointer_v<Next>) {
      return [owner, next](const T&) { (owner->*next)(); };
    } else {
      return [next](const T&) mutable { next(); };
    }
  }

  Source source;
};

// A stream that its owner feeds. Copies stand for the same subject.
template <class T>
class Subject : public Stream<T> {
 public:
  Subject() : Subject(0, false) {}

  void Next(T value) const { list->Hear(std::move(value)); }
  void Complete() const { list->Finish(nullptr); }
  void Fail(std::exception_ptr error) const { list->Finish(error); }

 protected:
  struct List {
    std::vector<Observer<T>> observers;
    std::deque<T> kept;  // for those who subscribe later
    size_t keeps;
    bool keepsBeyondEnd;
    bool hasEnded = false;
    std::exception_ptr error;
    size_t sweepAt = 8;
    int speaking = 0;

    List(size_t keeps, bool keepsBeyondEnd) : keeps(keeps), keepsBeyondEnd(keepsBeyondEnd) {}

    void Add(Observer<T> observer) {
      if (speaking == 0 && observers.size() >= sweepAt) Sweep();
      if (!hasEnded) observers.push_back(observer);
      if (!hasEnded || keepsBeyondEnd) {
        for (const T& value : std::deque<T>(kept)) observer.Hear(value);
      }
      if (hasEnded) observer.Finish(error);
    }

    void Hear(T value) {
      if (hasEnded) return;
      if (keeps > 0) kept.push_back(value);
      if (kept.size() > keeps) kept.pop_front();
      ToAll([&value](const Observer<T>& observer) { observer.Hear(value); });
    }

    void Finish(std::exception_ptr why) {
      if (std::exchange(hasEnded, true)) return;
      error = why;
      ToAll([why](const Observer<T>& observer) { observer.Finish(why); });
    }

    // To those who have subscribed before; whoever joins meanwhile waits for the next value.
    template <class Call>
    void ToAll(Call call) {
      struct Depth {
        List& list;
        ~Depth() {
          if (--list.speaking == 0) list.Sweep();
        }
      } depth{*this};
      ++speaking;
      for (size_t i = 0, count = observers.size(); i < count; ++i) {
        Observer<T> observer = observers[i];
        call(observer);
      }
    }

    void Sweep() {
      // What the handlers have captured may come back to this list when it dies, so that happens last.
      auto over = std::stable_partition(observers.begin(), observers.end(), [](auto& observer) { return !observer.IsOver(); });
      std::vector<Observer<T>> gone(std::make_move_iterator(over), std::make_move_iterator(observers.end()));
      observers.erase(over, observers.end());
      sweepAt = std::max<size_t>(8, 2 * observers.size());
    }
  };

  Subject(size_t keeps, bool keepsBeyondEnd) : Subject(std::make_shared<List>(keeps, keepsBeyondEnd)) {}
  explicit Subject(std::shared_ptr<List> shared)
      : Stream<T>([shared](Observer<T> observer) { shared->Add(std::move(observer)); }), list(std::move(shared)) {}

  std::shared_ptr<List> list;
};

// Has a current value, which each new subscriber gets at once.
template <class T>
class BehaviourSubject : public Subject<T> {
 public:
  explicit BehaviourSubject(T value) : Subject<T>(1, false) { this->Next(std::move(value)); }

  const T& Value() const { return this->list->kept.back(); }
};

// Gives each new subscriber the last values again, also after the end.
template <class T>
class ReplaySubject : public Subject<T> {
 public:
  explicit ReplaySubject(size_t count = SIZE_MAX) : Subject<T>(count, true) {}
};

// A value that all may read and follow, and only its owner changes.
template <class T>
class ReadOnlyRxProperty : public Stream<T> {
 public:
  ReadOnlyRxProperty(BehaviourSubject<T> subject)
      : Stream<T>(subject), changes(subject.Skip(1)), read([subject] { return subject.Value(); }) {}

  // Over any stream. It follows that stream only while somebody subscribes to the property.
  ReadOnlyRxProperty(T initial, Stream<T> source) : ReadOnlyRxProperty(std::make_shared<T>(std::move(initial)), source) {}

  T Value() const { return read(); }
  operator T() const { return read(); }
  Stream<T> SkipCurrent() const { return changes; }

 private:
  ReadOnlyRxProperty(std::shared_ptr<T> last, Stream<T> source)
      : ReadOnlyRxProperty(last, source.Select([last](const T& value) { return *last = value; }), 0) {}
  ReadOnlyRxProperty(std::shared_ptr<T> last, Stream<T> changes, int)
      : Stream<T>([last, changes](Observer<T> observer) { changes.StartWith(*last).Connect(observer); }),
        changes(changes),
        read([last] { return *last; }) {}

  Stream<T> changes;
  std::function<T()> read;
};

// An event's values as a stream, for as long as the event's owner lives.
template <class Owner, class Class, class T>
Stream<T> StreamOf(Owner* owner, Event<T> Class::*event) {
  return Stream<T>([owner = Ref<Owner>(owner), event](Observer<T> observer) {
    if (!owner) return observer.Finish();
    auto token = std::make_shared<Subscription>();
    *token = (owner.Get()->*event).On(owner.Get(), [observer, token](const T& value) {
      if (observer.IsOver()) token->End();
      else observer.Hear(value);
    });
  });
}
template <class Owner, class Class>
Stream<Unit> StreamOf(Owner* owner, Event<> Class::*event) {
  return Stream<Unit>([owner = Ref<Owner>(owner), event](Observer<Unit> observer) {
    if (!owner) return observer.Finish();
    auto token = std::make_shared<Subscription>();
    *token = (owner.Get()->*event).On(owner.Get(), [observer, token] {
      if (observer.IsOver()) token->End();
      else observer.Hear({});
    });
  });
}
