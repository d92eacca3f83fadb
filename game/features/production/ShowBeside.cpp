/*
 * Scrolls the camera a quarter of the view past the building, towards the window, so that in a
 * view 800 wide the building stands 200 left of the middle.
 */
#include "game/features/production/ShowBeside.h"

#include "game/city/entities/Entity.h"
#include "game/city/map/MapController.h"
#include "game/city/map/MapUtils.h"
#include "game/city/placement/CameraBehaviour.h"
#include "game/ui/WindowPlace.h"

void ShowBeside(const Entity& building) {
  auto& camera = *MapController::Instance()->CameraBehaviour;
  Vector2 place(MapUtils::MakePixelsFromIsometric(building.IsometricData->Position()));
  Vector2 toWindow = WindowPlace::IsUpright() ? Vector2(0, -camera.View().height / 4) : Vector2(camera.View().width / 4, 0);
  camera.ScrollCameraTo(place + toWindow, 0.5f);
}
