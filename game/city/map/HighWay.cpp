/*
 * Builds the highways of two locations from copies of a few prefabs, set 4 cells apart along a
 * straight line. HighWayProto loads a prefab and its material once and places the copies;
 * HighWayManager picks the kind, layer and cells for the location. As the copies share the
 * material, a change of its alpha shows on the map and in previews alike.
 */
#include "game/city/map/HighWay.h"

#include "game/assets/Consts.h"
#include "game/assets/ResourcesManager.h"
#include "game/city/map/MapUtils.h"
#include "game/city/views/BuildingTemplateHelper.h"

HighWayProto::HighWayProto(const std::string& name) {
  std::string path = "Map/Road/" + name + "/" + name + "_pref";
  auto& resources = *ResourcesManager::Instance();
  asset = resources.LoadAsset<SceneObject>(path);
  mat = resources.MaterialsHash->GetMaterial(path, true);
  mat->Set("_MainTex", resources.LoadAsset<Texture>(asset->Find<BuildingTemplateHelper>()->MainTexture));
}

void HighWayProto::Place(SceneObject& parent, Vector2i cell, Vector2 scale, Vector2 pivot, SortingLayers layer) const {
  SceneObject& piece = asset->CloneInto(&parent);
  piece.transform.SetPosition(Vector2(MapUtils::MakePixelsFromIsometric(cell)) + Vector2(23, 0) + pivot);
  piece.transform.SetLocalScale(Vector3(scale, 1));
  for (auto* renderer : piece.FindAllInChildren<Renderer>()) {
    renderer->SetSharedMaterial(mat);
    // Sorted as if it covered 4 by 4 cells, which is also the step between pieces in Init.
    renderer->SetSorting(layer, MapSortingData::GetSortingOrder(cell, {4, 4}, Direction::se));
  }
}

// The mode makes no difference; just the alpha changes, and the rest of the colour is kept.
void HighWayProto::ApplyEditMode(EditMode, bool apply) {
  Color color = mat->GetColor("_Color");
  color.a = apply ? Consts::AlphaInEditMode : 1;
  mat->Set("_Color", color);
}

void HighWayManager::Init(const std::string& location, SceneObject& parent, Vector2 pivot,
                          const std::unordered_set<Vector2i>* availablePositions) {
  // Cleared before the location is checked, so that a map without a highway doesn't keep the
  // former one. A preview leaves it alone.
  if (!availablePositions) highway = nullptr;
  bool isHome = location == "def";
  if (!isHome && location != "valley") return;
  auto& kinds = HighWayAdministrator::Instance();
  for (auto* kind : {&kinds.ProtoDef, &kinds.ProtoColumn})
    kind->ApplyEditMode(EditMode::HIDE_ALL, false);  // a plan may have been left open
  SceneObject& road = parent.AddChild("road");
  if (!availablePositions) highway = &road;
  auto isShown = [&](Vector2i cell) { return !availablePositions || availablePositions->contains(cell); };

  if (!isHome) {
    for (Vector2i cell{20, 5}; cell.x <= 128; cell.x += 4) {
      if (isShown(cell)) kinds.ProtoDef.Place(road, cell, {-1, 1}, pivot, SortingLayers::delimiter_2);
    }
    return;
  }
  auto& whole = road.Add<EditModeApplicable>();
  whole.AddDelegate(kinds.ProtoDef);
  whole.AddDelegate(kinds.ProtoColumn);
  for (Vector2i cell{98, -96}; cell.y <= 168; cell.y += 4) {
    if (!isShown(cell)) continue;
    // With y in steps of 4, pieces are plain up to 28, have columns at 32 and 36, are plain at 40
    // and have columns from 44 on. The layer changes at 40, so the first two with columns still
    // lie in delimiter_a.
    bool hasColumns = cell.y > 31 && cell.y != 40;
    auto& kind = hasColumns ? kinds.ProtoColumn : kinds.ProtoDef;
    kind.Place(road, cell, {1, 1}, pivot, cell.y > 36 ? SortingLayers::delimiter_b : SortingLayers::delimiter_a);
  }
}
