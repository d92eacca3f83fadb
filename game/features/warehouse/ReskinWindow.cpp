/*
 * Fills the window with one card for each look a building can have, and puts the chosen one on.
 * Init builds the cards and selects the look worn now; a tapped card calls OnSkinSelected, which
 * changes nothing but the selection. The building itself changes in Choose.
 */
#include "game/features/warehouse/ReskinWindow.h"

#include "game/assets/ResourcesManager.h"
#include "game/city/entities/BuildingEntity.h"
#include "game/city/entities/SkinsController.h"
#include "game/config/Localization.h"
#include "game/rules/records/DbSkins.h"
#include "game/ui/IconsManager.h"

void ReskinItem::Init(const BuildingEntity& building, const DbSkin* skin) {
  skinData = skin;
  title->SetText(skin ? Localization::Loc(skin->localizationKey) : Localization::GetEntityName(building.Data->id));
  if (skin) IconsManager::SetSkinToImage(image.Get(), skin->id);
  else IconsManager::SetEntityThumbToImage(image.Get(), building.Data->id);
}

void ReskinWindow::Init(Ref<BuildingEntity> building) {
  BaseWindow::Init();
  entity = building;
  auto& wardrobe = *SkinsController::Current();
  auto* worn = building->SkinData();
  // The null stands for the building's own look and comes first, then the worn skin, then the
  // rest. With A worn and B and A available, the cards are own, A, B.
  std::vector<const DbSkin*> looks{nullptr};
  if (worn) looks.push_back(worn);
  for (auto* skin : wardrobe.GetAvailableSkinsByEntityId(building->Data->id)) {
    if (skin != worn) looks.push_back(skin);
  }
  for (auto* skin : looks) {
    auto* look = ResourcesManager::Instance()->InstantiateTemplate<ReskinItem>(item, layout.Get());
    look->Init(*building, skin);
    look->OnSelected.On(this, [this, skin] { OnSkinSelected(skin); });
    reskinItemList.emplace_back(look);
  }
  // Needs the cards to be in the list already, since it marks them. Without a worn skin it selects
  // the first card.
  OnSkinSelected(worn);
  titleText->SetText(Localization::GetEntityName(building->Data->id));
  descrText->SetText(Localization::Loc("#CHANGE_SKIN_DESC_MOBILE"));
  wardrobe.SetSkinViewed(*building);
}

void ReskinWindow::OnSkinSelected(const DbSkin* skin) {
  selectedSkinData = skin;
  for (auto& look : reskinItemList) look->Select(look->SkinData() == skin);
}

void ReskinWindow::Choose() {
  Close();
  // Nothing happens if the building is gone or already looks like this.
  if (!entity || entity->SkinData() == selectedSkinData) return;
  if (selectedSkinData) SkinsController::Current()->SetSkin(*entity, *selectedSkinData);
  else SkinsController::Current()->RemoveSkin(*entity);
}
