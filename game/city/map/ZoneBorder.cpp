/*
 * Places a template piece on each side of a cell whose neighbour is outside the area, so sides
 * between two cells of the area stay bare and the order of the set doesn't matter.
 */
#include "game/city/map/ZoneBorder.h"

#include "game/assets/ResourcesManager.h"
#include "game/city/map/MapUtils.h"

void ZoneBorder::Draw(const Cells& area, const char* pieceTemplate, SceneObject& parent) {
  auto add = [&](Vector2i cell, bool runsAlongX) {
    SceneObject& piece = ResourcesManager::Instance()->InstantiateTemplate(pieceTemplate, &parent);
    // A cell's pixel point is its top corner. Half a side from there is (24, -12) along x and
    // (-24, -12) along y.
    Vector2 middle{runsAlongX ? MapUtils::TileHalfSizeX / 2 : -MapUtils::TileHalfSizeX / 2, -MapUtils::TileHalfSizeY / 2};
    piece.transform.SetPosition(Vector2(MapUtils::MakePixelsFromIsometric(cell)) + middle);
    if (runsAlongX) piece.transform.SetLocalScale({1, -1, 1});
  };
  for (Vector2i cell : area) {
    if (!area.contains(cell + Vector2i(0, -1))) add(cell, true);
    // The far side is the near side of the next cell, so the same offsets serve.
    if (!area.contains(cell + Vector2i(0, 1))) add(cell + Vector2i(0, 1), true);
    if (!area.contains(cell + Vector2i(-1, 0))) add(cell, false);
    if (!area.contains(cell + Vector2i(1, 0))) add(cell + Vector2i(1, 0), false);
  }
}
