/*
 * Shows that the day's free expedition energy is ready, and gives it out. Both components follow
 * the shared DayliExpeditionFreeEnergy: the mark only turns itself on or off, while the button
 * also asks for the energy and passes on the awards that come back. Without a current daily energy
 * neither subscribes to anything.
 */
#include "game/features/locations/ExpeditionFreeEnergyButton.h"

#include "game/city/hud/AwardController.h"
#include "game/city/map/LocationsController.h"
#include "game/city/map/MapController.h"
#include "game/features/locations/DayliExpeditionFreeEnergy.h"
#include "game/features/locations/ExpeditionsController.h"
#include "game/features/tutorials/TutorialLibraryHelper.h"
#include "game/profile/Player.h"
#include "game/ui/ExtButton.h"
#include "game/ui/UIController.h"
#include "game/ui/WindowManager.h"

namespace {

// A running expedition is enough; otherwise some expedition location must be one that the
// promotion leads to.
bool IsThereAnywhereToGo() {
  auto isOpen = [](auto& lock) { return lock->Data.isExpedition && TutorialLibraryHelper::DoesPromotionLeadTo(lock->Data.id); };
  return ExpeditionsController::Instance()->IsAnyRunning() || std::ranges::any_of(Player::Locations().Locations(), isOpen);
}

}  // namespace

void FreeEnergyMark::OnStart() {
  auto daily = DayliExpeditionFreeEnergy::Current();
  if (!daily) return;
  daily->HaveAwardEnergy().On(this, &FreeEnergyMark::Show);
  // A change of a location can start or end an expedition, on which the mark depends as well.
  Player::Locations().OnLocationStateChanged.On(this, [this](auto&) { Show(); });
}

bool FreeEnergyMark::IsShown() {
  bool isAtHome = !MapController::Instance()->Map->IsExpedition();  // there it stands beside the energy
  return isAtHome && DayliExpeditionFreeEnergy::Current()->HaveAwardEnergy() && ExpeditionsController::Instance()->IsAnyRunning();
}

void FreeEnergyMark::Show() { mark->SetActive(IsShown()); }

void ExpeditionFreeEnergyButton::OnStart() {
  auto daily = DayliExpeditionFreeEnergy::Current();
  // Only a button inside a window counts as being at home; one outside is kept even if there is
  // nowhere to go.
  bool isAtHome = Object().FindInParents<BaseWindow>() && !MapController::Instance()->Map->IsExpedition();
  // Returns before subscribing, so nothing here shows the button again.
  if (!daily || (isAtHome && !IsThereAnywhereToGo())) return Object().SetActive(false);
  button->OnClick.On(this, &ExpeditionFreeEnergyButton::OnClick);
  daily->HaveAwardEnergy().On(this, &ExpeditionFreeEnergyButton::UpdateView);
  daily->OnGetFreeEnergyObservable().On(this, &ExpeditionFreeEnergyButton::UpdateView);
}

void ExpeditionFreeEnergyButton::UpdateView() {
  auto& daily = *DayliExpeditionFreeEnergy::Current();
  bool isThere = daily.HaveAwardEnergy();
  // The button stays while an answer is awaited, even if the energy is already gone.
  button->Object().SetActive(isThere || daily.IsAwaited());
  Object().Find<WaitingSpinner>()->SetWaiting(daily.IsAwaited());
  wait->SetActive(!isThere && daily.NextFreeEnergyTimer());
  text->Set({langKey, daily.AwardEnergyCount()});
  // With neither energy nor a running timer, the timer is left as it was.
  if (isThere) timer->Clear();
  else if (daily.NextFreeEnergyTimer()) timer->SetTimer(daily.NextFreeEnergyTimer());
}

// The window may have closed before the answer comes.
void ExpeditionFreeEnergyButton::OnClick() {
  auto& daily = *DayliExpeditionFreeEnergy::Current();
  // Subscribed before the request, so that an answer that comes at once isn't missed. It hangs on
  // the daily energy to outlive the button, and First() keeps a later answer from paying out again
  // through this tap.
  daily.OnGetFreeEnergyObservable().First().On(&daily, [self = Ref(this)](const std::vector<Resource>& awards) {
    if (self) self->Give(awards);
    else AwardController::GiveInReach(awards);
  });
  daily.GetFreeEnergy();
}

void ExpeditionFreeEnergyButton::Give(const std::vector<Resource>& awards) {
  auto* window = Object().FindInParents<BaseWindow>();
  if (!window) return AwardController::GiveInReach(awards);
  Award::Destination toWidget;
  // The widget is an optional field; without it toWidget stays empty.
  if (widget) {
    toWidget = [icon = widget->EnergyIcon](const Resource&) -> std::optional<Vector2> {
      return icon ? std::optional(Vector2(icon->Object().transform.Position())) : std::nullopt;
    };
  }
  AwardController::GiveAwards(awards, *window, Vector2(Object().transform.Position()), toWidget);
}
