#pragma once
#include <deque>
#include <set>

#include "engine/base/Routine.h"
#include "game/assets/BundleItem.h"

struct BundlesData;

// Fetches bundles, a few at a time, in the order in which they were asked for. It can be awaited: it is over while none is queued
// or under way.
class BundlePreparer : public Living {
 public:
  using Prepare = std::function<Routine(Ref<BundleItem>)>;

  explicit BundlePreparer(Prepare prepare) : prepare(std::move(prepare)) {}

  void Init(const BundlesData& settings);
  void EnqueuePrepareBundle(BundleItem& item);
  size_t EnqueuedItemsCount() const { return enqueuedItems.size(); }
  void Clear();

  // Tells how many are left, now and after each one, down to 0.
  BundlePreparer& WaitWithProgress(std::function<void(size_t left)> handler);

  bool IsOver() const { return enqueuedItems.empty(); }
  void WakeWhenOver(RunWake wake) { waiting.push_back(wake); }
  bool await_ready() const { return IsOver(); }
  void await_suspend(Routine::Frame frame) { WakeWhenOver(frame.NextWake()); }
  void await_resume() const {}

 private:
  Routine Handle();
  void Finish(BundleItem& item);
  void WakeAll();

  Prepare prepare;
  std::set<BundleItem*> enqueuedItems;  // queued or under way
  std::deque<BundleItem*> itemsQueue;
  RoutineHost handlers;
  int handlersCount = 0;
  int clearings = 0;  // how often all was called off
  int maxParallelHandlersCount = 4;
  std::function<void(size_t)> progressHandler;
  std::vector<RunWake> waiting;
};
