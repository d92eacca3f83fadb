#pragma once
#include <set>

#include "game/features/quests/exercises/Exercise.h"

// Buildings and decor.

class HaveBuilding : public StandingExercise {
 public:
  using StandingExercise::StandingExercise;
  int Count() const override;
  void StartTracking() override;
  std::function<void()> GetHelpButtonAction() const override;
  int AnaliticsEntityId() const override { return EntityId(); }
  std::string ToString() const override { return std::to_string(EntityId()) + " " + StandingExercise::ToString(); }

 private:
  int EntityId() const { return Description().EntityId(); }
  void Check();
};

class HaveBuildingStep : public StandingExercise {
 public:
  using StandingExercise::StandingExercise;
  void StartTracking() override;
  std::function<void()> GetHelpButtonAction() const override;
};

class BuildBuilding : public Exercise {
 public:
  using Exercise::Exercise;
  void StartTracking() override;
  std::function<void()> GetHelpButtonAction() const override;

 protected:
  std::optional<float> CalculateItemPrice() const override;

 private:
  std::set<int> counted;  // by their scene ids
};

class HaveEntity : public StandingExercise {
 public:
  using StandingExercise::StandingExercise;
  int Count() const override;
  void StartTracking() override;
  std::function<void()> GetHelpButtonAction() const override;
  std::string ToString() const override { return std::to_string(ItemId()) + " " + StandingExercise::ToString(); }

 protected:
  void Check();
};

class UpgradeBuilding : public HaveEntity {
 public:
  using HaveEntity::HaveEntity;
  void StartTracking() override;
  std::function<void()> GetHelpButtonAction() const override;
};

class RotateEntity : public StandingExercise {
 public:
  using StandingExercise::StandingExercise;
  void StartTracking() override;
  std::function<void()> GetHelpButtonAction() const override;
};

class MoveEntity : public StandingExercise {
 public:
  using StandingExercise::StandingExercise;
  void StartTracking() override;
  std::function<void()> GetHelpButtonAction() const override;
};
