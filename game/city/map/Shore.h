#pragma once
#include "engine/scene/ComponentClass.h"
#include "game/base/Vector2i.h"

// How far the land of a location reaches. From there the player looks out to sea, but he never sees the sea alone.
class Shore : public Component {
 public:
  static inline Ref<Shore> current;  // of the location on show

  Vector2 NearestLand(Vector2 mapPixels, bool isWide) const;

  template <class Fields>
  void Describe(Fields& f) {
    f("tiles", tiles, Required);
  }

 private:
  std::vector<Vector2i> tiles;  // the first cell of each piece of land
};
