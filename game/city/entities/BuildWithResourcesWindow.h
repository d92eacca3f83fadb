#pragma once
#include "engine/ui/Button.h"
#include "engine/ui/Label.h"
#include "game/city/entities/BuildingEntity.h"
#include "game/profile/NotEnoughWindow.h"
#include "game/ui/BaseWindow.h"

// The next step of a building site has its price. What is missing can be bought here.
class BuildWithResourcesWindow : public DataWindow<Ref<BuildingEntity>> {
 public:
  static constexpr const char* TEMPLATE_PATH = "Prefabs/UI/Windows/BuildWithResourcesWindow/BuildWithResourcesWindow";

  static std::string StepText(const BuildingEntity& site, std::string_view color = "");  // "Step 2 of 3", the 2 in that colour

  void Init(Ref<BuildingEntity> site) override;
  void OnClickBuild();
  void OnClickBuyAll();  // what is missing, and builds at once

  template <class Fields>
  void Describe(Fields& f) {
    BaseWindow::Describe(f);
    f("title", title, Required);
    f("steps", steps, Required);
    f("layout", layout, Required);
    f("build", build, Required);
    f("restingBuild", restingBuild, Required);
    f("buyAll", buyAll, Required);
    f("buyAllPrice", buyAllPrice, Required);
  }

 private:
  void UpdateActions();

  Ref<BuildingEntity> building;
  std::vector<Ref<ResourceItem>> rows;
  Ref<Label> title, steps;
  Ref<RectTransform> layout;
  Ref<Button> build, buyAll;  // one of them is shown, or else the resting one
  Ref<SceneObject> restingBuild;
  Ref<PriceTag> buyAllPrice;
};
