/*
 * Moves a ghost between home, waiting and out. Init restores its record and, if that has a respawn
 * time, passes it to Call, which brings the ghost out at once or sets a timer that does. GoHome
 * clears the time and restores full Health.
 */
#include "game/city/entities/GhostEntity.h"

#include "game/base/MainController.h"
#include "game/city/entities/states/TimerState.h"
#include "game/city/tooltips/TooltipType.h"

namespace {

// Home, waiting and out share EntityStateType::Ghost, so the type can't tell them apart; isActive
// does.
class OutState : public EntityState {
 public:
  OutState() : EntityState(EntityStateType::Ghost) {}
  std::optional<TooltipType> Tooltip(const Entity&) const override { return TooltipType::ghost; }
};

struct GhostRecord {
  bool wasSeen = false;
  std::vector<int> shootsDamage;
  std::optional<int64_t> respawnTime;

  template <class Fields>
  void Describe(Fields& f) {
    f("wasSeen", wasSeen);
    f("shootsDamage", shootsDamage);
    f("respawnTime", respawnTime);
  }
};

}  // namespace

void GhostEntity::Init(const Place& place, const EntityData& data, const Json::Object* adInfo) {
  ExpeditionEntity::Init(place, data, adInfo);
  GhostRecord record;
  if (adInfo) ReadJson(Json(*adInfo), record);
  WasSeen = record.wasSeen;
  ShootsDamage = record.shootsDamage;
  // Without a time the ghost stays inactive. The server's timestamp has to be converted first,
  // because Call compares it with the client's clock.
  if (record.respawnTime) Call(MainController::Instance()->TimeManager()->ServerTimestampToClientTime(*record.respawnTime));
}

std::optional<int> GhostEntity::NextDamage() const {
  // Empty once the drawn shots are used up: with two of them, CurrentShoot 2 gives nothing.
  return CurrentShoot < ShootsDamage.size() ? std::optional(ShootsDamage[CurrentShoot]) : std::nullopt;
}

void GhostEntity::Call(Moment endTime) {
  RespawnTime = endTime;
  if (endTime <= Clock::Now()) return MakeActiveState(true);
  isActive = false;
  auto state = std::make_unique<TimerState>(endTime, EntityStateType::Ghost);
  state->OnTimer.On(this, [this] { MakeActiveState(true); });
  SetState(std::move(state));
}

void GhostEntity::GoHome() {
  RespawnTime.reset();
  WasSeen = false;
  Health = GetOriginalHealth();
  MakeActiveState(false);
}

void GhostEntity::MakeActiveState(bool active) {
  isActive = active;
  SetState(active ? std::make_unique<OutState>() : std::make_unique<EntityState>(EntityStateType::Ghost));
}
