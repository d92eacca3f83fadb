#pragma once
#include "engine/ui/Label.h"

class Entity;

// Short words that rise over an entity and fade.
class MapMessage : public Component {
 public:
  static void Show(const Entity& entity, const std::string& text);

  template <class Fields>
  void Describe(Fields& f) { f("label", label, Required); }

 private:
  Ref<Label> label;
};
