#pragma once
#include "game/config/LocalizationComponent.h"
#include "game/profile/ResourceElement.h"
#include "game/ui/BaseWindow.h"
#include "game/ui/TooltipMessage.h"

class BuildingEntity;
enum class DisasterType;

// The place of the HUD's button that leads to a fire. It is there as long as something burns, and tells how it went.
class FireButton : public Component {
 public:
  void OnStart() override;
  void OnFireButtonClicked();

  template <class Fields>
  void Describe(Fields& f) {
    f("button", button, Required);
    f("tooltips", tooltips, Required);
  }

 private:
  void CheckDisastersButtons();
  void Tell(DisasterType type, const char* news);

  Ref<Button> button;
  Ref<TooltipMessageController> tooltips;
};

// What the fire fighters are thanked with, and whether they can have a longer ladder.
class RescueStationWindow : public DataWindow<Ref<BuildingEntity>> {
 public:
  void Init(Ref<BuildingEntity> station) override;

  template <class Fields>
  void Describe(Fields& f) {
    BaseWindow::Describe(f);
    f("awards", awards, Required);
    f("upgrade", upgradePanel, Required);
    f("upgradeButton", upgradeButton, Required);
    f("levelLock", levelLock, Required);
  }

 private:
  void ShowUpgrade(const BuildingEntity& station);

  std::vector<Ref<ResourceElement>> awards;
  Ref<SceneObject> upgradePanel;
  Ref<Button> upgradeButton;
  Ref<LocalizationComponent> levelLock;
};
