/*
 * Declares the scratch card window and the components its templates are built from. The window
 * owns the current copy of the card panel, which switches between a side for buying and a side for
 * scratching, and these fill their award icons and fields from the promotion. Describe ties the
 * members of each component to names in the template, and Init then fills them with the
 * promotion's data. State lives in the promotion; the components keep little more than references
 * and what they need for a tap.
 */
#pragma once
#include "engine/input/PointerHandlers.h"
#include "game/features/promotions/PromotionWindows.h"
#include "game/features/promotions/ScratchCardPromotion.h"
#include "game/profile/PriceTag.h"
#include "game/ui/ExtButton.h"
#include "game/ui/TooltipPanel.h"

struct EntityData;

// An award on the card's front.
class AwardItem : public Component {
 public:
  void Init(const LotteryAward& award);

  template <class Fields>
  void Describe(Fields& f) {
    f("icon", icon, Required);
    f("count", count, Required);
    f("received", receivedIcon, Required);
  }

 private:
  Ref<Image> icon;
  Ref<Label> count;
  Ref<SceneObject> receivedIcon;
};

// The front: what can be won, and the main prize.
class BuyCardSide : public Component {
 public:
  void Init(const ScratchCardPromotion& promotion);
  // Init must have found a building in the main prize, since the tooltip is filled from it.
  void ShowEntityHint();

  template <class Fields>
  void Describe(Fields& f) {
    f("award", awardItemTemplate, Required);
    f("layout", layout, Required);
    f("hint", entityDropTooltipTemplate, Required);
    f("entityIcon", entityIcon, Required);
    f("entityName", entityName, Required);
    f("entityReceived", entityReceivedIcon, Required);
    f("entityHintButton", entityHintButton, Required);
  }

 private:
  // The path of a template, not an object in the scene: the tooltip is made when the player asks
  // for it.
  std::string entityDropTooltipTemplate;
  // Null when the prize is no entity, and until Init has run.
  const EntityData* entityData = nullptr;  // of the main prize
  // Copied into the layout for the awards after the first.
  Ref<AwardItem> awardItemTemplate;
  Ref<SceneObject> layout, entityReceivedIcon;
  Ref<Image> entityIcon;
  Ref<LocalizationComponent> entityName;
  Ref<Button> entityHintButton;
};

// A field to be scratched: a button with an animation. A finger that rubs across several does it, too.
class AwardSlot : public Component, public HoverHandler {
 public:
  void Init(ScratchCardPromotion& promotion, const ScratchCardSlot& slot);
  void Scratch();
  // Entering alone would miss the field on which the finger was put down, as the pointer is still
  // too near to its starting point there. Leaving that field catches it.
  void OnPointerEnter(const PointerEvent& event) override { Rub(event); }
  void OnPointerExit(const PointerEvent& event) override { Rub(event); }

  template <class Fields>
  void Describe(Fields& f) {
    f("background", defaultBg, Required);
    f("jackpotBackground", jackpotBg, Required);
    f("image", defaultImage, Required);
    f("emptyImage", emptyImage, Required);
    f("count", count, Required);
    f("countPanel", countPanel, Required);
    f("sticker", sticker, Required);
    f("jackpotSticker", jackpotSticker, Required);
  }

 private:
  void Rub(const PointerEvent& event);

  // Empty until Init, and until then a scratch does nothing.
  Ref<ScratchCardPromotion> promotion;
  // The slot's position on the card, which the promotion takes as an index.
  int id = 0;
  // Kept here as well as in the promotion, to drop the repeated calls that rubbing brings.
  bool isScratched = false;
  Ref<SceneObject> defaultBg, jackpotBg, emptyImage, countPanel, sticker, jackpotSticker;
  Ref<Image> defaultImage;
  Ref<Label> count;
};

// The back: the card in the player's hand.
class ScratchCardSide : public Component {
 public:
  // The promotion must have a card in hand.
  void Init(ScratchCardPromotion& promotion);

  template <class Fields>
  void Describe(Fields& f) {
    f("slots", slots, Required);
  }

 private:
  // The order matters: the first field shows the card's first slot, and so on.
  std::vector<Ref<AwardSlot>> slots;
};

// The card, which turns over when a new one has come. Its animation calls InitSide when only its edge can be seen.
class ScratchCardPanel : public Component {
 public:
  void Init(ScratchCardPromotion& promotion);
  // Shows the back if the promotion has a card at that moment, and the front if not.
  void InitSide();
  // Starts the animation and changes nothing else; the sides are switched by its call to InitSide.
  void Flip() { Object().Find<AnimationStates>()->SetTrigger("Flip"); }

  template <class Fields>
  void Describe(Fields& f) {
    f("buySide", buyCardSide, Required);
    f("scratchSide", scratchCardSide, Required);
  }

 private:
  Ref<ScratchCardPromotion> promotion;
  Ref<BuyCardSide> buyCardSide;
  Ref<ScratchCardSide> scratchCardSide;
};

// Where more cards come from.
class ScratchCardHint : public TooltipPanel {
 public:
  using TooltipPanel::Init;
  // Without the using declaration this overload would hide those of the base, and it calls one of
  // them for the button. The card price must be an item.
  void Init(const ScratchCardPromotion& promotion, Button& button);

  template <class Fields>
  void Describe(Fields& f) {
    f("buildings", fromEntity, Required);
    f("buildingsPanel", fromEntityPanel, Required);
    f("buildingsButton", fromEntityTutorButton, Required);
    f("salePanel", fromSalePanel, Required);
    f("saleButton", fromSaleTutorButton, Required);
    f("questsPanel", fromQuestChainPanel, Required);
    f("questsButton", fromQuestChainTutorButton, Required);
  }

 private:
  // Shows the panel if that promotion is active, and lets the button open its window.
  void Lead(int promotionId, SceneObject& panel, Button& button);

  Ref<LocalizationComponent> fromEntity;
  Ref<SceneObject> fromEntityPanel, fromSalePanel, fromQuestChainPanel;
  Ref<Button> fromEntityTutorButton, fromSaleTutorButton, fromQuestChainTutorButton;
};

// The window around the card: progress, price, timer and buttons. It follows the promotion's
// events and keeps no count of its own.
class ScratchCardPromotionWindow : public PromotionWindow {
 public:
  // Static, because the promotion asks for the path before there is a window.
  static std::string GetWindowTemplatePath(const std::string& prefix);

  void ShowHint();
  void SetTutorial(IWindowStep& step, int id, TutorialStepInfo info) override;

  template <class Fields>
  void Describe(Fields& f) {
    // Adds to the members that the base describes, which would be left out without this call.
    PromotionWindow::Describe(f);
    f("title", title, Required);
    f("timer", timer, Required);
    f("timerPanel", timerPanel, Required);
    f("resource", resourceCounter, Required);
    f("hintButton", hintButton, Required);
    f("hint", hintTooltipTemplate, Required);
    f("closeButton", closeButton, Required);
    f("card", cardTemplate, Required);
    f("progressBar", cardProgressBar, Required);
    f("progress", cardProgress, Required);
    f("prize", prize, Required);
    f("covered", coveredPanel, Required);
    f("receiveButton", receiveButton, Required);
    f("buyButton", buyButton, Required);
    f("spinner", spinner, Required);
    f("price", price, Required);
    f("free", freeTag, Required);
  }

 private:
  // Relies on the window being opened for a scratch card promotion.
  ScratchCardPromotion& Cards() const { return Shown<ScratchCardPromotion>(); }
  void Fill() override;
  // Works out every control from the promotion's present state, so it can follow any event, in any
  // order.
  void Refresh() override;
  void MakeCard();
  void Buy();
  void Receive();

  std::string hintTooltipTemplate;
  Ref<LocalizationComponent> title;
  Ref<PromotionWindowTimer> timer;
  Ref<SceneObject> timerPanel, closeButton, coveredPanel, freeTag;
  Ref<ResourceCounter> resourceCounter;
  // The template is only copied. The card is the copy on show, empty until the first MakeCard and
  // replaced by later ones.
  Ref<ScratchCardPanel> cardTemplate, card;
  Ref<Slider> cardProgressBar;
  Ref<Label> cardProgress;
  Ref<Image> prize;
  Ref<Button> hintButton, receiveButton, buyButton;
  Ref<WaitingSpinner> spinner;
  Ref<PriceTag> price;
};
