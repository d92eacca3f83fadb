/*
 * Shows the scratch card promotion in its window and passes the player's taps on to it. Fill
 * subscribes to the promotion and makes a card panel, whose front lists the prizes and whose back
 * holds the fields to scratch. A tap or a rub on a field goes to the promotion, whose event makes
 * Refresh set progress, buttons and price anew. When a bought card arrives the panel flips, and
 * InitSide picks the side by whether a card is in hand. The hint leads to other promotions and
 * buildings that bring more cards.
 */
#include "game/features/promotions/ScratchCardWindow.h"

#include "engine/input/EventSystem.h"
#include "engine/input/Input.h"
#include "game/assets/ResourcesManager.h"
#include "game/base/AtStart.h"
#include "game/city/tooltips/YieldPanels.h"
#include "game/config/EntityData.h"
#include "game/config/EntityResource.h"
#include "game/config/HintTextFactory.h"
#include "game/config/Localization.h"
#include "game/config/Production.h"
#include "game/features/tutorials/TutorialEntry.h"
#include "game/features/tutorials/scripts/ResourceTutorial.h"
#include "game/profile/CurrencyCounter.h"
#include "game/ui/ITutorials.h"
#include "game/ui/IconsManager.h"
#include "game/ui/RegisterWindow.h"
#include "game/ui/WindowManager.h"

// Items and skins are looked up by the whole resource, other awards by their type alone.
static void ShowLarge(Image& image, const Resource& award) {
  if (award.Kind().IsItemOrSkin()) IconsManager::SetResourceToIcon(&image, award);
  else IconsManager::SetIconToImageBig(&image, award.type);
}

void AwardItem::Init(const LotteryAward& award) {
  // The number appears from two upwards: an award of 5 shows it, an award of 1 is the icon alone.
  bool isMore = award.Award && award.Award->count > 1;
  if (award.Award) ShowLarge(*icon, *award.Award);
  count->Object().SetActive(isMore);
  if (isMore) count->SetText(ChangingCounter::Format(award.Award->count));
  receivedIcon->SetActive(award.Received);
}

// The first award of the pool is the main prize and gets the large picture; the others become
// copies of the template. A pool of 10 makes 9 copies. They are added to what the layout holds, so
// this is meant for a fresh panel.
void BuyCardSide::Init(const ScratchCardPromotion& promotion) {
  auto& pool = promotion.Lottery().AwardsPool;
  if (pool.empty() || !pool.front().Award) return;
  for (size_t i = 1; i < pool.size(); ++i) {
    auto& copy = awardItemTemplate->Object().CloneInto(layout.Get());
    copy.SetActive(true);
    copy.Find<AwardItem>()->Init(pool[i]);
  }
  auto& prize = *pool.front().Award;
  auto entity = EntityResource::From(prize);
  entityData = entity ? entity->entityData : nullptr;
  ShowLarge(*entityIcon, prize);
  // The function keeps its own copy of the prize, because the pool it comes from is replaced when
  // a new card arrives.
  entityName->SetAsFunc([award = prize] { return Localization::GetResourceLoc(award.Kind(), award.count); });
  entityReceivedIcon->SetActive(pool.front().Received);
  // ShowEntityHint reads the entity data without a check and relies on the button being hidden
  // when there is none.
  entityHintButton->Object().SetActive(entityData && entityData->buildingData);
  entityHintButton->OnClick.SetListener(this, &BuyCardSide::ShowEntityHint);
}

// Beside its button, and above everything else in the window.
template <class Hint>
static Hint* CreateHint(const std::string& path, Button& button) {
  auto* hint = ResourcesManager::Instance()->InstantiateTemplate<Hint>(path, &button.Object());
  // The button must lie within a BaseWindow, which becomes the parent of the hint. The callers
  // check for a hint that could not be made.
  if (hint) hint->Object().SetParent(&button.Object().FindInParents<BaseWindow>()->Object());
  return hint;
}

void BuyCardSide::ShowEntityHint() {
  if (auto* hint = CreateHint<DropTooltip>(entityDropTooltipTemplate, *entityHintButton)) hint->Init(*entityData, {entityHintButton.Get()});
}

// A slot that is already scratched, as after a restart, starts without a sticker. A covered
// jackpot shows the jackpot background and the jackpot sticker, and neither of the plain ones.
void AwardSlot::Init(ScratchCardPromotion& of, const ScratchCardSlot& slot) {
  promotion = &of;
  id = slot.Id;
  isScratched = slot.Scratched;
  defaultBg->SetActive(!slot.Jackpot);
  jackpotBg->SetActive(slot.Jackpot);
  defaultImage->Object().SetActive(slot.Award.has_value());
  emptyImage->SetActive(!slot.Award);
  if (slot.Award) ShowLarge(*defaultImage, *slot.Award);
  bool isMore = slot.Award && slot.Award->count > 1;
  countPanel->SetActive(isMore);
  if (isMore) count->SetText("+" + ChangingCounter::Format(slot.Award->count));
  sticker->SetActive(!slot.Scratched && !slot.Jackpot);
  jackpotSticker->SetActive(!slot.Scratched && slot.Jackpot);
  Object().Find<Button>()->OnClick.SetListener(this, &AwardSlot::Scratch);
}

void AwardSlot::Scratch() {
  // One field can get a click and several rubs. A finger that enters and leaves it calls this
  // twice, and the flag lets the first call through; the promotion would report the second as an
  // error.
  if (!promotion || std::exchange(isScratched, true)) return;
  Object().Find<AnimationStates>()->SetTrigger("Scratch");
  promotion->Scratch(id);
}

// A mouse that only passes by scratches nothing.
void AwardSlot::Rub(const PointerEvent& event) {
  // A press that has moved no further than the drag threshold is left to the button's click.
  bool isRubbing = !Input::Touches().empty() && glm::distance(event.position, event.pressPosition) > EventSystem::DragThreshold();
  if (isRubbing) Scratch();
}

void ScratchCardSide::Init(ScratchCardPromotion& promotion) {
  // Needs a card in hand, which InitSide has checked.
  auto& card = *promotion.Card();
  for (size_t i = 0; i < slots.size(); ++i) {
    // The template has a fixed number of fields. With 9 fields and a card of 6 slots the last
    // three are hidden; there must be at least as many fields as slots, or the player couldn't
    // reach the rest.
    slots[i]->Object().SetActive(i < card.Slots.size());
    if (i < card.Slots.size()) slots[i]->Init(promotion, card.Slots[i]);
  }
}

void ScratchCardPanel::Init(ScratchCardPromotion& of) {
  promotion = &of;
  InitSide();
}

void ScratchCardPanel::InitSide() {
  // The promotion is set by Init, and until then there is no side to choose.
  if (!promotion) return;
  // Asked anew at each call, so that the call in the middle of a flip already finds the new card.
  bool isHeld = promotion->Card();
  buyCardSide->Object().SetActive(!isHeld);
  scratchCardSide->Object().SetActive(isHeld);
  if (isHeld) scratchCardSide->Init(*promotion);
  else buyCardSide->Init(*promotion);
}

void ScratchCardHint::Init(const ScratchCardPromotion& promotion, Button& button) {
  Init({&button});
  Lead(promotion.SaleChainPromotionId, *fromSalePanel, *fromSaleTutorButton);
  Lead(promotion.QuestChainPromotionId, *fromQuestChainPanel, *fromQuestChainTutorButton);
  // The price must be an item. The window shows the button for this hint under the same condition.
  int itemId = *promotion.Lottery().CardPrice->id;
  bool isMade = !HintTextFactory::GetMakersHint(itemId).empty();
  fromEntityPanel->SetActive(isMade);
  // Without makers the panel is hidden, so its text and button need no setting up.
  if (!isMade) return;
  fromEntity->SetAsFunc([itemId] { return HintTextFactory::GetMakersHint(itemId); });
  fromEntityTutorButton->OnClick.On(this, [itemId] {  // to one of these buildings, though a workshop may make it, too
    StartTutorialAtOnce([itemId] { return std::make_shared<ResourceTutorial>(ItemResourceType(itemId), true); });
  });
}

// Only to what is on offer now.
void ScratchCardHint::Lead(int promotionId, SceneObject& panel, Button& button) {
  auto* other = PromotionsController::Current()->GetPromotionById(promotionId);
  panel.SetActive(other && other->IsActive());
  button.OnClick.On(this, [promotionId] {
    // Looked up again at the tap, because the promotion may have gone since the hint was opened.
    auto* goal = PromotionsController::Current()->GetPromotionById(promotionId);
    if (goal) Windows().OpenWindowOnTop(goal->WindowTemplatePath(), goal->shared_from_this(), true);
  });
}

std::string ScratchCardPromotionWindow::GetWindowTemplatePath(const std::string& prefix) {
  // The prefix picks the look: "Spring" would give
  // Prefabs/UI/Windows/Promotions/ScratchCard/Spring/MainWindow.
  return "Prefabs/UI/Windows/Promotions/ScratchCard/" + prefix + "/MainWindow";
}

void ScratchCardPromotionWindow::Fill() {
  TakeUp();
  auto& cards = Cards();
  auto& lottery = cards.Lottery();
  title->SetAsLangKey(cards.HeaderKey);
  timerPanel->SetActive(bool(cards.Timer()));
  if (cards.Timer()) timer->SetTimer(cards.Timer());
  resourceCounter->Object().SetActive(lottery.CardPrice.has_value());
  if (lottery.CardPrice) resourceCounter->Init(lottery.CardPrice->Kind(), false);
  if (!lottery.AwardsPool.empty() && lottery.AwardsPool.front().Award)
    IconsManager::SetResourceToIcon(prize.Get(), *lottery.AwardsPool.front().Award);
  hintButton->Object().SetActive(lottery.CardPrice && lottery.CardPrice->IsItem());
  hintButton->OnClick.On(this, &ScratchCardPromotionWindow::ShowHint);
  buyButton->OnClick.On(this, &ScratchCardPromotionWindow::Buy);
  receiveButton->OnClick.On(this, &ScratchCardPromotionWindow::Receive);
  cards.CardBought.On(this, [this] {
    Refresh();
    // The flip begins when the card is already in the promotion, so InitSide turns up its back.
    card->Flip();
  });
  cards.OnScratch.On(this, &ScratchCardPromotionWindow::Refresh);
  // The subject passes on its current value at once, which also makes the first Refresh. Once the
  // window starts to close, changes no longer reach it.
  cards.Buying().TakeUntil(StartCloseObservable()).On(this, [this](bool isBuying) {
    spinner->SetWaiting(isBuying);
    buyButton->SetInteractable(!isBuying);
    Refresh();
  });
  MakeCard();
}

// Awards that have been drawn count once they are scratched. A card can be left only when it has been handed in, but the window never
// stays without a button.
void ScratchCardPromotionWindow::Refresh() {
  auto& lottery = Cards().Lottery();
  auto* held = Cards().Card();
  bool isBuying = Cards().Buying(), isOpen = held && held->IsOpen();
  // With 10 awards, 4 of them drawn and 2 of those still covered on the card in hand, the player
  // sees 2 / 10 and a bar at 0.2. Scratching raises the number without a word from the server.
  int all = int(lottery.AwardsPool.size()), won = lottery.ReceivedCount() - (held ? held->CoveredAwards() : 0);
  cardProgressBar->SetValue(all > 0 ? float(won) / float(all) : 0);
  cardProgress->SetText(fmt::format("{} / {}", won, all));
  closeButton->SetActive(!held);
  coveredPanel->SetActive(held && !isOpen);
  // Hidden during a purchase, which hands in the open card itself; otherwise the same card could
  // be handed in from two places.
  receiveButton->Object().SetActive(isOpen && !isBuying);
  // When the pool is used up, an open card can be received but no other one bought.
  buyButton->Object().SetActive(!lottery.IsEmpty() && (!held || isOpen));
  bool hasPrice = lottery.CardPrice && lottery.FreeCardsLeft == 0;
  price->Object().SetActive(hasPrice && !isBuying);
  if (hasPrice) price->SetPrice(*lottery.CardPrice);
  freeTag->SetActive(lottery.FreeCardsLeft > 0 && !isBuying);
}

void ScratchCardPromotionWindow::MakeCard() {
  if (card) card->Object().Destroy();
  // The copy is placed beside the template, which stays untouched for the next card.
  auto& copy = cardTemplate->Object().CloneInto(cardTemplate->Object().Parent());
  copy.SetActive(true);
  card = copy.Find<ScratchCardPanel>();
  card->Init(Cards());
}

void ScratchCardPromotionWindow::Buy() {
  if (Cards().Card()) MakeCard();
  // The callback refreshes after success and failure alike. The new card comes later, through
  // CardBought.
  Cards().BuyCard({this, [this](bool) { Refresh(); }});
}

void ScratchCardPromotionWindow::Receive() {
  // Handing in the last card can finish the promotion, so this copy holds on to it until the
  // window has been closed.
  auto kept = promotion;
  Cards().ReceiveCardAwards();
  Close();
}

void ScratchCardPromotionWindow::ShowHint() {
  if (auto* hint = CreateHint<ScratchCardHint>(hintTooltipTemplate, *hintButton)) hint->Init(Cards(), *hintButton);
}

// Whoever lacks the price of a card is shown where it comes from.
void ScratchCardPromotionWindow::SetTutorial(IWindowStep& step, int, TutorialStepInfo) {
  if (hintButton->Object().IsActive()) ShowHint();
  // Finished even when there is no hint to show, so that the tutorial doesn't wait here.
  step.Finish();
}

static const AtStart components([] {
  ComponentClass::Register<AwardItem>("ScratchCardAward");
  ComponentClass::Register<BuyCardSide>("BuyCardSide");
  ComponentClass::Register<AwardSlot>("AwardSlot");
  ComponentClass::Register<ScratchCardSide>("ScratchCardSide");
  // The method is registered by name because the card's animation calls it.
  ComponentClass::Register<ScratchCardPanel>("ScratchCardPanel").Operation("InitSide", &ScratchCardPanel::InitSide).NeedsCall("InitSide");
  ComponentClass::Register<ScratchCardHint>("ScratchCardHint").Extends<TooltipPanel>();
  ComponentClass::Register<ScratchCardPromotionButton>("ScratchCardPromotionButton").Extends<PromotionButton>();
  RegisterWindow<ScratchCardPromotionWindow>("ScratchCardWindow");
});
