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

Routine BundlePreparer::Handle() {
  while (!itemsQueue.empty()) {
    BundleItem* item = itemsQueue.front();
    itemsQueue.pop_front();
    co_await prepare(item);
    Finish(*item);
  }
  --handlersCount;
}

void BundlePreparer::Finish(BundleItem& item) {
  for (auto& tell : std::exchange(item.OnSelfPrepared, {})) tell();
  enqueuedItems.erase(&item);
  size_t left = enqueuedItems.size();
  if (auto report = left > 0 ? progressHandler : std::exchange(progressHandler, {})) report(left);
  if (left == 0) WakeAll();
}

void BundlePreparer::Clear() {
  enqueuedItems.clear();
  itemsQueue.clear();
  handlers.StopAll();
  handlersCount = 0;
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
