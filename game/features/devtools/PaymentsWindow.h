#pragma once
#include "game/city/hud/EntityCard.h"
#include "game/profile/BuyWithCashButton.h"
#include "game/ui/BaseWindow.h"

// Prices to pay for nothing, a set of things for gems, and what came of it. Beside them stands every look that a resource can have, and
// the card of a building that is offered somewhere.
class PaymentsWindow : public BaseWindow {
 public:
  void Init() override;

  template <class Fields>
  void Describe(Fields& f) {
    BaseWindow::Describe(f);
    f("prices", prices, Required);
    f("result", result, Required);
    f("looks", looks, Required);
    f("set", set, Required);
    f("card", card, Required);
  }

 private:
  void Pay(const std::vector<Resource>& price);

  Ref<SceneObject> prices, looks;
  Ref<Label> result;
  Ref<BuyWithCashButton> set;
  Ref<EntityCard> card;
};
