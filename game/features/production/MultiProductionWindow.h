#pragma once
#include "engine/ui/Label.h"
#include "game/ui/BaseWindow.h"

class BuildingEntity;
class BusinessEntity;
class CraftIngredientItem;

// The launch panel of a business that takes many things: what goes in, what comes out, and how long it takes.
class MultiProductionWindow : public DataWindow<Ref<BuildingEntity>> {
 public:
  static constexpr const char* TEMPLATE_PATH = "Prefabs/UI/Windows/MultiProductionWindow/MultiProductionWindow";

  using DataWindow::Init;
  void Init(Ref<BuildingEntity> business) override;
  void StartProduction();

  template <class Fields>
  void Describe(Fields& f) {
    BaseWindow::Describe(f);
    f("title", title, Required);
    f("desc", desc, Required);
    f("time", time, Required);
    f("incomingLayout", incomingLayout, Required);
    f("itemTemplate", itemTemplate, Required);
    f("outgoingLayout", outgoingLayout, Required);
    f("outgoingTemplate", outgoingTemplate, Required);
    f("startButton", startButton, Required);
    f("restingButton", restingButton, Required);
  }

 private:
  void UpdateState();

  Ref<BusinessEntity> entity;
  std::vector<Ref<CraftIngredientItem>> items;
  Ref<Label> title, desc, time;
  Ref<SceneObject> incomingLayout, outgoingLayout;
  std::string itemTemplate, outgoingTemplate;
  Ref<SceneObject> startButton, restingButton;  // one of them, by whether all is there
};
