/*
 * Runs a workshop whose recipes are made in a queue of slots. The queue exists only as the
 * entity's state: the first recipe creates it, and collecting from the last slot puts the workshop
 * back to waiting. Crafting, speeding up and buying a slot are paid for first; on success the
 * workshop changes at once and the server is told, without waiting for its answer. Init must come
 * before, as it counts the slots that the other methods go by.
 */
#include "game/city/entities/CraftEntity.h"

#include "game/base/Report.h"
#include "game/city/entities/BuildingRequests.h"
#include "game/city/entities/SpeedUp.h"
#include "game/city/entities/SpendAnalytics.h"
#include "game/config/CraftData.h"
#include "game/config/DataBaseController.h"
#include "game/net/Call.h"
#include "game/net/NetworkController.h"
#include "game/profile/EventManager.h"
#include "game/profile/Player.h"

namespace {

using Player::Events;

}  // namespace

void CraftEntity::Init(const Place& place, const EntityData& data, const Json::Object* adInfo) {
  BuildingEntity::Init(place, data, adInfo);
  // Slots without a price are there from the start. They must come first in the list, since
  // TryToBuySlot takes this count as the index of the next one: with two free slots and a third
  // for 50, the count is 2 and slots[2] is on sale.
  productionSlotsCount = int(std::ranges::count_if(data.buildingData->productionSlots, [](auto& slot) { return slot.price.empty(); }));
}

std::unique_ptr<ProductionQueueState> CraftEntity::MakeQueue() {
  auto queue = std::make_unique<ProductionQueueState>();
  queue->OnSlotsChanged.On(this, [this] { OnSlotsChanged.Raise(); });
  return queue;
}

void CraftEntity::InitState(const std::vector<Saved>& productions) {
  auto queue = MakeQueue();
  for (auto& [craftId, endTime] : productions) {
    auto* recipe = DataBaseController::Instance().GetCraftData(craftId);
    // A recipe that isn't in the data is reported and left out, and the others are restored all
    // the same.
    if (recipe) queue->Restore(craftId, recipe->time, endTime);
    else Report::Error(fmt::format("the workshop {} makes {}, which nobody knows", SceneId, craftId));
  }
  if (queue->SlotsCount() == 0) return SetFirstState();
  SetState(std::move(queue));
  // The queue belongs to the state by now and the local pointer is empty, so it is reached through
  // Queue().
  Queue()->StartNext();
}

void CraftEntity::SetFirstState() { SetState(std::make_unique<EntityState>(EntityStateType::Waiting)); }

bool CraftEntity::CanStartProduction() const {
  // With 3 slots, a queue of 2 takes one more and a queue of 3 doesn't. Without a queue the
  // building must be waiting, so one that is still being built can't start.
  return Queue() ? Queue()->SlotsCount() < productionSlotsCount : HasState(EntityStateType::Waiting);
}

void CraftEntity::TryToCraft(const CraftData& recipe, Callback<PayResult> callback) {
  if (!CanStartProduction() || !recipe.IsAvailable()) return callback(PayResult::Cancelled);
  // The recipe is held by reference until the payment is answered, so it must be a lasting record
  // and not a temporary.
  auto onPaid = [this, &recipe, callback](PayResult result) {
    if (result == PayResult::Success) StartProduction(recipe);
    callback(result);
  };
  // The check above may be out of date by the time the player has answered, so availability is
  // asked again.
  auto isStillOffered = [&recipe] { return recipe.IsAvailable(); };
  TryToPay(recipe.ingredients, Callback<PayResult>(this, onPaid), PayConfirmType::WindowMode, isStillOffered);
}

void CraftEntity::StartProduction(const CraftData& recipe) {
  auto request = std::make_unique<CraftItemRequest>(SceneId, recipe.id);
  if (!Queue()) SetState(MakeQueue());
  // The queue gets the request before it is sent, because SendRequest takes it away.
  Queue()->Add(recipe.id, recipe.time, *request);
  NetworkController::Instance()->SendRequest(std::move(request), true, true);  // as all that takes its time
  Events().CraftStart(recipe.id);
  OnSlotsChanged.Raise();
}

void CraftEntity::TryToSpeedUp(Callback<PayResult> callback) {
  Ref<const ProductionSlotState> skipped = Queue() ? Queue()->Running() : nullptr;
  if (!skipped) return callback(PayResult::Cancelled);
  auto onPaid = [this, callback](PayResult result, int price) {
    if (result == PayResult::Success) {
      SpendAnalytics::TrackBuyProductionSpeedUp(*this, price);
      auto request = std::make_unique<FlushTimerRequest>(FlushTimerType::Craft, SceneId, price, std::nullopt, false);
      Queue()->SpeedUp(*request);
      NetworkController::Instance()->SendRequest(std::move(request), true, false);
    }
    callback(result);
  };
  auto price = [this, skipped]() -> std::optional<int> {
    // The price holds for the slot that was running at the tap. Once that one is done or gone
    // there is no price, even if the next slot is running by then.
    if (!skipped || skipped->type != ProductionSlotStateType::InProgress) return {};
    return Queue()->SpeedUpCost();
  };
  PayForTime(*this, price, Callback<PayResult, int>(this, onPaid), PayConfirmType::WindowMode);
}

std::string CraftEntity::WindowPath(const EntityData& workshop) {
  auto& prefix = workshop.buildingData->windowPrefix;
  return prefix.empty() ? "Prefabs/UI/Windows/CraftWindow/CraftWindow" : prefix + "CraftWindow";
}

void CraftEntity::TryToBuySlot(Callback<PayResult> callback) {
  auto& slots = Data->buildingData->productionSlots;
  if (productionSlotsCount >= int(slots.size())) return callback(PayResult::Cancelled);
  // This refers to the record of the slot, so it still means the one just bought after the count
  // has gone up.
  auto& price = slots[size_t(productionSlotsCount)].price;
  auto onPaid = [this, &price, callback](PayResult result) {
    if (result == PayResult::Success) {
      ++productionSlotsCount;
      SpendAnalytics::TrackBuyProductionSlot(*this, price);
      Send<BuyProductionSlotRequest>(SceneId);
      OnSlotsChanged.Raise();
    }
    callback(result);
  };
  TryToPay(price, Callback<PayResult>(this, onPaid), PayConfirmType::WindowMode, {}, PaymentPurpose::Bench);
}

std::optional<std::vector<Resource>> CraftEntity::LootProductionSlot(int slotIndex) {
  auto craftId = Queue() ? Queue()->Loot(slotIndex) : std::nullopt;
  // Without a queue, or if it yields nothing for this slot, the server isn't told and no quest
  // counts it.
  if (!craftId) return {};
  Send<CraftAwardRequest>(SceneId, slotIndex);
  Events().CraftEnd(*craftId);
  Events().CollectFromBuilding(Data->id);
  // This replaces the queue, so Queue() mustn't be used below without a check.
  if (Queue()->SlotsCount() == 0) SetFirstState();
  OnSlotsChanged.Raise();
  auto& recipe = *DataBaseController::Instance().GetCraftData(*craftId);
  std::vector<Resource> loot = recipe.productionBonus;
  // The product itself goes to the front, before the bonuses.
  loot.insert(loot.begin(), recipe.production);
  return loot;
}
