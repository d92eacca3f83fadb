#pragma once
#include "engine/animate/Tween.h"
#include "engine/ui/Label.h"
#include "game/city/views/EntityRenderer.h"

class BuildingEntity;

// What is only seen when a home is finished: its walls, open to the sky, the roof that comes down on them, and the people who move in.
// Homes whose pictures are drawn for it have all that, others are simply there.
struct HouseWarming {
  static Routine AwaitLastStep(Ref<BuildingEntity> site);  // people still hammer: the pictures come, and nothing opens by itself

  // Its walls and roof in place of its picture. None if it has no such pictures.
  struct Shell {
    Ref<SceneObject> walls, roof;

    explicit Shell(const EntityRenderer& home);
    ~Shell();
    Shell(const Shell&) = delete;
    explicit operator bool() const { return walls && roof; }
    Tween Close() const;  // the roof comes down
  };

  static void Smoke(EntityRenderer& home);
  static void MoveIn(const EntityRenderer& home);  // as many as find room are welcomed, three of them are seen
};

// The sign that counts them.
class NewcomersSign : public Component {
 public:
  static constexpr const char* TEMPLATE_PATH = "Prefabs/Tooltips/newcomers";

  void Show(int people, Vector2 place);

  template <class Fields>
  void Describe(Fields& f) {
    f("count", count, Required);
  }

 private:
  Ref<Label> count;
};
