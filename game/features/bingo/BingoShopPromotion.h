#pragma once
#include "engine/base/Callback.h"
#include "game/city/placement/EntityPlaceShopOffer.h"
#include "game/features/promotions/PromotionsController.h"
#include "game/profile/PayData.h"

class EntityBehaviour;
struct ActionData;

enum class OfferType { Entity, Chest, Award, Blueprint, Skin };
constexpr auto NamesOf(OfferType) {
  using enum OfferType;
  return Names<OfferType>({{"entity", Entity}, {"chest", Chest}, {"award", Award}, {"blueprint", Blueprint}, {"skin", Skin}});
}

// A thing for sale beside the bingo.
struct BingoShopOffer {
  struct Condition {  // so many of that chest have been bought
    int ChestId = 0, Count = 0;
  };

  int Id = 0;  // of the entity, the chest, the award action or the skin
  OfferType Type{};
  std::optional<Condition> ChestBought;
  std::vector<Resource> Price, OnBuyAwards;  // for entities and skins; without a price, the shop's
  std::string TitleLocKey, ImageName;
  std::optional<int> Limit;
};

// What a page of the shop's hint is about; most of all the first one.
struct TooltipPageData {
  std::vector<int> ItemIds;

  template <class Fields>
  void Describe(Fields& f) {
    f("itemIds", ItemIds, Required);
  }
};

// A shop beside the bingo, with currencies of its own. As long as it is open, the bingo wears its look.
//
// What has been bought is counted in variables of the promotion, one for each kind of offer: [{"Key": id, "Value": count}].
class BingoShopPromotion : public Promotion, public IPromotionWithCurrency, public IPromotionWithEntityOffer {
 public:
  using Awards = std::vector<Resource>;
  using OnAwards = std::function<void(const std::optional<Awards>&)>;  // nothing if nothing was bought

  static constexpr const char *IS_BINGO_WINDOW_OPENED_KEY = "IsBingoWindowOpened",  // both are true until then
      *IS_BINGO_SHOP_WINDOW_OPENED_KEY = "IsBingoShopWindowOpened";
  static constexpr const char* BOUGHT_CHESTS_KEY = "bought\xD0\xA1hests";  // with a Cyrillic letter: so the server keeps it

  explicit BingoShopPromotion(const PromotionSource& source) : BingoShopPromotion(PromotionType::bingoShop, source, true) {}

  static BingoShopPromotion* OfBingo();  // the one whose look the bingo wears now, or null

  std::string ButtonTemplatePath() const override;
  std::string WindowTemplatePath() const override;
  std::string GetWindowTemplatePath(const std::string& postfix) const;
  void FillBundles(BundleSet& bundleSet) const override;

  bool IsOnSale(const BingoShopOffer& offer) const;  // its limit isn't reached, and its condition holds
  int GetBoughtCount(OfferType type, int id) const;
  const BingoShopOffer* FindOffer(OfferType type, const std::optional<ResourceType>& wanted) const;  // the first that brings this
  PayData Terms() const;                                                                             // nobody pays once it has closed
  void BuyAward(const ActionData& action, OnAwards onResult);
  void BuySkin(const BingoShopOffer& offer, Callback<> onBought);
  void OnEntityBought(int entityId) { OnBought(OfferType::Entity, entityId); }

  void SetBingoWindowFirstOpenDone() { SetOpened(BingoWindowFirstOpen, IS_BINGO_WINDOW_OPENED_KEY); }
  void SetBingoShopWindowFirstOpenDone() { SetOpened(BingoShopWindowFirstOpen, IS_BINGO_SHOP_WINDOW_OPENED_KEY); }

  bool HasEntityOffer(int entityId) const override;
  bool HaveCurrencyTutorial(const std::vector<int>& itemIds) const override;
  std::shared_ptr<BaseTutorial> GetCurrencyTutorial(int itemId) override;

  std::string HeaderKey;
  bool HasEventBingo = true;
  std::vector<BingoShopOffer> Offers;
  std::vector<ResourceType> Resources;  // its currencies
  std::vector<TooltipPageData> TooltipPagesData;
  std::map<int, int> FreeChest;  // counts by their id
  bool BingoWindowFirstOpen = true, BingoShopWindowFirstOpen = true;

 protected:
  BingoShopPromotion(PromotionType type, const PromotionSource& source, bool startsByItself);

  void SendStateToServer(PromotionStatus to) override;
  void SetState(PromotionStatus to, bool initial) override;
  void OnStarted(bool firstStart) override;

 private:
  struct Settings;
  static Routine AwaitPurchase(std::shared_ptr<BingoShopPromotion> shop, int actionId, std::string product, OnAwards onResult);

  void OnBought(OfferType type, int id);
  void OnChestBought(int chestId);
  void SetOpened(bool& flag, const char* key);
  void FollowPlacing(const Ref<EntityBehaviour>& behaviour, EntityPlaceShopOfferType type);
  void SettlePlacing();

  std::map<int, int>& Bought(OfferType type);
  std::map<int, int> boughtEntities, boughtChests, boughtAwards;  // skins count among the awards
  Subscription chestsBought, placements, placingEnds;
  Ref<Entity> placingEntity;                      // from here, and still in the player's hand
  std::shared_ptr<IEntityPlaceShopOffer> placed;  // just now
  bool isAnother = false;                         // of what was placed just now
};

// Waits for its first opening, and leaves the bingo as it is.
class ShopPromotion : public BingoShopPromotion {
 public:
  explicit ShopPromotion(const PromotionSource& source) : BingoShopPromotion(PromotionType::shop, source, false) {}
};

// An entity of this shop in the player's hand.
class EntityPlaceBingoShopOffer : public IEntityPlaceShopOffer {
 public:
  EntityPlaceBingoShopOffer(std::shared_ptr<BingoShopPromotion> promotion, const BingoShopOffer& offer, const ::EntityData& entityData,
                            std::vector<Resource> price)
      : promotion(std::move(promotion)), offer(offer), entityData(entityData), price(std::move(price)) {}

  EntityPlaceShopOfferType Type() const override { return EntityPlaceShopOfferType::BingoShop; }
  const ::EntityData& EntityData() const override { return entityData; }
  const std::vector<Resource>& Price() const override { return price; }
  bool IsLimited() const override { return offer.Limit && *offer.Limit - promotion->GetBoughtCount(offer.Type, offer.Id) < 2; }
  void Buy(const Entity& entity, BuyEntityRequest::OnResponse callback) override;

 private:
  std::shared_ptr<BingoShopPromotion> promotion;
  BingoShopOffer offer;
  const ::EntityData& entityData;
  std::vector<Resource> price;
};
