#pragma once
#include "engine/animate/Tween.h"
#include "engine/base/Callback.h"
#include "game/base/Vector2i.h"
#include "game/features/tutorials/TutorialStep.h"
#include "game/ui/ITutorials.h"

class EntityBehaviour;

// Something to do on the map. The interface rests meanwhile.
class MapTutorialStep : public TutorialStep, public IMapStep {
 public:
  bool CanPassClick(const Component* mapObject) const override;

 protected:
  void OnStartStep() override;
  void OnEndStep() override;
  static void SetCanDrag(bool to);  // the camera

  // Moves the camera. The step's end stops it, and then nobody hears of its arrival.
  void ScrollTo(Vector2i cell, Callback<> onArrival);
  void ScrollTo(Vector2 world, Callback<> onArrival, std::optional<float> seconds = {});
  void StopScroll();

  Ref<EntityBehaviour> EntityBeh;  // the only one that can be tapped, if there is one
  bool canDrag = false;
  bool blockAll = false;  // no tap reaches the map

 private:
  Tween scroll;
};
