#pragma once
#include "engine/ui/Image.h"
#include "engine/ui/Label.h"
#include "game/features/purchases/BillingController.h"
#include "game/ui/BaseWindow.h"

struct PurchaseSuccessfulData {
  std::string Header, IconPath;
  Resource Bought;
  std::function<void()> OnClose{};
};

// What the player has bought for real money. It is given when the window closes.
class PurchaseSuccessfulWindow : public DataWindow<PurchaseSuccessfulData> {
 public:
  static constexpr const char* TEMPLATE_PATH = "Prefabs/UI/Windows/BankWindow/PurchaseSuccessfulWindow";

  // Whoever holds something may have bought it for that: he has it without a window, which would take the thing from him.
  static void Thank(const Data& data);

  void Init(Data given) override;
  void OnClose() override;

  template <class Fields>
  void Describe(Fields& f) {
    BaseWindow::Describe(f);
    f("header", Header, Required);
    f("image", PortraitImage, Required);
    f("count", CashCount, Required);
  }

 private:
  Data data;
  Ref<Label> Header, CashCount;
  Ref<Image> PortraitImage;
};

// Shows purchases whose buyer doesn't do it himself, and those that an earlier session has left open.
class PurchaseUiController : public Living {
 public:
  void StartTracking();

 private:
  void OnPurchaseResult(const std::string& productId, const PurchaseResult& result);
};
