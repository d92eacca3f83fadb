/*
 * Compares the mayor's house with its next stage and offers to upgrade it, or to unlock that stage
 * for cash. Init() finds the next stage and fills an element for either house, and ShowLock() then
 * picks the buttons. An attempt to pay runs ShowLock() again, so the open window can turn from
 * lock to upgrade.
 */
#include "game/features/production/MayorUpWindow.h"

#include "game/assets/ResourcesManager.h"
#include "game/city/entities/BuildingEntity.h"
#include "game/city/entities/EntityController.h"
#include "game/city/entities/ProductionHelper.h"
#include "game/city/entities/UnlockNeed.h"
#include "game/city/tooltips/SpeedUpTooltips.h"
#include "game/config/DataBaseController.h"
#include "game/config/Localization.h"
#include "game/config/TimeFormatter.h"
#include "game/features/production/ShowBeside.h"
#include "game/profile/Player.h"
#include "game/ui/IconsManager.h"

namespace {

using Player::City;

}  // namespace

void MayorHouseElement::Init(const EntityData& stage) {
  name->SetText(Localization::GetEntityName(stage.id));
  IconsManager::SetEntityThumbToImage(image.Get(), stage.id);
  // This is the second production in the list; at() throws if the stage has fewer than two.
  auto& production = stage.buildingData->productions.at(1);
  time->SetText(TimeFormatter::StaticTimeToString(std::chrono::duration_cast<Duration>(production.time), StaticTimeFormat::SHORT));
  for (auto& rate : ProductionHelper::GetResourceRates(production.Outcoming())) {
    ResourcesManager::Instance()->InstantiateTemplate<BonusItemSpeedUp>(incomeItem, income.Get())->SetData(rate, "+");
  }
}

void MayorUpWindow::Init(Ref<BuildingEntity> house) {
  BaseWindow::Init();
  entity = house;
  ShowBeside(*house);
  // The house must have an upgrade, and next must be set before ShowLock() reads it.
  next = &DataBaseController::Instance().GetNonNullEntityData(house->Data->buildingData->upgrade->toEntityId);
  curElement->Init(*house->Data);
  nextElement->Init(*next);
  ShowLock();
}

void MayorUpWindow::ShowLock() {
  bool isLocked = !City().IsEntityUnlocked(*next, true);
  auto& unlock = next->unlockData;
  LockGroup->SetActive(isLocked);
  auto need = UnlockNeed::Of(*next, false);
  nextLevelField->SetText(need.title + " " + need.text);
  // A locked stage without an unlock cost offers no cash button, just the need that is still to be
  // met.
  ButtonCash->SetActive(isLocked && unlock.unlockCost);
  unlockPrice->SetPrice({AwardType::cash, unlock.unlockCost.value_or(0)});
  ButtonUpgrade->SetActive(!isLocked);
}

// Rent that has become ready meanwhile would go with the old house: its coin stands over it now.
void MayorUpWindow::OnClickUpgrade() {
  Close();
  if (entity && !entity->HasState(EntityStateType::Loot)) City().UpgradeEntity(entity->SceneId);
}

void MayorUpWindow::OnClickUnlockUpgrade() {
  // The result is not looked at: ShowLock() asks the city afresh, so the lock stays if the stage
  // is still locked.
  City().TryToUnlockEntityByCash(next->id, {this, [this](PayResult) { ShowLock(); }});
}
