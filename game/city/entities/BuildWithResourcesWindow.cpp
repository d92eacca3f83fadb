/*
 * Shows what the current step of a building site costs and lets the player build, or first buy
 * what is missing. Init fills the texts and the price rows once; UpdateActions then chooses the
 * button again whenever the resource counts change. Both buttons end in OnClickBuild, which leaves
 * the paying to the building's TryBuild.
 */
#include "game/city/entities/BuildWithResourcesWindow.h"

#include "game/assets/ResourcesManager.h"
#include "game/config/Localization.h"
#include "game/config/LocalizationComponent.h"
#include "game/profile/CurrencyManager.h"
#include "game/profile/NotEnoughWindow.h"
#include "game/profile/Player.h"

namespace {

using Player::Currencies;

}  // namespace

std::string BuildWithResourcesWindow::StepText(const BuildingEntity& site, std::string_view color) {
  // Steps count from 0 inside and from 1 on the screen.
  std::string current = std::to_string(site.CurrentBuildStepNumber() + 1);
  Json::Object values;
  values["current"] = color.empty() ? current : fmt::format("<color={}>{}</color>", color, current);
  values["total"] = int(site.BuildingSteps().size());
  return Localization::LocEx("#MOBILE_CONSTRUCTION_IN_PROGRESS", values);
}

void BuildWithResourcesWindow::Init(Ref<BuildingEntity> site) {
  BaseWindow::Init();
  building = site;
  title->SetText(Localization::GetEntityName(site->Data->id));
  steps->SetText(StepText(*site, "#43853a"));
  for (SceneObject* button : {&build->Object(), &buyAll->Object(), restingBuild.Get()}) {
    button->FindInChildren<LocalizationComponent>()->SetAsLangKey(site->Data->BuildKey());
  }
  auto& templates = *ResourcesManager::Instance();
  for (auto& resource : site->BuildStep().price) {
    rows.emplace_back(templates.InstantiateTemplate<ResourceItem>(ResourceItem::TEMPLATE_PATH, &layout->Object()))->Init(resource);
  }
  UpdateActions();
  Currencies().ObserveResourceCountChanged().On(this, &BuildWithResourcesWindow::UpdateActions);
}

void BuildWithResourcesWindow::UpdateActions() {
  // Counts can change while the window is open and the site is gone or no longer in its building
  // state.
  if (!building || !building->HasState(EntityStateType::Building)) return;
  auto missing = Currencies().GetMissingResources(building->BuildStep().price);
  bool canBuyAll = !missing.empty() && Currencies().CanBeBought(missing);
  build->Object().SetActive(missing.empty());
  buyAll->Object().SetActive(canBuyAll);
  restingBuild->SetActive(!missing.empty() && !canBuyAll);
  // False only when a single resource is missing and can be bought, where buyAll already makes
  // that same purchase.
  for (auto& row : rows) row->SellRest(!canBuyAll || missing.size() > 1);
  if (canBuyAll) buyAllPrice->SetPrice({AwardType::cash, CurrencyManager::GetResourcesCashPrice(missing)});
}

void BuildWithResourcesWindow::OnClickBuyAll() {
  // Worked out anew at the click, so it fits the counts of this moment.
  auto missing = Currencies().GetMissingResources(building->BuildStep().price);
  Currencies().TryToBuyResourcesByCash(missing, false, {this, &BuildWithResourcesWindow::OnClickBuild});
}

void BuildWithResourcesWindow::OnClickBuild() {
  Close();
  if (building) building->TryBuild();
}
