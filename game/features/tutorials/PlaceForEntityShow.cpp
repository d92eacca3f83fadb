/*
 * Shows one marked area at a time on the map. SetTo clears the former mark, then puts a new holder
 * at the center cell and the mesh inside it, so that destroying the holder is enough to remove the
 * mark.
 */
#include "game/features/tutorials/PlaceForEntityShow.h"

#include "game/assets/ResourcesManager.h"
#include "game/city/map/MapController.h"
#include "game/city/map/MapSortingData.h"
#include "game/city/map/MapUtils.h"
#include "game/city/placement/PlacementRenderer.h"
#include "game/city/views/EntityHighlighter.h"
#include "game/rules/records/DbLocations.h"

PlaceForEntityShow::PlaceForEntityShow() : material(ResourcesManager::Instance()->LoadAsset<Material>("Materials/EntityPlace")) {}

void PlaceForEntityShow::SetTo(Vector2i center, Vector2i size) {
  Deactivate();
  auto& map = *MapController::Instance()->Map;
  // A map without a "Buildings" child carries the holder itself.
  SceneObject* buildings = map.Object().Child("Buildings");
  borderHolder = &(buildings ? *buildings : map.Object()).AddChild("placeMeshHolder");
  borderHolder->transform.SetPosition(Vector2(MapUtils::MakePixelsFromIsometric(center)));
  auto [top, left, right, bottom] = EntityHighlighter::CalcPos(size);
  auto* mesh = ResourcesManager::Instance()->InstantiateTemplate<PlaceMesh>(PATH_TEMPLATE, borderHolder.Get());
  mesh->Init(material, top, left, right, bottom, MapSortingData::GetSortingOrder(center, size, Direction::se),
             MapSortingData::GetOrder(center, map.CurrentLocation->id));
}

void PlaceForEntityShow::Deactivate() {
  if (borderHolder) borderHolder->Destroy();
  // Forgetting the holder lets Deactivate run again without harm, as it does from SetTo and the
  // destructor.
  borderHolder = nullptr;
}
