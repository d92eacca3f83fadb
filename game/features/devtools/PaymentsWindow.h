#pragma once
#include "engine/ui/Label.h"
#include "game/rules/Resource.h"
#include "game/ui/BaseWindow.h"

// Prices to pay for nothing, and what came of it. Beside them stands every look that a resource can have.
class PaymentsWindow : public BaseWindow {
 public:
  void Init() override;

  template <class Fields>
  void Describe(Fields& f) {
    BaseWindow::Describe(f);
    f("prices", prices, Required);
    f("result", result, Required);
    f("looks", looks, Required);
  }

 private:
  void Pay(const std::vector<Resource>& price);

  Ref<SceneObject> prices, looks;
  Ref<Label> result;
};
