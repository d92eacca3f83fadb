#include "engine/scene/Template.h"
#include "game/base/AtStart.h"
#include "game/city/placement/CameraBehaviour.h"
#include "game/city/placement/InputManager.h"
#include "game/city/placement/MovingTooltip.h"
#include "game/city/placement/PlacementRenderer.h"
#include "game/city/placement/SimpleCamera.h"

static const AtStart components([] {
  ComponentClass::Register<CameraBehaviour>("CameraBehaviour");
  ComponentClass::Register<SimpleCamera>("SimpleCamera");
  ComponentClass::Register<MovingTooltip>("MovingTooltip")
      .Operation("OnSet", &MovingTooltip::OnSet)
      .Operation("OnClickRotate", &MovingTooltip::OnClickRotate)
      .Operation("OnClickCancel", &MovingTooltip::OnClickCancel)
      .Operation("OnClickToWarehouse", &MovingTooltip::OnClickToWarehouse);
  ComponentClass::Register<InputManager>("InputManager");
  ComponentClass::Register<PlaceMesh>("PlaceMesh");
});
