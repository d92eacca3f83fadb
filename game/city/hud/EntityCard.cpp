/*
 * Fills a card with the name, picture and benefit of a building, a decoration or a skin. SetData
 * clears what an earlier use has left and then picks one kind of description. For a building it
 * goes on to ShowBuilding, which adds an element for each thing that can be gained, through
 * AddBonus. PictureOf chooses among the pictures that really exist.
 */
#include "game/city/hud/EntityCard.h"

#include "game/assets/ResourcesManager.h"
#include "game/base/DebugController.h"
#include "game/base/Report.h"
#include "game/city/entities/ProductionHelper.h"
#include "game/config/CraftData.h"
#include "game/config/DataBaseController.h"
#include "game/config/EntityData.h"
#include "game/config/Localization.h"
#include "game/config/TimeFormatter.h"
#include "game/rules/records/DbSkins.h"
#include "game/ui/IconsManager.h"

void EntityCard::SetData(const EntityData& entity, const DbSkin* skin) {
  std::string name = Localization::Loc(skin ? Localization::GetSkin(skin->id) : Localization::GetEntityNameTag(entity.id));
  title->SetText(DebugController::Instance().NameWithId(std::move(name), entity.id));
  IconsManager::SetIconToImage(icon.Get(), PictureOf(entity, skin), true);
  // A card can be filled again, so the old elements and texts go first. Otherwise a decoration
  // without a bonus would keep the description of the one before.
  for (auto* old : productionLayout->ChildList()) old->DestroyNow();
  description->SetText("");
  if (tillDateText) tillDateText->SetText("");
  // The order decides: a decoration shows its bonus even with a skin, and a skin hides the
  // production of its building.
  if (entity.decorData) {
    auto& bonus = entity.decorData->bonusData;
    if (bonus) description->SetText(Localization::LocEx("#DECOR_BONUS_MOBILE", bonus->percent));
  } else if (skin) {
    description->SetText(Localization::LocEx("#MOBILE_SKIN_FOR_BUILDING", Localization::GetEntityNameTag(entity.id)));
  } else if (entity.buildingData) {
    ShowBuilding(entity);
  }
}

// A skin has a picture for those who own the building already; a bingo card wants a smaller one.
std::string EntityCard::PictureOf(const EntityData& entity, const DbSkin* skin) const {
  // For a model named house, the card tries house_thumb_bingo, or with a skin of that model
  // house_thumb_replace, and falls back to house_thumb. The last one isn't checked.
  std::string model = skin ? skin->model : entity.viewData.model;
  std::string special = model + (skin ? "_thumb_replace" : "_thumb_bingo");
  return ResourcesManager::Instance()->IsAssetExist(special) ? special : model + "_thumb";
}

void EntityCard::ShowBuilding(const EntityData& entity) {
  auto& building = *entity.buildingData;
  if (building.type == BuildingType::Craft) {
    description->SetText(Localization::Loc("#WILL_GET"));
    for (auto* recipe : DataBaseController::Instance().GetEntityCrafts(entity.id)) {
      // A recipe yields a fixed count, so both numbers are the same: one that makes 4 is passed on
      // as 4 and 4. Recipes that aren't available are passed over.
      if (recipe->IsAvailable()) AddBonus({recipe->production.Kind(), {recipe->production.count, recipe->production.count}});
    }
    return;
  }
  auto production = building.productions.find(1);
  // The card then keeps its name and picture but has no description, and the error is reported.
  if (production == building.productions.end()) return Report::Error(fmt::format("EntityCard: nothing to say of entity {}", entity.id));
  auto loot = production->second.Outcoming();
  for (auto& rate : ProductionHelper::GetResourceRates(loot)) AddBonus(rate);
  auto time = std::chrono::duration_cast<Duration>(production->second.time);
  Json::Object values;
  values["time"] = TimeFormatter::StaticTimeToString(time, StaticTimeFormat::NORMAL);
  description->SetText(Localization::LocEx("#FOR_TIME_MOBILE", values));
  // The first dated entry gives the date for the whole card, even if others end at another time.
  // Cards without tillDateText skip it.
  auto ending = std::ranges::find_if(loot, [](auto& one) { return one.dateFinishUtc.has_value(); });
  if (tillDateText && ending != loot.end()) tillDateText->SetText(Localization::GetTillDate(*ending->dateFinishUtc));
}

void EntityCard::AddBonus(const ResourceRate& rate) {
  // Set active by hand after its creation from the template, so that it shows whatever state the
  // template is in.
  ResourceElement::Create(rate, *bonusItemTemplate, *productionLayout).Object().SetActive(true);
}
