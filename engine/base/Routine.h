#pragma once
#include <coroutine>
#include <exception>
#include <functional>
#include <list>
#include <optional>
#include <string_view>
#include <type_traits>
#include <utility>
#include <vector>

#include "engine/base/Living.h"

class Run;
class RoutineHost;
class RoutinePromise;
struct RunWake;

// What takes time: a coroutine that a host runs, or that another routine awaits.
//
//   Routine Shop::Buy(int id) {
//     Reply reply = co_await net.Ask(id);
//     co_await Seconds(0.5);
//     co_await FlyCoins(reply.price);
//   }
//   host.Start(shop.Buy(3));  // runs at once, up to the first real wait
class [[nodiscard("start it on a host or await it")]] Routine {
 public:
  class promise_type;

  // What pauses, as those see it whom it awaits: they keep its wake and call it when it may go on.
  class Frame {
   public:
    Frame() = default;
    template <class Promise>
    Frame(std::coroutine_handle<Promise> handle) : handle(handle), state(&handle.promise()) {}

    inline RunWake NextWake() const;
    RoutinePromise& promise() const { return *state; }

   private:
    friend Routine;
    friend Run;
    std::coroutine_handle<> handle;
    RoutinePromise* state = nullptr;
  };
  struct Awaited;

  Routine(Routine && other) noexcept : frame(std::exchange(other.frame, {})) {}
  Routine& operator=(Routine&& other) noexcept {
    std::swap(frame, other.frame);
    return *this;
  }
  ~Routine() {
    if (frame.handle) frame.handle.destroy();
  }

  Awaited operator co_await()&&;

 private:
  friend Run;
  template <class T>
  friend class RoutineOf;
  explicit Routine(Frame frame) : frame(frame) {}

  Frame frame;
};

// A note to continue a run. It is void if the run has ended or has been woken by something else.
struct RunWake {
  Ref<Run> run;
  uint64_t wait = 0;

  // At once, or if a routine is at work, as soon as that one pauses.
  void operator()() const;
};

// One started routine with everything it awaits: a stack of frames, of which only the top one can run.
//
// The loop in Resume() enters and leaves frames. Compilers only promise to do that without growing the machine's stack when
// they optimise, so we don't leave it to them.
class Run : public Living {
 public:
  using Wake = RunWake;

  Wake NextWake() { return {this, wait}; }
  void WakeWhenOver(Wake wake) { waiting.push_back(wake); }

  // Lets those go on who have been woken and could not run at once.
  static void TakeTurns();

  // Gets whatever exception leaves a started routine. It goes to the log unless somebody else takes it.
  static std::function<void(std::exception_ptr)> onEscaped;

 private:
  friend Routine;
  friend RoutineHost;
  friend RunWake;
  friend class Running;
  friend class RoutinePromise;

  explicit Run(Routine routine) { Enter(std::move(routine)); }
  ~Run();

  void Enter(Routine routine);
  void Resume();
  void Stop();

  std::vector<Routine> frames;
  std::vector<Wake> waiting;
  std::exception_ptr thrown;
  uint64_t wait = 0;
  RoutineHost* host = nullptr;
  std::list<Run*>::iterator place;
  bool running = false;
  bool stopped = false;
  bool paused = false;
};

// A started routine, seen from outside. It can be awaited; stopping the waiting one leaves this one alone.
class Running {
 public:
  Running() = default;
  explicit Running(Run* run) : run(run) {}

  bool IsOver() const { return !run; }
  void WakeWhenOver(RunWake wake) const;
  void Stop();

  bool await_ready() const { return IsOver(); }
  void await_suspend(Routine::Frame frame) const;
  void await_resume() const {}

 private:
  Ref<Run> run;
};

// Owns the routines started on it and ends them with itself.
class RoutineHost {
 public:
  RoutineHost() = default;
  RoutineHost(const RoutineHost&) = delete;
  ~RoutineHost() { StopAll(); }

  Running Start(Routine routine);
  void StopAll();
  bool IsBusy() const { return !runs.empty(); }

 private:
  friend Run;
  std::list<Run*> runs;
};

// A parameter outlives the caller's statement, so it must not point into it.
template <class T>
constexpr bool KeepsItself = !std::is_reference_v<T> && !std::is_pointer_v<T> && !std::is_same_v<T, std::string_view>;

class RoutinePromise {
 public:
  RoutinePromise() = default;
  // Receives the routine's parameters, and before them the object a member function was called on. Whatever its host, such a
  // routine can't go on without that object. g++ 12 garbles the type `First`; decltype is right.
  template <class First, class... Rest>
  explicit RoutinePromise(First&& first, Rest&&...) {
    if constexpr (std::is_base_of_v<Living, std::remove_cvref_t<decltype(first)>>) {
      self = first.GetHandle();
      isMember = true;
    }
  }

  std::suspend_always initial_suspend() noexcept { return {}; }
  std::suspend_always final_suspend() noexcept { return {}; }
  void unhandled_exception() { run->thrown = std::current_exception(); }

  bool CanGoOn() const { return !isMember || self.IsAlive(); }

  Run* run = nullptr;

 private:
  Living::Handle self;
  bool isMember = false;
};

class Routine::promise_type : public RoutinePromise {
 public:
  using RoutinePromise::RoutinePromise;
  Routine get_return_object() { return Routine(std::coroutine_handle<promise_type>::from_promise(*this)); }
  void return_void() {}
};

inline RunWake Routine::Frame::NextWake() const { return state->run->NextWake(); }

struct Routine::Awaited {
  Routine routine;
  Run* run = nullptr;

  bool await_ready() { return false; }
  void await_suspend(Frame outer) {
    run = outer.promise().run;
    run->Enter(std::move(routine));
  }
  void await_resume() {
    if (run->thrown) std::rethrow_exception(std::exchange(run->thrown, nullptr));
  }
};

inline Routine::Awaited Routine::operator co_await() && { return {std::move(*this)}; }

// A routine with an answer for whoever awaits it:
//
//   RoutineOf<int> Shop::AskPrice(int id) { co_return (co_await net.Ask(id)).price; }
template <class T>
class [[nodiscard("start it on a host or await it")]] RoutineOf {
 public:
  class promise_type : public RoutinePromise {
   public:
    using RoutinePromise::RoutinePromise;
    RoutineOf get_return_object() { return RoutineOf(*this); }
    template <class Value>
    void return_value(Value&& value) {
      if (answer) answer->emplace(std::forward<Value>(value));
    }

    std::optional<T>* answer = nullptr;  // outlives the frame: it lies in whoever awaits
  };

  struct Awaited : Routine::Awaited {
    promise_type* promise;
    std::optional<T> answer;

    Awaited(Routine routine, promise_type* promise) : Routine::Awaited{std::move(routine)}, promise(promise) {}
    void await_suspend(Routine::Frame outer) {
      promise->answer = &answer;
      Routine::Awaited::await_suspend(outer);
    }
    T await_resume() {
      Routine::Awaited::await_resume();
      return std::move(*answer);
    }
  };

  Awaited operator co_await()&& { return {std::move(routine), promise}; }
  operator Routine()&& { return std::move(routine); }  // for a host, which has no use for the answer

 private:
  explicit RoutineOf(promise_type & promise)
      : routine(Routine::Frame(std::coroutine_handle<promise_type>::from_promise(promise))), promise(&promise) {}

  Routine routine;
  promise_type* promise;
};

template <class... Arguments>
constexpr bool FitsRoutine = true;
template <class First, class... Rest>
constexpr bool FitsRoutine<First, Rest...> = [] {
  static_assert((KeepsItself<Rest> && ...), "a routine takes its parameters by value, objects as Ref<T>");
  static_assert(KeepsItself<First> || std::is_base_of_v<Living, std::remove_cvref_t<First>>,
                "a routine is no lambda, and a member only of a Living class");
  return true;
}();

template <class... Arguments>
struct std::coroutine_traits<Routine, Arguments...> {
  static_assert(FitsRoutine<Arguments...>);
  using promise_type = Routine::promise_type;
};
template <class T, class... Arguments>
struct std::coroutine_traits<RoutineOf<T>, Arguments...> {
  static_assert(FitsRoutine<Arguments...>);
  using promise_type = typename RoutineOf<T>::promise_type;
};
