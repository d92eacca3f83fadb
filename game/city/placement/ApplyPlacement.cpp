/*
 * Carries out what the player confirms for the entity in hand: setting it down, building a row or
 * applying a selection. ApplyPlacement rejects what can't go on and then passes control to
 * ApplyRow, ApplyOne or the selecting tool. These are coroutines that wait for windows and
 * payments, and meanwhile the entity can vanish or its action change. That is why they test both
 * again after their waits before they touch it.
 */
#include "game/city/placement/ApplyPlacement.h"

#include "game/assets/AudioController.h"
#include "game/city/entities/EntityController.h"
#include "game/city/entities/ObstacleEntity.h"
#include "game/city/map/LocationsController.h"
#include "game/city/map/MapController.h"
#include "game/city/placement/BuyUpWindow.h"
#include "game/city/placement/ContinuousPlacing.h"
#include "game/city/placement/ContinuousSelecting.h"
#include "game/city/placement/EntityPlaceManager.h"
#include "game/config/Localization.h"
#include "game/profile/CurrencyManager.h"
#include "game/profile/Player.h"
#include "game/rules/records/DbLocations.h"
#include "game/ui/MessageWindow.h"
#include "game/ui/WindowManager.h"

using enum MoveEntityAction;

namespace {

// As long as it lives, the windows that the confirmation opens don't end the action.
class Applying {
 public:
  // The flag also marks a confirmation as running: ApplyPlacement returns at once when it finds it
  // set, so a second tap can't start another.
  explicit Applying(EntityIsometricData& place) : place(&place) { place.AllowWindows = true; }
  ~Applying() {
    // The entity's data may be gone by the time the coroutine ends, hence the check.
    if (place) place->AllowWindows = false;
  }

 private:
  Ref<EntityIsometricData> place;
};

EntityPlaceManager& PlaceManager() { return *MapController::Instance()->Map->EntityPlaceManager; }
using Player::City;

void SetDownMoved(Entity& entity) {
  auto& place = *entity.IsometricData;
  // Compared with the old place before the entity is put down, so listeners are told of a move or
  // a turn only when there was one.
  if (place.Position() != place.OldPosition) City().OnEntityMove.Raise(&entity);
  if (place.Direction() != place.OldDirection) City().OnEntitieRotate.Raise(&entity);
  PlaceManager().PlaceEntity(entity, false);
  entity.SetStored(false);
}

AudioClipType SoundOf(const Entity& entity, MoveEntityAction action) {
  auto& decor = entity.Data->decorData;
  // A moved entity counts as road if it can be laid in rows, any other if its decor type says so.
  bool isRoad = action == Moving ? entity.IsometricData->CanUseContiniousPlacing() : decor && decor->type == DecorType::Road;
  if (isRoad) return AudioClipType::RoadSetup;
  if (decor) return AudioClipType::DecorationSetup;
  return action == Moving ? AudioClipType::BuildingMenuClose : AudioClipType::BuildingSetup;
}

// A row is built, or stays as it is, with its buttons on again.
Routine ApplyRow(Ref<Entity> entity) {
  auto& row = *MapController::Instance()->ContinuousPlacing;
  // Read before the waits and the building, because it decides the action that is left at the end.
  bool isFromWarehouse = row.IsFromWarehouseOnly();
  // Holds while the entity exists and its row is still the current action.
  auto goesOn = [entity] { return entity && entity->IsometricData->Action == ContinuousPlacingCore; };
  RequestResult<bool> agreed;
  if (row.IsBuyUp()) {
    auto answer = [agreed](bool yes) { agreed.OnResult(yes); };
    Windows().Open<BuyUpWindow>({entity, row.Price(), row.CountBuild(), answer});
  } else {
    // With nothing to buy up the answer is there at once, and the wait below is shared by both
    // cases.
    agreed.OnResult(true);
  }
  bool isAgreed = co_await agreed;
  if (!goesOn()) co_return;
  // Starts as DoNothing, so a refusal ends the same way as a build that did nothing: the row
  // stays.
  RequestResult<ContinuousPlacing::Result> result(ContinuousPlacing::Result::DoNothing);
  if (isAgreed) {
    // A fresh, unanswered result for Build to fill in.
    result = {};
    Routine building = row.Build(result);
    co_await std::move(building);
  }
  if (!goesOn()) co_return;
  auto& place = *entity->IsometricData;
  if (result.Result() == ContinuousPlacing::Result::DoNothing) co_return place.OnRowStays.Raise();
  if (result.Result() == ContinuousPlacing::Result::CancelAction) co_return place.CancelAction();
  // Set before FinishAction, so that finishing sees the new action and no longer the row's.
  place.Action = isFromWarehouse ? MovingFromWarehouse : None;
  place.FinishAction();
}

// The first of a row stays in hand: nobody hears that it has been set down.
bool BeginsRow(const Entity& entity, MoveEntityAction action) {
  if (!entity.IsometricData->CanUseContiniousPlacing()) return false;
  // From the warehouse a count of 2 begins a row, while a count of 1 is simply set down.
  return action == Placing || (action == MovingFromWarehouse && City().CountEntitiesAtWarehouse(entity.Data->id) > 1);
}

// Placing and FromItem take the new entity over from the place manager. The last branch serves
// what is left, such as MovingFromWarehouse.
void SetDown(Entity& entity, MoveEntityAction action) {
  if (action == Moving) SetDownMoved(entity);
  else if (action == Placing) City().ApplyBuild(PlaceManager().TakeNew());
  else if (action == FromItem) City().ApplyBuildFromWarehouse(entity, PlaceManager().TakeNew());
  else City().ApplyBuildFromWarehouse(entity);
}

// What is new has its price, and what lies under a thing has to go. The first of a row is paid for with the others.
Routine ApplyOne(Ref<Entity> entity) {
  auto& place = *entity->IsometricData;
  MoveEntityAction action = place.Action;
  // Compares with the action at the start. The same test goes along to the purchase, the clearing
  // and the payment, so each can ask whether the player still wants this.
  auto isWanted = [entity, action] { return entity && entity->IsometricData->Action == action; };
  auto& currencies = Player::Currencies();
  std::vector<Resource> price;
  if (action == Placing) {
    if (auto* current = PlaceManager().CurrentPrice()) price = *current;
    // The means are secured first, but the price is taken only after the ground is cleared. A
    // clearing that fails therefore leaves the price unpaid.
    auto topUp = currencies.TryToBuyResIfNotEnough(price, true, isWanted);
    CanPayResult canPay = co_await topUp;
    if (!isWanted()) co_return;
    if (canPay == CanPayResult::NotEnoughStartTutor) place.CancelAction();
    // In other cases of shortage the action isn't cancelled here, so the entity stays in hand.
    if (canPay != CanPayResult::EnoughResources) co_return;
  }
  RequestResult<bool> cleared;
  Routine clearing = ObstacleEntity::Demolish(ObstacleEntity::Under({entity.Get()}), cleared, isWanted);
  co_await std::move(clearing);
  if (!cleared.Result() || !isWanted()) co_return;
  // Moves and things from the warehouse skip this step, as they skip the purchase above.
  if (action == Placing && !place.CanUseContiniousPlacing()) {
    PayData payment;
    payment.purpose = PaymentPurpose::Shop;
    payment.entityId = entity->Data->id;
    payment.isWanted = isWanted;
    auto paid = currencies.TryToUseResources(price, payment);
    PayResult result = co_await paid;
    if (result != PayResult::Success || !isWanted()) co_return;
  }
  // Decided once, before anything is set down, because it depends on the warehouse count and is
  // needed again below.
  bool beginsRow = BeginsRow(*entity, action);
  if (beginsRow) place.StartContinuousPlacing();
  else SetDown(*entity, action);
  // Uses the action saved at the start. Entities from the warehouse or an item make no sound here.
  if (action == Placing || action == Moving) AudioController::Instance()->PlaySound(SoundOf(*entity, action));
  if (!beginsRow) place.FinishAction();
}

}  // namespace

// The reference is taken by value, so the coroutine keeps its own copy across the waits.
Routine ApplyPlacement(Ref<Entity> entity) {
  auto& place = *entity->IsometricData;
  MoveEntityAction action = place.Action;
  if (action == None || place.AllowWindows) co_return;
  // A selection isn't held to the placement test. Anything else that can't stand where it is ends
  // its action instead of waiting for a better place.
  if (action != MoveEntityAction::ContinuousSelecting && !place.CanBePlaced()) {
    place.CancelAction();
    co_return;
  }
  // Lives in the coroutine until it returns, so it covers the waits of the routines started below
  // as well.
  Applying applying(place);
  auto& location = *MapController::Instance()->Map->CurrentLocation;
  // In a locked location the player gets a message and nothing is placed. Waiting until it is read
  // keeps the flag set while the window is open, and the action stays as it was.
  if (LocationsController::LockObject(location.id)) {
    RequestResult<> read;
    MessageWindow::MakeOkMessage(Localization::Loc(location.needForBuildingLocKey), Callback<>::OfValues([read] { read.OnResult(); }));
    co_await read;
    co_return;
  }
  if (action == ContinuousPlacingCore) {
    Routine row = ApplyRow(entity);
    co_await std::move(row);
    co_return;
  }
  if (action == MoveEntityAction::ContinuousSelecting) {
    place.FinishAction();
    MapController::Instance()->ContinuousSelecting->Apply();
    co_return;
  }
  Routine one = ApplyOne(entity);
  co_await std::move(one);
}
