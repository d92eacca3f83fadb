/*
 * Declares the parts of the shop's window: cards for entities, skins, chests and packs, the hint
 * tooltip with its pages, and the window that holds them. The base card keeps the common path:
 * SetData stores the promotion and the offer, calls the derived Fill and then sets the visibility,
 * and a click goes through Buy to the derived OnBuy. Describe ties fields to names in the layout;
 * being a template it can't be virtual, so each derived one calls its base's first.
 */
#pragma once
#include "game/city/hud/EntityCard.h"
#include "game/features/bingo/BingoShopPromotion.h"
#include "game/features/promotions/PromotionWindows.h"
#include "game/features/rewards/ChestsManager.h"
#include "game/ui/ExtButton.h"
#include "game/ui/HintPanels.h"

struct DbSkin;
struct EntityData;

// An offer in the window of the shop. It is hidden as long as it can't be bought.
class BingoShopItem : public Component {
 public:
  // Raised before the purchase starts; a tutorial step that points at the card ends with it.
  Event<> OnClickBuy;

  void SetData(std::shared_ptr<BingoShopPromotion> promotion, const BingoShopOffer& offer);
  void UpdateActiveState();
  const BingoShopOffer& Offer() const { return offer; }
  // Searches upwards from the price, so the price layout has to lie within a button.
  SceneObject& BuyButton() const { return priceLayout->FindInParents<Button>()->Object(); }
  void Buy();

  template <class Fields>
  void Describe(Fields& f) {
    f("price", priceLayout, Required);
  }

 protected:
  virtual void Fill() = 0;  // throws if the offer can't be shown
  virtual void OnBuy() = 0;
  void ShowPrice(const std::vector<Resource>& price);
  void CloseWindowOnExpedition();

  std::shared_ptr<BingoShopPromotion> promotion;
  // A copy, so the card doesn't depend on the shop's list staying in place.
  BingoShopOffer offer;
  Ref<SceneObject> priceLayout;
};

// Buying here only starts the placing, with an EntityPlaceBingoShopOffer that carries the price.
// If the entity can't stand in this location, the click shows a hint instead.
class BingoShopEntityItem : public BingoShopItem {
 public:
  template <class Fields>
  void Describe(Fields& f) {
    BingoShopItem::Describe(f);
    f("card", card, Required);
    f("limit", limit, Required);
    f("award", award, Required);
    f("hint", hintButton, Required);
  }

 private:
  void Fill() override;
  void OnBuy() override;
  void ShowLocationHint();

  Ref<EntityCard> card;
  Ref<LocalizationComponent> limit;
  Ref<ResourceElement> award;  // that comes with it
  Ref<Button> hintButton;      // of what can't stand here
  // Points into the game's tables and isn't owned; null until Fill has found it.
  const EntityData* entityData = nullptr;
  // Settled in Fill and passed on when buying, so the price shown is also the price asked.
  std::vector<Resource> price;
};

// Unlike an entity, a skin is bought at once through the promotion, with no placing.
class BingoShopSkinItem : public BingoShopItem {
 public:
  template <class Fields>
  void Describe(Fields& f) {
    BingoShopItem::Describe(f);
    f("card", card, Required);
  }

 private:
  void Fill() override;
  void OnBuy() override;

  Ref<EntityCard> card;
};

class BingoShopChestItem : public BingoShopItem {
 public:
  template <class Fields>
  void Describe(Fields& f) {
    BingoShopItem::Describe(f);
    f("title", title, Required);
    f("icon", icon, Required);
    f("awards", awardLayout, Required);
    f("award", awardSample, Required);
    f("free", freeLabel, Required);
    f("paid", paidLabel, Required);
    f("spinner", spinner, Required);
  }

 private:
  void Fill() override;
  void OnBuy() override;
  void UpdatePrice();
  // Static and given everything by value, so it can finish after the card is gone; item is then
  // null.
  static Routine AwaitChest(Ref<BingoShopChestItem> item, std::shared_ptr<BingoShopPromotion> promotion, int chestId);

  Ref<LocalizationComponent> title;
  Ref<Image> icon;
  Ref<SceneObject> awardLayout, freeLabel, paidLabel;
  Ref<ResourceElement> awardSample;
  Ref<WaitingSpinner> spinner;
};

// A pack of things, for money or for what the shop takes.
class BingoShopCurrencyItem : public BingoShopItem {
 public:
  template <class Fields>
  void Describe(Fields& f) {
    BingoShopItem::Describe(f);
    f("title", title, Required);
    f("image", imageLayout, Required);
    f("storePrice", storePrice, Required);
    f("storeLabel", storeLabel, Required);
    f("paid", paidLabel, Required);
    f("spinner", spinner, Required);
  }

 private:
  void Fill() override;
  void OnBuy() override;
  void FollowStore();
  void OnBillingReady();
  static void ShowBought(const BingoShopPromotion& promotion, const BingoShopOffer& offer, bool isOfStore,
                         const std::vector<Resource>& awards);

  Ref<LocalizationComponent> title;
  Ref<SceneObject> imageLayout, storeLabel, paidLabel;
  Ref<Label> storePrice;
  Ref<WaitingSpinner> spinner;
  const ActionData* actionData = nullptr;
};

// A page about one thing, with buttons to where it is to be had. One that leads nowhere now isn't shown.
class BingoShopHintTooltipPage : public PagedHintTooltipPage {
 public:
  Event<> OnStartTutorial;

  // The buttons keep a reference to the shop, which has to outlive the page.
  void SetData(BingoShopPromotion& shop, const TooltipPageData& data);

  template <class Fields>
  void Describe(Fields& f) {
    PagedHintTooltipPage::Describe(f);
    // None of these five is required: the layout of a page may lack a button, and Lead then skips
    // it.
    f("chest", chestButton);
    f("currency", currencyButton);
    f("entity", entityButton);
    f("craft", craftEntityButton);
    f("makers", entityTitleTextField);
  }

 private:
  using Plan = std::function<std::shared_ptr<BaseTutorial>()>;
  void Lead(const Ref<Button>& button, Plan plan);

  Ref<Button> chestButton, currencyButton, entityButton, craftEntityButton;
  Ref<LocalizationComponent> entityTitleTextField;
};

// Says where the currencies come from.
class BingoShopHintTooltip : public PagedHintTooltip {
 public:
  std::function<void()> OnRead;  // it closes, and the player doesn't follow it

  using PagedHintTooltip::Init;
  // Without the using above, this overload would hide the base's Init, which it calls itself.
  void Init(BingoShopPromotion& shop, Button& openButton);
  void ShowBingo();
  void OnDestroy() override;
};

class BingoShopPromotionWindow : public PromotionWindow {
 public:
  // Chooses no page, and no tutorial follows when the tooltip closes, unlike at the first opening.
  void OnShowHint() { ShowHintTooltip({}, false); }
  void SetTutorial(IWindowStep& step, int id, TutorialStepInfo info) override;
  void UpdateItems();  // one that waited for another purchase may appear

  template <class Fields>
  void Describe(Fields& f) {
    PromotionWindow::Describe(f);
    f("title", title, Required);
    f("timer", timer, Required);
    f("items", itemLayout, Required);
    f("entity", entitySample, Required);
    f("skin", skinSample, Required);
    f("chest", chestSample, Required);
    f("currency", currencySample, Required);
    f("counters", counterLayout, Required);
    f("counter", counterSample, Required);
    f("hintButton", hintButton, Required);
    f("hintPlace", hintPlace, Required);
    f("hint", hintTemplate, Required);
  }

 private:
  void Fill() override;
  void TryCreateItem(const BingoShopOffer& offer);
  void ShowHintTooltip(std::optional<int> itemId, bool firstOpen);
  void PointAtOffer(IWindowStep& step, OfferType type, std::optional<int> id);
  const BingoShopItem& SampleOf(const BingoShopOffer& offer) const;

  Ref<LocalizationComponent> title;
  Ref<BaseTimer> timer;
  Ref<SceneObject> itemLayout, counterLayout, hintPlace;
  // The four card samples are patterns to be cloned; SampleOf picks one by the offer's type.
  Ref<BingoShopEntityItem> entitySample;
  Ref<BingoShopSkinItem> skinSample;
  Ref<BingoShopChestItem> chestSample;
  Ref<BingoShopCurrencyItem> currencySample;
  Ref<ResourceCounter> counterSample;
  Ref<Button> hintButton;
  std::string hintTemplate;
  // In the order of the shop's offers, without those left out; a tutorial takes the first that
  // fits.
  std::vector<Ref<BingoShopItem>> items;
};
