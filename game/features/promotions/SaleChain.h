#pragma once
#include "game/features/promotions/PromotionsController.h"
#include "game/features/purchases/BillingController.h"

struct ActionData;

// How an offer is bought. A purchase that succeeds reads Buying, Bought, Idle.
class IBuyAction : public Living {
 public:
  virtual ~IBuyAction() = default;
  virtual void Execute() = 0;  // nothing while it is under way already
  ReadOnlyRxProperty<BuyState> State() const { return state; }

 protected:
  BehaviourSubject<BuyState> state{BuyState::Idle};
};

// In the store. Whoever else sells the same product counts, too.
class InAppBuy : public IBuyAction {
 public:
  InAppBuy(std::string productId, std::string oldProductId, ShowAwardType show);
  void Execute() override;

  const std::string InAppProductId, OriginalInAppProductId;  // the price of the second one is shown as the old one

 private:
  ShowAwardType showAwardType;
};

// For Brimbucks.
class BrimbacksBuy : public IBuyAction {
 public:
  BrimbacksBuy(int price, std::optional<int> oldPrice, int actionId, int promotionId, ShowAwardType show, std::string titleKey)
      : OfferValue(price),
        StoreValue(oldPrice),
        awardActionId(actionId),
        promotionId(promotionId),
        showAwardType(show),
        titleKey(std::move(titleKey)) {}
  void Execute() override;

  const int OfferValue;
  const std::optional<int> StoreValue;

 private:
  static Routine Buy(Ref<BrimbacksBuy> self);
  void OnAwards(const std::vector<Resource>& awards);

  int awardActionId, promotionId;
  ShowAwardType showAwardType;
  std::string titleKey;
};

// What an offer looks like, and whether it can be had more than once.
struct OfferLook {
  std::string titleKey, picture, cornerSignKey;
  std::optional<int> cornerSignNumber;
  bool isMultiPurchases = false;
};

// An award action for sale, as long as its limits hold and the player has room for what it brings.
class OfferData : public Living {
 public:
  OfferData(const ActionData& action, std::vector<Resource> oldAwards, OfferLook look, std::unique_ptr<IBuyAction> buy);

  const std::string TitleLocKey, ImageTemplateName;
  const std::vector<Resource> Awards, OldAwards;  // the old ones are shown crossed out
  const std::unique_ptr<IBuyAction> BuyAction;

  bool IsAvailable() const { return !buyLimitReached.Value() && HasRoom(); }
  Stream<Unit> ObserveUnavailable() const;  // once
  std::string GetDiscountText() const;      // for the sign at its corner; may be empty

 private:
  bool HasRoom() const;

  std::string cornerSignKey;
  std::optional<int> cornerSignKeyNumber;
  BehaviourSubject<bool> buyLimitReached;
  Subject<Unit> roomChanged;
};
using OfferList = std::vector<std::unique_ptr<OfferData>>;

// The last of several offers can't be had any more.
Stream<Unit> ObserveNoOffersLeft(const std::vector<const OfferData*>& offers);

class NoOffersLeftTrigger : public ITrigger {
 public:
  explicit NoOffersLeftTrigger(const OfferList& offers) : offers(offers) {}
  void StartTracking() override;
  void StopTracking() override { hearing.reset(); }

 private:
  struct Hearer : Living {};

  const OfferList& offers;
  std::optional<Hearer> hearing;
};

// Several offers side by side, for money or for Brimbucks. It is over when none is left.
class SaleChainPromotion : public Promotion, public IPromotionWithEntityOffer {
 public:
  explicit SaleChainPromotion(const PromotionSource& source);
  bool HasEntityOffer(int entityId) const override;
  std::string ButtonTemplatePath() const override;
  std::string WindowTemplatePath() const override;
  void FillBundles(BundleSet& bundleSet) const override;

  const OfferList& Offers() const { return offers; }
  std::string HeaderKey;

 protected:
  void OnEnded(bool success) override;

 private:
  struct OfferRecord;
  struct Settings;
  std::unique_ptr<OfferData> MakeOffer(const OfferRecord& record) const;

  std::string iconTemplatePrefix;
  OfferList offers;
};
