#pragma once
#include "game/city/hud/DefHud.h"
#include "game/city/loading/HostPlate.h"
#include "game/features/locations/LocationElement.h"

class ExpeditionsMap;

// The map of the world, on which the player travels from location to location. On a visit it is the friend's.
class MapWindow : public DataWindow<bool> {
 public:
  static constexpr const char* TEMPLATE_PATH = HudBehaviour::MAP_WINDOW;
  static constexpr double userInactiveSeconds = 4;  // until it reminds the player of where he is

  static void AddToQueue(bool isFriend);

  void Init() override { Init(false); }
  void Init(bool isFriend) override;
  void OpenCashBank() { Bank::OpenWindowOnTop(); }
  void SetTutorial(IWindowStep& step, int id, TutorialStepInfo alternative) override;
  void UnSetTutorial(IWindowStep& step, int id, TutorialStepInfo alternative) override;

  template <class Fields>
  void Describe(Fields& f) {
    BaseWindow::Describe(f);
    f("playerPanel", playerPanel, Required);
    f("friendPanel", friendPanel, Required);
    f("locations", locationsElements, Required);
    f("level", levelCount, Required);
    f("levelBar", levelProgressBar, Required);
    f("experience", experienceField, Required);
    f("cashPanel", cashPanel, Required);
    f("cash", cashCount, Required);
    f("expeditions", expeditionsMap, Required);
    f("expeditionEnergy", ExpeditionEnergy, Required);
  }

 private:
  Routine Invite();
  Routine RemindOfPlace();

  bool markerAnimationEnabled = true;
  Tween blinking;  // of the place where a tutorial leads
  Ref<SceneObject> playerPanel, cashPanel, ExpeditionEnergy;
  Ref<HostPlate> friendPanel;
  std::vector<Ref<LocationElement>> locationsElements;
  Ref<LocationElement> invitation;  // whose panel has opened by itself
  Ref<LocalizationComponent> levelCount, experienceField;
  Ref<Slider> levelProgressBar;
  Ref<CurrencyCounter> cashCount;
  Ref<ExpeditionsMap> expeditionsMap;
};
