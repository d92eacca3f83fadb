/*
 * Keeps the running timers in a map sorted by end and then by start order, and fires those whose
 * end has passed. An ITimer changes its own times and flags and enters or leaves the map through
 * Insert and Remove. Both build the key from endTime and place, so endTime may change only while
 * the timer is out of the map. Update takes the earliest entry, restarts or stops it, and then
 * fires it, until the earliest end is no longer past.
 */
#include "game/base/TimerManager.h"

#include "game/base/Report.h"

std::string IReadOnlyTimer::ToString() const {
  auto seconds = [](::Duration time) { return time.count() / 1e6; };
  return fmt::format("active:{}, valid:{}, looped:{}, duration:{}, endTime:{}, timeLeft:{}, pauseTimeLeft:{}, now:{}", isActive, isValid,
                     isLoopped, seconds(duration), seconds(EndTime().time_since_epoch()), seconds(TimeLeft()),
                     pauseTimeLeft ? fmt::to_string(seconds(*pauseTimeLeft)) : "", seconds(Clock::Now().time_since_epoch()));
}

void ITimer::Stop(bool shallFire) {
  TimerPtr kept = shared_from_this();  // the manager may have been the last to hold it
  if (manager) manager->Remove(*this);
  isActive = false;
  pauseTimeLeft.reset();
  if (shallFire) Fire();
}

void ITimer::Restart(Moment newEnd) {
  TimerPtr kept = shared_from_this();
  // Stop comes before the new endTime, because Remove finds the entry by the old one.
  if (isActive) Stop();
  endTime = newEnd;
  isValid = endTime > Clock::Now();
  isActive = true;
  if (manager) manager->Insert(*this);
}

void ITimer::Pause() {
  TimerPtr kept = shared_from_this();
  // A second Pause keeps the same rest, as TimeLeft() returns the stored value once there is one.
  pauseTimeLeft = TimeLeft();
  if (manager) manager->Remove(*this);
}

void ITimer::Resume() {
  if (!pauseTimeLeft) return;
  // EndTime() adds the stored rest to now, so it has to be read before the reset.
  endTime = EndTime();
  pauseTimeLeft.reset();
  if (manager) manager->Insert(*this);
}

void ITimer::Cancel() {
  if (isActive) Stop();
}

void ITimer::Fire() {
  TimerPtr kept = shared_from_this();
  try {
    OnTimer.Raise();
  } catch (...) {
    // Update has already restarted a looped timer by now; without this Stop a handler that throws
    // would do so again every period.
    if (isActive) Stop();
    Report::Error(std::current_exception(), std::nullopt);
  }
}

TimerPtr TimerManager::MakeTimer() { return TimerPtr(new ITimer(*this)); }

TimerPtr TimerManager::MakeTimer(Moment endTime, Duration duration, bool isLopped) {
  if (isLopped && duration <= Duration::zero()) {
    // It would fire for ever within one frame.
    Report::Error("TimerManager: a looped timer needs a positive duration, not " + std::to_string(duration.count()) + " us");
    isLopped = false;
  }
  TimerPtr timer = MakeTimer();
  timer->duration = duration;
  timer->isLoopped = isLopped;
  timer->Restart(endTime);
  return timer;
}

TimerPtr TimerManager::MakeTimer(Duration duration, bool isLopped) { return MakeTimer(Clock::Now() + duration, duration, isLopped); }

TimerPtr TimerManager::MakeTimer(Duration duration, Callback<> onTimer) {
  TimerPtr timer = MakeTimer(duration);
  timer->OnTimer.On(timer.get(), std::move(onTimer));
  return timer;
}

TimerPtr TimerManager::MakeTimer(Moment endTime) { return MakeTimer(endTime, endTime - Clock::Now(), false); }

TimerPtr TimerManager::MakeTimer(Moment endTime, Callback<> onTimer) {
  TimerPtr timer = MakeTimer(endTime);
  timer->OnTimer.On(timer.get(), std::move(onTimer));
  return timer;
}

void TimerManager::Update() {
  constexpr Duration longestCatchUp = std::chrono::minutes(1);  // who comes back after a month doesn't wait for each second of it
  Ref<TimerManager> self = this;                                // a handler may end everything, this manager too
  while (self && !timers.empty()) {
    TimerPtr timer = timers.begin()->second;
    // With a period of 10 s, an end at 100 s and now at 125 s, this fires for 100, 110 and 120 and
    // leaves the end at 130.
    if (Clock::Now() <= timer->endTime) return;
    // A looped timer counts from its last end, so it makes up for the periods that it has missed in the last minute.
    if (timer->isLoopped) timer->Restart(std::max(timer->endTime, Clock::Now() - longestCatchUp) + timer->duration);
    else timer->Stop();
    // Comes after the restart or stop, so a handler that restarts or stops its own timer has the
    // last word.
    timer->Fire();
  }
}

void TimerManager::StopAll() {
  while (!timers.empty()) timers.begin()->second->Stop();
}

void TimerManager::Insert(ITimer& timer) {
  Remove(timer);
  timer.place = ++lastPlace;
  timers.emplace(Place(timer.endTime, timer.place), timer.shared_from_this());
}

void TimerManager::Remove(ITimer& timer) {
  if (timer.place == 0) return;
  // Clears place while the key is being built, so a second Remove returns early. The erase may
  // drop the last reference, which is why callers hold one.
  timers.erase(Place(timer.endTime, std::exchange(timer.place, 0)));
}
