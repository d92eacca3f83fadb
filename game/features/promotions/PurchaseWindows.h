/*
 * Declares the windows that sell what a promotion offers, and the item that stands for one pack of
 * a sale. PurchaseWindow owns the timer and the rows of rewards and leaves OnBillingReady to its
 * heirs, which add their texts and buttons. Special offers share a middle class with one button
 * and one product, while a cash sale has a button in each of its items. Describe and Fill both
 * work along the chain of classes: a class handles its own fields and calls its base for the rest.
 */
#pragma once
#include "game/features/promotions/PromotionWindows.h"
#include "game/features/purchases/BillingController.h"
#include "game/ui/ExtButton.h"

struct EntityData;

// Windows of promotions that are bought in the store. They wait until it is ready, and only then does the promotion start. What is bought
// is given even if the window has closed meanwhile: the promotion ends, and closes it, before the purchase answers.
class PurchaseWindow : public PromotionWindow {
 public:
  // A template can't be virtual, so this hides the Describe of the base instead of overriding it.
  // Each heir has to call its base by name, or the fields of the base stay unbound.
  template <class Fields>
  void Describe(Fields& f) {
    PromotionWindow::Describe(f);
    f("timer", timer, Required);
    f("timerPanel", timerPanel, Required);
    // Not required, as a window may have no rows for rewards; ShowRewards then does nothing.
    f("rewards", rewards);
  }

 protected:
  void Fill() override;
  void ShowRewards(const std::vector<Resource>& awards);  // as many as there are places for
  // Called from the callback in Fill, after TakeUp and only if the promotion is started then.
  // Whatever needs a product of the store belongs here and not in Fill.
  virtual void OnBillingReady() = 0;                      // the promotion runs
  static std::string PriceOf(const std::string& productId);

 private:
  // Private, since the base alone decides when the time is shown: heirs never set it.
  Ref<BaseTimer> timer;
  Ref<SceneObject> timerPanel;
  std::vector<Ref<ResourceElement>> rewards;
};

// Sells one product beside its old price, both asked from the store. The discount comes from the
// promotion and isn't worked out from the two prices.
class FirstPaymentWindow : public PurchaseWindow {
 public:
  template <class Fields>
  void Describe(Fields& f) {
    PurchaseWindow::Describe(f);
    f("oldPrice", BigMoneyField, Required);
    f("price", MinorMoneyField, Required);
    f("reward", RewardField, Required);
    f("buy", ButtonBuy, Required);
    f("spinner", ButtonLoader, Required);
    f("discount", discountText, Required);
  }

 private:
  void Fill() override;
  void OnBillingReady() override;
  void Purchase();
  // Static, with a Ref instead of a bare this, because it continues after a wait during which the
  // window can go.
  static Routine AwaitPurchase(Ref<FirstPaymentWindow> window, RequestResult<PurchaseResult> result);

  // The first shows the old price, the second the price to pay and the third the amount of the
  // first award.
  Ref<Label> BigMoneyField, MinorMoneyField, RewardField;
  Ref<Button> ButtonBuy;
  Ref<WaitingSpinner> ButtonLoader;
  Ref<LocalizationComponent> discountText;
};

// What all special offers have in common. Heirs call its Fill first and then add how the goods
// themselves are shown.
class SpecialOfferPromotionWindow : public PurchaseWindow {
 public:
  template <class Fields>
  void Describe(Fields& f) {
    PurchaseWindow::Describe(f);
    f("title", windowTitle, Required);
    f("description", description, Required);
    f("cornerSign", cornerSignPanel, Required);
    f("cornerSignText", cornerSignText, Required);
    f("pictureHolder", promoImagePlaceholder, Required);
    f("buy", buyButton, Required);
    f("price", priceText, Required);
    f("spinner", buyButtonSpinner, Required);
  }

 protected:
  void Fill() override;
  void OnBillingReady() override;
  SpecialOfferPromotion& Offer() const { return Shown<SpecialOfferPromotion>(); }

 private:
  // Also stands for waiting for the store: Fill turns it on before anything is bought.
  void SetBuying(bool isBuying);
  void OnPurchaseResult(const std::string& productId, const PurchaseResult& result);

  Ref<LocalizationComponent> windowTitle, description, cornerSignText, priceText;
  Ref<SceneObject> cornerSignPanel, promoImagePlaceholder;
  Ref<Button> buyButton;
  Ref<WaitingSpinner> buyButtonSpinner;
};

// Sells buildings: says what a single one brings, or the names of several.
class SpecialEntityOfferPromotionWindow : public SpecialOfferPromotionWindow {
 public:
  template <class Fields>
  void Describe(Fields& f) {
    SpecialOfferPromotionWindow::Describe(f);
    f("name", awardTitle, Required);
    f("names", dropList, Required);
    f("namesRow", dropListItemOriginal, Required);
    f("info", dropInfo, Required);
    f("infoText", dropInfoText, Required);
    f("yields", dropInfoLayout, Required);
    f("yieldsRow", dropInfoLayoutItemOriginal, Required);
  }

 private:
  void Fill() override;
  void ShowBenefit(const EntityData& entity);

  // Either the single name or the list of names is visible, never both. The two originals are
  // patterns: rows are copied from them, and they aren't filled themselves.
  Ref<LocalizationComponent> awardTitle, dropListItemOriginal, dropInfoText;
  Ref<SceneObject> dropList, dropInfo, dropInfoLayout;
  Ref<ResourceElement> dropInfoLayoutItemOriginal;
};

// Sells everything else, the first part of it by name.
class SpecialItemOfferPromotionWindow : public SpecialOfferPromotionWindow {
 public:
  template <class Fields>
  void Describe(Fields& f) {
    SpecialOfferPromotionWindow::Describe(f);
    f("count", itemCountTextField, Required);
    f("itemTitle", itemTitleTextField, Required);
    f("sign", signPlusOrX);
  }

 private:
  void Fill() override;

  Ref<Label> itemCountTextField;
  Ref<LocalizationComponent> itemTitleTextField;
  // Stays a plus unless the template says otherwise. With an x here, a count of 5 reads x5.
  std::string signPlusOrX = "+";
};

// A pack of gems with more in it than in the bank.
class CashPackItem : public Component {
 public:
  // InProgress turns the spinner, Inactive shows the fades, and Active alone lets the button be
  // pressed.
  enum class State { InProgress, Inactive, Active };

  void Init(CashSalePromotion& promotion, const CashSalePromotion::PackDescription& pack);

  template <class Fields>
  void Describe(Fields& f) {
    f("button", button, Required);
    f("spinner", loader, Required);
    f("fades", fades);
    f("name", packNameText, Required);
    f("base", basePackValueText, Required);
    f("final", finalPackValueText, Required);
    f("discount", discountText, Required);
    f("price", priceText, Required);
    f("icon", packIcon, Required);
  }

 private:
  void OnBillingReady();
  void SetState(State to);
  void OnPurchaseStarted(const std::string& productId);
  void OnPurchaseResult(const std::string& productId);
  void Buy();
  bool IsOfSale(const std::string& productId) const;  // for this player
  const std::string& ProductId() const;

  Ref<Button> button;
  Ref<WaitingSpinner> loader;
  std::vector<Ref<SceneObject>> fades;
  Ref<LocalizationComponent> packNameText;
  Ref<Label> basePackValueText, finalPackValueText, discountText, priceText;
  Ref<Image> packIcon;
  // The promotion is referred to and tested before the purchase events use it, while the pack is a
  // copy of the item's own.
  Ref<CashSalePromotion> promotion;
  CashSalePromotion::PackDescription packDescription;
};

class CashSaleWindow : public PurchaseWindow {
 public:
  template <class Fields>
  void Describe(Fields& f) {
    PurchaseWindow::Describe(f);
    f("items", items, Required);
  }

 private:
  void Fill() override;
  // Nothing to add here: each item waits for the store by itself and sets its own price.
  void OnBillingReady() override {}

  // Places of the template. Their number is fixed there, and Fill hides those that the player's
  // segment has no pack for.
  std::vector<Ref<CashPackItem>> items;
};
