/*
 * Runs the timed states of an entity. MakeTimer starts a timer and subscribes to it, and its end
 * arrives at the virtual OnEnd, where a subclass adds its own callback or event before or after
 * the common part. FinishTimer takes the same path by hand, so an early end has the same effects
 * as a natural one. Speeding up and resuming don't alter a timer but put a new one in its place.
 */
#include "game/city/entities/EntityState.h"

#include "engine/base/TypeName.h"
#include "game/base/MainController.h"
#include "game/base/Report.h"
#include "game/profile/ProfileController.h"

TimerState::TimerState(Moment endTime, EntityStateType stateType) : EntityState(stateType) { MakeTimer(endTime); }
TimerState::TimerState(Duration spanTime, EntityStateType stateType) : EntityState(stateType) { MakeTimer(spanTime); }

void TimerState::MakeTimer(Moment endTime) {
  timer = ProfileController::Instance()->timerManager->MakeTimer(endTime);
  Watch();
}

void TimerState::MakeTimer(Duration duration) {
  timer = ProfileController::Instance()->timerManager->MakeTimer(duration);
  Watch();
}

void TimerState::Watch() {
  end = timer->OnTimer.On(this, [this] { OnEnd(); });
}

// The timer is cleared before OnTimer is raised, so listeners already find Timer() null.
// PreparingState::Prepare relies on that to know that the time is over.
void TimerState::OnEnd() {
  end.End();
  timer = nullptr;
  OnTimer.Raise();
}

void TimerState::FinishTimer() {
  if (!timer || !MainController::Instance()) return;
  timer->Stop(false);
  OnEnd();
}

// With 10 minutes left, an offset of 4 starts a new timer of 6 minutes, while an offset of 15 ends
// the state at once.
void TimerState::SpeedUpTimer(Duration offset) {
  if (!timer) return;
  Duration left = timer->TimeLeft();
  if (offset > left) return FinishTimer();
  timer->Stop(false);
  end.End();
  MakeTimer(left - offset);
}

// The stopped timer stays in place, so Timer() isn't null during a pause.
void TimerState::Pause() {
  if (!timer) return;
  pauseTimerLeft = timer->TimeLeft();
  timer->Stop(false);
}

void TimerState::Resume() {
  if (!pauseTimerLeft) return Report::Error("Timer was not paused! \n" + ToString());
  end.End();
  // The exchange empties the saved time, so IsPaused() turns false and a second Resume only
  // reports an error.
  MakeTimer(*std::exchange(pauseTimerLeft, {}));
}

void TimerState::OnDestroy() {
  if (!timer || !timer->IsActive()) return;
  timer->Stop(false);
  timer = nullptr;
}

std::string TimerState::ToString() const {
  auto left = pauseTimerLeft ? fmt::format("{:.1f}", std::chrono::duration<double>(*pauseTimerLeft).count()) : "";
  return fmt::format("type:{}, stateType:{}, pauseTimerLeft:{}, timer:[{}]", NameOfType(typeid(*this)), EntityState::ToString(), left,
                     timer ? timer->ToString() : "");
}

CooldownState::CooldownState(const BuildingStep& buildStep, Moment endTime, Callback<> onComplete)
    : BuildingState(::BuildingStateType::Cooldown, buildStep), onComplete(std::move(onComplete)) {
  MakeTimer(endTime);
}

// A step without a cooldown counts as zero seconds, so its end time is now.
CooldownState::CooldownState(const BuildingStep& buildStep, Callback<> onComplete)
    : CooldownState(buildStep, Clock::Now() + buildStep.cooldown.value_or(std::chrono::seconds(0)), std::move(onComplete)) {}

void CooldownState::OnEnd() {
  onComplete();  // usually puts the next state in our place; we live on until the end of the frame
  BuildingState::OnEnd();
}

void ProductionState::OnEnd() {
  TimerState::OnEnd();
  ProductionFinished();
}

void DisasteringState::OnEnd() {
  onEnd();
  TimerState::OnEnd();
}

// Prepare and OnEnd each check whether the other has come, and the later one raises OnPrepared.
// With 1800 ms to wait, an answer after 500 ms raises it at 1800, and one after 3000 ms at 3000.
// Call it once: when the time is over, each further call raises the event again.
void PreparingState::Prepare() {
  prepared = true;
  if (!Timer()) OnPrepared.Raise();
}

void PreparingState::OnEnd() {
  TimerState::OnEnd();
  if (prepared) OnPrepared.Raise();
}
