#include "game/features/shop/EntityItem.h"

#include "game/assets/ResourcesManager.h"
#include "game/city/entities/Entity.h"
#include "game/city/entities/EntityController.h"
#include "game/city/entities/UnlockNeed.h"
#include "game/city/map/MapController.h"
#include "game/city/placement/CameraBehaviour.h"
#include "game/city/placement/EntityPlaceManager.h"
#include "game/config/EntityData.h"
#include "game/config/Localization.h"
#include "game/config/TimeFormatter.h"
#include "game/features/shop/ShopWindow.h"
#include "game/profile/CurrencyCounter.h"
#include "game/profile/ProfileController.h"
#include "game/ui/IconsManager.h"

namespace {

EntityController& City() { return *ProfileController::Instance()->entityController; }

std::string WhyNot(const EntityData& entity, ShopEntryState state) {
  switch (state) {
    case ShopEntryState::Locked: {
      auto need = UnlockNeed::Of(entity, true);
      return need.title + "\n<size=31>" + need.text + "</size>";
    }
    case ShopEntryState::Owned: return Localization::Loc("#NEED_UNIQUE");
    case ShopEntryState::NotHere: return Localization::Loc("#CANT_BE_PLACED_HERE");
    case ShopEntryState::AtLimit: return Localization::Loc("#BUILDING_LIMIT_IS_REACHED");
    case ShopEntryState::ForSale: break;
  }
  return "";
}

void WritePrice(SceneObject& button, const Resource& price) {
  SceneObject* face = button.Child("Face");  // one that rests has none
  SceneObject& row = *(face ? *face : button).Child("Row");
  row.Child("Price")->Find<Label>()->SetText(ChangingCounter::Format(price.count));
  IconsManager::SetResourceToIcon(row.Child("Icon")->Find<Image>(), price);
}

}  // namespace

void BaseEntityItem::Init(const EntityData& entity) {
  entityData = &entity;
  ItemName->SetText(Localization::GetEntityName(entity.id));
  IconsManager::SetEntityThumbToImage(Icon.Get(), entity.id);
  PopularBackground->SetActive(entity.shopData->shopView == ShopView::NEW);
  SetPrice();
  ShowState();
}

void BaseEntityItem::SetPrice() {
  auto& price = entityData->shopData->price.front();
  for (SceneObject* button : {&BuyButton->Object(), &buyForCashButton->Object(), restingButton.Get()}) WritePrice(*button, price);
}

void BaseEntityItem::ShowState() {
  using enum ShopEntryState;
  auto state = ShopEntries::StateOf(*entityData);
  int storedCount = state == AtLimit || state == Owned ? City().CountEntitiesAtWarehouse(entityData->id) : 0;
  bool isForCash = entityData->shopData->price.front().type == AwardType::cash;
  bool canBeUnlocked = state == Locked && entityData->unlockData.unlockCost;

  Overlay->SetActive(state != ForSale);
  LockIcon->SetActive(state == Locked || state == NotHere);
  facts->SetActive(state == ForSale);
  need->SetActive(state != ForSale);
  NeedInfo->SetText(WhyNot(*entityData, state));
  stored->SetActive(storedCount > 0);
  StoredCount->SetText(Localization::LocEx("#STORED_COUNT", storedCount));
  UnlockButton->Object().SetActive(canBeUnlocked);
  if (canBeUnlocked) UnlockCost->SetText(std::to_string(*entityData->unlockData.unlockCost));

  BuyButton->Object().SetActive(state == ForSale && !isForCash);
  buyForCashButton->Object().SetActive(state == ForSale && isForCash);
  ShowStoredButton->Object().SetActive(storedCount > 0);
  ShowButton->Object().SetActive(state == Owned && storedCount == 0);
  restingButton->SetActive(state == Locked || state == NotHere || (state == AtLimit && storedCount == 0));
}

Button* BaseEntityItem::BuyingButton() const {
  for (auto* button : {BuyButton.Get(), buyForCashButton.Get()}) {
    if (button->Object().IsActive()) return button;
  }
  return nullptr;
}

void BaseEntityItem::Buy() {
  City().AddLastBought(*entityData);
  MapController::Instance()->Map->EntityPlaceManager->PlaceEntityFromShop(*entityData);
}

void BaseEntityItem::Unlock() {
  PayData payment;
  payment.purpose = PaymentPurpose::Shop;
  City().TryToUnlockEntityByCash(entityData->id, {this, &BaseEntityItem::OnUnlocked}, payment);
}

void BaseEntityItem::OnUnlocked(PayResult result) {
  if (result == PayResult::Success) ShowState();
}

void BaseEntityItem::Show() {
  Entity* owned = City().GetEntityByEntityId(entityData->id, true);
  if (!owned) return;
  Object().FindInParents<ShopWindow>()->Close();
  MapController::Instance()->CameraBehaviour->ConstSpeedScrollCameraTo(owned->IsometricData->Position());
}

void BaseEntityItem::ShowStored() {
  Object().FindInParents<ShopWindow>()->Close();
  MapController::Instance()->Map->EntityPlaceManager->PlaceEntityFromWarehouse(entityData->id, false);
}

void EntityItem::Init(const EntityData& entity) {
  BaseEntityItem::Init(entity);
  auto& building = *entity.buildingData;
  int people = building.populationIncrease.value_or(building.maxPopulationIncrease.value_or(0));
  ShowFact(*Population, people > 0 ? fmt::format("+{}", people) : "");
  for (auto* old : BonusLayout->ChildList()) old->DestroyNow();
  // A factory's products are chosen in its own window.
  if (building.productions.size() != 1) return ShowFact(*Time, "");
  auto& production = building.productions.begin()->second;
  ShowFact(*Time, TimeFormatter::StaticTimeToString(std::chrono::duration_cast<Duration>(production.time), StaticTimeFormat::SHORT));
  auto earned = production.Outcoming();
  for (size_t i = 0; i < std::min(earned.size(), MAX_BONUS_ITEMS_COUNT); ++i) {
    ResourcesManager::Instance()->InstantiateTemplate<ShopBonusItem>(BONUS_PATH, BonusLayout.Get())->Init(earned[i].resource);
  }
}

void EntityItem::ShowFact(Label& fact, const std::string& text) {
  fact.SetText(text);
  fact.Object().Parent()->SetActive(!text.empty());
}

void ShopBonusItem::Init(const Resource& earned) {
  IconsManager::SetResourceToIcon(icon.Get(), earned);
  count->SetText(ChangingCounter::Format(earned.count));
}

void DecorEntityItem::Init(const EntityData& entity) {
  BaseEntityItem::Init(entity);
  auto& bonus = entity.decorData->bonusData;
  DecorBonusText->SetText(bonus ? Localization::LocEx("#DECOR_BONUS_MOBILE", bonus->percent) : "");
}
