#pragma once
#include <set>

#include "game/features/quests/exercises/Exercise.h"

class Entity;

// The city as a whole, its player and his neighbours.

class HaveExpansion : public Exercise {
 public:
  using Exercise::Exercise;
  void StartTracking() override;
  std::function<void()> GetHelpButtonAction() const override;
};

class MakePopulation : public StandingExercise {
 public:
  using StandingExercise::StandingExercise;
  int Count() const override;
  void StartTracking() override;
  std::function<void()> GetHelpButtonAction() const override;
};

// Pinch to see more of the city, and then spread the fingers to look closer.
class SwitchZoom : public StandingExercise {
 public:
  static constexpr float ZOOM_COEF = 0.25f;

  Event<> OnZoomDone;  // for each of the two steps

  using StandingExercise::StandingExercise;
  bool ZoomIn() const { return zoomIn; }  // the fingers went in: away from the city
  bool ZoomOut() const { return zoomOut; }

  void StartTracking() override;
  std::function<void()> GetHelpButtonAction() const override;

 private:
  void OnZoomStart();
  void OnZoomChanged(float zoom);
  void Check();

  bool zoomIn = false, zoomOut = false;
  float startZoom = 0;
  bool isZooming = false;
};

// Also over once there is nothing left to clear.
class ClearJunk : public PricedExercise {
 public:
  using PricedExercise::PricedExercise;
  void StartTracking() override;
  std::function<void()> GetHelpButtonAction() const override;

 private:
  bool IsAsked(const Entity& entity) const;
  void CheckLeft();

  std::set<int> counted;  // by their scene ids
};

class FireExtinguish : public PricedExercise {
 public:
  using PricedExercise::PricedExercise;
  void StartTracking() override;
};

class SwitchMusic : public StandingExercise {
 public:
  using StandingExercise::StandingExercise;
  void StartTracking() override;
  std::function<void()> GetHelpButtonAction() const override;
};

class Fullscreen : public StandingExercise {
 public:
  using StandingExercise::StandingExercise;
  void StartTracking() override;
};

class LevelReached : public Exercise {
 public:
  using Exercise::Exercise;
  void StartTracking() override;
};

class EnergyMaxReached : public Exercise {
 public:
  using Exercise::Exercise;
  void StartTracking() override;
};

class ItemLimitReached : public Exercise {
 public:
  using Exercise::Exercise;
  void StartTracking() override;
};

class VisitFriends : public PricedExercise {
 public:
  using PricedExercise::PricedExercise;
  void StartTracking() override;
  std::function<void()> GetHelpButtonAction() const override;
};

class HelpFriends : public PricedExercise {
 public:
  using PricedExercise::PricedExercise;
  void StartTracking() override;
  std::function<void()> GetHelpButtonAction() const override;
};

// Also over once there are too few players left to ask.
class AddRandomFriend : public PricedExercise {
 public:
  using PricedExercise::PricedExercise;
  void StartTracking() override;
  std::function<void()> GetHelpButtonAction() const override;
};

class CompleteOrder : public Exercise {
 public:
  using Exercise::Exercise;
  void StartTracking() override;
  std::function<void()> GetHelpButtonAction() const override;
};
