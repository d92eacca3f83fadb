#include "game/profile/Energy.h"

#include "game/profile/CurrencyManager.h"
#include "game/profile/EconomyWindows.h"
#include "game/profile/Level.h"
#include "game/profile/ProfileController.h"
#include "game/shell/MainController.h"
#include "game/shell/Report.h"

namespace {

CurrencyManager& Currencies() { return *ProfileController::Instance()->currencyManager; }

}  // namespace

Energy::Energy(AwardType energyType, const EnergyData& data, const AdPlacement& adPlacement, const EnergyUiData& uiData)
    : energyType(energyType),
      data(data),
      uiData(uiData),
      adSettings(adPlacement.settings),
      timer(ProfileController::Instance()->timerManager->MakeTimer()),
      isRecovering(false) {
  if (energyType != AwardType::energy && energyType != AwardType::expedition_energy) {
    throw std::invalid_argument(fmt::format("Energy: ctor: wrong energyType: {}", NameOf(energyType)));
  }
  Currencies().OnCurrencyCountChanged.On(this, &Energy::OnCurrencyCountChanged);
  ProfileController::Instance()->level->OnLevelChanged.On(this, [this](int, int) { OnLevelChanged(); });
  if (data.recoveryTime < data.deltaTime) {
    Log::Error("Energy: ctor: recovery times mismatch: {} < {}", data.recoveryTime, data.deltaTime);
  }
  SetAdsInfo(adPlacement.currentAds);
  timer->OnTimer.On(this, &Energy::OnTimerEnd);
  if (Value() >= MaxEnergy() || data.recoveryTime <= 0) return;
  isRecovering.Next(true);
  StartTimer(data.RecoveryTimeSpan() - data.DeltaTimeSpan());
}

int Energy::MaxEnergy() const {
  auto& level = ProfileController::Instance()->level->CurrentLevelData();
  return energyType == AwardType::energy ? level.maxEnergy : level.maxExpeditionEnergy;
}

int Energy::Value() const { return Currencies().GetCurrencyCount(energyType); }

void Energy::StartTimer(Duration duration) {
  nextEnergyUpdate = Clock::Now() + duration;
  timer->Restart(nextEnergyUpdate);
}

// It may come late, after a trip to the background: then it makes up for every step that was missed, and keeps the rhythm.
void Energy::OnTimerEnd() {
  Duration step = data.RecoveryTimeSpan();
  Duration late = std::max(Clock::Now() - nextEnergyUpdate, Duration(0));
  overTime = std::chrono::floor<std::chrono::seconds>(late) % data.RecoveryTimeSpan();
  int64_t missing = std::max(0, MaxEnergy() - Value());
  Currencies().AddValue(energyType, int(std::min<int64_t>(late / step + 1, missing)), true);
  if (Value() >= MaxEnergy()) OnEnergyLimitReachedByTimer.Raise();
}

void Energy::OnCurrencyCountChanged(AwardType type, int count, int diff) {
  if (type != energyType) return;
  int max = MaxEnergy();
  if (count < max) {
    if (timer->IsActive() || data.recoveryTime <= 0) return;
    isRecovering.Next(true);
    StartTimer(data.RecoveryTimeSpan() - std::exchange(overTime, Duration(0)));
    return;
  }
  if (count - diff < max) OnEnergyLimitReached.Raise(energyType);
  if (!isRecovering.Value()) return;
  isRecovering.Next(false);
  timer->Stop(false);
}

void Energy::OnLevelChanged() {
  if (Value() < MaxEnergy()) RestoreEnergy();
}

void Energy::RestoreEnergy() {
  int value = Value(), max = MaxEnergy();
  if (value < max) Currencies().AddValue(energyType, max - value);
  else Report::Error(fmt::format("Energy: RestoreEnergy: no need to restore: {} >= {}", value, max));
}

bool Energy::HaveEnergy(int count) {
  if (Currencies().HaveResource(Resource(energyType, count), false)) return true;
  EconomyWindows::Current().OpenEnergyWindow(*this, count);
  return false;
}

bool Energy::TryToUse(int sceneId, int count) {
  if (!HaveEnergy(count)) return false;
  Currencies().AddValue(energyType, -count);
  EconomyWindows::Current().ShowSpentEnergy(*this, sceneId, count);
  return true;
}

void Energy::SetAdsInfo(const AdPlacement::CurrentAds& ads) {
  currentAdsCount = ads.count;
  OnCanSeeAdObservable.Next({});
  auto* time = MainController::Instance()->TimeManager();
  if (nextAdTimer || currentAdsCount >= adSettings.count || !ads.timer || !time) return;
  Moment next = time->ServerTimestampToClientTime(*ads.timer);
  if (next > Clock::Now()) StartNextAdTimer(next);
}

void Energy::StartNextAdTimer(Moment end) {
  nextAdTimer = ProfileController::Instance()->timerManager->MakeTimer(end, {this, &Energy::OnNextAd});
}

void Energy::OnNextAd() {
  nextAdTimer = nullptr;
  if (++currentAdsCount < adSettings.count) StartNextAdTimer(Clock::Now() + std::chrono::seconds(adSettings.timeout));
}
