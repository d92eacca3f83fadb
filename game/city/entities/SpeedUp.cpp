#include "game/city/entities/SpeedUp.h"

#include "game/city/entities/BuildingEntity.h"
#include "game/city/entities/BuildingRequests.h"
#include "game/city/entities/SpendAnalytics.h"
#include "game/city/entities/states/CooldownState.h"
#include "game/config/DataBaseController.h"
#include "game/config/SpeedUpCostDB.h"
#include "game/net/NetworkController.h"
#include "game/profile/Level.h"
#include "game/profile/Player.h"
#include "game/ui/ITutorials.h"

std::unique_ptr<ISpeedUp> ISpeedUp::Create(BuildingEntity& building) {
  switch (building.Data->buildingData->type) {
    case BuildingType::Simple:
    case BuildingType::Factory:
    case BuildingType::Business:
    case BuildingType::NewResidence:
    case BuildingType::Yacht:
    case BuildingType::BoatStation:
    case BuildingType::Unknown: return std::make_unique<CommonSpeedUpHelper>(building);
    default: return nullptr;
  }
}

Duration ISpeedUp::TimeLeft() const { return IsActive() ? std::max(Skipped()->Timer()->TimeLeft(), Duration(0)) : Duration(0); }

Resource ISpeedUp::Cost() const {
  return {AwardType::cash, DataBaseController::Instance().speedUpCostDB->GetSpeedUpCost(TimeLeft(), costType)};
}

// Whoever asked may be gone when the player has paid: a question on the screen closes the panels below it.
void ISpeedUp::TryToSpeedUp(PayConfirmType payConfirmType, Callback<PayResult> callback) {
  TimerState* skipped = Skipped();
  if (!skipped) return callback(PayResult::Cancelled);
  Resource price = Cost();
  bool isFree = IsFree();
  bool isPause = timerType == FlushTimerType::BuildStep;
  auto onPaid = [=, type = timerType, &building = building, skipped = Ref(skipped)](PayResult result) {
    if (result == PayResult::Success) {
      if (!isFree && !isPause) SpendAnalytics::TrackBuyProductionSpeedUp(building, price.count);
      // Free work names its price and says that it is a gift; a free pause costs nothing.
      int cash = isPause && isFree ? 0 : price.count;
      auto request = std::make_unique<FlushTimerRequest>(type, building.SceneId, cash, std::nullopt, isFree && !isPause);
      NetworkController::Instance()->SendRequest(std::move(request), true, false);
      if (skipped) skipped->FinishTimer();
    }
    callback(result);
  };
  auto costsAsMuch = [kind = costType, skipped = Ref(skipped), price] {
    auto& costs = *DataBaseController::Instance().speedUpCostDB;
    return skipped && skipped->Timer() && costs.GetSpeedUpCost(std::max(skipped->Timer()->TimeLeft(), Duration(0)), kind) == price.count;
  };
  if (isFree) onPaid(PayResult::Success);
  else building.TryToPay({price}, Callback<PayResult>(&building, onPaid), payConfirmType, costsAsMuch, PaymentPurpose::Time);
}

CooldownSpeedUpHelper::CooldownSpeedUpHelper(BuildingEntity& building)
    : ISpeedUp(building, SpeedUpCostType::building_steps, FlushTimerType::BuildStep) {}

bool CooldownSpeedUpHelper::IsFree() const {
  return DataBaseController::Instance().speedUpCostDB->IsBuildingSpeedUpFree(Player::Level().Value());
}

TimerState* CooldownSpeedUpHelper::Skipped() const {
  auto* pause = dynamic_cast<CooldownState*>(building.State());
  return pause && pause->Timer() ? pause : nullptr;
}

CommonSpeedUpHelper::CommonSpeedUpHelper(BuildingEntity& building)
    : ISpeedUp(building, SpeedUpCostType::production, FlushTimerType::Production) {}

bool CommonSpeedUpHelper::IsFree() const { return !ITutorials::Current().IsStartTutorFinished(); }

TimerState* CommonSpeedUpHelper::Skipped() const {
  auto* work = building.HasState(EntityStateType::Timer) ? dynamic_cast<TimerState*>(building.State()) : nullptr;
  return work && work->Timer() ? work : nullptr;
}
