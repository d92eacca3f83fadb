#pragma once
#include "engine/base/Clock.h"
#include "game/config/LocalizationComponent.h"
#include "game/profile/ResourceElement.h"

struct EntityData;
struct EntityResource;

// What a building brings, how long that takes, and what each start costs. Nothing is said of one that can do several things.
struct BuildingYield {
  std::vector<ResourceRate> rates;
  std::optional<Duration> time;  // none for a factory, whose goods take their own times
  std::optional<Resource> toStart;

  static BuildingYield Of(const EntityData& entity);
};

// Beside a button: what a building for sale brings.
class DropTooltip : public TooltipPanel {
 public:
  using TooltipPanel::Init;
  void Init(const EntityData& entity, const std::vector<Button*>& openButtons);

  template <class Fields>
  void Describe(Fields& f) {
    f("title", entityTitle, Required);
    f("time", dropInfo, Required);
    f("timeText", dropInfoText, Required);
    f("layout", layout, Required);
    f("row", layoutItem, Required);
  }

 private:
  Ref<LocalizationComponent> entityTitle, dropInfoText;
  Ref<SceneObject> dropInfo, layout;
  Ref<ResourceElement> layoutItem;
};

class ProfitTooltipItem : public Component {
 public:
  void Init(const EntityResource& offered);

  template <class Fields>
  void Describe(Fields& f) {
    f("title", title, Required);
    f("decor", decorPanel, Required);
    f("decorText", decorPanelText, Required);
    f("time", timePanel, Required);
    f("timeText", timePanelText, Required);
    f("layout", profitsLayout, Required);
    f("row", buildingProfitOriginal, Required);
  }

 private:
  Ref<LocalizationComponent> title, decorPanelText, timePanelText;
  Ref<SceneObject> decorPanel, timePanel, profitsLayout;
  Ref<ResourceElement> buildingProfitOriginal;
};

// Beside a button: what each part of an offer brings.
class ProfitTooltip : public TooltipPanel {
 public:
  using TooltipPanel::Init;
  void Init(const std::vector<EntityResource>& offered, const std::vector<Button*>& openButtons);

  template <class Fields>
  void Describe(Fields& f) {
    f("layout", entityListingLayout, Required);
    f("item", itemOriginal, Required);
  }

 private:
  Ref<SceneObject> entityListingLayout;
  Ref<ProfitTooltipItem> itemOriginal;
};
