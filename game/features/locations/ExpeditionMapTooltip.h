#pragma once
#include "engine/ui/Image.h"
#include "engine/ui/Layout.h"
#include "game/config/LocalizationComponent.h"
#include "game/ui/BaseTimer.h"
#include "game/ui/TooltipPanel.h"

class IWindowStep;
class LocationLockModel;

// One map of an expedition on the way from the first to the last.
class ExpeditionMapLocationItem : public Component {
 public:
  static constexpr const char* TEMPLATE_PATH = "Prefabs/UI/Windows/LocationsEndWindow";  // asks whether to leave the last map behind

  // The way to the next one leads along its top or its bottom; the last one has none. The text says what has to come before it.
  void Init(const std::string& locationId, std::optional<bool> line, bool first, const std::string& needKey);
  const std::string& LocationId() const { return locId; }
  void SetTutorial(IWindowStep& step);

  template <class Fields>
  void Describe(Fields& f) {
    f("complete", Complete, Required);
    f("open", Open, Required);
    f("locked", Locked, Required);
    f("timerChip", timerChip, Required);
    f("timer", Timer, Required);
    f("locationName", LocationName, Required);
    f("topLine", TopLine, Required);
    f("bottomLine", BottomLine, Required);
    f("goToLocation", GoToLocation, Required);
    f("need", need, Required);
    f("view", ActiveImage, Required);
  }

 private:
  void ShowState(const LocationLockModel& model);
  void OnClick(const LocationLockModel& model, bool first);
  void Travel();

  std::string locId, needKey;
  Ref<SceneObject> Complete, Open, Locked, TopLine, BottomLine, timerChip;
  Ref<TimerBehaviour> Timer;
  Ref<LocalizationComponent> LocationName, need;  // the second one says what keeps it locked
  Ref<Button> GoToLocation;
  Ref<Image> ActiveImage;
};

// The maps of an expedition.
class ExpeditionMapTooltip : public TooltipPanel {
 public:
  static constexpr const char* TEMPLATE_PATH = "Prefabs/UI/Windows/MapWindow/ExpeditionMapTooltip";

  using TooltipPanel::Init;
  void Init(const std::string& expeditionId, Button& openButton);
  void SetTutorial(IWindowStep& step, const std::string& destination);

  template <class Fields>
  void Describe(Fields& f) {
    f("title", title, Required);
    f("item", ItemTemplate, Required);
    f("layout", Layout, Required);
    f("closeButton", CloseButton, Required);
  }

 private:
  std::string ItemTemplate;
  Ref<LocalizationComponent> title;
  Ref<SceneObject> Layout;
  Ref<Button> CloseButton;
  std::vector<Ref<ExpeditionMapLocationItem>> items;
};
