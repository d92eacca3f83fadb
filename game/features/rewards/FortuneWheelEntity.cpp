/*
 * Puts the fortune wheel into the city and chooses the sign above it. ShowSign picks the coupon
 * sign, the advertisement sign or none; it runs on the first state, when the number of coupons
 * changes and on a repeating timer. The input handler opens the wheel's window when the building
 * is idle or one of the signs is ready, and leaves other taps to the base class.
 */
#include "game/features/rewards/FortuneWheelEntity.h"

#include "game/city/placement/BuildingKind.h"
#include "game/features/rewards/FortuneWheelController.h"
#include "game/features/rewards/FortuneWheelWindow.h"
#include "game/profile/Inventory.h"
#include "game/profile/Player.h"
#include "game/rules/Ids.h"
#include "game/ui/WindowManager.h"

FortuneWheelEntity::~FortuneWheelEntity() {
  if (timer) timer->Stop();
}

void FortuneWheelEntity::Init(const Place& place, const EntityData& data, const Json::Object* adInfo) {
  BuildingEntity::Init(place, data, adInfo);
  // A friend's wheel gets neither the listener nor the timer, which is why the destructor checks
  // the timer for null.
  if (place.isFriend) return;
  Player::Held().OnItemCountChanged.On(this, [this](int itemId, int, int) {
    if (itemId == ItemID::COUPON_ID) ShowSign();
  });
  // Whether an ad is ready is not announced to this building, so it is asked for every 10 seconds.
  timer = Player::Timers().MakeTimer(checkTime, true);
  timer->OnTimer.On(this, &FortuneWheelEntity::ShowSign);
}

void FortuneWheelEntity::SetFirstState() {
  BuildingEntity::SetFirstState();
  ShowSign();
}

void FortuneWheelEntity::ShowSign() {
  // Only an empty state or one of the two signs may be replaced; any other state of the building
  // stays untouched.
  bool isIdle = !State() || HasState(EntityStateType::Coupon) || HasState(EntityStateType::Advertisement);
  auto wheel = FortuneWheelController::Current();
  if (!isIdle || !IsBuildingFinished() || !wheel) return;
  std::optional<EntityStateType> sign;
  if (Player::Held().HaveItems(ItemID::COUPON_ID, 1)) sign = EntityStateType::Coupon;
  else if (wheel->IsReadyToShowAd()) sign = EntityStateType::Advertisement;
  // Nothing is set if the right sign is already up, or if no sign is due and there is no state.
  // Otherwise each tick of the timer would build the same state again.
  if (sign ? HasState(*sign) : !State()) return;
  SetState(sign ? std::make_unique<EntityState>(*sign) : nullptr);
}

bool FortuneWheelInputHandler::Interact() {
  bool isIdle = building.IsBuildingFinished() && !building.State() && building.Enabled() && !building.HaveNewSkinOffer;
  if (!isIdle && !IsReady(EntityStateType::Coupon) && !IsReady(EntityStateType::Advertisement)) return BuildingInputHandler::Interact();
  Windows().AddWindowToQueue(FortuneWheelWindow::TEMPLATE_PATH);
  return true;
}

static const auto wheel = BuildingKind::With<FortuneWheelEntity, FortuneWheelInputHandler>(BuildingType::FortuneWheel);
