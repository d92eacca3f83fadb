#pragma once
#include "game/config/EntityData.h"
#include "game/config/EntityResource.h"
#include "game/features/promotions/PromotionWindows.h"
#include "game/features/promotions/SaleChain.h"
#include "game/profile/PriceTag.h"
#include "game/ui/ExtButton.h"
#include "game/ui/SmoothScroller.h"

// The button of an offer: its price, the old one crossed out, and a spinner while it is being bought.
struct BuyFace {
  Ref<ExtButton> button;
  Ref<Label> oldPrice;
  Ref<WaitingSpinner> spinner;

  void ShowOldPrice(const std::string& text);
  void SetBuying(bool isBuying);

  template <class Fields>
  void Describe(Fields& f) {
    f("button", button, Required);
    f("oldPrice", oldPrice);
    f("spinner", spinner, Required);
  }
};

// One offer: a picture, a name, a sign at the corner, and the button that buys it.
class SaleChainItemViewBase : public Component {
 public:
  void Init(const OfferData& offer, const std::string& imagePath);

  template <class Fields>
  void Describe(Fields& f) {
    f("image", imagePlaceHolder, Required);
    f("title", title, Required);
    f("discount", discountText);
    f("store", store, Required);
    f("gems", gems, Required);
    f("storePrice", storePrice, Required);
    f("gemPrice", gemPrice, Required);
  }

 protected:
  virtual void InitCommon(const OfferData& offer);
  virtual void OnBillingInitialized(const InAppBuy& action);

  Ref<LocalizationComponent> title;
  BuyFace store, gems;  // one of them is seen

 private:
  void Follow(BuyFace& face, IBuyAction& action);

  Ref<SceneObject> imagePlaceHolder;
  Ref<Label> discountText, storePrice;
  Ref<PriceTag> gemPrice;
};

// A line that names an offered building and how many of it there are.
class SaleChainDropListItem : public Component {
 public:
  static void AddMultiple(const std::vector<EntityResource>& entities, const SaleChainDropListItem& sample, SceneObject& parent);

  template <class Fields>
  void Describe(Fields& f) {
    f("name", ItemName, Required);
    f("count", Count, Required);
  }

 private:
  Ref<LocalizationComponent> ItemName, Count;
};

// It also says what the offer gives: amounts with the old ones, what a building yields, or the names of several.
class SaleChainItemView : public SaleChainItemViewBase {
 public:
  void ToggleTooltip();

  template <class Fields>
  void Describe(Fields& f) {
    SaleChainItemViewBase::Describe(f);
    f("benefit", benefitPanel, Required);
    f("benefitCount", benefitPanelCount, Required);
    f("benefitOldCount", benefitPanelOldCount, Required);
    f("benefits", multipleBenefitsPanel, Required);
    f("benefitViews", multipleBenefits, Required);
    f("info", dropInfo, Required);
    f("infoTime", dropInfoTime, Required);
    f("infoTitle", dropInfoTitle, Required);
    f("infoRow", dropInfoLayoutItemOriginal, Required);
    f("names", dropList, Required);
    f("namesRow", dropListItemOriginal, Required);
    f("help", helpButton, Required);
    f("plus", showResourcesWithPlus);
  }

 private:
  void InitCommon(const OfferData& offer) override;
  void OnBillingInitialized(const InAppBuy& action) override;
  bool ShowBenefits(const OfferData& offer);
  void ShowEntity(const EntityData& entity);
  void AddBonusItem(const ResourceRate& rate, const std::string& till);

  Ref<SceneObject> benefitPanel, multipleBenefitsPanel, dropInfo, dropInfoTime, dropList;
  Ref<Label> benefitPanelCount, benefitPanelOldCount;
  std::vector<Ref<ResourceElement>> multipleBenefits;
  Ref<LocalizationComponent> dropInfoTitle;
  Ref<ResourceElement> dropInfoLayoutItemOriginal;
  Ref<SaleChainDropListItem> dropListItemOriginal;
  Ref<Button> helpButton;
  bool showResourcesWithPlus = false;
  std::vector<EntityResource> offeredEntities;
};

// Below pages that can be swiped: how many there are, and which one is seen.
class SwipeDotController : public Component {
 public:
  void Init(HorizontalSwipeRect& swipeRect);

  template <class Fields>
  void Describe(Fields& f) {
    f("sample", swipeDotOriginal, Required);
  }

 private:
  void SetSelected(int index);

  Ref<Toggle> swipeDotOriginal;
  std::vector<Ref<Toggle>> dots;
  Ref<HorizontalSwipeRect> swipeRect;
};

class SaleChainPromotionWindow : public PromotionWindow {
 public:
  template <class Fields>
  void Describe(Fields& f) {
    PromotionWindow::Describe(f);
    f("timer", timer, Required);
    f("timerPanel", timerPanel, Required);
    f("title", windowTitle, Required);
    f("pageSample", pageOriginal, Required);
    f("item", itemOriginal, Required);
    f("perPage", perPage);
    f("swipe", swipeRect, Required);
    f("dots", swipeDotController, Required);
  }

 private:
  void Fill() override;
  void AddCard(const OfferData& offer, SceneObject& page);

  Ref<BaseTimer> timer;
  Ref<SceneObject> timerPanel, pageOriginal;
  Ref<LocalizationComponent> windowTitle;
  Ref<SaleChainItemViewBase> itemOriginal;
  int perPage = 3;
  Ref<HorizontalSwipeRect> swipeRect;
  Ref<SwipeDotController> swipeDotController;
};
