/*
 * Fills the window for one or several levels gained at once, with the awards above and the newly
 * available buildings in a scroll list. The awards drawn here are worked out from the level data,
 * while those paid on closing come from the AwardsToCome in the window's data.
 */
#include "game/city/hud/LevelUpWindow.h"

#include "game/assets/ResourcesManager.h"
#include "game/city/hud/AwardController.h"
#include "game/city/hud/PopularItem.h"
#include "game/config/DataBaseController.h"
#include "game/config/EntityData.h"
#include "game/config/LevelData.h"
#include "game/profile/ResourceElement.h"

std::vector<Resource> LevelUpWindow::AwardsBetween(int oldLevel, int newLevel) {
  std::vector<Resource> awards;
  // The awards belong to the level that is left, so the new level is excluded: from 3 to 5 brings
  // those of 3 and 4. Levels without data are skipped.
  for (int level = oldLevel; level < newLevel; ++level) {
    auto* left = DataBaseController::Instance().GetLevelData(level);
    if (left) awards.insert(awards.end(), left->awards.begin(), left->awards.end());
  }
  return Resource::MergeResources(awards);
}

void LevelUpWindow::Init(Data given) {
  data = std::move(given);
  BaseWindow::Init();
  LevlText->SetText(std::to_string(data.NewLevel));
  for (auto& award : AwardsBetween(data.OldLevel, data.NewLevel)) {
    ResourceElement::Create(PATH_TEMPLATE_REWARD, Layout->Object(), award, ResourceElementType::small);
  }
  LoadEntities(data);
}

void LevelUpWindow::LoadEntities(const Data& data) {
  std::vector<const EntityData*> entities;
  // Buildings belong to the level that is reached, so here the range is shifted by one: from 3 to
  // 5 lists those of 4 and 5.
  for (int level = data.OldLevel + 1; level <= data.NewLevel; ++level) {
    std::ranges::copy(GetAvailableEntities(level), std::back_inserter(entities));
  }
  newBuildingLayout->Object().SetActive(!entities.empty());
  if (entities.empty()) return;
  auto& place = RectTransform::Of(Object());
  // The window grows by the height of the list only when there is something to list.
  place.SetSize(place.Size() + Vector2(0, RectTransform::Of(newBuildingLayout->Object()).Size().y));
  for (auto* entity : entities) {
    auto& tiles = newBuildingLayout->Content()->Object();
    auto* tile = ResourcesManager::Instance()->InstantiateTemplate<PopularItem>(PATH_TEMPLATE_BUILDING, &tiles);
    if (tile) tile->Init(*entity);
  }
  newBuildingLayout->SetNormalizedPosition(Vector2(0));
}

std::vector<const EntityData*> LevelUpWindow::GetAvailableEntities(int level) {
  std::vector<const EntityData*> available;
  std::ranges::copy_if(DataBaseController::Instance().Entities(), std::back_inserter(available), [level](auto* entity) {
    // The type is tested first, because buildingData is read only for buildings.
    bool isBuilt = entity->type == EntityType::Building && !entity->buildingData->customBuildKey;  // the monster's mother is helped
    return isBuilt && !entity->mapData.isLocked && entity->unlockData.level == level;
  });
  return available;
}

void LevelUpWindow::OnClose() { AwardController::GiveAwards(data.Awards->Take()); }
