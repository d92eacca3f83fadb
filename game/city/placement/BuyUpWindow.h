/*
 * Declares a window that shows an entity, its price and a count, and answers true when the player
 * buys.
 */
#pragma once
#include "game/profile/PriceTag.h"
#include "game/ui/BaseWindow.h"

class Entity;

struct BuyUpData {
  // The leading colons are needed because the member has the same name as the class.
  Ref<::Entity> Entity;
  std::vector<Resource> Price;
  int Count = 0;
  std::function<void(bool)> OnResult{};
};

// The warehouse doesn't hold enough pieces for a row: the rest can be bought.
class BuyUpWindow : public AnsweringWindow<BuyUpData, false> {
 public:
  static constexpr const char* TEMPLATE_PATH = "Prefabs/UI/Windows/BuyUpWindow";

  void Init(Data given) override;
  void OnBuyClick() { Answer(true); }

  template <class Fields>
  void Describe(Fields& f) {
    BaseWindow::Describe(f);
    f("counter", counter, Required);
    f("icon", icon, Required);
    f("price", price, Required);
  }

 private:
  Ref<Label> counter;
  Ref<Image> icon;
  Ref<PriceTag> price;
};
