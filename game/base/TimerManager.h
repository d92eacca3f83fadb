#pragma once
#include <map>
#include <memory>
#include <optional>

#include "engine/base/Callback.h"
#include "engine/base/Clock.h"
#include "engine/base/Event.h"

class TimerManager;

// A timer as those see it who only show it.
class IReadOnlyTimer : public Living {
 public:
  Event<> OnTimer;

  ::Duration Duration() const { return duration; }
  Moment EndTime() const { return pauseTimeLeft ? Clock::Now() + *pauseTimeLeft : endTime; }
  ::Duration TimeLeft() const { return pauseTimeLeft ? *pauseTimeLeft : endTime - Clock::Now(); }  // below zero until it fires
  bool IsLoopped() const { return isLoopped; }
  bool IsActive() const { return isActive && isValid; }
  bool IsPaused() const { return pauseTimeLeft.has_value(); }
  std::string ToString() const;

 protected:
  IReadOnlyTimer() = default;

  std::optional<::Duration> pauseTimeLeft;
  Moment endTime;
  bool isActive = false;
  bool isValid = false;  // the end lay in the future when it was set
  ::Duration duration{};
  bool isLoopped = false;
};

// A timer in the hands of its owner. It fires when its end lies in the past, and a looped one then goes on from that end, so that
// a late frame loses nothing.
class ITimer : public IReadOnlyTimer, public std::enable_shared_from_this<ITimer> {
 public:
  void Stop(bool shallFire = false);
  void Restart(Moment newEnd);
  void Restart(::Duration newDuration) { Restart(Clock::Now() + newDuration); }  // a looped one keeps its old period after this
  void Pause();                                                                  // keeps the time that is left
  void Resume();                                                                 // and ends that much later than now
  void Cancel();

 private:
  friend TimerManager;
  explicit ITimer(TimerManager& manager) : manager(&manager) {}

  void Fire();

  Ref<TimerManager> manager;
  uint64_t place = 0;  // among the running ones; 0 for none
};

// Timers are counted: a running one lives on without its owner, a stopped one can be started again by whoever still holds it.
using TimerPtr = std::shared_ptr<ITimer>;

// Everything that is delayed or repeated. The owner of the manager ticks it once a frame.
class TimerManager : public Living {
 public:
  TimerPtr MakeTimer(Moment endTime, Duration duration, bool isLopped);
  TimerPtr MakeTimer(Duration duration, bool isLopped = false);
  TimerPtr MakeTimer(Duration duration, Callback<> onTimer);
  TimerPtr MakeTimer(Moment endTime);
  TimerPtr MakeTimer(Moment endTime, Callback<> onTimer);
  TimerPtr MakeTimer();  // idle until it is restarted

  void Update();
  void StopAll();  // without firing

 private:
  friend ITimer;

  using Place = std::pair<Moment, uint64_t>;  // those with the same end go in the order in which they were started

  void Insert(ITimer& timer);
  void Remove(ITimer& timer);

  std::map<Place, TimerPtr> timers;
  uint64_t lastPlace = 0;
};
