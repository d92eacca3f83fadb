/*
 * Turns input, focus changes and timers into streams. Clicks and the host of the countdown
 * routines are made on first use and never destroyed, while the trigger for returns is a component
 * on the caller's object, shared by those who ask for the same object.
 */
#include "game/base/ObservableHelper.h"

#include "engine/base/Waits.h"
#include "engine/input/Input.h"
#include "engine/scene/Frame.h"
#include "game/base/TimerManager.h"

namespace {

struct Clicks : Living {
  Subject<Unit> all;

  Clicks() {
    Frame::At(Frame::Phase::Timers).On(this, [this] {
      if (Input::WasReleased()) all.Next({});
    });
  }
};

// Leaving takes the eye first and then pauses, and coming back undoes both: that is one return.
class ObservableResumeTrigger : public Component {
 public:
  Subject<Unit> OnResume;

  void OnApplicationFocus(bool hasFocus) override { SetAway(!hasFocus); }
  void OnApplicationPause(bool isPaused) override { SetAway(isPaused); }

 private:
  void SetAway(bool to) {
    // Losing focus and then pausing sets the flag twice. The first sign of return finds it true
    // and raises the event; the second finds it false and stays silent.
    if (std::exchange(isAway, to) && !to) OnResume.Next({});
  }

  bool isAway = false;
};

// Both parameters are taken by value, so the coroutine's frame keeps the timer alive across the
// waits. The end of the timer is noticed at the next check, up to a second late.
Routine TellTimeLeft(std::shared_ptr<IReadOnlyTimer> timer, Observer<Duration> observer) {
  while (timer->IsActive() && !observer.IsOver()) {
    observer.Hear(timer->TimeLeft());
    co_await RealSeconds(1);
  }
  observer.Finish();
}

}  // namespace

Stream<Unit> ObservableHelper::EveryClick() {
  static auto& clicks = *new Clicks;
  return clicks.all;
}

Stream<Unit> ObservableHelper::OnResume(SceneObject& object) { return object.GetOrAdd<ObservableResumeTrigger>().OnResume; }

Stream<Duration> ObservableHelper::ObserveTimeLeft(std::shared_ptr<IReadOnlyTimer> timer) {
  static auto& host = *new RoutineHost;
  return Stream<Duration>([timer](Observer<Duration> observer) { host.Start(TellTimeLeft(timer, std::move(observer))); });
}
