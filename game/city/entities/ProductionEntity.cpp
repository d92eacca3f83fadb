/*
 * Leads a factory through its cycle: waiting, preparing, producing, goods ready, collecting.
 * TryToStart pays and calls PrepareProduction, which sends the request and then starts the timed
 * ProductionState; when that ends, ProductionLootState takes its place until Loot. The product's
 * id lives in these states and not in the entity, so each state has to pass it on to the next.
 */
#include "game/city/entities/ProductionEntity.h"

#include "game/city/entities/states/ProductionLootState.h"
#include "game/city/entities/states/ProductionLootingState.h"
#include "game/city/entities/states/ProductionState.h"
#include "game/net/NetworkController.h"
#include "game/profile/EventManager.h"
#include "game/profile/Player.h"

namespace {

// A friend who collects interrupts the work, or finds the goods at the door.
int ProductOf(const EntityState& state) {
  // A state laid over another leaves the product to the one beneath, so the chain is followed to
  // its end.
  if (state.previousState) return ProductOf(*state.previousState);
  if (auto* working = dynamic_cast<const ProductionState*>(&state)) return working->CurrentProductionId();
  if (auto* ready = dynamic_cast<const ProductionLootState*>(&state)) return ready->ProductionId();
  // A cast to a reference throws for any other state, such as a waiting one, so a product must be
  // in work, ready or being collected.
  return dynamic_cast<const ProductionLootingState&>(state).ProductionId();
}

}  // namespace

// Work whose end has been reached, even at this very moment, goes straight to the finished goods.
void ProductionEntity::InitProduction(int productionId, Moment endTime) {
  if (Clock::Now() < endTime) MakeProductionState(productionId, endTime);
  else SetState(std::make_unique<ProductionLootState>(productionId));
}

void ProductionEntity::MakeProductionState(int productionId, Moment endTime) {
  auto state = std::make_unique<ProductionState>(productionId, endTime);
  // Has to be connected before the state is moved into SetState.
  state->OnProductionEnd.On(this, [this](int finished) { SetState(std::make_unique<ProductionLootState>(finished)); });
  SetState(std::move(state));
}

void ProductionEntity::TryToStart(const Production& production, Callback<PayResult> callback) {
  // A factory that isn't waiting takes no money; the caller hears Cancelled at once.
  if (!HasState(EntityStateType::Waiting)) return callback(PayResult::Cancelled);
  // Id and time are copied, so the callback doesn't depend on the production outliving the
  // payment.
  auto onPaid = [this, id = production.id, time = production.time, callback](PayResult result) {
    auto send = [this, id](Callback<> onAnswer) {
      NetworkController::Instance()->Request().DoStartProduction(id, Data->id, SceneId, std::move(onAnswer));
    };
    if (result == PayResult::Success) PrepareProduction(id, std::chrono::duration_cast<Duration>(time), send);
    callback(result);
  };
  TryToPay(production.incoming, Callback<PayResult>(this, onPaid));
}

// Its time counts from the end of the preparations, not from the tap.
void ProductionEntity::PrepareProduction(int productionId, Duration duration, const PrepareHandler& sendNet) {
  // DoneAt is read when the preparations end: if they are done at 10:00:03, a product of 60
  // seconds is ready at 10:01:03.
  auto start = [this, productionId, duration] { MakeProductionState(productionId, DoneAt() + duration); };
  MakePrepareState(PreparingType::Starting, Callback<>(this, start), sendNet);
  Player::Events().ProductionStart(Data->id, productionId);
}

void ProductionEntity::SetFirstState() { SetState(std::make_unique<EntityState>(EntityStateType::Waiting)); }

void ProductionEntity::Loot() {
  MakePrepareState(std::make_unique<ProductionLootingState>(ProductOf(*State())), Callback<>(this, [this] { Looted(); }),
                   [this](Callback<> onAnswer) { NetworkSendLoot(std::move(onAnswer)); });
  // Comes after the change of state; ProductOf still finds the id, because the looting state was
  // given it.
  TellCollected();
}

void ProductionEntity::TellCollected() {
  Player::Events().ProductionEnd(Data->id, ProductOf(*State()));
  BuildingEntity::TellCollected();
}
