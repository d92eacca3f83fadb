#pragma once
#include "game/features/quests/exercises/Exercise.h"

class Entity;

// Other quests, and places on the way through an expedition.

class CompleteQuest : public StandingExercise {
 public:
  using StandingExercise::StandingExercise;
  void StartTracking() override;
  std::function<void()> GetHelpButtonAction() const override;
  std::string GetHelpButtonText() const override;
  std::string ToString() const override { return std::to_string(ItemId()) + " " + StandingExercise::ToString(); }
};

// There is news of a quest, or the player has looked at it.
class QuestReady : public Exercise {
 public:
  using Exercise::Exercise;
  void StartTracking() override;
};
class QuestShowed : public Exercise {
 public:
  using Exercise::Exercise;
  void StartTracking() override;
};

// All quests of a location.
class OpenLocation : public StandingExercise {
 public:
  using StandingExercise::StandingExercise;
  void StartTracking() override;
};

// Also over once it is gone from a location that the player has opened.
class RemoveSpecificObstacle : public Exercise {
 public:
  using Exercise::Exercise;
  void StartTracking() override;
  std::function<void()> GetHelpButtonAction() const override;

 private:
  void CheckLeft();
};

class OpenExpeditionZone : public Exercise {
 public:
  using Exercise::Exercise;
  void StartTracking() override;
  std::function<void()> GetHelpButtonAction() const override;

 private:
  void AwaitLocation();
  void CheckZone();
  void OnCleared(const Entity& lock);

  bool isThere = false;
  std::vector<int> locks;  // editor ids
};

class ExpeditionLocationOpened : public Exercise {
 public:
  using Exercise::Exercise;
  void StartTracking() override;
  std::function<void()> GetHelpButtonAction() const override;

 private:
  void AwaitLocation();
};

class CharacterAnimation : public Exercise {
 public:
  using Exercise::Exercise;
  void StartTracking() override;
};

class ObstaclePathAwailable : public Exercise {
 public:
  using Exercise::Exercise;
  void StartTracking() override;
};
