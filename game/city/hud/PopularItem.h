#pragma once
#include "engine/ui/Image.h"

struct EntityData;

// The picture of a building in a row of them.
class PopularItem : public Component {
 public:
  static constexpr const char* TEMPLATE_PATH = "Prefabs/UI/Windows/ShopWindow/PopularItem";

  void Init(const EntityData& entity);

  template <class Fields>
  void Describe(Fields& f) {
    f("image", image, Required);
  }

 private:
  Ref<Image> image;
};
