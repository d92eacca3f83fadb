/*
 * Ties a state to a timer from Player::Timers and turns its event into the virtual OnEnd, which
 * derived states extend. Pausing keeps the moment of the end, not the time left.
 */
#include "game/city/entities/states/TimerState.h"

#include "engine/base/TypeName.h"
#include "game/base/MainController.h"
#include "game/base/Report.h"
#include "game/profile/Player.h"

TimerState::TimerState(Moment endTime, EntityStateType stateType) : EntityState(stateType) { MakeTimer(endTime); }
TimerState::TimerState(Duration spanTime, EntityStateType stateType) : EntityState(stateType) { MakeTimer(spanTime); }

void TimerState::MakeTimer(Moment endTime) {
  timer = Player::Timers().MakeTimer(endTime);
  Watch();
}

void TimerState::MakeTimer(Duration duration) {
  timer = Player::Timers().MakeTimer(duration);
  Watch();
}

void TimerState::Watch() {
  end = timer->OnTimer.On(this, [this] { OnEnd(); });
}

void TimerState::OnEnd() {
  // The subscription and the timer go before OnTimer is raised, so a listener may set up a new
  // timer.
  end.End();
  timer = nullptr;
  OnTimer.Raise();
}

void TimerState::FinishTimer() {
  if (!timer || !MainController::Instance()) return;
  timer->Stop(false);
  OnEnd();
}

void TimerState::SpeedUpTimer(Duration offset) {
  if (!timer) return;
  Duration left = timer->TimeLeft();
  // With 100 seconds left, an offset of 30 makes a timer of 70, and one of 130 finishes at once.
  if (offset > left) return FinishTimer();
  timer->Stop(false);
  end.End();
  MakeTimer(left - offset);
}

void TimerState::EndAt(Moment endTime) {
  // While paused, only the remembered end moves; Resume picks it up.
  if (pausedEnd) pausedEnd = endTime;
  else if (timer) timer->Restart(endTime);
}

void TimerState::Pause() {
  if (!timer) return;
  pausedEnd = timer->EndTime();
  timer->Stop(false);
}

void TimerState::Resume() {
  if (!pausedEnd) return Report::Error("Timer was not paused! \n" + ToString());
  end.End();
  // Paused at second 10 with its end at 60 and resumed at 40, it has 20 seconds left. The exchange
  // also clears the paused mark.
  MakeTimer(*std::exchange(pausedEnd, {}));
}

void TimerState::OnDestroy() {
  if (!timer || !timer->IsActive()) return;
  timer->Stop(false);
  timer = nullptr;
}

std::string TimerState::ToString() const {
  return fmt::format("type:{}, stateType:{}, paused:{}, timer:[{}]", NameOfType(typeid(*this)), EntityState::ToString(), IsPaused(),
                     timer ? timer->ToString() : "");
}
