/*
 * Shows what a business takes and gives for one production and starts it. Init() fills the panel
 * and builds the same ingredient cells that CraftWindow uses; changes in items or currencies then
 * run UpdateState(), which swaps the start button and the resting one. StartProduction() leaves
 * the start to the entity and closes the window on success.
 */
#include "game/features/production/MultiProductionWindow.h"

#include "game/assets/ResourcesManager.h"
#include "game/city/entities/BusinessEntity.h"
#include "game/city/entities/ProductionHelper.h"
#include "game/city/tooltips/SpeedUpTooltips.h"
#include "game/config/Localization.h"
#include "game/config/TimeFormatter.h"
#include "game/features/production/CraftWindow.h"
#include "game/features/production/ShowBeside.h"
#include "game/profile/CurrencyManager.h"
#include "game/profile/Inventory.h"
#include "game/profile/Player.h"

void MultiProductionWindow::Init(Ref<BuildingEntity> business) {
  BaseWindow::Init();
  // The building must be a BusinessEntity with a production, as both are used below.
  entity = dynamic_cast<BusinessEntity*>(business.Get());
  ShowBeside(*business);
  int entityId = business->Data->id;
  title->SetText(Localization::GetEntityName(entityId));
  // The id picks the text: 57 gives #MAPOBJECT_57_LAUNCH_PANEL_DESC.
  desc->SetText(Localization::Loc(fmt::format("#MAPOBJECT_{}_LAUNCH_PANEL_DESC", entityId)));
  auto& production = *entity->Production();
  time->SetText(TimeFormatter::RunningTimeToString(std::chrono::duration_cast<Duration>(production.time), RunningTimeFormat::MMSS,
                                                   StaticTimeFormat::SHORT));
  auto& templates = *ResourcesManager::Instance();
  for (auto& needed : production.incoming) {
    items.emplace_back(templates.InstantiateTemplate<CraftIngredientItem>(itemTemplate, incomingLayout.Get()));
    items.back()->Init(needed, false);
  }
  for (auto& rate : ProductionHelper::GetResourceRates(production.Outcoming())) {
    templates.InstantiateTemplate<BonusItemSpeedUp>(outgoingTemplate, outgoingLayout.Get())->SetData(rate);
  }
  // The cells don't work out in Init() whether they are ready, so both buttons wait for this.
  UpdateState();
  Player::Held().OnItemCountChanged.On(this, [this](int, int, int) { UpdateState(); });
  Player::Currencies().OnCurrencyCountChanged.On(this, [this](AwardType, int, int) { UpdateState(); });
}

void MultiProductionWindow::UpdateState() {
  for (auto& one : items) one->UpdateState();
  // If the production takes nothing, all_of is true and the start button shows.
  bool isReady = std::ranges::all_of(items, [](auto& one) { return one->IsReady(); });
  startButton->SetActive(isReady);
  restingButton->SetActive(!isReady);
}

void MultiProductionWindow::StartProduction() {
  if (!entity) return;
  entity->TryToStart(Callback<PayResult>(this, [this](PayResult result) {
    // On another result the window stays open, so the player can try again.
    if (result == PayResult::Success) Close();
  }));
}
