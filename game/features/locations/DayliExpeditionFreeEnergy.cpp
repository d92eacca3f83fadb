/*
 * Keeps the state of a daily gift of energy read from the profile. The state runs in a circle: a
 * timer waits for the server's time, its end raises the flag, GetFreeEnergy lowers the flag and
 * sends a request, and the answer brings the time for the next timer. Between request and answer
 * there is neither flag nor timer, which is how IsAwaited knows of it.
 */
#include "game/features/locations/DayliExpeditionFreeEnergy.h"

#include "engine/base/JsonMembers.h"
#include "game/base/KnownRecords.h"
#include "game/base/MainController.h"
#include "game/base/Reminder.h"
#include "game/base/Report.h"
#include "game/config/Localization.h"
#include "game/features/locations/ExpeditionRequests.h"
#include "game/net/NetworkController.h"
#include "game/profile/ProfileLoad.h"

namespace {

struct DayliExpeditionFreeEnergyAutoApi {
  int64_t NextFreeEnergyTime = 0;  // seconds of the server
  int AwardEnergyCount = 0;
  bool HaveAwardEnergy = false;

  template <class Fields>
  void Describe(Fields& f) {
    f("next_free_energy_time", NextFreeEnergyTime);
    f("award_energy_count", AwardEnergyCount);
    f("have_award_energy", HaveAwardEnergy);
  }
};

}  // namespace

static const StepOf<ProfileLoad> daily("daily expedition energy", [](ProfileLoad& load) {
  if (auto* section = ObjectIn(*load.profile, "dailyExpeditionEnergy")) load.Make<DayliExpeditionFreeEnergy>(*section);
});

// The text is set only if the timer ends within the delay. Without the feature or without a
// running timer it is left as it was.
static const StepOf<Reminder> reminder("EnergyDailyBonusLocalNotification", [](Reminder& reminder) {
  auto daily = DayliExpeditionFreeEnergy::Current();
  auto next = daily ? daily->NextFreeEnergyTimer() : nullptr;
  if (next && next->TimeLeft() <= reminder.delay) reminder.text = Localization::Loc("#VR_DESERT_EXPEDITION_PUSH_NOTIF_2");
});

DayliExpeditionFreeEnergy::DayliExpeditionFreeEnergy(const Json& profile) {
  DayliExpeditionFreeEnergyAutoApi record;
  ReadJson(profile, record, Path{nullptr, "dailyExpeditionEnergy"});
  haveAwardEnergy.Next(record.HaveAwardEnergy);
  awardEnergyCount = record.AwardEnergyCount;
  // A timer is made only while there is nothing to take. Otherwise the time in the record is
  // ignored, and the next one comes with the answer to GetFreeEnergy.
  if (!record.HaveAwardEnergy) MakeTimer(record.NextFreeEnergyTime);
}

void DayliExpeditionFreeEnergy::MakeTimer(int64_t serverTime) {
  auto& main = *MainController::Instance();
  Moment end = main.TimeManager()->ServerTimestampToClientTime(serverTime);
  nextFreeEnergyTimer = main.TimerManager().MakeTimer(end, {this, &DayliExpeditionFreeEnergy::OnTimer});
}

void DayliExpeditionFreeEnergy::OnTimer() {
  // The timer goes before the flag is announced, so whoever listens to the flag finds no timer
  // beside it.
  nextFreeEnergyTimer = nullptr;
  haveAwardEnergy.Next(true);
}

void DayliExpeditionFreeEnergy::GetFreeEnergy() {
  if (!haveAwardEnergy.Value()) return Report::Error("no free expedition energy");
  // Lowered before the request leaves, so that a second call before the answer ends in the error
  // above.
  haveAwardEnergy.Next(false);
  auto request = std::make_unique<ExpeditionGetFreeEnergy>(Callback<Json::Object>(this, &DayliExpeditionFreeEnergy::OnAnswer));
  NetworkController::Instance()->SendRequest(std::move(request), true, true);
}

void DayliExpeditionFreeEnergy::OnAnswer(const Json::Object& answer) {
  if (IsPassedOver(answer)) {
    // Listeners get an empty list, which ends their wait, and the flag goes up again so that the
    // player can ask once more.
    onGetFreeEnergySubject.Next({});
    return OnTimer();  // it is still there
  }
  int64_t next = 0;
  Path root;
  JsonReader(answer, root)("next_free_energy_time", next, Required);
  // The new timer is in place before the listeners hear of the awards, so they no longer see the
  // energy as awaited.
  MakeTimer(next);
  onGetFreeEnergySubject.Next(KnownRecords<Resource>(answer, "awards"));
}
