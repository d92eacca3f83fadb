/*
 * Runs queued work on a few threads and hands the results to whoever calls DeliverResults. Run
 * queues a call and starts the threads if there are none; a thread takes it and runs it with the
 * lock released. Results gather through Enter, and DeliverResults runs them in that order. One
 * Pool holds both queues and the counters under a single mutex.
 */
#include "engine/base/Workers.h"

#include <condition_variable>
#include <deque>
#include <mutex>
#include <thread>
#include <vector>

#include "engine/base/Log.h"

namespace {

struct Pool {
  std::mutex lock;
  std::condition_variable wake;
  std::deque<std::function<void()>> work, results;
  std::vector<std::thread> threads;
  int running = 0, elsewhere = 0;
  bool stopping = false;

  void Live() {
    std::unique_lock guard(lock);
    while (true) {
      wake.wait(guard, [this] { return stopping || !work.empty(); });
      // Stopping goes before the queue: work that hasn't begun stays in it.
      if (stopping) return;
      auto next = std::move(work.front());
      work.pop_front();
      ++running;
      guard.unlock();
      try {
        next();
      } catch (...) {
        Log::Exception(std::current_exception(), "a worker");
      }
      // Destroys what the call captured while the lock is free, because a handle from Begin among
      // it takes the same lock as it goes.
      next = nullptr;
      guard.lock();
      --running;
    }
  }
};

Pool& ThePool() {
  // Never destroyed, so a handle let go late in the program's end still finds its lock.
  static auto& pool = *new Pool;
  return pool;
}

}  // namespace

void Workers::Run(std::function<void()> work) {
  auto& pool = ThePool();
  std::lock_guard guard(pool.lock);
  pool.stopping = false;
  if (pool.threads.empty()) {
    // One to four threads: 8 cores give 5 - 1 = 4, an unknown count of 0 gives 2 - 1 = 1.
    unsigned count = std::clamp(std::thread::hardware_concurrency(), 2u, 5u) - 1;
    for (unsigned i = 0; i < count; ++i) pool.threads.emplace_back([&pool] { pool.Live(); });
  }
  pool.work.push_back(std::move(work));
  pool.wake.notify_one();
}

void Workers::Enter(std::function<void()> result) {
  auto& pool = ThePool();
  std::lock_guard guard(pool.lock);
  pool.results.push_back(std::move(result));
}

void Workers::DeliverResults() {
  auto& pool = ThePool();
  std::deque<std::function<void()>> results;
  {
    std::lock_guard guard(pool.lock);
    // Swapped out so that results run without the lock and may call Run or Enter; what they enter
    // waits for the next call.
    results.swap(pool.results);
  }
  for (auto& result : results) {
    try {
      result();
    } catch (...) {
      Log::Exception(std::current_exception(), "the result of a worker");
    }
  }
}

std::shared_ptr<void> Workers::Begin() {
  auto& pool = ThePool();
  std::lock_guard guard(pool.lock);
  ++pool.elsewhere;
  return {&pool, [](Pool* pool) {
            std::lock_guard guard(pool->lock);
            --pool->elsewhere;
          }};
}

int Workers::CountUnderway() {
  auto& pool = ThePool();
  std::lock_guard guard(pool.lock);
  return pool.running + pool.elsewhere + int(pool.work.size());
}

bool Workers::IsBusy() {
  auto& pool = ThePool();
  std::lock_guard guard(pool.lock);
  return pool.running + pool.elsewhere > 0 || !pool.work.empty() || !pool.results.empty();
}

void Workers::Stop() {
  auto& pool = ThePool();
  {
    std::lock_guard guard(pool.lock);
    pool.stopping = true;
    pool.wake.notify_all();
  }
  for (auto& thread : pool.threads) thread.join();
  pool.threads.clear();
}
