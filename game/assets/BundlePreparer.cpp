/*
 * Runs queued bundles through the prepare routine, with a limited number of handlers side by side.
 * Each handler takes items until the queue is empty, and Finish tells those who wait. Clear calls
 * everything off and raises clearings, by which a handler from before sees that the queue is no
 * longer its own.
 */
#include "game/assets/BundlePreparer.h"

#include "game/rules/OuterSite.h"

void BundlePreparer::Init(const BundlesData& settings) { maxParallelHandlersCount = settings.MaxParallelsOrDefault(); }

void BundlePreparer::EnqueuePrepareBundle(BundleItem& item) {
  if (!enqueuedItems.insert(&item).second) return;
  itemsQueue.push_back(&item);
  if (handlersCount >= maxParallelHandlersCount) return;
  ++handlersCount;
  handlers.Start(Handle());
}

// Whoever hears that a bundle is ready may call everything off. Then the queue belongs to others.
Routine BundlePreparer::Handle() {
  int own = clearings;
  while (own == clearings && !itemsQueue.empty()) {
    BundleItem* item = itemsQueue.front();
    itemsQueue.pop_front();
    co_await prepare(item);
    Finish(*item);
  }
  // After a Clear the count already starts again from 0, and an old handler must not lower it.
  if (own == clearings) --handlersCount;
}

void BundlePreparer::Finish(BundleItem& item) {
  // Taken out before the callbacks run, so that one of them can queue the same bundle again.
  enqueuedItems.erase(&item);
  for (auto& tell : std::exchange(item.OnSelfPrepared, {})) tell();
  size_t left = enqueuedItems.size();
  if (auto report = left > 0 ? progressHandler : std::exchange(progressHandler, {})) report(left);
  if (left == 0) WakeAll();
}

void BundlePreparer::Clear() {
  enqueuedItems.clear();
  itemsQueue.clear();
  handlers.StopAll();
  handlersCount = 0;
  ++clearings;
  progressHandler = nullptr;
  WakeAll();
}

BundlePreparer& BundlePreparer::WaitWithProgress(std::function<void(size_t)> handler) {
  handler(enqueuedItems.size());
  if (!enqueuedItems.empty()) progressHandler = std::move(handler);
  return *this;
}

void BundlePreparer::WakeAll() {
  for (auto& wake : std::exchange(waiting, {})) wake();
}
