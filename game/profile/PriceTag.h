#pragma once
#include "engine/ui/Image.h"
#include "engine/ui/Label.h"
#include "game/rules/Resource.h"

// What something costs, on a button or beside it: the count and its currency.
class PriceTag : public Component {
 public:
  void SetPrice(const Resource& price);

  template <class Fields>
  void Describe(Fields& f) {
    f("count", count, Required);
    f("icon", icon, Required);
  }

 private:
  Ref<Label> count;
  Ref<Image> icon;
};
