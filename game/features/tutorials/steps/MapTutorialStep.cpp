#include "game/features/tutorials/steps/MapTutorialStep.h"

#include "game/city/map/MapController.h"
#include "game/city/map/MapUtils.h"
#include "game/city/placement/CameraBehaviour.h"
#include "game/city/views/EntityBehaviour.h"

bool MapTutorialStep::CanPassClick(const Component* mapObject) const { return !blockAll && (!EntityBeh || mapObject == EntityBeh.Get()); }

void MapTutorialStep::SetCanDrag(bool to) { MapController::Instance()->CameraBehaviour->canDrag = to; }

void MapTutorialStep::OnStartStep() {
  SetCanDrag(canDrag);
  LockUI(true);
}

void MapTutorialStep::OnEndStep() {
  StopScroll();
  SetCanDrag(true);
}

void MapTutorialStep::ScrollTo(Vector2i cell, Callback<> onArrival) {
  ScrollTo(Vector2(MapUtils::MakePixelsFromIsometric(cell)), std::move(onArrival));
}

// A window that opens stops the camera on its way, and so does a screen that changes its shape. Then it is there at once: nobody else would
// lead the player on.
void MapTutorialStep::ScrollTo(Vector2 world, Callback<> onArrival, std::optional<float> seconds) {
  auto isUnderway = [step = Ref(this), isOver = std::make_shared<bool>()] {
    return !std::exchange(*isOver, true) && step && step->Life() && !step->IsFinished();
  };
  auto arrive = Callback<>::OfValues([isUnderway, onArrival] {
    if (isUnderway()) onArrival();
  });
  auto& camera = *MapController::Instance()->CameraBehaviour;
  scroll = seconds ? camera.ScrollCameraTo(world, *seconds, arrive) : camera.ConstSpeedScrollCameraTo(world, arrive);
  scroll.OnKill([isUnderway, onArrival, world, &camera] {
    if (!isUnderway()) return;
    camera.SetLocalPosition(world);
    onArrival();
  });
}

void MapTutorialStep::StopScroll() {
  if (scroll.IsActive()) MapController::Instance()->CameraBehaviour->Stop(scroll);
}
