/*
 * Declares the tasks that depend on what the player holds or earns. CollectItems reads the
 * inventory, while CollectCurrency covers both coins and goods and either watches the purse or
 * adds up gains, as fixed when it is made.
 */
#pragma once
#include "game/features/quests/exercises/Exercise.h"

// What the player holds or earns.

class CollectItems : public StandingExercise {
 public:
  using StandingExercise::StandingExercise;
  int Count() const override;
  void StartTracking() override;
  void Remove() override;
  void RemoveCurrentCount() override;
  bool DisableBoosterSkip() const override;
  std::optional<Resource> TryGetNeededItem() const override;
  int AnaliticsItemId() const override { return ItemId(); }
  std::function<void()> GetHelpButtonAction() const override;
  std::string GetHelpButtonText() const override;

 protected:
  void ProcessSkip(std::optional<int> boosterId) override;
  std::optional<float> CalculateItemPrice() const override;
};

// Behaves just as CollectItems does; only the type differs.
class CollectWending : public CollectItems {
 public:
  using CollectItems::CollectItems;
};

// Coins or goods: so many in the purse, or so many earned since the exercise began.
class CollectCurrency : public Exercise {
 public:
  CollectCurrency(ExerciseRecord description, const ExerciseProgress& progress);
  // For callers that choose the currency and the way of counting themselves; the other constructor
  // derives both from the type and ends up here.
  CollectCurrency(ExerciseRecord description, const ExerciseProgress& progress, AwardType currency, bool earn)
      : Exercise(std::move(description), progress), currencyType(currency), earn(earn) {}

  int Count() const override;
  int ActualCount() const override;
  void StartTracking() override;
  void Remove() override;
  std::optional<int> SkipCost() const override;
  std::function<void()> GetHelpButtonAction() const override;
  bool Earn() const { return earn; }

 private:
  // Called only for changes of currencyType; the watcher in StartTracking filters out the rest.
  void OnCurrencyChanged(int count, int diff);

  AwardType currencyType;
  bool earn;
};
