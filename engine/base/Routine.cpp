#include "engine/base/Routine.h"

#include <deque>

#include "engine/base/Log.h"

namespace {

// Runs woken while another one is at work wait here for their turn, or a chain of results would pile up on the stack.
std::deque<RunWake> woken;
bool isTurn = false;

}  // namespace

std::function<void(std::exception_ptr)> Run::onEscaped = [](std::exception_ptr error) { Log::Exception(error); };

void Run::TakeTurns() {
  if (isTurn) return;
  isTurn = true;
  while (!woken.empty()) {
    RunWake next = woken.front();
    woken.pop_front();
    if (next.run && next.run->wait == next.wait) next.run->Resume();
  }
  isTurn = false;
}

void RunWake::operator()() const {
  woken.push_back(*this);
  Run::TakeTurns();
}

Run::~Run() {
  EndLife();
  while (!frames.empty()) frames.pop_back();  // the innermost first, as an exception would
  // Whoever waited goes on, but not inside the destructor of our host.
  for (auto& wake : waiting) woken.push_back(wake);
}

void Run::Enter(Routine routine) {
  routine.frame.promise().run = this;
  frames.push_back(std::move(routine));
  paused = false;
}

void Run::Resume() {
  running = true;
  ++wait;
  do {
    paused = true;  // unless the frame enters another one or ends
    Routine::Frame frame = frames.back().frame;
    if (!frame.promise().CanGoOn()) stopped = true;
    if (!stopped) frame.handle.resume();
    if (!stopped && frame.handle.done()) {
      frames.pop_back();
      paused = false;
    }
  } while (!frames.empty() && !paused && !stopped);
  running = false;

  if (!frames.empty() && !stopped) return;
  if (host) host->runs.erase(place);
  if (auto escaped = std::exchange(thrown, nullptr)) onEscaped(escaped);
  delete this;
}

void Run::Stop() {
  if (host) host->runs.erase(place);
  host = nullptr;
  stopped = true;
  if (!running) delete this;  // a running one ends itself at its next pause
}

Running RoutineHost::Start(Routine routine) {
  auto* run = new Run(std::move(routine));
  run->host = this;
  run->place = runs.insert(runs.end(), run);
  Running started(run);
  bool isFirst = !std::exchange(isTurn, true);
  run->Resume();
  if (isFirst) {
    isTurn = false;
    Run::TakeTurns();
  }
  return started;
}

void RoutineHost::StopAll() {
  while (!runs.empty()) runs.front()->Stop();
}

void Running::Stop() {
  if (run) run->Stop();
}

void Running::WakeWhenOver(RunWake wake) const {
  if (run) run->WakeWhenOver(wake);
}

void Running::await_suspend(Routine::Frame frame) const { WakeWhenOver(frame.NextWake()); }
