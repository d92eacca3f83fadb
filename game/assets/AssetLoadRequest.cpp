/*
 * Delivers an asset to everyone who waits for it, through handlers first and then by waking
 * routines. Copies of a request share one state; a barrier counts the open requests and wakes its
 * waiters at zero.
 */
#include "game/assets/AssetLoadRequest.h"

#include "engine/base/Log.h"

void AssetLoadRequest::OnCompleted(Handler handler) const {
  if (state->isCompleted) handler(state->asset);
  else state->handlers.push_back(std::move(handler));
}

void AssetLoadRequest::Complete(std::shared_ptr<void> asset) const {
  auto kept = state;  // a handler may drop the last request
  // Only the first completion counts.
  if (std::exchange(kept->isCompleted, true)) return;
  kept->asset = std::move(asset);
  // Frees whatever the function has captured.
  kept->passPriority = nullptr;
  for (auto& handler : std::exchange(kept->handlers, {})) {
    try {
      handler(kept->asset);
    } catch (...) {  // the others wait for the same asset
      Log::Exception(std::current_exception(), "the arrival of " + kept->path);
    }
  }
  for (auto& wake : std::exchange(kept->waiting, {})) wake();
}

void AssetLoadRequest::SetPriority(Priority priority) const {
  // The first priority is taken as it is, later ones only if higher: Low after Normal changes
  // nothing.
  if (state->priority && priority <= *state->priority) return;
  state->priority = priority;
  if (state->passPriority) state->passPriority(priority);
}

void AssetLoadRequestsBarrier::Add(AssetLoadRequest request) {
  if (request.IsOver()) return;
  ++state->count;
  request.OnCompleted([state = state](const std::shared_ptr<void>&) {
    if (--state->count > 0) return;
    for (auto& wake : std::exchange(state->waiting, {})) wake();
  });
}
