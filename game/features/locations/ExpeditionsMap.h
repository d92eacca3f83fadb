#pragma once
#include "engine/ui/Image.h"
#include "engine/ui/Layout.h"
#include "game/config/LocalizationComponent.h"
#include "game/ui/BaseTimer.h"
#include "game/ui/TooltipPanel.h"

class IWindowStep;
class LocationLockModel;
struct DbExpedition;

// One map of an expedition on the way from the first to the last.
class ExpeditionMapLocationItem : public Component {
 public:
  static constexpr const char* TEMPLATE_PATH = "Prefabs/UI/Windows/LocationsEndWindow";  // asks whether to leave the last map behind

  // The way to the next one leads along its top or its bottom; the last one has none.
  void Init(const std::string& locationId, std::optional<bool> line, bool first);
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
    f("view", ActiveImage, Required);
  }

 private:
  void OnClick(const LocationLockModel& model, bool first);
  void Travel();

  std::string locId;
  Ref<SceneObject> Complete, Open, Locked, TopLine, BottomLine, timerChip;
  Ref<TimerBehaviour> Timer;
  Ref<LocalizationComponent> LocationName;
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

// An expedition on the map of the world: what it wants first, or how far the player has come.
class ExpeditionUIItem : public Component {
 public:
  void Init(SceneObject& parentOfTooltip, const std::string& expedition);  // without one, something is still to come
  const std::string& ExpeditionId() const { return expeditionId; }
  ExpeditionMapTooltip& ShowTooltip();
  void SetTutorial(IWindowStep& step, const std::string& destination, bool showLocation);

  template <class Fields>
  void Describe(Fields& f) {
    f("normal", NormalState, Required);
    f("needLevel", NeedLevelState, Required);
    f("complete", CompleteState, Required);
    f("comingSoon", ComingSoonState, Required);
    f("button", TooltipButton, Required);
    f("progress", ProgressCounter, Required);
    f("name", NormalStateExpeditionName, Required);
    f("need", NeedLevelStateNeedLabel, Required);
  }

 private:
  void ShowState(const DbExpedition& description);

  std::string expeditionId;
  Ref<SceneObject> tooltipParent;
  Ref<ExpeditionMapTooltip> tooltip;
  Ref<SceneObject> NormalState, NeedLevelState, CompleteState, ComingSoonState;
  Ref<Button> TooltipButton;
  std::vector<Ref<SceneObject>> ProgressCounter;  // the first child of each is shown when its map is done
  std::vector<Ref<LocalizationComponent>> NormalStateExpeditionName;
  Ref<LocalizationComponent> NeedLevelStateNeedLabel;
};

// All expeditions, on the map of the world.
class ExpeditionsMap : public Component {
 public:
  void SetTutorial(IWindowStep& step, const std::string& destination, bool showLocation);

  void Init();

  template <class Fields>
  void Describe(Fields& f) {
    f("tooltipParent", TooltipParent, Required);
    f("item", ExpeditionUIItemTemplate, Required);
  }

 private:
  void AddItem(const std::string& expeditionId);

  Ref<SceneObject> TooltipParent;
  std::string ExpeditionUIItemTemplate;
  std::vector<Ref<ExpeditionUIItem>> items;
};
