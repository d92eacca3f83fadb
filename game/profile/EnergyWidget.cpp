/*
 * Draws one energy, plain or expedition, and redraws it when something about it changes.
 * InitEnergy picks the energy from the profile and subscribes to the currency count, the level and
 * the energy itself; those signals mostly end in UpdateEnergy, which reads the maximum and the
 * film's state afresh. InitEnergy has to run before anything else here, since the other methods
 * dereference the energy it stores.
 */
#include "game/profile/EnergyWidget.h"

#include "game/profile/CurrencyCounter.h"
#include "game/profile/CurrencyManager.h"
#include "game/profile/EconomyWindows.h"
#include "game/profile/Energy.h"
#include "game/profile/Level.h"
#include "game/profile/ProfileController.h"

void NextFilm::Show(const Energy& energy, bool isWanted) {
  bool isResting = isWanted && !energy.IsCanSeeAd() && energy.NextAdTimer();
  // The chain of conditions ends in the timer itself, so SetTimer below is reached only with a
  // timer that exists.
  Object().SetActive(isResting);
  if (isResting) timer->SetTimer(energy.NextAdTimer());
}

void EnergyWidget::InitEnergy(bool isExpedition) {
  auto& profile = *ProfileController::Instance();
  energy = isExpedition ? profile.expeditionEnergy.get() : profile.energy.get();
  EnergyProgreesBar = Object().Find<Slider>();
  if (film) InitFilm();
  UpdateEnergy(energy->Value());
  if (EnergyTimeField) EnergyTimeField->SetTimer(energy->Timer());
  if (auto* button = Object().Find<Button>()) button->OnClick.On(this, [this] { EconomyWindows::Current().OpenEnergyWindow(*energy, 0); });
  energy->EnergyIsRecovering().On(this, [this](bool isRecovering) {
    if (showWhenEnergyIsRecovering) showWhenEnergyIsRecovering->Object().SetActive(isRecovering);
  });
  profile.currencyManager->OnCurrencyCountChanged.On(this, [this](AwardType type, int, int) {
    if (type == energy->EnergyType()) UpdateEnergy(energy->Value());
  });
  profile.level->OnLevelChanged.On(this, [this](int, int) { UpdateEnergy(energy->Value()); });
}

void EnergyWidget::InitFilm() {
  film->Object().FindInChildren<Label>()->SetText(fmt::format("+{}", energy->Data().restoreCountByWatchingAd));
  film->OnClick.On(this, [this] { energy->ShowAd(); });
  energy->OnCanSeeAdObservable.On(this, [this] { UpdateEnergy(energy->Value()); });
}

void EnergyWidget::UpdateEnergy(int count) {
  int max = energy->MaxEnergy();
  // With a showButtonValue of 10, a count of 10 is low and 11 is not. The film button and its
  // countdown both need this, but opposite answers of IsCanSeeAd, so one takes the other's place.
  bool isLow = count <= energy->UiData().showButtonValue;
  EnergyField->SetText(ChangingCounter::Format(count, max));
  if (showWhenEnergyIsLow) showWhenEnergyIsLow->Object().SetActive(isLow);
  if (film) film->Object().SetActive(isLow && energy->IsCanSeeAd());
  if (nextFilm) nextFilm->Show(*energy, isLow);
  if (EnergyTimeField) EnergyTimeField->UpdateText();  // which has just appeared, if this is the first that is spent
  // 30 of 40 fills the bar to 0.75. A maximum of 0 leaves it empty instead of dividing by zero.
  if (EnergyProgreesBar) EnergyProgreesBar->SetNormalizedValue(max > 0 ? float(count) / float(max) : 0);
}
