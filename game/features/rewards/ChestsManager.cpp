/*
 * Keeps the known chests and the player's free ones, and opens a chest through the server.
 * TryToBuyChest() uses up a free one if there is any, otherwise it takes the price first; both
 * ways end in Send(), whose answer fills the result that the caller already holds. A result
 * without a value means that nothing was received.
 */
#include "game/features/rewards/ChestsManager.h"

#include "game/base/KnownRecords.h"
#include "game/city/hud/RewardWindow.h"
#include "game/features/purchases/RewardRequests.h"
#include "game/net/NetworkController.h"
#include "game/profile/CurrencyManager.h"
#include "game/profile/Player.h"
#include "game/ui/WindowManager.h"

ChestsManager::ChestsManager(const Json::Object* data) {
  if (!data) return;
  // Records are filed by id, so a later one with the same id replaces the earlier.
  for (auto& chest : KnownRecords<ChestData>(*data, "settings")) chests[chest.Id] = chest;
  if (auto* free = ObjectIn(*data, "freeChests")) {
    // Ids are keys in the JSON and so arrive as text; std::stoi throws on one that isn't a number.
    // Going through AddFree() keeps zero counts out of the map.
    for (auto& [id, count] : *free) AddFree({{std::stoi(id), NeededMember<int>(*free, id)}});
  }
}

void ChestsManager::AddFree(const std::map<int, int>& added) {
  for (auto& [id, count] : added) {
    // Adds to what is there: 1 held and 2 added make 3. Counts of 0 or less are skipped, since
    // HasFree() only asks whether the id is in the map.
    if (count > 0) freeChests[id] += count;
  }
}

const ChestData* ChestsManager::GetChestData(int chestId) const {
  auto found = chests.find(chestId);
  return found == chests.end() ? nullptr : &found->second;
}

RequestResult<std::optional<ChestsManager::Awards>> ChestsManager::TryToBuyChest(int chestId, bool openRewardWindow, PayData terms) {
  RequestResult<std::optional<Awards>> result;
  auto* chest = GetChestData(chestId);
  if (HasFree(chestId)) {
    // The entry has to go with the last chest: 2 becomes 1 and stays, 1 becomes 0 and is erased.
    // Otherwise HasFree() would go on saying yes.
    if (--freeChests[chestId] == 0) freeChests.erase(chestId);
    Send(chestId, openRewardWindow, result);
  } else if (!chest || chest->Price.empty()) {
    // Unknown or not for sale: the result is answered before the caller even gets it.
    result.OnResult({});
  } else {
    auto onPaid = [=, this](PayResult paid) {
      if (paid == PayResult::Success) Send(chestId, openRewardWindow, result);
      else result.OnResult({});
    };
    Player::Currencies().TryToUseResources(chest->Price, Callback<PayResult>(this, onPaid), std::move(terms));
  }
  return result;
}

void ChestsManager::Send(int chestId, bool openRewardWindow, RequestResult<std::optional<Awards>> result) {
  auto onAnswer = [=, this](const Awards& awards) {
    // An answer without awards counts as nothing received, and no window opens.
    if (awards.empty()) return result.OnResult({});
    result.OnResult(awards);
    if (openRewardWindow) Windows().OpenWindowOnTop(RewardWindow::ForPromotion(awards));
  };
  auto request = std::make_unique<BuyChestRequest>(chestId, Callback<Awards>(this, onAnswer));
  NetworkController::Instance()->SendRequest(std::move(request), true, false);
  // Raised once the request is handed over, without waiting for the answer, so listeners can't
  // take it as proof of awards.
  OnChestBought.Raise(chestId);
}
