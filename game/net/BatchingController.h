#pragma once
#include <deque>
#include <memory>

#include "engine/base/Routine.h"
#include "game/net/Request.h"

class Network;

// Collects the calls of the last moments, so that several travel in one message. A batch leaves when the newest call has
// waited for a while, or the oldest for longer.
class BatchingController : public Living {
 public:
  static constexpr size_t MAX_BATCHING_PER_MSG = 9;
  static constexpr Duration MIN_SECONDS_WAIT = std::chrono::milliseconds(1500);
  static constexpr Duration MAX_SECONDS_WAIT = std::chrono::seconds(5);

  explicit BatchingController(Network& network) : network(network) {}

  void DoBatchAction(std::unique_ptr<Request> request);
  void TryToSend();
  void SendAll();  // when the player leaves or waits for an answer: everything, in groups

  bool IsEmpty() const { return batchingMethods.empty(); }

 private:
  void SendCurrentBatch();  // the first nine; the others keep their place
  Routine SendAfter(Duration wait);
  void OnBatchResult(const NetResponse& result);

  Network& network;
  std::deque<std::unique_ptr<Request>> batchingMethods;
  RoutineHost routines;
  Running waiting;
};
