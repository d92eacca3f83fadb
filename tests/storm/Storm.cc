// Random subscriptions, raises, routines, results, stops and deaths inside one another. Run it under the sanitizers.
#include <cstdio>
#include <cstdlib>
#include <random>
#include "engine/base/Waits.h"

std::minstd_rand chance;
int Any(int count) { return int(chance() % count); }
int depth = 0, calls = 0;
size_t escaped = 0;
void DoAnything();

struct Actor : Living {
  std::string name = "an actor with a name on the heap";
  Event<std::string> event;
  // Declared last and so destroyed first, while name and event still exist.
  RoutineHost host;
  void Hear(const std::string& what) {
    calls += int(what.size() > 0);
    DoAnything();
  }
  Routine Act(int steps, std::string text);
};
// Slots start empty. The sizes of these four lists stand as plain numbers in the Any calls and
// must change with them.
std::vector<std::unique_ptr<Actor>> actors(12);
std::vector<Running> runs(20);
std::vector<Result<int>> results(6);
std::vector<Subscription> tokens(20);
Actor* Pick() { return actors[Any(12)].get(); }

// The parameters are values, as the frame outlives the call. The actor may die while the result is
// awaited, hence the test after it.
Routine Free(Ref<Actor> actor, Result<int> result, std::string text) {
  calls += co_await result;
  if (actor) co_await actor->Act(2, text);
  if (Any(5) == 0) throw 1;
}
// Its destructor runs whichever way the routine's frame ends, by return, exception or stop, so new
// actions start in the middle of that end.
struct OnEnd {
  ~OnEnd() {
    if (depth < 3) DoAnything();
  }
};
Routine Actor::Act(int steps, std::string text) {
  OnEnd end;
  for (int i = 0; i < steps; ++i) {
    switch (Any(6)) {
      case 0: co_await NextFrame(); break;
      case 1: co_await Seconds(Any(3)); break;
      case 2: {
        // A copy, because the slot may get another run during the wait.
        Running other = runs[Any(20)];
        co_await other;
        break;
      }
      case 3: {
        // The nesting ends by itself: from 3 steps the inner calls get 2, 1 and 0, and with 0 the
        // loop doesn't begin.
        Routine inner = Act(steps - 1, text);
        co_await std::move(inner);
        break;
      }
      case 4: {
        Result<int> result = results[Any(6)];
        calls += co_await result;
        break;
      }
      case 5: co_await EndOfFrame(); break;
    }
    calls += int(name.size() + text.size() > 5);
    DoAnything();
    if (Any(20) == 0) throw 2;
    co_await NextFrame();  // our own object may be dead by now; nothing of it is touched before this line
  }
}
void DoAnything() {
  if (depth > 6) return;
  ++depth;
  // Counts down on every way out, exceptions included.
  struct Up {
    ~Up() { --depth; }
  } up;
  Actor* actor = Pick();
  switch (Any(12)) {
    case 0:
    case 1: {
      auto& place = actors[Any(12)];
      if (place && Any(3) == 0) {
        // Empties the slot before the actor dies, because what its end sets off may look into this
        // slot or fill it.
        auto old = std::move(place);
      }
      break;
    }
    case 2:
    case 3: {
      int i = Any(12);
      if (!actors[i]) actors[i] = std::make_unique<Actor>();
      break;
    }
    case 4:
    case 5:
      if (auto* other = Pick(); actor && other) tokens[Any(20)] = actor->event.On(other, &Actor::Hear);
      break;
    case 6: tokens[Any(20)].End(); break;
    case 7:
      if (actor) actor->event.Raise(actor->name);
      break;
    case 8:
      if (auto* other = Pick(); actor && other) runs[Any(20)] = other->host.Start(actor->Act(3, "text"));
      break;
    case 9: runs[Any(20)].Stop(); break;
    case 10: {
      Result<int> r = results[Any(6)];
      // Drawn anew, so in five of six cases the given result keeps its slot and can be awaited or
      // given once more.
      results[Any(6)] = {};
      r.Give(1);
      break;
    }
    case 11:
      if (actor) runs[Any(20)] = actor->host.Start(Free(Pick(), results[Any(6)], "a long text for the frame of this routine"));
      break;
  }
}
int main(int argc, char** argv) {
  Run::onEscaped = [](std::exception_ptr) { ++escaped; };
  for (int seed = 1; seed <= (argc > 1 ? atoi(argv[1]) : 200); ++seed) {
    chance.seed(seed);
    for (int frame = 0; frame < 300; ++frame) {
      for (int i = 0; i < 5; ++i) DoAnything();
      FrameWaits::Advance(0.5);
      FrameWaits::EndFrame();
    }
  }
  for (auto& actor : actors) actor.reset();
  // Again, since deaths in the first pass can put new actors into slots it has already left.
  for (auto& actor : actors) actor.reset();
  printf("%d calls, %zu exceptions\n", calls, escaped);
}
