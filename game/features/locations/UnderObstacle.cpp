#include "engine/draw/SpriteRenderer.h"
#include "engine/scene/Template.h"
#include "game/base/AtStart.h"
#include "game/city/map/MapController.h"
#include "game/city/map/MapUtils.h"

namespace {

// Scenery that comes to light when the obstacle on it has been cleared away. Clouds fade the obstacle, but mustn't tell what is below.
class UnderObstacle : public Component {
 public:
  void OnLateUpdate() override {
    auto& grid = MapController::Instance()->Map->Grid;
    Object().Find<SpriteRenderer>()->SetEnabled(!grid.GetEntity(MapUtils::MakeIsometricFromPixels(Vector2(Place().Position()))));
  }

  template <class Fields>
  void Describe(Fields&) {}
};

const AtStart component([] { ComponentClass::Register<UnderObstacle>("UnderObstacle"); });

}  // namespace
