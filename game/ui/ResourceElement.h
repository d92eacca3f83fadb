/*
 * Declares a widget that shows a resource as icon and number, filled by Init on an existing
 * element or by Create on a new one.
 */
#pragma once
#include "engine/ui/Image.h"
#include "engine/ui/Label.h"
#include "game/rules/Resource.h"

// An icon with the count of a resource.
class ResourceElement : public Component {
 public:
  enum class Style { Gain, Price };  // "+5", or "5"

  void Init(const Resource& value, Style style);

  // Throws std::invalid_argument if the template yields no such element.
  static ResourceElement& Create(const char* path, SceneObject& parent, const Resource& value, Style style);

  template <class Fields>
  void Describe(Fields& f) {
    f("image", image, Required);
    f("count", count, Required);
  }

 private:
  Ref<Image> image;
  Ref<Label> count;
};
