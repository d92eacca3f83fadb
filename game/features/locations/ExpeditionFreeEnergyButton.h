#pragma once
#include "game/config/LocalizationComponent.h"
#include "game/profile/EnergyWidget.h"
#include "game/rules/Resource.h"

// Says at home that there is some for an expedition that the player can go on, on the button of the map, which gives it.
class FreeEnergyMark : public Component {
 public:
  static bool IsShown();
  void OnStart() override;

  template <class Fields>
  void Describe(Fields& f) {
    f("mark", mark, Required);
  }

 private:
  void Show();

  Ref<SceneObject> mark;
};

// Gives the day's free energy for expeditions, or tells when there is more.
class ExpeditionFreeEnergyButton : public Component {
 public:
  void OnStart() override;

  template <class Fields>
  void Describe(Fields& f) {
    f("button", button, Required);
    f("text", text, Required);
    f("wait", wait, Required);
    f("timer", timer, Required);
    f("widget", widget);
    f("langKey", langKey);
  }

 private:
  void UpdateView();
  void OnClick();
  void Give(const std::vector<Resource>& awards);

  Ref<Button> button;
  Ref<LocalizationComponent> text;
  Ref<SceneObject> wait;  // shown until there is more
  Ref<TimerBehaviour> timer;
  Ref<EnergyWidget> widget;  // where it goes; the one of the HUD if there is none
  std::string langKey = "#EXPEDITION_FREE_ENERGY";
};
