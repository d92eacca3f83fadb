#pragma once
#include "engine/base/Streams.h"
#include "engine/ui/Image.h"
#include "engine/ui/Label.h"
#include "game/rules/Resource.h"

// What something costs, on a button or beside it: the count and its currency. The count is red as long as the player hasn't got as much.
class PriceTag : public Component {
 public:
  void SetPrice(const Resource& price);

  template <class Fields>
  void Describe(Fields& f) {
    f("count", count, Required);
    f("icon", icon, Required);
    f("tooDear", tooDear);
    f("payable", payable);  // else a copy of a red one would stay red
  }

 private:
  Ref<Label> count;
  Ref<Image> icon;
  std::optional<Resource> shown;
  Color tooDear{217 / 255.f, 80 / 255.f, 61 / 255.f, 1};
  std::optional<Color> payable;  // the label's own, unless a template says otherwise
  Subscription purse;
};
