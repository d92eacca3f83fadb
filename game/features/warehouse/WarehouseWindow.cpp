#include "game/features/warehouse/WarehouseWindow.h"

#include "game/assets/ResourcesManager.h"
#include "game/base/Enums.h"
#include "game/base/Report.h"
#include "game/city/entities/BuildingEntity.h"
#include "game/city/entities/EntityController.h"
#include "game/city/entities/Population.h"
#include "game/city/entities/SkinsController.h"
#include "game/city/map/MapController.h"
#include "game/city/placement/CameraBehaviour.h"
#include "game/city/placement/EntityPlaceManager.h"
#include "game/config/DataBaseController.h"
#include "game/config/ItemData.h"
#include "game/config/Localization.h"
#include "game/features/warehouse/ReskinWindow.h"
#include "game/profile/Inventory.h"
#include "game/profile/ProfileController.h"
#include "game/rules/records/DbLocations.h"
#include "game/rules/records/DbSkins.h"
#include "game/ui/IconsManager.h"
#include "game/ui/UIController.h"
#include "game/ui/WindowManager.h"

namespace {

ProfileController& Profile() { return *ProfileController::Instance(); }
EntityController& City() { return *Profile().entityController; }

// Who could wear a skin: rather one that has none yet.
BuildingEntity* WearerOf(const DbSkin& skin) {
  BuildingEntity* wearer = nullptr;
  for (auto* one : City().Entities.GetEntitiesById(skin.entityId)) {
    auto* building = dynamic_cast<BuildingEntity*>(one);
    if (!building || !building->IsBuildingFinished() || building->Stored()) continue;
    if (!wearer || !building->SkinData()) wearer = building;
  }
  return wearer;
}

}  // namespace

std::vector<WarehouseEntry> WarehouseEntry::All() {
  std::vector<WarehouseEntry> all;
  for (auto* entity : City().Entities.Values()) {
    if (!entity->Stored()) continue;
    auto known = std::ranges::find(all, entity->Data, &WarehouseEntry::entityData);
    if (known == all.end()) all.push_back({entity->Data, 1});
    else ++known->count;
  }
  for (auto* held : Profile().inventory->GetItemsByType(ItemType::ExteriorItem)) {
    auto* kind = DataBaseController::Instance().GetEntityData(held->data->entityId.value_or(0));
    if (kind) all.push_back({kind, held->count, held->data->id});
    else Report::Error(fmt::format("the item {} stands for nothing that could be placed", held->data->id));
  }
  auto& wardrobe = *SkinsController::Current();
  for (auto* skin : wardrobe.GetAvailableSkins()) {
    all.push_back({DataBaseController::Instance().GetEntityData(skin->entityId), wardrobe.GetAvailableSkinsCount(skin->id), {}, skin});
  }
  std::ranges::stable_sort(all, {}, [](auto& entry) {
    return std::pair(Profile().GetLastWarehouseEntityIdOrder(entry.entityData->id).value_or(INT_MAX), entry.entityData->type);
  });
  return all;
}

ShopPage WarehouseEntry::Page() const { return entityData->shopData ? entityData->shopData->shopPage : ShopPage::administrative; }

std::string WarehouseEntry::WhyNotHere() const {
  if (skinData && !WearerOf(*skinData)) {
    Json::Object values;
    values["building"] = Localization::GetEntityName(entityData->id);
    return Localization::LocEx("#NEED_BUILDING", values);
  }
  int need = 0;
  auto& people = *Population::Current();
  if (!skinData && !people.CheckMaxPopulationIsEnoughFor(*entityData, need)) return Localization::LocEx("#MOBILE_INCREASE_POPULATION", need);
  if (!skinData && !people.CheckPopulationIsEnoughFor(*entityData, need)) return Localization::LocEx("#NEED_POPULATION", need);
  bool isAllowed = entityData->mapData.IsAllowedInLocation(MapController::Instance()->Map->CurrentLocation->id);
  return isAllowed ? "" : Localization::Loc("#CANT_BE_PLACED_HERE");
}

void WarehouseEntry::Place() const {
  int entityId = entityData->id;
  auto& map = *MapController::Instance();
  Profile().AddLastWarehouseEntityId(entityId);
  if (skinData) {
    auto* wearer = WearerOf(*skinData);
    map.CameraBehaviour->ScrollCameraTo(wearer->IsometricData->Position(), 0.5f);
    UIController::Instance()->WindowManager().Enqueue<ReskinWindow>(wearer);
  } else if (itemId) map.Map->EntityPlaceManager->PlaceEntityFromItem(*itemId);
  else map.Map->EntityPlaceManager->PlaceEntityFromWarehouse(entityId, false);
}

void WarehouseWindowItem::Reuse(const WarehouseEntry& shown) {
  entry = shown;
  auto& kind = *shown.entityData;
  nameField->SetText(Localization::GetEntityName(kind.id));
  countField->SetText(std::to_string(shown.count));
  if (shown.skinData) IconsManager::SetSkinToImage(icon.Get(), shown.skinData->id);
  else IconsManager::SetEntityThumbToImage(icon.Get(), kind.id);
  skinImage->SetActive(SkinsController::Current()->HaveSkins(kind.id));
  auto& bonus = kind.decorData ? kind.decorData->bonusData : std::nullopt;
  auto reason = shown.WhyNotHere();
  decorBonus->SetActive(bonus && reason.empty());
  if (bonus) decorBonusText->SetText(Localization::LocEx("#DECOR_BONUS_MOBILE", bonus->percent));
  unlockInfo->SetText(reason);
  for (SceneObject* part : {lockOverlay.Get(), need.Get(), restingButton.Get()}) part->SetActive(!reason.empty());
  placeButton->SetActive(reason.empty());
  placeText->SetAsLangKey(shown.skinData ? "#SHOW" : "#SHOP_TAKE_OUT");
}

void WarehouseWindowItem::Place() {
  Object().FindInParents<WarehouseWindow>()->Close();
  entry.Place();
}

void WarehouseWindow::Init() {
  BaseWindow::Init();
  for (auto& tab : tabs->Object().Children()) {
    auto page = ParseEnum<ShopPage>(tab->name);
    tab->Find<::Toggle>()->OnValueChanged.On(this, [this, page](bool isOn) { Toggle(page, isOn); });
  }
  ShowBuildings({});
}

void WarehouseWindow::Init(ShopPage page) {
  Init();
  tabs->Object().Child(NameOf(page))->Find<::Toggle>()->SetToggledOn(true);
}

void WarehouseWindow::Toggle(ShopPage page, bool isOn) {
  if (isOn) ShowBuildings(page);
  else if (!tabs->AnyTogglesOn()) ShowBuildings({});
}

// A page that holds nothing can't be opened.
void WarehouseWindow::ShowBuildings(std::optional<ShopPage> page) {
  auto all = WarehouseEntry::All();
  for (auto& tab : tabs->Object().Children()) {
    bool hasAny = std::ranges::count(all, ParseEnum<ShopPage>(tab->name), &WarehouseEntry::Page) > 0;
    tab->Find<::Toggle>()->SetInteractable(hasAny);
    tab->Find<CanvasGroup>()->SetAlpha(hasAny ? 1 : 0.45f);
  }
  EmptyStorageText->SetActive(all.empty());
  std::erase_if(all, [page](auto& entry) { return page && entry.Page() != *page; });
  shown = std::move(all);
  scroll->Reuse(*this, 0);
}

SceneObject& WarehouseWindow::GetView(int index, SceneObject* viewToRecycle) {
  SceneObject& view = viewToRecycle ? *viewToRecycle : ResourcesManager::Instance()->InstantiateTemplate(item, &scroll->Content()->Object());
  view.Find<WarehouseWindowItem>()->Reuse(shown[size_t(index)]);
  return view;
}
