/*
 * Refills an energy over time, on level changes and through advertisements, and tracks awards that
 * are still on their way. The amount itself lives in the CurrencyManager, so the currencies and
 * the level must exist before an Energy is made. The recovery loop runs through events: the timer
 * adds energy, the currency change comes back to OnCurrencyCountChanged, and that starts the next
 * step or stops at the maximum. EnergyToCome raises toCome for the time an award is under way, so
 * that refills leave room for it.
 */
#include "game/profile/Energy.h"

#include "game/base/MainController.h"
#include "game/base/Report.h"
#include "game/net/NetworkController.h"
#include "game/profile/CurrencyManager.h"
#include "game/profile/EconomyWindows.h"
#include "game/profile/Level.h"
#include "game/profile/Player.h"
#include "game/profile/ProfileController.h"

namespace {

using Player::Currencies;

}  // namespace

Energy::Energy(AwardType energyType, const EnergyData& data, const AdPlacement& adPlacement, const EnergyUiData& uiData)
    : energyType(energyType),
      data(data),
      uiData(uiData),
      adSettings(adPlacement.settings),
      timer(Player::Timers().MakeTimer()),
      isRecovering(false) {
  if (energyType != AwardType::energy && energyType != AwardType::expedition_energy) {
    throw std::invalid_argument(fmt::format("Energy: ctor: wrong energyType: {}", NameOf(energyType)));
  }
  Currencies().OnCurrencyCountChanged.On(this, &Energy::OnCurrencyCountChanged);
  Player::Level().OnLevelChanged.On(this, [this](int, int) { OnLevelChanged(); });
  if (data.recoveryTime < data.deltaTime) {
    Log::Error("Energy: ctor: recovery times mismatch: {} < {}", data.recoveryTime, data.deltaTime);
  }
  SetAdsInfo(adPlacement.currentAds);
  timer->OnTimer.On(this, &Energy::OnTimerEnd);
  if (Value() >= MaxEnergy() || data.recoveryTime <= 0) return;
  isRecovering.Next(true);
  // The first step is shortened by the part already elapsed: 300 s of recovery with 120 s gone
  // leaves 180 s.
  StartTimer(data.RecoveryTimeSpan() - data.DeltaTimeSpan());
}

int Energy::MaxEnergy() const {
  auto& level = Player::Level().CurrentLevelData();
  return energyType == AwardType::energy ? level.maxEnergy : level.maxExpeditionEnergy;
}

int Energy::Value() const { return Currencies().GetCurrencyCount(energyType); }

void Energy::StartTimer(Duration duration) {
  // Kept because OnTimerEnd measures from it how late the timer was noticed.
  nextEnergyUpdate = Clock::Now() + duration;
  timer->Restart(nextEnergyUpdate);
}

// It may come late, after a trip to the background: then it makes up for every step that was missed, and keeps the rhythm.
void Energy::OnTimerEnd() {
  Duration step = data.RecoveryTimeSpan();
  // Nothing is added here, so no currency change would come to restart the timer.
  if (Missing() == 0) return StartTimer(step);  // an award on its way fills it up; should that never come, time goes on
  Duration late = std::max(Clock::Now() - nextEnergyUpdate, Duration(0));
  // Must be set before AddValue, whose notice leads to the next start. With steps of 300 s and a
  // delay of 750 s, 750 / 300 + 1 = 3 energy is due and 150 s are carried over, so the next step
  // takes 150 s.
  overTime = std::chrono::floor<std::chrono::seconds>(late) % data.RecoveryTimeSpan();
  Currencies().AddValue(energyType, int(std::min<int64_t>(late / step + 1, Missing())), true);
  if (Value() >= MaxEnergy()) OnEnergyLimitReachedByTimer.Raise();
}

void Energy::OnCurrencyCountChanged(AwardType type, int count, int diff) {
  if (type != energyType) return;
  int max = MaxEnergy();
  if (count < max) {
    // A running countdown is left alone, so spending more does not set it back.
    if (timer->IsActive() || data.recoveryTime <= 0) return;
    isRecovering.Next(true);
    StartTimer(data.RecoveryTimeSpan() - std::exchange(overTime, Duration(0)));
    return;
  }
  overTime = Duration(0);
  // The balance before the change is count - diff, so this fires on reaching the maximum and not
  // above it: with 30, going from 28 to 31 does, from 31 to 33 does not.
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
  // Leaves room for awards under way: with a maximum of 30, 20 held and 6 to come, it adds 4.
  if (value < max) Currencies().AddValue(energyType, Missing());
  else Report::Error(fmt::format("Energy: RestoreEnergy: no need to restore: {} >= {}", value, max));
}

void Energy::SetEnergyCount(int count) {
  auto& profile = *ProfileController::Instance();
  for (auto* energy : {profile.energy.get(), profile.expeditionEnergy.get()}) {
    // Each energy gets its own difference: setting 50 gives +20 to one at 30 and -20 to one at 70.
    int diff = count - energy->Value();
    auto type = energy->energyType == AwardType::energy ? CheatType::energy : CheatType::expedition_energy;
    NetworkController::Instance()->Request().DoCheat(type, diff);
    Currencies().AddValue(energy->energyType, diff);
  }
}

bool Energy::HaveEnergy(int count) {
  // The general offer is kept shut because the energy window opens instead. Whatever the player
  // does there, this call answers false.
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
  // A running timer is kept, and none is needed once the number of advertisements has reached its
  // limit.
  if (nextAdTimer || currentAdsCount >= adSettings.count || !ads.timer || !time) return;
  Moment next = time->ServerTimestampToClientTime(*ads.timer);
  if (next > Clock::Now()) StartNextAdTimer(next);
}

void Energy::StartNextAdTimer(Moment end) { nextAdTimer = Player::Timers().MakeTimer(end, {this, &Energy::OnNextAd}); }

void Energy::OnNextAd() {
  // Cleared first, so that no timer is left at the limit: with a limit of 3, going from 1 to 2
  // starts another and going from 2 to 3 does not.
  nextAdTimer = nullptr;
  if (++currentAdsCount < adSettings.count) StartNextAdTimer(Clock::Now() + std::chrono::seconds(adSettings.timeout));
  OnCanSeeAdObservable.Next({});
}

AdPlacementType Energy::GetAdPlacementType() const {
  return energyType == AwardType::energy ? AdPlacementType::Energy : AdPlacementType::Expedition_Energy;
}

void Energy::ShowAd() {
  auto& ads = *MainController::Instance()->ShowAdManager;
  // With no advertisement ready, the award is requested once the player has dismissed the message.
  if (!ads.IsReady(GetAdPlacementType())) return EconomyWindows::Current().TellNoAd({this, &Energy::RequestAdAward});
  AwaitAd(false);
  ads.ShowAd(GetAdPlacementType());
}

void Energy::RequestAdAward() {
  AwaitAd(true);
  MainController::Instance()->ShowAdManager->RequestAdAward(GetAdPlacementType());
}

// Everything is locked first: the answer may come within the call that asks for it.
void Energy::AwaitAd(bool isClosed) {
  // Ends an earlier wait, so that one result is not handled twice.
  adResult.End();
  EconomyWindows::Current().LockInput(true);
  adResult = MainController::Instance()->ShowAdManager->Await(GetAdPlacementType(), isClosed, {this, &Energy::OnAdResult});
}

void Energy::OnAdResult(const std::optional<ShowAdResponse>& response) {
  adResult.End();
  if (response && !response->awards.empty()) SetAdsInfo(response->currentAds);  // else nothing has come of it
  // Listeners hear of the result before the award is given. A response without awards still counts
  // as Rewarded for them.
  OnShowAdResult.Raise(response ? ShowResult::Rewarded : ShowResult::Failed, response);
  bool isOurs = response && !response->awards.empty() && response->awards[0].type == energyType;
  if (isOurs) EconomyWindows::Current().GiveFullScreen(response->awards[0]);
  EconomyWindows::Current().LockInput(false);  // no tap comes between
}

EnergyToCome::EnergyToCome(const std::vector<Resource>& awards) {
  for (auto& award : awards) {
    if (!EnergyHelper::IsEnergyResource(award)) continue;
    auto& energy = EnergyHelper::GetEnergy(award);
    energy.toCome += award.count;
    parts.emplace_back(&energy, award.count);
  }
}

void EnergyToCome::Land() {
  // The list is emptied first, so a second call, or the destructor after it, subtracts nothing. If
  // the award were counted before landing, it would weigh twice: with 30 at most and 20 + 6 held,
  // Missing would give 0 instead of 4.
  for (auto& [energy, count] : std::exchange(parts, {})) {
    if (energy) energy->toCome -= count;
  }
}

bool EnergyHelper::IsEnergyResource(const Resource& resource) {
  return resource.type == AwardType::energy || resource.type == AwardType::expedition_energy;
}

Energy& EnergyHelper::GetEnergy(const Resource& resource) {
  auto& profile = *ProfileController::Instance();
  if (resource.type == AwardType::energy) return *profile.energy;
  if (resource.type == AwardType::expedition_energy) return *profile.expeditionEnergy;
  // Callers filter with IsEnergyResource first, as the EnergyToCome constructor does.
  throw std::invalid_argument("EnergyHelper: GetEnergy: no energy resource: " + resource.ToString());
}
