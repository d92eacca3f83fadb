#include "game/features/quests/exercises/Exercise.h"

#include "engine/base/EndAll.h"
#include "engine/base/TypeName.h"
#include "game/base/Report.h"
#include "game/config/Localization.h"
#include "game/profile/CurrencyManager.h"
#include "game/profile/Player.h"
#include "game/rules/Prices.h"

Exercise::Exercise(ExerciseRecord description, const ExerciseProgress& progress)
    : description(std::move(description)),
      state(progress.state),
      count(progress.count),
      prevActualCount(progress.collected),
      wasFinished(progress.state == ExerciseState::Finished),
      itemPrice(progress.itemPrice) {}

void Exercise::StopTracking() {
  isTracking = false;
  EndAll(watched);
}

void Exercise::Init() {
  if (!CanSkip() || itemPrice) return;
  itemPrice = CalculateItemPrice();
  if (itemPrice) OnItemPriceChanged.Raise(*itemPrice);
}

// Once the target is reached, a count never changes. A trigger fires again each time.
void Exercise::SetCount(int to) {
  int old = count.value_or(0);
  if (to == old || (old >= Target() && !description->isTrigger)) return;
  count = std::min(to, Target());
  Changed(!description->remove && Count() >= Target());
  CountChanged(old);
}

void Exercise::Changed(bool isFinished) {
  if (isFinished && !description->isTrigger) {
    count = Target();
    StopTracking();
    state = ExerciseState::Finished;
  }
  OnChanged.Raise(isFinished);
}

void Exercise::CountChanged(int oldValue) {
  if (description->remove && description->value) {
    if (oldValue < Target() && Count() >= Target()) OnCanRemove.Raise(true);
    else if (oldValue >= Target() && Count() < Target()) OnCanRemove.Raise(false);
  }
  OnCountVusialChanged.Raise();
}

int Exercise::GetAndResetPrevCount() {
  if (wasFinished) return 0;
  int gain = ActualCount() - prevActualCount;
  if (gain <= 0) return 0;
  prevActualCount = ActualCount();
  return std::min(gain, Target());
}

std::optional<int> Exercise::SkipCost() const {
  if (!CanSkip()) return {};
  if (itemPrice) return Prices::OfTask(*itemPrice, Target() - Count());
  if (description->cash) return int(std::ceil(*description->cash));
  Report::Error("CanSkip = true and SkipCost == null");
  return {};
}

std::optional<float> Exercise::GetDefaultItemPrice() const {
  if (!description->cash) return {};
  return *description->cash / float(Target());
}

Stream<PayResult> Exercise::ObserveSkip(std::optional<int> boosterId) {
  auto cost = SkipCost();
  if (!cost) {
    Report::Error("Exercise: ObserveSkip: trying to skip non-skipable exercise " + NameOfType(typeid(*this)));
    return Stream<PayResult>::From({});
  }
  Resource price = boosterId ? ItemResource(*boosterId, 1) : Resource(AwardType::cash, *cost);
  auto finish = [self = Ref(this), cost = *cost, boosterId](PayResult result) {
    if (result == PayResult::Success) self->FinishSkip(cost, boosterId);
    return result;
  };
  auto change = StreamOf(this, &Exercise::OnChanged).Merge(StreamOf(this, &Exercise::OnCanRemove));
  return Player::Currencies().ObserveTryToUseResources(price, {}).Select(finish).TakeUntil(change);
}

void Exercise::Skip(std::optional<int> boosterId) {
  ObserveSkip(boosterId).On(
      this, [] {}, {}, [](std::exception_ptr error) { Report::Error(error); });
}

void Exercise::FinishSkip(int cost, std::optional<int> boosterId) {
  ProcessSkip(boosterId);
  OnSkip.Raise({cost, boosterId});
  Changed(true);
}

void Exercise::ProcessSkip(std::optional<int>) { prevActualCount = Target(); }

// What is held and needs no question is paid within the call.
void Exercise::HandIn(const Resource& resource) {
  auto payment = Player::Currencies().TryToUseResources(resource);
  payment.Completed(this, [this, resource](PayResult result) {
    if (result != PayResult::Success) return StartTracking();
    OnFinishedByRemove.Raise(resource);
    Changed(true);
  });
}

std::string Exercise::GetHelpButtonText() const { return Localization::Loc("#SHOW"); }

std::string Exercise::ToString() const {
  return fmt::format("Type: {}; State:{}; Current:{}  ;", NameOfType(typeid(*this)), NameOf(state), Count());
}
