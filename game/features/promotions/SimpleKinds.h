#pragma once
#include "game/features/promotions/PromotionsController.h"

struct ActionData;
class IExpansionSale;

// A discount on the first purchase.
class FirstPaymentPromotion : public Promotion {
 public:
  explicit FirstPaymentPromotion(const PromotionSource& source);
  std::string ButtonTemplatePath() const override;
  std::string WindowTemplatePath() const override;

  const ::ActionData* ActionData = nullptr;  // what is on offer
  int Discount = 0;                          // in percent
};

// A gift for whoever comes back after a while.
class ComeBackPromotion : public Promotion {
 public:
  explicit ComeBackPromotion(const PromotionSource& source);
  TimerPtr Timer() const override { return timer; }  // until the gift
  float TimeProgress() const;                        // never quite empty
  std::string ButtonTemplatePath() const override;
  std::string WindowTemplatePath() const override;

 protected:
  void OnStarted(bool firstStart) override;

 private:
  TimerPtr timer;
  Duration duration{};
  std::optional<Moment> giftTime;
};

// A gift for connecting an account.
class ConnectFBPromotion : public Promotion {
 public:
  explicit ConnectFBPromotion(const PromotionSource& source);
  std::string ButtonTemplatePath() const override;
  std::string WindowTemplatePath() const override;
};

// More Brimbucks for the money, by groups of players.
class CashSalePromotion : public Promotion {
 public:
  struct PackDescription {
    int BaseValue = 0, Bonus = 0;  // the ordinary amount, and the percentage on top
    int AwardId = 0;               // the action that is bought
    std::string Segment;
    int BankItem = 0;  // whose name and icon it bears

    template <class Fields>
    void Describe(Fields& f) {
      f("baseValue", BaseValue, Required);
      f("bonus", Bonus, Required);
      f("awardId", AwardId, Required);
      f("segment", Segment);
      f("bankItem", BankItem, Required);
    }
    const ActionData& Award() const;
  };
  struct SegmentInfo {
    int CashFilter = 0;  // only who has less sees it
    std::vector<PackDescription> Packs;
    bool IsMultiPurchases = false;

    template <class Fields>
    void Describe(Fields& f) {
      f("cashFilter", CashFilter, Required);
      f("items", Packs, Required);
      f("multiPurchases", IsMultiPurchases);
    }
  };

  explicit CashSalePromotion(const PromotionSource& source);
  std::string ButtonTemplatePath() const override;
  std::string WindowTemplatePath() const override;

  std::map<std::string, SegmentInfo> Segments;  // by payment group
};

class SimpleGiftPromotion : public Promotion {
 public:
  explicit SimpleGiftPromotion(const PromotionSource& source);
  std::string ButtonTemplatePath() const override;
  std::string WindowTemplatePath() const override;

  std::string WindowImageName, HeaderKey, DescKey;
};

// A gift for putting up a building.
class BuildEntityPromotion : public Promotion {
 public:
  explicit BuildEntityPromotion(const PromotionSource& source);
  std::string ButtonTemplatePath() const override;
  std::string WindowTemplatePath() const override;
  void FillBundles(BundleSet& bundleSet) const override;

  int EntityId = 0;
  std::string HeaderKey, DescKey, DoneKey;  // the last one once the building stands, if there is something else to say then

 protected:
  void SetState(PromotionStatus to, bool initial) override;
};

// A pack from the store.
class SpecialOfferPromotion : public Promotion, public IPromotionWithEntityOffer {
 public:
  explicit SpecialOfferPromotion(const PromotionSource& source);
  void Purchase();
  bool HasEntityOffer(int entityId) const override;
  std::string ButtonTemplatePath() const override;
  std::string WindowTemplatePath() const override;
  void FillBundles(BundleSet& bundleSet) const override;

  std::string WindowImageName, HeaderKey, DescKey, CornerSignKey;
  std::optional<int> CornerSignKeyNumber;
  bool IsMultiPurchases = false;
  const ActionData* OfferActionData = nullptr;
  std::vector<Resource> OfferedResources, OfferedEntities;
};

// Cheaper land.
class ExpansionSalePromotion : public Promotion {
 public:
  explicit ExpansionSalePromotion(const PromotionSource& source);
  std::string ButtonTemplatePath() const override;
  std::string WindowTemplatePath() const override;

  float Discount = 0;  // 0.25 for a quarter off

 protected:
  void SetState(PromotionStatus to, bool initial) override;

 private:
  std::shared_ptr<IExpansionSale> sale;  // while it runs
};
