#pragma once
#include "game/features/promotions/SaleChain.h"

class BankShop;

// Puts packs with more gems in them into the bank, in place of ordinary ones, and counts how many of them are bought.
class BankCashSalePromotion : public Promotion {
 public:
  struct Offer {
    int Id = 0;  // of the pack that it replaces
    int BuyCount = 0, BuyLimit = INT_MAX;
    std::unique_ptr<OfferData> Data;
    std::string BenefitDescKey;
    bool IsBestValue = false, IsVeryPopular = false;
  };

  explicit BankCashSalePromotion(const PromotionSource& source);
  std::string ButtonTemplatePath() const override;
  std::string WindowTemplatePath() const override;
  void FillBundles(BundleSet& bundleSet) const override;
  void StartTracking() override;
  void ShowWindow() override;  // the bank itself

  std::vector<const Offer*> AvailableOffers() const;

  std::string WindowDescription;  // the bank says it while the sale is on

 protected:
  void SetState(PromotionStatus to, bool initial) override;
  void OnEnded(bool success) override;

 private:
  struct OfferRecord;
  struct Settings;
  struct Count;
  struct State;

  std::unique_ptr<Offer> MakeOffer(const OfferRecord& record, const State& saved) const;
  void Activate();
  void Finish();
  void PutIntoBank(const Offer& offer);
  void OnOfferBought(Offer& offer);
  void SaveState();
  void CheckHudTooltip();

  std::string hudBadgeLocKey;
  std::vector<std::unique_ptr<Offer>> offers;
  int buyCount = 0, buyLimit = INT_MAX;
  std::shared_ptr<CustomTrigger> finishTrigger;
  Ref<SceneObject> hudTooltip;
};
