/*
 * Takes a business through its round: it waits, is paid for, makes its preparations, runs a timer
 * and then has loot to collect. TryToStart takes the payment and StartBussines does the rest,
 * while InitBusiness enters the round at the timer or at the loot.
 */
#include "game/city/entities/BusinessEntity.h"

#include "game/city/entities/states/PreparingState.h"
#include "game/city/hud/MaterialElement.h"
#include "game/net/NetworkController.h"
#include "game/profile/EventManager.h"
#include "game/profile/Player.h"

const Production* BusinessEntity::Production() const {
  auto& productions = Data->buildingData->productions;
  // Just the production under key 1 counts here. The pointer leads into the entity's data, so it
  // isn't the caller's to delete.
  auto found = productions.find(1);
  return found == productions.end() ? nullptr : &found->second;
}

void BusinessEntity::InitBusiness(Moment endTime) {
  // An end that is already reached, even to the moment, goes straight to the loot without a timer.
  if (Clock::Now() < endTime) MakeTimerState(endTime);
  else MakeLootState();
}

void BusinessEntity::MakeTimerState(Moment endTime) {
  auto state = std::make_unique<TimerState>(endTime, EntityStateType::Timer);
  // The handler has to be set before SetState, which takes the state away and leaves this pointer
  // empty.
  state->OnTimer.On(this, &BusinessEntity::MakeLootState);
  SetState(std::move(state));
}

void BusinessEntity::MakeLootState() { SetState(std::make_unique<EntityState>(EntityStateType::Loot)); }
void BusinessEntity::SetFirstState() { SetState(std::make_unique<EntityState>(EntityStateType::Waiting)); }

void BusinessEntity::TryToStart(Callback<PayResult> callback) {
  if (!HasState(EntityStateType::Waiting) || !Production()) return callback(PayResult::Cancelled);
  TryToPay(Production()->incoming, Callback<PayResult>(this, [this, callback](PayResult result) {
             if (result == PayResult::Success) {
               bool takesGoods = std::ranges::count(Production()->incoming, AwardType::material, &Resource::type) > 0;
               if (takesGoods) MaterialElement::DropThree(*this, AwardType::material);
               StartBussines();
             }
             callback(result);
           }));
}

// Its time counts from the end of the preparations, not from the tap.
void BusinessEntity::StartBussines() {
  // The duration is read now, but DoneAt() is asked when the preparations are over. Production()
  // mustn't be null here; TryToStart has checked that.
  auto open = [this, duration = std::chrono::duration_cast<Duration>(Production()->time)] { MakeTimerState(DoneAt() + duration); };
  MakePrepareState(PreparingType::Starting, Callback<>(this, open), [this](Callback<> onAnswer) {
    NetworkController::Instance()->Request().DoStartProduction(Production()->id, Data->id, SceneId, std::move(onAnswer));
  });
  Player::Events().FillShop(Data->id);
}
