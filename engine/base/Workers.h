#pragma once
#include <functional>
#include <memory>

// Work beside the game's thread: decoding, hashing, files. Its result enters once a frame, in the order in which it was ready.
//
//   Workers::Do([bytes] { return Decode(bytes); }, [ref](Picture picture) { if (ref) ref->Show(picture); });
class Workers {
 public:
  template <class Work, class Then>
  static void Do(Work work, Then then) {
    Run([work = std::move(work), then = std::move(then)]() mutable {
      using Value = decltype(work());
      if constexpr (std::is_void_v<Value>) {
        work();
        Enter([then = std::move(then)]() mutable { then(); });
      } else {
        auto value = std::make_shared<Value>(work());
        Enter([value = std::move(value), then = std::move(then)]() mutable { then(std::move(*value)); });
      }
    });
  }

  static void Run(std::function<void()> work);
  static void Enter(std::function<void()> result);  // from any thread: `result` runs on the game's thread
  static void DeliverResults();                     // once a frame

  // Counts what goes on elsewhere, a call or a download, for as long as somebody holds it. Let go when the result has entered.
  static std::shared_ptr<void> Begin();
  static int CountUnderway();
  static bool IsBusy();  // work is under way, or a result waits
  static void Stop();    // at the end of the program; waits for running work
};
