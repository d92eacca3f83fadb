/*
 * Runs the benches of a workshop one at a time with the single timer of its base class. A slot
 * goes from InQueue through Prepare, if the server has yet to hear of the start, to InProgress and
 * Complete. The same timer serves the preparing and the production itself, and OnEnd tells them
 * apart by whether a slot is InProgress. End times are chained, so a change to one slot has to be
 * carried on to those behind it.
 */
#include "game/city/entities/states/ProductionQueueState.h"

#include "game/city/entities/states/PreparingState.h"
#include "game/config/DataBaseController.h"
#include "game/config/Loot.h"
#include "game/config/SpeedUpCostDB.h"
#include "game/net/NetworkController.h"

using enum ProductionSlotStateType;

ProductionSlotState::ProductionSlotState(int productionId, ::Duration duration, std::optional<Moment> endTime)
    : productionId(productionId), duration(duration), endTime(endTime) {
  // A restored slot whose time ran out while the player was away is done from the start.
  if (endTime && *endTime <= Clock::Now()) type = Complete;
}

const ProductionSlotState* ProductionQueueState::GetSlotState(int index) const {
  return index >= 0 && index < SlotsCount() ? slots[size_t(index)].get() : nullptr;
}

ProductionSlotState* ProductionQueueState::First(ProductionSlotStateType type) const {
  auto found = std::ranges::find_if(slots, [type](auto& slot) { return slot->type == type; });
  return found == slots.end() ? nullptr : found->get();
}

std::optional<int> ProductionQueueState::CurrentProductionId() const {
  return Running() ? std::optional(Running()->productionId) : std::nullopt;
}

std::vector<int> ProductionQueueState::CompleteProductionIds() const {
  std::vector<int> ids;
  for (auto& slot : slots) {
    if (slot->type == Complete) ids.push_back(slot->productionId);
  }
  return ids;
}

int ProductionQueueState::LastCompleteSlotIndex() const {
  auto last = std::find_if(slots.rbegin(), slots.rend(), [](auto& slot) { return slot->type == Complete; });
  // The distance to rend counts the slots up to and including the one found. With done, done,
  // running it is 2, which gives index 1; with none done it is 0, which gives -1.
  return int(slots.rend() - last) - 1;
}

int ProductionQueueState::SpeedUpCost() const {
  if (!Running() || !Timer()) return 0;
  return DataBaseController::Instance().speedUpCostDB->GetSpeedUpCost(Timer()->TimeLeft(), SpeedUpCostType::craft);
}

void ProductionQueueState::Add(int productionId, ::Duration duration, BaseRequest& request) {
  bool isBusy = First(ProductionSlotStateType::Prepare) || First(InProgress);
  // While a slot is being prepared the last one may have no end time yet. The new slot then gets
  // none either, and EndPreparing fills it in.
  auto before = isBusy ? slots.back()->endTime : std::nullopt;
  slots.push_back(std::make_unique<ProductionSlotState>(productionId, duration, before ? std::optional(*before + duration) : std::nullopt));
  if (!isBusy) return Prepare(request);
  // The slot may have been collected before the answer comes, so it is held by a Ref and checked.
  request.Observe().On(this, [this, added = Ref(slots.back().get())](const NetResponse&) {
    if (added) BeginNotBefore(*added, NetworkController::Instance()->SentAt());
  });
}

// Its call may have had to wait for others, and meanwhile its turn has come: the server begins when it hears of it.
void ProductionQueueState::BeginNotBefore(const ProductionSlotState& added, Moment told) {
  // The planned start is the end time less the duration. Due to start at second 100 for 60 seconds
  // but told at 130, the slot is 30 late and ends at 190 instead of 160.
  if (!added.endTime || added.type == Complete || *added.endTime - added.duration >= told) return;
  Duration late = told - (*added.endTime - added.duration);
  auto first = std::ranges::find(slots, &added, &std::unique_ptr<ProductionSlotState>::get);
  for (auto& slot : std::ranges::subrange(first, slots.end())) {
    if (slot->endTime) *slot->endTime += late;
  }
  // Its timer is already running towards the old end and has to be moved as well.
  if (added.type == InProgress) EndAt(*added.endTime);
}

// Starts no timer. StartNext has to follow once the slots are in, and it relies on their order.
void ProductionQueueState::Restore(int productionId, ::Duration duration, Moment endTime) {
  slots.push_back(std::make_unique<ProductionSlotState>(productionId, duration, endTime));
}

void ProductionQueueState::Prepare(BaseRequest& request) {
  auto* next = First(InQueue);
  if (!next) return;
  next->type = ProductionSlotStateType::Prepare;
  // After a speed-up the slot still has an end time from its place in the queue, which no longer
  // holds.
  next->endTime.reset();
  MakeTimer(PreparingState::PREPARE_STATE_TIME);
  startsAt = Timer()->EndTime();
  isAnswered = false;
  request.Observe().On(this, [this](const NetResponse& answer) {
    isAnswered = !answer.error;
    startsAt = std::max(startsAt, NetworkController::Instance()->SentAt());  // the call may have had to wait for others
    EndPreparing();
  });
}

// It has taken its time, and the server knows of it. All that waits behind it now has its time, too.
void ProductionQueueState::EndPreparing() {
  auto* prepared = First(ProductionSlotStateType::Prepare);
  // Called both at the end of the timer and on the answer; the earlier of the two calls stops
  // here.
  if (!prepared || Timer() || !isAnswered) return;
  // Back in the queue, it gets its time in the loop with the others, and StartNext finds it first.
  prepared->type = InQueue;
  Moment end = startsAt;
  for (auto& slot : slots) {
    // With startsAt at second 100 and durations of 30 and 60, the ends are 130 and 190.
    if (slot->type == InQueue) slot->endTime = end += slot->duration;
  }
  StartNext();
}

// While the player was away, several may have had their time.
void ProductionQueueState::StartNext() {
  while (auto* next = First(InQueue)) {
    next->type = InProgress;
    // Each queued slot must have its end time by now. Those already past become Complete one by
    // one, until one is left that needs a timer.
    if (*next->endTime > Clock::Now()) {
      MakeTimer(*next->endTime);
      break;
    }
    next->type = Complete;
  }
  OnSlotsChanged.Raise();
}

void ProductionQueueState::OnEnd() {
  // The old timer must be cleared first: EndPreparing waits for that, and StartNext may make a new
  // one that has to survive.
  TimerState::OnEnd();
  if (auto* running = First(InProgress)) {
    running->type = Complete;
    StartNext();
  } else {
    EndPreparing();
  }
}

void ProductionQueueState::SpeedUp(BaseRequest& request) {
  auto* running = First(InProgress);
  if (!running) return;
  // Must come before FinishTimer. That calls OnEnd, which would otherwise see a running slot and
  // start the next one without the server.
  running->type = Complete;
  running->endTime = Clock::Now();
  FinishTimer();
  Prepare(request);
  OnSlotsChanged.Raise();
}

std::optional<int> ProductionQueueState::Loot(int index) {
  auto* slot = GetSlotState(index);
  if (!slot || slot->type != Complete) return {};
  int productionId = slot->productionId;
  // The slots behind move down by one, so indices taken earlier no longer fit.
  slots.erase(slots.begin() + index);
  return productionId;
}
