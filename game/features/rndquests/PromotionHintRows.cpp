/*
 * Fills one row of a promotion's hint from the awards of the stage at the row's index. The base
 * Init sets the title, the wanted resource and the done, current or next state; each override
 * calls it first and then adds its own view of the awards, so a row whose awards don't fit still
 * shows its stage. AwardsOf looks the awards up in the config, and BuildingOf narrows them to a
 * building that produces something.
 */
#include "game/features/rndquests/PromotionHintRows.h"

#include "game/config/ActionData.h"
#include "game/config/DataBaseController.h"
#include "game/config/EntityData.h"
#include "game/config/EntityResource.h"
#include "game/config/Localization.h"
#include "game/config/TextTemplate.h"
#include "game/config/TimeFormatter.h"
#include "game/rules/records/DbSkins.h"
#include "game/ui/IconsManager.h"

namespace {

void ShowAward(Image& icon, Label& count, const Resource& award) {
  IconsManager::SetResourceToIcon(&icon, award);
  count.SetText("+" + GroupDigits(award.count));
}

}  // namespace

const std::vector<Resource>& RandomQuestPromotionHintAward::AwardsOf(const RandomQuestPromotion& promotion, int stage) {
  // The promotion's Awards holds one action id a stage; at() throws for a stage outside the list.
  return DataBaseController::Instance().GetNonNullActionData(promotion.Awards.at(size_t(stage))).awards;
}

const EntityData* RandomQuestPromotionHintAward::BuildingOf(const RandomQuestPromotion& promotion, int stage) {
  auto& awards = AwardsOf(promotion, stage);
  // Only the first award is looked at, so a building further down the list doesn't count.
  auto first = awards.empty() ? std::nullopt : EntityResource::From(awards.front());
  auto* entity = first ? first->entityData : nullptr;
  if (entity && entity->buildingData && !entity->buildingData->productions.empty()) return entity;
  Report::Error(fmt::format("{}: the awards of stage {} don't begin with a building that brings something", promotion.ToString(), stage));
  return nullptr;
}

void RandomQuestPromotionHintAward::Init(RandomQuestPromotion& promotion, int index) {
  titleTextField->Set({"#REWARD_COUNT", index + 1});
  // The amount is asked of the promotion without a stage, so it doesn't depend on the row's index.
  if (resourceCountTextField) resourceCountTextField->SetText(std::to_string(promotion.GetNeedResource()));
  if (resourceIconImage) IconsManager::SetResourceToIcon(resourceIconImage.Get(), promotion.NeedResource());
  // Exactly one of the three is on: with Stage 2, rows 0 and 1 are done, row 2 is current and row
  // 3 is next.
  doneState->SetActive(index < promotion.Stage);
  currentState->SetActive(index == promotion.Stage);
  nextState->SetActive(index > promotion.Stage);
}

void NewYearHintAward::Init(RandomQuestPromotion& promotion, int index) {
  RandomQuestPromotionHintAward::Init(promotion, index);
  auto& awards = AwardsOf(promotion, index);
  // The loop runs over the views, not the awards: with three views and two awards the third view
  // is hidden, and with four awards the last two aren't shown.
  for (size_t i = 0; i < resourceViews.size(); ++i) {
    auto& view = resourceViews[i];
    bool isUsed = i < awards.size();
    view.iconImage->Object().SetActive(isUsed);
    if (view.countTextField) view.countTextField->Object().SetActive(isUsed);
    if (!isUsed) continue;
    IconsManager::SetResourceToIcon(view.iconImage.Get(), awards[i]);
    if (view.countTextField) view.countTextField->SetText("+" + GroupDigits(awards[i].count));
    if (view.nameField) view.nameField->SetText(Localization::GetResourceLoc(awards[i].Kind(), awards[i].count));
  }
}

void TillDateEntityAward::Init(RandomQuestPromotion& promotion, int index) {
  RandomQuestPromotionHintAward::Init(promotion, index);
  auto* building = BuildingOf(promotion, index);
  if (!building) return;
  if (setThumbToImage) IconsManager::SetEntityThumbToImage(entityImage.Get(), building->id);
  // BuildingOf returns null for a building without productions, so begin() is valid here.
  auto& production = building->buildingData->productions.begin()->second;
  // Rounded down to whole hours: a production of 90 minutes is shown as 1.
  timeTextField->Set({"#BONUS_TIME_INTERVAL", int(std::chrono::floor<std::chrono::hours>(production.time).count())});
  auto yield = production.Outcoming();
  auto loot = std::ranges::find_if(yield, &Loot::Promoted);
  // A promoted loot wins over one that merely has an end date, wherever they stand in the list;
  // the date is looked at only when nothing is promoted.
  if (loot == yield.end()) loot = std::ranges::find_if(yield, [](auto& one) { return one.dateFinishUtc.has_value(); });
  resourceImage->Object().SetActive(loot != yield.end());
  countTextField->Object().SetActive(loot != yield.end());
  if (loot == yield.end()) return;
  ShowAward(*resourceImage, *countTextField, loot->resource);
  auto end = PromotionsController::Current()->EndOf(*loot);
  // The end is captured by value, because the function can be called after this method has
  // returned.
  if (tillDateTextField && end) tillDateTextField->SetAsFunc([end = *end] { return Localization::GetTillDate(end); });
}

void EntityProductionHintAward::Init(RandomQuestPromotion& promotion, int index) {
  RandomQuestPromotionHintAward::Init(promotion, index);
  auto* building = BuildingOf(promotion, index);
  if (!building) return;
  IconsManager::SetEntityThumbToImage(entityImage.Get(), building->id);
  auto& production = building->buildingData->productions.begin()->second;
  auto time = std::chrono::duration_cast<Duration>(production.time);
  productionTime->SetAsFunc([time] { return TimeFormatter::StaticTimeToString(time, "#FOR_TIME_MOBILE", StaticTimeFormat::NORMAL); });
  for (auto& loot : production.Outcoming())
    ResourceElement::Create(resourceElementTemplate, *layout, loot.resource, ResourceElementType::small);
}

void NewStadiumSkinHintAward::Init(RandomQuestPromotion& promotion, int index) {
  RandomQuestPromotionHintAward::Init(promotion, index);
  auto& awards = AwardsOf(promotion, index);
  auto skin = std::ranges::find(awards, AwardType::skin, &Resource::type);
  if (skin == awards.end()) return;
  auto* look = DataBaseController::Instance().GetSkinDataBySkinId(*skin->id);
  if (!look) return Report::Error(fmt::format("there is no skin {} in configs", *skin->id));
  IconsManager::SetSkinToImage(entityImage.Get(), look->id);
  label->SetAsLangKey(Localization::GetEntityNameTag(look->entityId));
  // Compares the kind with that of the skin, so the first award of another kind is shown; any
  // after it are left out.
  auto other = std::ranges::find_if(awards, [&](auto& award) { return award.Kind() != skin->Kind(); });
  if (other != awards.end()) ShowAward(*resourceImage, *countTextField, *other);
}
