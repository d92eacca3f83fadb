#include "game/city/entities/BuildWithResourcesWindow.h"

#include "game/assets/ResourcesManager.h"
#include "game/config/Localization.h"
#include "game/profile/CurrencyManager.h"
#include "game/profile/NotEnoughWindow.h"
#include "game/profile/ProfileController.h"

std::string BuildWithResourcesWindow::StepText(const BuildingEntity& site) {
  Json::Object values;
  values["current"] = site.CurrentBuildStepNumber() + 1;
  values["total"] = int(site.BuildingSteps().size());
  return Localization::LocEx("#MOBILE_CONSTRUCTION_IN_PROGRESS", values);
}

void BuildWithResourcesWindow::Init(Ref<BuildingEntity> site) {
  BaseWindow::Init();
  building = site;
  title->SetText(Localization::GetEntityName(site->Data->id));
  steps->SetText(StepText(*site));
  auto& templates = *ResourcesManager::Instance();
  for (auto& resource : site->BuildStep().price) {
    templates.InstantiateTemplate<ResourceItem>(ResourceItem::TEMPLATE_PATH, &layout->Object())->Init(resource);
  }
  ProfileController::Instance()->currencyManager->ObserveHaveResources(site->BuildStep().price).On(this, [this](bool isHeld) {
    build->Object().SetActive(isHeld);
    quietBuild->Object().SetActive(!isHeld);
  });
}

void BuildWithResourcesWindow::OnClickBuild() {
  Close();
  if (building) building->TryBuild();
}
