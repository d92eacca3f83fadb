#pragma once
#include "engine/scene/ComponentClass.h"

// One tile of land that can be bought.
class ExpansionTile : public Component {
 public:
  int id = 0;
  std::string expColor;

  void ShowClean(const std::string& locationId);  // as it looks once it belongs to the player

  template <class Fields>
  void Describe(Fields& f) {
    f("id", id);
    f("expColor", expColor);
  }
};
