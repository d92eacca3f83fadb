#include "game/features/production/ShowBeside.h"

#include "game/city/entities/Entity.h"
#include "game/city/map/MapController.h"
#include "game/city/map/MapUtils.h"
#include "game/city/placement/CameraBehaviour.h"

void ShowBeside(const Entity& building) {
  auto& camera = *MapController::Instance()->CameraBehaviour;
  Vector2 place(MapUtils::MakePixelsFromIsometric(building.IsometricData->Position()));
  camera.ScrollCameraTo(place + Vector2(camera.View().width / 4, 0), 0.5f);
}
