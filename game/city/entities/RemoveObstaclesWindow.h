#pragma once
#include "game/rules/Resource.h"
#include "game/ui/BaseWindow.h"

struct RemoveObstaclesData {
  std::vector<Resource> Price;
  std::function<void(bool)> OnResult{};  // whether the player agrees
};

// What the player wants to put up would stand on trees and rocks. They are cleared for one price.
class RemoveObstaclesWindow : public AnsweringWindow<RemoveObstaclesData, false> {
 public:
  static constexpr const char* TEMPLATE_PATH = "Prefabs/UI/Windows/RemoveObstaclesWindow";

  void Init(Data given) override;
  void OnClickRemove() { Answer(true); }

  template <class Fields>
  void Describe(Fields& f) {
    BaseWindow::Describe(f);
    f("priceLayout", priceLayout, Required);
    f("priceItem", priceItem, Required);
  }

 private:
  Ref<SceneObject> priceLayout;
  std::string priceItem;  // the template of one price
};
