#pragma once
#include "engine/draw/SortingLayer.h"
#include "engine/scene/ComponentClass.h"

// A buoy sways on the waves.
class BouyAnimation : public Component {
 public:
  void OnCreate() override;
  void OnUpdate() override;

 private:
  float randomTimeOffset = 0;
};

// A board on its chains turns in the wind, now more and now less towards whoever looks at it.
class ValleySignAnim : public Component {
 public:
  void OnUpdate() override;

 private:
  float timer = 0;
  bool dir = false;  // back to its full width
};

// An animal wanders among the buildings, before some and behind others.
class AnimalSort : public Component {
 public:
  void OnLateUpdate() override;

  template <class Fields>
  void Describe(Fields& f) {
    f("sortingLayerName", SortingLayerName, Required);
  }

 private:
  SortingLayer SortingLayerName = SortingLayer::Default;
};
