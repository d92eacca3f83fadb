/*
 * Builds a tooltip with one element for each award of a place. An award that leads to an entity
 * with data gets an EntityItem, which also tells what the building produces; the rest get an Item
 * with icon and count.
 */
#include "game/features/social/LeaderboardAwardHint.h"

#include "game/assets/ResourcesManager.h"
#include "game/base/AtStart.h"
#include "game/config/EntityData.h"
#include "game/config/EntityResource.h"
#include "game/config/Localization.h"
#include "game/config/TextTemplate.h"
#include "game/ui/IconsManager.h"

void LeaderboardAwardHint::Init(const std::vector<Resource>& resources, const std::vector<Button*>& openButtons) {
  // This is the overload of TooltipPanel, told apart by its single argument.
  Init(openButtons);
  auto& assets = *ResourcesManager::Instance();
  for (auto& resource : resources) {
    auto entity = EntityResource::From(resource);
    if (entity && entity->entityData) assets.InstantiateTemplate<EntityItem>(entityItemTemplate, layout.Get())->Init(*entity->entityData);
    else assets.InstantiateTemplate<Item>(itemTemplate, layout.Get())->Init(resource);
  }
}

void LeaderboardAwardHint::Item::Init(const Resource& award) {
  IconsManager::SetResourceToIcon(image.Get(), award);
  count->SetText("+" + GroupDigits(award.count));
}

// What it brings for a while only is told with its last day.
void LeaderboardAwardHint::EntityItem::Init(const EntityData& entity) {
  IconsManager::SetEntityThumbToImage(image.Get(), entity.id);
  // Both parts start hidden, so each early return leaves a finished element: the icon alone
  // without productions, icon and time without dated loot.
  productionTime->Object().SetActive(false);
  datedLoot->SetActive(false);
  if (!entity.buildingData || entity.buildingData->productions.empty()) return;
  // Only the first production is told of. The check above makes sure that there is one.
  auto& production = entity.buildingData->productions.begin()->second;
  productionTime->Object().SetActive(true);
  // Whole hours, rounded down: 90 minutes are told as 1.
  productionTime->Set({"#EVERY_TIME_DESC", int(std::chrono::floor<std::chrono::hours>(production.time).count())});
  auto yield = production.Outcoming();
  // The first loot with a last day is taken, and further ones are not shown. The iterator points
  // into yield, which therefore has to stay alive to the end.
  auto loot = std::ranges::find_if(yield, [](auto& one) { return one.dateFinishUtc.has_value(); });
  if (loot == yield.end()) return;
  datedLoot->SetActive(true);
  IconsManager::SetResourceToIcon(lootImage.Get(), loot->resource);
  lootCount->SetText("+" + GroupDigits(loot->resource.count));
  lootDate->SetText(Localization::GetTillDate(*loot->dateFinishUtc));
}

static const AtStart components([] {
  ComponentClass::Register<LeaderboardAwardHint>("LeaderboardAwardHint").Extends<TooltipPanel>();
  ComponentClass::Register<LeaderboardAwardHint::Item>("LeaderboardAwardHintItem");
  ComponentClass::Register<LeaderboardAwardHint::EntityItem>("LeaderboardAwardHintEntityItem");
});
