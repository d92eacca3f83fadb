#pragma once
#include "engine/ui/Image.h"
#include "engine/ui/Label.h"

struct EntityData;

// The picture of a building in a row of them, and perhaps its name.
class PopularItem : public Component {
 public:
  static constexpr const char* TEMPLATE_PATH = "Prefabs/UI/Windows/ShopWindow/PopularItem";

  void Init(const EntityData& entity);

  template <class Fields>
  void Describe(Fields& f) {
    f("image", image, Required);
    f("name", name);
  }

 private:
  Ref<Image> image;
  Ref<Label> name;
};
