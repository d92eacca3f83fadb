#include "game/city/map/ExpansionsHelper.h"

#include "game/assets/ResourcesManager.h"
#include "game/city/map/Background.h"
#include "game/city/map/ExpansionTile.h"
#include "game/city/map/ExpansionsManager.h"
#include "game/city/map/MapController.h"
#include "game/config/DataBaseController.h"
#include "game/config/MapDB.h"

void MapExpansionsData::AddBackground(SceneObject& ground, const IExpansionsManager& owner) {
  background = &ground;
  for (auto* tile : ground.FindAllInChildren<ExpansionTile>()) {
    tilesById[tile->Id()] = tile;
    tile->Dress(owner);
  }
}

SceneObject* ExpansionsHelper::ThingOn(int id, const SceneObject& all, std::string_view prefix) {
  Vector2i first = ExpansionIds::GetExpansionPosition(id);
  return all.Child(fmt::format("{}_{}_{}", prefix, first.x, first.y));
}

SceneObject& ExpansionsHelper::CreateExpansions(const std::string& locationId, Vector2i entityPosition, Vector2 pivot,
                                                Callback<MapExpansionsData> onLoaded) {
  constexpr int reach = 19;  // cells, to the first one of a piece
  SceneObject& preview = MapController::Instance()->Map->Object().AddChild("LandPreview");
  preview.transform.SetPosition(pivot);
  auto& resources = *ResourcesManager::Instance();
  auto& owner = *ExpansionsManager::Current();
  MapExpansionsData land;
  SceneObject& wild = resources.InstantiateTemplate(Background::SeasonFolder(locationId) + "Expansions/AllExpansions", &preview);
  for (auto* thing : wild.ChildList()) thing->SetActive(false);
  for (auto* piece : DataBaseController::Instance().mapDB->GetExpansions(locationId)) {
    Vector2i away = ExpansionIds::GetExpansionPosition(piece->id) - entityPosition;
    if (std::max(std::abs(away.x), std::abs(away.y)) > reach || owner.IsExpansionUnlocked(piece->id)) continue;
    auto* overlay = ThingOn(piece->id, wild, "Expansion");
    if (!overlay) continue;
    overlay->SetActive(true);
    land.expansionsById[piece->id] = overlay;
  }
  std::string ground = Background::BACKGROUNDS_FOLDER_PATH + locationId + "/" + locationId + "_background";
  resources.InstantiateTemplateAsync(ground, &preview, {&preview, [land, onLoaded](SceneObject* background) {
    MapExpansionsData whole = land;
    if (background) whole.AddBackground(*background, *ExpansionsManager::Current());
    onLoaded(whole);
  }});
  return preview;
}
