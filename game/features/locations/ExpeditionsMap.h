#pragma once
#include "game/features/locations/ExpeditionMapTooltip.h"
#include "game/ui/AvatarBehaviour.h"

class IWindowStep;
struct DbExpedition;

// An expedition on the map of the world: what it wants first, or how far the player has come.
class ExpeditionUIItem : public Component {
 public:
  void Init(SceneObject& parentOfTooltip, const std::string& expedition);
  const std::string& ExpeditionId() const { return expeditionId; }
  ExpeditionMapTooltip& ShowTooltip();
  void SetTutorial(IWindowStep& step, const std::string& destination, bool showLocation);

  template <class Fields>
  void Describe(Fields& f) {
    f("normal", NormalState, Required);
    f("needLevel", NeedLevelState, Required);
    f("complete", CompleteState, Required);
    f("here", herePanel, Required);
    f("avatar", avatar, Required);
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
  Ref<SceneObject> NormalState, NeedLevelState, CompleteState, herePanel;
  Ref<AvatarBehaviour> avatar;  // of the player, while he is on one of its maps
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
