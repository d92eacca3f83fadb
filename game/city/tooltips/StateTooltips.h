#pragma once
#include "engine/base/Clock.h"
#include "engine/ui/CanvasGroup.h"
#include "engine/ui/Label.h"
#include "engine/ui/Slider.h"
#include "game/city/tooltips/TooltipBase.h"

class TimerState;

// A site: which step comes next, and whether the player has what it takes.
class BuildingTooltip : public TooltipBase {
 public:
  void Prepare() override;

  template <class Fields>
  void Describe(Fields& f) {
    TooltipBase::Describe(f);
    f("text", text, Required);
    f("defaultImage", defaultImage, Required);
    f("completeImage", completeImage, Required);
  }

 private:
  void SetComplete(bool isComplete);

  Ref<Label> text;
  Ref<SceneObject> defaultImage, completeImage;
};

// A site between two steps: how long the pause still takes.
class CooldownBuildingTooltip : public TooltipBase {
 public:
  void Prepare() override;
  void OnUpdate() override;

  template <class Fields>
  void Describe(Fields& f) {
    TooltipBase::Describe(f);
    f("stepsTextField", stepsTextField);
    f("timerTextField", timerTextField, Required);
    f("slider", slider);
  }

 private:
  Ref<Label> stepsTextField, timerTextField;
  Ref<Slider> slider;
  Ref<TimerState> state;
  Duration totalTime{};
};

// What will be collected here is a ticket that a quest waits for. It falls as soon as the player collects.
class TicketTooltip : public TooltipBase {
 public:
  void Prepare() override;

 private:
  void ShowFallingTicket(int itemId);
};

// What a workshop has finished: a bubble for each kind of thing, in an arch.
class ProductionQueueCompleteTooltip : public TooltipBase {
 public:
  void Prepare() override;

  template <class Fields>
  void Describe(Fields& f) {
    f("bubble", bubble, Required);
  }

 private:
  void UpdateAwards();

  std::string bubble;  // its template
};

// A bar that fills while an entity is getting something done. It keeps to its own clock, whatever the server does.
class SliderTooltip : public TooltipBase {
 public:
  Event<> OnEnd;

  void Init(EntityBehaviour& over, const std::string& text, Duration duration);
  void OnUpdate() override;

  template <class Fields>
  void Describe(Fields& f) {
    TooltipBase::Describe(f);
    f("slider", slider, Required);
    f("text", text, Required);
  }

 protected:
  Tween CreateTween() override { return {}; }

 private:
  Ref<Slider> slider;
  Ref<Label> text;
  float curPosition = 0, totalTime = 0;  // seconds
};
