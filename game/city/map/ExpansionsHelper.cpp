/*
 * Finds the things that stand for a piece of land and builds a small preview of the land around a
 * cell. The preview object is returned at once, while its contents load in two steps: first the
 * wild growth, of which only nearby pieces are shown, then the ground, whose tiles dress
 * themselves by the player's land. The callback gets both together at the end.
 */
#include "game/city/map/ExpansionsHelper.h"

#include "game/assets/ResourcesManager.h"
#include "game/city/map/Background.h"
#include "game/city/map/ExpansionTile.h"
#include "game/city/map/ExpansionsManager.h"
#include "game/city/map/MapController.h"
#include "game/config/DataBaseController.h"
#include "game/config/MapDB.h"

namespace {

// What grows on the player's wild land there, and on no other.
std::map<int, Ref<SceneObject>> ShowNear(Vector2i cell, const std::string& locationId, const SceneObject& wild) {
  constexpr int reach = 19;  // to the first cell of a piece
  std::map<int, Ref<SceneObject>> shown;
  // The set is hidden as a whole first, so whatever isn't picked below stays hidden.
  for (auto* thing : wild.ChildList()) thing->SetActive(false);
  for (auto* piece : DataBaseController::Instance().mapDB->GetExpansions(locationId)) {
    Vector2i away = ExpansionIds::GetExpansionPosition(piece->id) - cell;
    // The larger of the two distances counts: a piece whose first cell is (19, -5) away is shown,
    // one at (20, 0) is not.
    if (std::max(std::abs(away.x), std::abs(away.y)) > reach || ExpansionsManager::Current()->IsExpansionUnlocked(piece->id)) continue;
    auto* overlay = ExpansionsHelper::ThingOn(piece->id, wild, "Expansion");
    if (!overlay) continue;
    overlay->SetActive(true);
    shown[piece->id] = overlay;
  }
  return shown;
}

}  // namespace

void MapExpansionsData::AddBackground(SceneObject& ground, const IExpansionsManager& owner) {
  background = &ground;
  for (auto* tile : ground.FindAllInChildren<ExpansionTile>()) {
    // If two tiles share an id, the later one is kept in the map, but both are dressed.
    tilesById[tile->Id()] = tile;
    tile->Dress(owner);
  }
}

SceneObject* ExpansionsHelper::ThingOn(int id, const SceneObject& all, std::string_view prefix) {
  Vector2i first = ExpansionIds::GetExpansionPosition(id);
  // For a piece whose first cell is (16, 8) and the prefix "Signs" the name is "Signs_16_8".
  return all.Child(fmt::format("{}_{}_{}", prefix, first.x, first.y));
}

SceneObject& ExpansionsHelper::CreateExpansions(const std::string& locationId, Vector2i entityPosition, Vector2 pivot,
                                                Callback<MapExpansionsData> onLoaded) {
  SceneObject& preview = MapController::Instance()->Map->Object().AddChild("LandPreview");
  preview.transform.SetPosition(pivot);
  // Both loads put their things under the preview and are bound to it, as the lambda holds it only
  // by reference.
  auto load = [&preview](const std::string& path, auto then) {
    ResourcesManager::Instance()->TryInstantiateTemplateAsync(path, &preview, {&preview, then});
  };
  load(Background::SeasonFolder(locationId) + "Expansions/AllExpansions", [=](SceneObject* wild) {
    MapExpansionsData land;
    if (wild) land.expansionsById = ShowNear(entityPosition, locationId, *wild);
    load(Background::PathOfLand(locationId), [=](SceneObject* ground) {
      // A copy, because what the lambda captured by value is const and the ground has yet to be
      // added.
      MapExpansionsData whole = land;
      if (ground) whole.AddBackground(*ground, *ExpansionsManager::Current());
      // Called even if the growth or the ground came back empty; those parts of the data are then
      // empty too.
      onLoaded(whole);
    });
  });
  return preview;
}
