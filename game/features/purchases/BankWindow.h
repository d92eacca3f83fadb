#pragma once
#include "engine/ui/Toggle.h"
#include "game/features/purchases/BankItems.h"
#include "game/profile/Bank.h"
#include "game/profile/CurrencyCounter.h"

// Sells gems for real money, and coins and goods for gems. A purchase goes on when the window closes.
class BankWindow : public DataWindow<BankType> {
 public:
  void Init() override { Init(BankType::Cash); }
  void Init(BankType type) override;
  void OnClose() override;

  void Buy(BankItem& item);
  void Buy(const ResourceExchangeDB::ExchangePackage& pack);

  template <class Fields>
  void Describe(Fields& f) {
    BaseWindow::Describe(f);
    f("title", Title, Required);
    f("cash", CashField, Required);
    f("money", CoinsField, Required);
    f("material", MaterialsField, Required);
    f("tabs", tabs, Required);
    f("cards", cards, Required);
    f("sale", saleText, Required);
  }

 private:
  void LeaveTab();
  void Say(const std::string& key);  // above the cards; nothing if it is empty
  void FillWithPacks();
  void FillWithExchange(AwardType type);
  void OnStoreInitialized();
  void OnStoreFailed();
  Routine AwaitPurchase(Ref<BankItem> item, RequestResult<PurchaseResult> result);
  void SetBuyingItem(const IOverlayable* item);

  Ref<LocalizationComponent> Title, saleText;
  Ref<CurrencyCounter> CashField, CoinsField, MaterialsField;
  std::vector<Ref<Toggle>> tabs;  // in the order of BankType
  Ref<SceneObject> cards;

  std::optional<BankType> bankType;
  std::string trackName;
  std::vector<Ref<BankItem>> items;
  std::vector<Ref<PeriodAwardItem>> periodAwardItems;
  Subscription store;
  bool hasToldOfFailure = false;
};
