#pragma once
#include "engine/ui/Button.h"
#include "engine/ui/Image.h"
#include "engine/ui/Label.h"
#include "engine/ui/ScrollView.h"
#include "game/ui/BaseWindow.h"

class BuildingEntity;
class Production;
class ProductionEntity;

// One thing that a factory can make: what it brings, what it takes, and how long.
class ProductionItem : public Component {
 public:
  Event<> OnChosen;

  void Init(const Production& production);
  void OnClick() { OnChosen.Raise(); }
  SceneObject& StartButton() const { return *startButton; }

  template <class Fields>
  void Describe(Fields& f) {
    f("image", image, Required);
    f("name", name, Required);
    f("time", time, Required);
    f("yieldLayout", yieldLayout, Required);
    f("priceLayout", priceLayout, Required);
    f("infoPanel", infoPanel, Required);
    f("overlay", overlay, Required);
    f("levelField", levelField, Required);
    f("startButton", startButton, Required);
  }

 private:
  void SetLocked(int level);

  Ref<Image> image;
  Ref<Label> name, time, levelField;
  Ref<SceneObject> yieldLayout, priceLayout;
  Ref<SceneObject> infoPanel, overlay;  // one of them, by whether the player may make it
  Ref<SceneObject> startButton;
};

// All that a factory can make. What is chosen starts at once, and is then offered to the other factories of this kind.
class ProductionWindow : public DataWindow<Ref<BuildingEntity>> {
 public:
  static constexpr const char* TEMPLATE_PATH = "Prefabs/UI/Windows/ProductionWindow/ProductionWindow";
  using DataWindow::Init;
  void Init(Ref<BuildingEntity> factory) override;
  void OnClose() override;
  void SetTutorial(IWindowStep& step, int productionId, TutorialStepInfo info) override;  // to make that

  template <class Fields>
  void Describe(Fields& f) {
    BaseWindow::Describe(f);
    f("caption", caption, Required);
    f("list", list, Required);
    f("rows", rows, Required);
    f("item", item, Required);
  }

 private:
  void Choose(const Production& production);

  Ref<Label> caption;
  Ref<ScrollView> list;
  Ref<SceneObject> rows;
  std::string item;  // the template of a row
  std::map<int, Ref<ProductionItem>> productionItems;
  Ref<ProductionEntity> productionEntity;
};
