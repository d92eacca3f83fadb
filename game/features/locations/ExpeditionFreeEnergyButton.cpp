#include "game/features/locations/ExpeditionFreeEnergyButton.h"

#include "game/city/hud/AwardController.h"
#include "game/features/locations/DayliExpeditionFreeEnergy.h"
#include "game/ui/UIController.h"
#include "game/ui/WindowManager.h"

void ExpeditionFreeEnergyButton::OnStart() {
  auto* daily = DayliExpeditionFreeEnergy::Current();
  if (!daily) return Object().SetActive(false);
  button->OnClick.On(this, &ExpeditionFreeEnergyButton::OnClick);
  daily->OnHaveAwardEnergyObservable().On(this, [this](Unit) { UpdateView(); });
  daily->OnGetFreeEnergyObservable().On(this, &ExpeditionFreeEnergyButton::Show);
  UpdateView();
}

void ExpeditionFreeEnergyButton::UpdateView() {
  auto& daily = *DayliExpeditionFreeEnergy::Current();
  bool isThere = daily.HaveAwardEnergy();
  button->Object().SetActive(isThere);
  wait->SetActive(!isThere && daily.NextFreeEnergyTimer());
  text->Set({langKey, daily.AwardEnergyCount()});
  if (isThere) timer->Clear();
  else if (daily.NextFreeEnergyTimer()) timer->SetTimer(daily.NextFreeEnergyTimer());
}

void ExpeditionFreeEnergyButton::OnClick() {
  isAsking = true;
  DayliExpeditionFreeEnergy::Current()->GetFreeEnergy();
  UpdateView();
}

void ExpeditionFreeEnergyButton::Show(const std::vector<Resource>& awards) {
  UpdateView();
  if (!std::exchange(isAsking, false)) return;
  auto* window = Object().FindInParents<BaseWindow>();
  if (!window) return AwardController::GiveAwards(awards);
  Award::Destination toWidget;
  if (widget) {
    toWidget = [icon = widget->EnergyIcon](const Resource&) -> std::optional<Vector2> {
      return icon ? std::optional(Vector2(icon->Object().transform.Position())) : std::nullopt;
    };
  }
  AwardController::GiveAwards(awards, *window, Vector2(Object().transform.Position()), toWidget);
}
