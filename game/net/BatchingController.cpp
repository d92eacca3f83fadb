/*
 * Holds calls back for a moment and passes them on in groups. Each added call gets its time and
 * joins the end of the queue, so the front is the oldest. TryToSend then sends the first group or
 * starts a wait that will. A good answer to a batch calls TryToSend again for what is left.
 */
#include "game/net/BatchingController.h"

#include <algorithm>

#include "engine/base/Waits.h"
#include "game/net/BatchRequest.h"
#include "game/net/Network.h"

void BatchingController::DoBatchAction(std::unique_ptr<Request> request) {
  request->timeAddToBatch = Clock::Now();
  batchingMethods.push_back(std::move(request));
  TryToSend();
}

void BatchingController::TryToSend() {
  if (batchingMethods.empty()) return;
  waiting.Stop();
  Moment now = Clock::Now();
  Duration oldest = now - batchingMethods.front()->timeAddToBatch;
  Duration newest = now - batchingMethods.back()->timeAddToBatch;
  if (oldest > MAX_SECONDS_WAIT || newest > MIN_SECONDS_WAIT) return SendCurrentBatch();
  // A call added just now gives 1.5 s. The minimum holds the wait at 1.5 s if the clock was set
  // back and `newest` is negative.
  waiting = routines.Start(SendAfter(std::min(MIN_SECONDS_WAIT - newest, MIN_SECONDS_WAIT)));
}

void BatchingController::SendCurrentBatch() {
  waiting.Stop();
  if (batchingMethods.empty()) return;
  auto end = batchingMethods.begin() + std::min(batchingMethods.size(), MAX_BATCHING_PER_MSG);
  std::vector<std::unique_ptr<Request>> batch(std::make_move_iterator(batchingMethods.begin()), std::make_move_iterator(end));
  batchingMethods.erase(batchingMethods.begin(), end);
  network.SendRequest(std::make_unique<BatchRequest>(std::move(batch), Callback<NetResponse>(this, &BatchingController::OnBatchResult)));
}

void BatchingController::SendAll() {
  while (!batchingMethods.empty()) SendCurrentBatch();
}

void BatchingController::OnBatchResult(const NetResponse& result) {
  if (!result.error) TryToSend();
}

// In real time, so that a slowed or paused game still sends.
Routine BatchingController::SendAfter(Duration wait) {
  co_await RealSeconds(std::chrono::duration<double>(wait).count());
  // Cleared first, since SendCurrentBatch stops `waiting`, which would be this very routine.
  waiting = {};
  SendCurrentBatch();
}
