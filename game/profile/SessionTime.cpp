/*
 * Measures runs of good answers and keeps both ends in Preferences under keys that carry the
 * player's id, so two players on one device don't mix. Follow hooks into the controller's good
 * answers and passes each on while a player is known. OnGoodAnswer then opens a stretch, lengthens
 * it, or reports it and opens the next.
 */
#include "game/profile/SessionTime.h"

#include <charconv>

#include "engine/files/Preferences.h"
#include "game/net/NetworkController.h"
#include "game/net/StatisticsRequests.h"
#include "game/profile/ClientVars.h"
#include "game/profile/ProfileController.h"

namespace {

std::optional<Moment> Read(const std::string& key) {
  std::string text = Preferences::Get(key);
  int64_t ticks = 0;
  auto result = std::from_chars(text.data(), text.data() + text.size(), ticks);
  return result.ec == std::errc() ? std::optional(Moment(Duration(ticks))) : std::nullopt;
}

void Write(const std::string& key, Moment time) { Preferences::Set(key, std::to_string(time.time_since_epoch().count())); }

}  // namespace

void SessionTime::Follow(NetworkController& controller) {
  controller.OnGoodAnswer().On(this, [this, &controller] {
    auto profile = ProfileController::Instance();  // gone when the last answers of a session come
    if (profile && profile->PlayerId()) OnGoodAnswer(controller, *profile->PlayerId(), *profile->clientSettings);
  });
}

void SessionTime::OnGoodAnswer(NetworkController& controller, int playerId, const ClientSettings& settings) {
  std::string firstKey = "FIRST_REQUEST_TIME_" + std::to_string(playerId);
  std::string lastKey = "LAST_REQUEST_TIME_" + std::to_string(playerId);
  auto first = Read(firstKey), last = Read(lastKey);
  Moment now = Clock::Now();

  if (!first) {
    Write(firstKey, now);
    return controller.Request().SendVolume(settings.Sound(), settings.Music());
  }
  // A last answer at 10:00 and one at 11:30 close the stretch at 10:00 and open a new one at
  // 11:30. The old end must go, or the next answer would be measured against it and report again.
  if (last && now - *last > std::chrono::minutes(1)) {
    controller.SendRequest(std::make_unique<MobileSessionRequest>(*first, *last), true, false);
    Write(firstKey, now);
    Preferences::Delete(lastKey);
    return controller.Request().SendVolume(settings.Sound(), settings.Music());
  }
  // Volume goes out here once in this object's life, however many answers follow the three
  // minutes.
  if (last && !volumeSent && now - *first > std::chrono::minutes(3)) {
    controller.Request().SendVolume(settings.Sound(), settings.Music());
    volumeSent = true;
  }
  Write(lastKey, now);
}
