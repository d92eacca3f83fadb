/*
 * Exercises that are fulfilled by work in the city's buildings: producing, crafting, filling
 * shops, collecting and holding parties. Each class names the event it listens to in
 * StartTracking() and the place its help button leads to, while counting and finishing stay with
 * the base classes. Those derived from PricedExercise leave the price to that base; MakeProduction
 * works out its own.
 */
#pragma once
#include "game/features/quests/exercises/Exercise.h"

// What buildings make, sell and celebrate.

class MakeProduction : public Exercise {
 public:
  using Exercise::Exercise;
  int EntityId() const;
  int ProductionId() const;
  // Can be true before IsFinished() is: 5 of 5 made is enough. If the description's value tests
  // false, the count isn't looked at.
  bool IsComplete() const { return IsFinished() || (Description().value && Count() >= Target()); }

  void StartTracking() override;
  void Remove() override;  // nothing is taken
  std::function<void()> GetHelpButtonAction() const override;
  int AnaliticsItemId() const override { return ProductionId(); }
  int AnaliticsEntityId() const override { return EntityId(); }

 protected:
  std::optional<float> CalculateItemPrice() const override;
};

// Counts when the work begins, where MakeProduction waits for its end.
class StartProduction : public Exercise {
 public:
  using Exercise::Exercise;
  void StartTracking() override;
  std::function<void()> GetHelpButtonAction() const override;
};

class CraftStart : public Exercise {
 public:
  using Exercise::Exercise;
  void StartTracking() override;
  std::function<void()> GetHelpButtonAction() const override;
};

// An ItemId() of 0 means any shop; CollectFromBuilding reads 0 the same way.
class FillShop : public PricedExercise {
 public:
  using PricedExercise::PricedExercise;
  void StartTracking() override;
  std::function<void()> GetHelpButtonAction() const override;
};

class CollectFromBuilding : public PricedExercise {
 public:
  using PricedExercise::PricedExercise;
  void StartTracking() override;
  std::function<void()> GetHelpButtonAction() const override;
};

class CollectFromHouse : public PricedExercise {
 public:
  using PricedExercise::PricedExercise;
  void StartTracking() override;
  std::function<void()> GetHelpButtonAction() const override;
};

// One party, or so many: also those of the club that this one has become.
class HaveParty : public PricedExercise {
 public:
  using PricedExercise::PricedExercise;
  int Count() const override;
  int ActualCount() const override { return Count(); }
  void StartTracking() override;
  std::function<void()> GetHelpButtonAction() const override;

 private:
  // Decides between the two ways of counting, in Count() as well as in the tracking.
  bool IsLaunchParty() const { return Description().type == ExerciseType::LaunchParty; }
  bool IsAsked(int eventId) const;
};
