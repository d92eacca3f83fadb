/*
 * Lays one glowing mesh, as large as a whole piece of land, under its own object as soon as it is
 * created.
 */
#include "game/city/map/ExpansionSelectedView.h"

#include "game/assets/ResourcesManager.h"
#include "game/city/map/ExpansionIds.h"
#include "game/city/map/MapUtils.h"
#include "game/city/placement/PlacementRenderer.h"
#include "game/city/views/EntityHighlighter.h"

void ExpansionSelectedView::OnCreate() {
  constexpr int side = ExpansionIds::EXPANSION_SIZE;
  auto [top, left, right, bottom] = EntityHighlighter::CalcPos({side, side});
  auto material = std::make_shared<Material>("Mobile/Particles/Alpha Blended");
  material->Set("_MainTex", backgroundTexture->texture);
  auto* glow = ResourcesManager::Instance()->InstantiateTemplate<PlaceMesh>("Prefabs/Map/Tutorial/placeMesh", &Object());
  glow->Init(std::move(material), top, left, right, bottom, 0, SortingLayer::ExpansionsBorders);
  // Half the height of the diamond: it is side tiles high, and each tile is two half sizes.
  glow->Place().SetLocalPosition({0, -side * MapUtils::TileHalfSizeY, 0});
}
