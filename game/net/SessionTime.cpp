/*
 * Measures stretches of play by the times of good answers, kept in Preferences under keys that
 * carry the player's id. A pause of more than a minute between answers closes a stretch, which is
 * then reported, and the current answer opens the next.
 */
#include "game/net/SessionTime.h"

#include "engine/files/Preferences.h"
#include "game/net/NetworkController.h"
#include "game/net/StatisticsRequests.h"
#include "game/profile/ClientVars.h"
#include "game/profile/ProfileController.h"

namespace {

std::optional<Moment> Read(const std::string& key) {
  if (!Preferences::Has(key)) return {};
  return Moment(Duration(std::stoll(Preferences::Get(key))));
}

void Write(const std::string& key, Moment time) { Preferences::Set(key, std::to_string(time.time_since_epoch().count())); }

}  // namespace

void SessionTime::OnGoodAnswer(NetworkController& controller) {
  auto* profile = ProfileController::Instance();
  // Without a player id there is no key to store under, and SendVolume needs the client settings.
  if (!profile || !profile->PlayerId() || !profile->clientSettings) return;
  std::string player = std::to_string(*profile->PlayerId());
  std::string firstKey = "FIRST_REQUEST_TIME_" + player, lastKey = "LAST_REQUEST_TIME_" + player;
  auto first = Read(firstKey), last = Read(lastKey);
  Moment now = Clock::Now();

  if (!first) {
    Write(firstKey, now);
    return controller.Request().SendVolume(*profile->clientSettings);
  }
  // With answers at 0:00, 0:40, 1:20 and 5:00, the last one finds a gap of 3:40, reports 0:00 to
  // 1:20 and starts anew at 5:00.
  if (last && now - *last > std::chrono::minutes(1)) {
    controller.SendRequest(std::make_unique<MobileSessionRequest>(*first, *last), true, false);
    Write(firstKey, now);
    // If the old time stayed, the next answer would find the same gap and report again.
    Preferences::Delete(lastKey);
    return controller.Request().SendVolume(*profile->clientSettings);
  }
  // Sends the volume once more when a stretch has passed three minutes; volumeSent keeps the
  // following answers from repeating it.
  if (last && !volumeSent && now - *first > std::chrono::minutes(3)) {
    controller.Request().SendVolume(*profile->clientSettings);
    volumeSent = true;
  }
  Write(lastKey, now);
}
