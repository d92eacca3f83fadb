/*
 * Gathers the cells around entities into one set, then paints them as a single mesh with a border.
 * Add has to be called for the entities before Init, which draws what has been gathered by then. A
 * radius of 0 adds nothing, not even the footprint, so the set may still be empty when Init looks
 * at it.
 */
#include "game/city/map/FrobiddenZoneView.h"

#include "engine/draw/MeshRenderer.h"
#include "game/city/entities/Entity.h"
#include "game/city/map/IntRect.h"

void FrobiddenZoneView::Add(const Entity& entity, int radius) {
  if (radius == 0) return;
  auto& place = *entity.IsometricData;
  IntRect::Footprint(place.Position(), place.Size()).Grown(radius).ForEachCell([this](Vector2i cell) { forbidden.insert(cell); });
}

bool FrobiddenZoneView::Init() {
  if (forbidden.empty()) return false;
  DrawArea();
  ZoneBorder::Draw(forbidden, SE_PATH, Object());
  return true;
}

// Zones may overlap, but each cell is painted once.
void FrobiddenZoneView::DrawArea() {
  auto mesh = std::make_shared<Mesh>();
  for (Vector2i cell : forbidden) {
    auto first = uint16_t(mesh->vertices.size());
    for (Vector2i corner : {cell, cell + Vector2i(1, 0), cell + Vector2i(0, 1), cell + Vector2i(1, 1)}) {
      mesh->vertices.push_back(MapUtils::MakePixelsFromIsometric(corner));
    }
    mesh->texture.insert(mesh->texture.end(), {{0, 0}, {1, 0}, {0, 1}, {1, 1}});
    // Indices count on from the cells before: the third cell owns corners 8 to 11, so its
    // triangles are 8 9 10 and 9 11 10, which share an edge.
    for (int index : {0, 1, 2, 1, 3, 2}) mesh->triangles.push_back(uint16_t(first + index));
  }
  auto& renderer = Object().AddChild("bounds").Add<MeshRenderer>();
  auto material = std::make_shared<Material>("Mobile/Particles/Alpha Blended");
  material->Set("_MainTex", backgroundTexture->texture);
  renderer.SetMesh(std::move(mesh));
  renderer.SetSharedMaterial(std::move(material));
  renderer.SetSorting(SortingLayer::ActionLayer, -1);
}
