/*
 * Declares the cards that the bank window is built from and the button that buys a store product
 * directly. BaseBankItem holds what the gem and exchange cards have in common; BankItem and
 * PeriodAwardItem also implement IOverlayable, so the window can dim them during a purchase. A
 * card is first bound through Describe(), then filled by Init() or SetData(), and the ones priced
 * by the store are completed when it is ready.
 */
#pragma once
#include "engine/ui/Image.h"
#include "game/config/BankDB.h"
#include "game/config/LocalizationComponent.h"
#include "game/config/ResourceExchangeDB.h"
#include "game/features/purchases/BankShop.h"
#include "game/features/purchases/BillingController.h"
#include "game/features/purchases/PeriodAwardController.h"
#include "game/profile/PriceTag.h"
#include "game/profile/ResourceElement.h"
#include "game/ui/BaseTimer.h"
#include "game/ui/ExtButton.h"

// Declared and not included, because BankWindow.h includes this header itself.
class BankWindow;

// Steps back while something else is being bought.
class IOverlayable {
 public:
  // The overlay dims a card while another one is being bought, the spinner marks the one that is.
  // BankWindow sets at most one of the two; with both off the card is free again.
  virtual void EnableOverlay(bool overlay, bool spinner) = 0;

 protected:
  // Protected and not virtual: nobody can delete a card through this interface, as the scene owns
  // it.
  ~IOverlayable() = default;
};

// A card of the bank: a picture, a name, how much one gets, and the button.
class BaseBankItem : public Component {
 public:
  // Also put before the icon in the window that thanks for a purchase, so the same icon name works
  // in both places.
  static constexpr const char* IMAGES = "Sprite/Windows/BankWindow/";

  template <class Fields>
  void Describe(Fields& f) {
    f("title", Title, Required);
    f("count", PackValueFinalText, Required);
    f("extra", extra, Required);
    f("extraText", extraText, Required);
    f("image", BankImage, Required);
    f("buy", BuyItemButton, Required);
  }

 protected:
  void Show(const std::string& nameKey, int count, const std::string& icon);
  // The text is a function so that it can be made when it is needed; an empty one hides the block.
  void ShowExtra(std::function<std::string()> text);

  Ref<BankWindow> bankWindow;
  Ref<LocalizationComponent> Title, extraText;
  Ref<Label> PackValueFinalText;
  Ref<SceneObject> extra;
  Ref<Image> BankImage;
  Ref<Button> BuyItemButton;
};

// Gems for real money.
class BankItem : public BaseBankItem, public IOverlayable {
 public:
  static constexpr const char* TEMPLATE_PATH = "Prefabs/UI/Windows/BankWindow/BankItem";

  // Not virtual, and SpecialBankItem has its own version. Call it on the concrete type, before the
  // card goes into a list of BankItem.
  void Init(const BankDB::Rate& rate, BankWindow& window);
  void Buy();
  // To be called after Init(), which sets the product id that the price is looked up by.
  void OnBillingInitialized();
  void EnableOverlay(bool overlay, bool spinner) override;

  const std::string& ProductId() const { return inapp; }
  // The window copies the name and icon when a purchase starts, to show them after the card is
  // gone.
  const std::string& NameKey() const { return resourceName; }
  const std::string& Icon() const { return resourceIcon; }

  template <class Fields>
  void Describe(Fields& f) {
    BaseBankItem::Describe(f);
    f("price", Price, Required);
    f("spinner", ButtonLoader, Required);
    f("overlay", Overlay, Required);
    f("popular", mostPopular, Required);
    f("bestValue", bestValue, Required);
    f("signVeils", signVeils, Required);
  }

 protected:
  // The common part of an ordinary and a special pack. It sets neither the badges nor the extra
  // text, so each public Init() does that afterwards.
  void Init(const std::string& productId, const std::string& nameKey, const std::string& icon, int count, BankWindow& window);
  void ShowBadges(bool isPopular, bool isBest);

 private:
  std::string inapp, resourceName, resourceIcon;
  Ref<Label> Price;
  Ref<WaitingSpinner> ButtonLoader;
  Ref<SceneObject> Overlay, mostPopular;
  std::vector<Ref<SceneObject>> bestValue, signVeils;  // the signs reach over the edge of their card
};

// The same for a while with more in it.
class SpecialBankItem : public BankItem {
 public:
  static constexpr const char* TEMPLATE_PATH = "Prefabs/UI/Windows/BankWindow/SpecialBankItem";

  // Fills the card from the offer instead of the rate. Buying, price and overlay work as in
  // BankItem.
  void Init(const SpecialBankOffer& offer, BankWindow& window);

  template <class Fields>
  void Describe(Fields& f) {
    BankItem::Describe(f);
    f("oldCount", oldCount, Required);
    f("sign", sign, Required);
    f("signText", signText, Required);
  }

 private:
  Ref<Label> oldCount;
  Ref<SceneObject> sign;
  Ref<LocalizationComponent> signText;
};

// Coins or goods for gems.
class ExchageItem : public BaseBankItem {
 public:
  static constexpr const char* TEMPLATE_PATH = "Prefabs/UI/Windows/BankWindow/ExchangeItem";

  void Init(const ResourceExchangeDB::ExchangePackage& package, BankWindow& window);
  void Buy();

  template <class Fields>
  void Describe(Fields& f) {
    BaseBankItem::Describe(f);
    f("price", price, Required);
  }

 private:
  // A copy of the package, handed to the window on a click.
  ResourceExchangeDB::ExchangePackage pack;
  Ref<PriceTag> price;
};

// A button that buys a product of the store and says what it costs there.
class BuyInAppButton : public Component {
 public:
  // OnStartBuy is raised when the waiting begins, also for a purchase found running in OnStart().
  // OnBuyResult follows with any outcome, unless the button is gone by then.
  Event<> OnStartBuy, OnBuyResult;

  void SetData(const std::string& id);
  // Only useful after a first SetData(), which leaves the id to repeat.
  void Refresh() { SetData(inAppId); }  // the store has come
  void OnBuyClick();
  // False until the store is initialized, even if a purchase is already recorded.
  bool IsBuying() const { return BillingController::Instance().GetPurchaseResult(inAppId).has_value(); }

  void OnStart() override;

  template <class Fields>
  void Describe(Fields& f) {
    f("button", buyButton, Required);
    f("price", priceText, Required);
    f("spinner", spinner, Required);
  }

 private:
  // Static, with a reference to the button as argument, because it goes on when the button is
  // destroyed. It has to check that reference after the wait.
  static Routine AwaitResult(Ref<BuyInAppButton> button, RequestResult<PurchaseResult> result);

  std::string inAppId;
  Ref<Button> buyButton;
  Ref<Label> priceText;
  Ref<WaitingSpinner> spinner;
};

// An award now and one every day: for sale, or on its way.
class PeriodAwardItem : public Component, public IOverlayable {
 public:
  static constexpr const char* TEMPLATE_PATH = "Prefabs/UI/Windows/BankWindow/PeriodAwardItem";

  Event<> OnCheckMailClick;

  void SetData(int id);
  // The second flag is ignored: the buy button runs its own spinner.
  void EnableOverlay(bool isOn, bool) override;
  // The window listens here for the start and the end of a purchase.
  BuyInAppButton& BuyButton() { return *notBought.buyButton; }

  template <class Fields>
  void Describe(Fields& f) {
    f("notBought", notBought, Required);
    f("bought", bought, Required);
    f("overlay", overlay, Required);
  }

 private:
  // The awards in a list, each a copy of the first element.
  struct ResourceList {
    // Can be called again and again, as it clears the earlier copies first.
    void Show(const std::vector<Resource>& awards);

    Ref<SceneObject> list;
    // Must be a child of the list to stay out of the clearing, and is hidden while copies are
    // shown.
    Ref<ResourceElement> sample;

    template <class Fields>
    void Describe(Fields& f) {
      f("list", list, Required);
      f("sample", sample, Required);
    }
  };
  // Shown while the offer is for sale. Its three lists are the award at once, the award of one day
  // and the sum of both over the whole time.
  struct NotBoughtPanel {
    Ref<SceneObject> panel;
    Ref<BuyInAppButton> buyButton;
    Ref<LocalizationComponent> title, bonus, daysText;
    ResourceList instantAward, awardPerDay, sumAward;

    template <class Fields>
    void Describe(Fields& f) {
      f("panel", panel, Required);
      f("buy", buyButton, Required);
      f("title", title, Required);
      f("bonus", bonus, Required);
      f("days", daysText, Required);
      f("now", instantAward, Required);
      f("daily", awardPerDay, Required);
      f("sum", sumAward, Required);
    }
  };
  // Shown once the offer is bought. Exactly one of the two panels is active after SetData().
  struct BoughtPanel {
    Ref<SceneObject> panel;
    Ref<TimerBehaviour> timer;
    ResourceList award;
    Ref<LocalizationComponent> title, daysLeftText;
    Ref<Button> checkMailButton;

    template <class Fields>
    void Describe(Fields& f) {
      f("panel", panel, Required);
      f("title", title, Required);
      f("timer", timer, Required);
      f("award", award, Required);
      f("daysLeft", daysLeftText, Required);
      f("checkMail", checkMailButton, Required);
    }
  };

  void ShowNotBought(const PeriodOffers::Offer& offer);
  void ShowBought(const BoughtOffer& offer);

  // Picks the updates that concern this card out of those for all offers.
  int offerId = 0;
  NotBoughtPanel notBought;
  BoughtPanel bought;
  std::vector<Ref<SceneObject>> overlay;  // the ribbon reaches over the edge
  // Held as members so that SetData() can replace them for a new offer.
  Subscription updates, letters;
};
