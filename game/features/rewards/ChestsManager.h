#pragma once
#include "game/base/RequestResult.h"
#include "game/profile/OfPlayer.h"
#include "game/profile/PayData.h"
#include "game/rules/Resource.h"

struct ChestData {
  int Id = 0;
  std::vector<ResourceRate> AvailableAwards;  // what there may be in it
  std::vector<Resource> Price;                // empty if it isn't for sale

  template <class Fields>
  void Describe(Fields& f) {
    f("id", Id, Required);
    f("availableAwards", AvailableAwards);
    f("price", Price);
  }
};

// Boxes of awards that the server has packed. Some are free, the others are paid for.
//
//   ChestsManager::Current()->TryToBuyChest(chestId, true);
class ChestsManager : public OfPlayer<ChestsManager> {
 public:
  using Awards = std::vector<Resource>;

  Event<int> OnChestBought;  // its id; the server is just being told

  explicit ChestsManager(const Json::Object* chests);

  bool HasAnyFree() const { return !freeChests.empty(); }
  bool HasFree(int chestId) const { return freeChests.contains(chestId); }
  void AddFree(const std::map<int, int>& added);  // counts by id; the server knows of them
  const ChestData* GetChestData(int chestId) const;
  // What was in it; nothing if it wasn't paid for. Without a window the caller gives it to the player.
  RequestResult<std::optional<Awards>> TryToBuyChest(int chestId, bool openRewardWindow, PayData terms = {.purpose = PaymentPurpose::Shop});

 private:
  void Send(int chestId, bool openRewardWindow, RequestResult<std::optional<Awards>> result);

  std::map<int, ChestData> chests;
  std::map<int, int> freeChests;  // never 0
};
