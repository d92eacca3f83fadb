#pragma once
#include <unordered_map>

#include "engine/scene/ComponentClass.h"
#include "game/base/Vector2i.h"

class Entity;

// Wild flowers, which vanish where something is built.
class Decals : public Component {
 public:
  struct SceneObjectList {
    std::vector<Ref<SceneObject>> decals;
    template <class Fields>
    void Describe(Fields& f) {
      f("decals", decals);
    }
  };

  void OnCreate() override;

  template <class Fields>
  void Describe(Fields& f) {
    f("positions", positions);
    f("decals", decals);
  }

 private:
  void OnSetToPoint(const Ref<Entity>& entity, Vector2i cell);

  std::vector<Vector2i> positions;
  std::vector<SceneObjectList> decals;  // those that lie on the cell of the same index
  std::unordered_map<Vector2i, SceneObjectList> decalsMap;
};
