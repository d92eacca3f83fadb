#pragma once
#include "engine/base/Clock.h"
#include "engine/ui/CanvasGroup.h"
#include "engine/ui/Image.h"
#include "engine/ui/Label.h"
#include "engine/ui/Slider.h"
#include "game/city/tooltips/TooltipBase.h"

class BuildingEntity;
class TimerState;

// How far a site has come: a dot for each step, on the rim of its sign. Too many for dots are counted in words.
struct StepDots {
  Ref<SpriteRenderer> dots;
  Ref<SceneObject> number;

  void Show(const BuildingEntity& site) const;

  template <class Fields>
  void Describe(Fields& f) {
    f("dots", dots, Required);
    f("number", number, Required);
  }
};

// A site: which step comes next, and whether the player has what it takes, or else what is missing.
class BuildingTooltip : public TooltipBase {
 public:
  void Prepare() override;

  template <class Fields>
  void Describe(Fields& f) {
    TooltipBase::Describe(f);
    f("steps", steps, Required);
    f("defaultImage", defaultImage, Required);
    f("completeImage", completeImage, Required);
    f("missing", missing, Required);
  }

 private:
  void SetComplete(bool isComplete);

  StepDots steps;
  Ref<SceneObject> defaultImage, completeImage;
  Ref<SpriteRenderer> missing;
};

// Something takes its time, and a bar tells how much is left.
class WaitTooltip : public TooltipBase {
 public:
  void OnUpdate() override;

  template <class Fields>
  void Describe(Fields& f) {
    TooltipBase::Describe(f);
    f("timerTextField", timerTextField, Required);
    f("slider", slider);
  }

 protected:
  void Show(TimerState* waiting, Duration total);

 private:
  Ref<Label> timerTextField;
  Ref<Slider> slider;
  Ref<TimerState> state;
  Duration totalTime{};
};

// A site between two steps.
class CooldownBuildingTooltip : public WaitTooltip {
 public:
  void Prepare() override;

  template <class Fields>
  void Describe(Fields& f) {
    WaitTooltip::Describe(f);
    f("steps", steps, Required);
  }

 private:
  StepDots steps;
};

// A factory: what it is making.
class WorkingTooltip : public WaitTooltip {
 public:
  void Prepare() override;

  template <class Fields>
  void Describe(Fields& f) {
    WaitTooltip::Describe(f);
    f("thing", thing, Required);
  }

 protected:
  Tween CreateTween() override { return {}; }  // a bar that hops can't be read

 private:
  Ref<Image> thing;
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
  double start = 0, totalTime = 0;  // seconds
};
