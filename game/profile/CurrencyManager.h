#pragma once
#include "engine/base/Callback.h"
#include "engine/base/Routine.h"
#include "engine/base/Streams.h"
#include "game/base/RequestResult.h"
#include "game/profile/PayData.h"
#include "game/profile/PlayerInfoData.h"

// The player's coins, goods, Brimbucks and energies, and the one way to pay for anything. Paying stands in Payment.cpp, buying for
// Brimbucks in Purchases.cpp.
//
//   profile->currencyManager->TryToUseResources(step.price, {this, &House::OnPaid});
class CurrencyManager : public Living {
 public:
  struct CurrencyCountChangedData {
    AwardType currencyType;
    int count;
    int diff;
  };

  Event<AwardType, int, int> OnCurrencyCountChanged;  // the balance after the change, and the change
  Subject<CurrencyCountChangedData> CurrencyCountChangedObservable;
  Event<std::vector<Resource>> OnNotEnoughToBuy;  // with the whole price
  Event<AwardType, int> OnCollected;              // for the ear: gains and spendings that the player made

  explicit CurrencyManager(const PlayerInfoData& data);

  bool Handles(AwardType type) const { return currencies.contains(type); }
  int GetCurrencyCount(AwardType type) const { return currencies.at(type); }
  void AddValue(AwardType type, int diff, bool isMute = false);
  void AddValue(const Resource& resource) { AddValue(resource.type, resource.count); }
  void UseResource(const Resource& resource, bool show, std::optional<int> sceneId = {});

  // Currencies and items alike.
  int GetResourceCount(const ResourceType& kind) const;
  bool HaveResource(const ResourceType& kind, int count) const;
  bool HaveResource(const Resource& resource, bool openNotEnoughWindow = false);
  bool HaveResources(const std::vector<Resource>& resources) const;
  std::vector<Resource> GetMissingResources(const std::vector<Resource>& needed) const;

  Stream<CurrencyCountChangedData> ObserveResourceCountChanged();
  Stream<int> ObserveResourceCount(const ResourceType& kind);
  Stream<bool> ObserveHaveResource(const Resource& resource);
  Stream<bool> ObserveHaveResources(const std::vector<Resource>& resources);

  // What resources cost when they are bought.
  static std::optional<Resource> GetResourcePrice(const ResourceType& kind, int count);
  static std::optional<Resource> GetItemResourcePrice(int itemId, int count);
  static int GetCashPrice(const ResourceType& kind, int count);
  static int GetResourcesCashPrice(const std::vector<Resource>& resources);
  bool CanBeBought(const ResourceType& kind, int count) const;
  bool CanBeBought(const std::vector<Resource>& resources) const;

  // Check, top up, confirm, deduct, answer: one answer in every case. What is held and needs no question is paid before the call
  // returns. Nothing goes to the server; the caller's own method tells it what the player did.
  RequestResult<PayResult> TryToUseResources(std::vector<Resource> resources, PayData data = {});
  RequestResult<PayResult> TryToUseResources(const Resource& resource, PayData data = {}) {
    return TryToUseResources(std::vector{resource}, std::move(data));
  }
  void TryToUseResources(std::vector<Resource> resources, Callback<PayResult> callback, PayData data = {});
  Stream<PayResult> ObserveTryToUseResources(const Resource& resource, PayData data);

  RequestResult<CanPayResult> TryToBuyResIfNotEnough(const std::vector<Resource>& resources, bool buy, std::function<bool()> isWanted = {});

  // Coins and goods for Brimbucks, and items for their price.
  BuyResult CanBuyItem(int itemId, int count) const;
  void TryToBuyItem(const Resource& item, bool giveAward, Callback<BuyResult> action = {});  // as an award, it is shown
  void TryToBuyResource(const Resource& resource, Callback<BuyResult> action = {}, PayData data = {});
  void TryToBuyResourcesByCash(const std::vector<Resource>& resources, bool giveAward, Callback<> onBought = {});  // all at once
  void ChargeResource(const Resource& resource, bool giveAward = false);                                           // what has been paid for

 private:
  Routine Pay(std::vector<Resource> resources, PayData data, RequestResult<PayResult> result);
  Routine PaySafely(std::vector<Resource> resources, PayData data, RequestResult<PayResult> result);

  std::map<AwardType, int> currencies;
};
