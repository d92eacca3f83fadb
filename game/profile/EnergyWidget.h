#pragma once
#include "engine/ui/Button.h"
#include "engine/ui/Label.h"
#include "engine/ui/Slider.h"
#include "game/ui/BaseTimer.h"

class Energy;

// Stands where a film was offered, and counts down to the next one.
class NextFilm : public Component {
 public:
  void Show(const ::Energy& energy, bool isWanted);

  template <class Fields>
  void Describe(Fields& f) {
    f("timer", timer, Required);
  }

 private:
  Ref<TimerBehaviour> timer;
};

// How much of an energy there is, and when more comes.
class EnergyWidget : public Component {
 public:
  void InitEnergy(bool isExpedition);
  ::Energy* Energy() const { return energy.Get(); }

  Ref<RectTransform> EnergyIcon;  // awards fly here

  template <class Fields>
  void Describe(Fields& f) {
    f("icon", EnergyIcon, Required);
    f("field", EnergyField, Required);
    f("timeField", EnergyTimeField);
    f("whenRecovering", showWhenEnergyIsRecovering);
    f("whenLow", showWhenEnergyIsLow);
    f("film", film);
    f("nextFilm", nextFilm);
  }

 private:
  void InitFilm();
  void UpdateEnergy(int count);

  Ref<::Energy> energy;
  Ref<Label> EnergyField;
  Ref<Slider> EnergyProgreesBar;
  Ref<TimerBehaviour> EnergyTimeField;
  Ref<RectTransform> showWhenEnergyIsRecovering, showWhenEnergyIsLow;
  Ref<Button> film;  // brings some energy when there is little left
  Ref<NextFilm> nextFilm;
};

// Fills the widget beside it with the energy of expeditions.
class ExpeditionEnergyWidgetSetup : public Component {
 public:
  void OnStart() override { Object().Find<EnergyWidget>()->InitEnergy(true); }
};
