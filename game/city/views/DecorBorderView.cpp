/*
 * Gathers the cells within a bonus's reach around an entity's footprint into one set, which Init
 * then draws.
 */
#include "game/city/views/DecorBorderView.h"

#include "game/city/entities/Entity.h"
#include "game/city/map/IntRect.h"

void DecorBorderView::Add(const Entity& entity, int radius) {
  if (radius == 0) return;
  auto& place = *entity.IsometricData;
  IntRect::Footprint(place.Position(), place.Size()).Grown(radius).ForEachCell([this](Vector2i cell) { reach.insert(cell); });
}
