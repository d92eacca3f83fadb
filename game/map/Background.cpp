/*
 * Builds the ground of a location and answers what kind of surface lies at a point of it.
 * LoadNewLocation sets Rect, removes the old parts, and loads land, tiles, decals and the bitmap
 * of surfaces; GetSurfaceTypeAtPoint maps a point through Rect into that bitmap. MakeHighWay lays
 * the road separately. Decals vanish when something is set on their cell, and an ExpansionTile
 * picks its material by location, season and color.
 */
#include "game/map/Background.h"

#include "engine/draw/MeshRenderer.h"
#include "game/assets/ResourcesManager.h"
#include "game/config/DataBaseController.h"
#include "game/map/MapController.h"
#include "game/map/MapSortingData.h"
#include "game/map/MapUtils.h"
#include "game/profile/ProfileController.h"
#include "game/shell/LoaderManager.h"
#include "game/shell/MainController.h"

namespace {

const std::string BACKGROUNDS_FOLDER_PATH = "Prefabs/Map/MapBackgrounds/";
constexpr int tileCells = 12;

std::string SeasonFolder(const std::string& locationId) {
  return BACKGROUNDS_FOLDER_PATH + ProfileController::Instance()->GetSeason(locationId);
}

}  // namespace

// The location has to be in the database. Its sizes are counted in tiles of 12 cells from the
// origin: a leftWidth of 2 reaches 24 times TileHalfSizeX to the left, and a missing size counts
// as 0.
Rect Background::RectOf(const std::string& locationId) {
  auto& locations = DataBaseController::Instance().locationsDB->db.locations;
  auto location = std::find_if(locations.begin(), locations.end(), [&](auto& one) { return one.id == locationId; });
  auto width = [&](std::optional<int> tiles) { return float(tiles.value_or(0) * tileCells) * MapUtils::TileHalfSizeX; };
  auto height = [&](std::optional<int> tiles) { return float(tiles.value_or(0) * tileCells) * MapUtils::TileHalfSizeY; };
  return Rect::Between({-width(location->leftWidth), -height(location->bottomHeight)},
                       {width(location->rightWidth), height(location->topHeight)});
}

// Destroys the old part before it takes the new one. With null it only clears.
void Background::Replace(Ref<SceneObject>& part, SceneObject* by) {
  if (part) part->Destroy();
  part = by;
}

Routine Background::LoadNewLocation(std::string locationId) {
  auto& resources = *ResourcesManager::Instance();
  Rect = RectOf(locationId);
  MainController::Instance()->LoaderManager().SetProgress(LoadingPoint::Background, 0.3f);
  Replace(land, nullptr);
  Replace(tiles, nullptr);
  Replace(decals, nullptr);

  std::string season = SeasonFolder(locationId);
  // All four loads are requested before the first wait, so that none is held up until another is
  // done. The order of the waits below doesn't matter.
  auto surface = resources.LoadAssetAsync<Bitmap>(season + locationId + "_area_map");
  auto ground = resources.InstantiateTemplateAsync(season + locationId + "_pref", &Object(),
                                                   {this, [this](SceneObject* made) { Replace(land, made); }});
  auto forSale = resources.InstantiateTemplateAsync(BACKGROUNDS_FOLDER_PATH + locationId + "/" + locationId + "_background", &Object(),
                                                    {this, [this](SceneObject* made) { Replace(tiles, made); }});
  auto flowers = resources.TryInstantiateTemplateAsync(season + "WildFlowers/" + locationId, &Object(),
                                                       {this, [this](SceneObject* made) { Replace(decals, made); }});
  surfaceTypeMap = co_await surface;
  co_await ground;
  co_await forSale;
  co_await flowers;
}

void Background::MakeHighWay(const std::string& locationId) {
  Replace(highway, nullptr);
  bool isHome = locationId == "def";
  // The old road is already gone here, so the other locations are left without one.
  if (!isHome && locationId != "valley") return;
  highway = &Object().AddChild("road");
  auto addPiece = [&](const std::string& name, Vector2i cell, Vector2 scale, SortingLayers layer) {
    auto* piece = ResourcesManager::Instance()->TryInstantiateTemplate("Map/Road/" + name + "/" + name + "_pref", highway.Get(), true);
    if (!piece) return;
    piece->transform.SetLocalPosition(Vector2(MapUtils::MakePixelsFromIsometric(cell)) + Vector2(23, 0));
    piece->transform.SetLocalScale(Vector3(scale, 1));
    for (auto* renderer : piece->FindAllInChildren<Renderer>()) {
      // The size of 4 by 4 cells matches the step of 4 between the pieces in the loops below.
      renderer->SetSorting(layer, MapSortingData::GetSortingOrder(cell, {4, 4}, Direction::se));
    }
  };
  if (isHome) {
    // Makes 67 pieces. Columns stand at 32 and 36 and again from 44 on, with a plain piece at 40;
    // the layer changes at 40, so the first two columns still lie on delimiter_a.
    for (int y = -96; y <= 168; y += 4) {
      addPiece(y > 31 && y != 40 ? "roaddefcolumn" : "roaddef", {98, y}, {1, 1}, y > 36 ? SortingLayers::delimiter_b : SortingLayers::delimiter_a);
    }
  } else {
    // Makes 28 pieces along the other axis, from 20 to 128, mirrored by the negative scale.
    for (int x = 20; x <= 128; x += 4) addPiece("roaddef", {x, 5}, {-1, 1}, SortingLayers::delimiter_2);
  }
}

SurfaceType Background::GetSurfaceTypeAtPoint(Vector2 mapPixels) const {
  if (!surfaceTypeMap) return SurfaceType::whatever;
  // A point outside the background gets the surface at its nearest edge.
  Vector2 part = glm::clamp((mapPixels - Rect.Min()) / Rect.Size(), Vector2(0), Vector2(1));
  // At the right edge the part is 1, which would give a column one past the last: in a bitmap 512
  // wide, 512 becomes 511.
  int column = std::min(int(part.x * float(surfaceTypeMap->width)), surfaceTypeMap->width - 1);
  // Rows run from the top down while the map's y runs up, hence the 1 minus.
  int row = std::min(int((1 - part.y) * float(surfaceTypeMap->height)), surfaceTypeMap->height - 1);
  // Each pixel takes four values, and the first of them is red.
  int red = surfaceTypeMap->pixels[(size_t(row) * surfaceTypeMap->width + column) * 4];
  constexpr int known[] = {40, 41, 60, 65, 70, 100, 130, 140, 141, 150, 151, 220, 230, 255};
  // Only the listed values may become a SurfaceType; any other red is treated as whatever.
  return std::find(std::begin(known), std::end(known), red) == std::end(known) ? SurfaceType::whatever : SurfaceType(red);
}

void Decals::OnCreate() {
  // Pairs the two lists up to the end of the shorter one. If a cell is named twice, the later
  // decals replace the earlier.
  for (size_t i = 0; i < std::min(positions.size(), decals.size()); ++i) decalsMap[positions[i]] = decals[i];
  positions.clear();
  decals.clear();
  auto* maps = MapController::Instance();
  if (maps && maps->Map) maps->Map->Grid.OnSetToPoint.On(this, &Decals::OnSetToPoint);
}

void Decals::OnSetToPoint(const Ref<Entity>&, Vector2i cell) {
  auto found = decalsMap.find(cell);
  // Most cells have no decals. Those that had some are erased below, so a cell is cleared only
  // once.
  if (found == decalsMap.end()) return;
  for (auto& decal : found->second.decals) {
    if (decal) decal->Destroy();
  }
  decalsMap.erase(found);
}

void ExpansionTile::OnCreate() {
  auto* ground = Object().Find<MeshRenderer>();
  auto* map = MapController::Instance() ? MapController::Instance()->Map.Get() : nullptr;
  // Without a renderer, a map or a current location the tile keeps the material it has.
  if (!ground || !map || !map->CurrentLocation) return;
  std::string color = expColor.empty() ? "primary" : expColor;
  // Only the first letter is lowered, to match the file's name: "Primary" leads to
  // "primary_clean", as does an empty color.
  color[0] = char(std::tolower(color[0]));
  std::string path = SeasonFolder(map->CurrentLocation->id) + "Expansions/Materials/" + color + "_clean";
  ground->SetSharedMaterial(ResourcesManager::Instance()->TryLoadAsset<Material>(path, true));
}
