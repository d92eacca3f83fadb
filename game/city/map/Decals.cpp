#include "game/city/map/Decals.h"

#include "game/city/map/MapController.h"

void Decals::OnCreate() {
  for (size_t i = 0; i < std::min(positions.size(), decals.size()); ++i) decalsMap[positions[i]] = std::move(decals[i]);
  positions.clear();
  decals.clear();
  MapController::Instance()->Map->Grid.OnSetToPoint.On(this, &Decals::OnSetToPoint);
}

// One that lies on several cells is gone from all of them.
void Decals::OnSetToPoint(const Ref<Entity>&, Vector2i cell) {
  auto found = decalsMap.extract(cell);
  if (found.empty()) return;
  for (auto& decal : found.mapped().decals) {
    if (decal) decal->Destroy();
  }
}
