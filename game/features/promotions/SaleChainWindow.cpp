/*
 * Builds the sale chain window: pages of offer cards, dots to move between them, and on each card
 * what the offer gives and the button that buys it. Fill clones a page and a card for the offers,
 * and each card's Init picks the store or the Brimbucks face and follows the state of the buy
 * action. The first Bought of any offer closes the window. Subscriptions are tied to the component
 * that makes them, while offers and actions belong to the promotion and are held here by Ref.
 */
#include "game/features/promotions/SaleChainWindow.h"

#include "game/assets/ResourcesManager.h"
#include "game/base/AtStart.h"
#include "game/city/tooltips/YieldPanels.h"
#include "game/config/Localization.h"
#include "game/config/TimeFormatter.h"
#include "game/features/promotions/PromotionUiPathsResolver.h"
#include "game/profile/CurrencyCounter.h"
#include "game/ui/HintPanels.h"
#include "game/ui/RegisterWindow.h"

using enum PromotionStatus;

namespace {

// The first loot of a kind that can be had only for a while says until when.
std::string TillOf(const EntityData& entity, const ResourceType& kind) {
  // Expects a building: ShowEntity has checked buildingData before it asks.
  auto& productions = entity.buildingData->productions;
  // With several productions a date could belong to just one of them, so none is given.
  if (productions.size() != 1) return "";
  for (auto& loot : productions.begin()->second.Outcoming()) {
    if (loot.resource.Kind() != kind || !(loot.Promoted() || loot.dateFinishUtc)) continue;
    auto end = PromotionsController::Current()->EndOf(loot);
    return end ? " " + Localization::GetTillDate(*end) : "";
  }
  return "";
}

}  // namespace

void BuyFace::ShowOldPrice(const std::string& text) {
  // The label is optional in the prefab, so both methods have to do without it.
  if (!oldPrice) return;
  oldPrice->SetText(text);
  oldPrice->Object().SetActive(!text.empty());
}

void BuyFace::SetBuying(bool isBuying) {
  spinner->SetWaiting(isBuying);
  // The text itself is kept while the spinner turns, so the old price comes back if the purchase
  // comes to nothing.
  if (oldPrice) oldPrice->Object().SetActive(!isBuying && !oldPrice->GetText().empty());
}

void SaleChainItemViewBase::Init(const OfferData& offer, const std::string& imagePath) {
  auto* inApp = dynamic_cast<InAppBuy*>(offer.BuyAction.get());
  auto* forGems = dynamic_cast<BrimbacksBuy*>(offer.BuyAction.get());
  // Checked before anything is instantiated, so an unknown kind of action leaves the card
  // untouched.
  if (!inApp && !forGems) return Report::Error("view.Init for parameter not implemented: " + imagePath);
  ResourcesManager::Instance()->TryInstantiateTemplate(imagePath, imagePlaceHolder.Get(), true);
  InitCommon(offer);
  store.button->Object().SetActive(inApp);
  gems.button->Object().SetActive(forGems);
  auto& face = inApp ? store : gems;
  // Clears whatever the cloned sample had. A store offer gets its old price only once billing
  // knows the products.
  face.ShowOldPrice("");
  if (forGems) {
    gemPrice->SetPrice({AwardType::cash, forGems->OfferValue});
    if (forGems->StoreValue) face.ShowOldPrice(std::to_string(*forGems->StoreValue));
  }
  // A card that can't be bought gets neither a click handler nor a state to follow.
  if (!offer.IsAvailable()) return face.button->SetInteractable(false);
  // A Ref, because the promotion may end and take the action with it while the card still stands.
  face.button->OnClick.On(this, [action = Ref(offer.BuyAction.get())] {
    if (action) action->Execute();
  });
  if (forGems) return Follow(face, *forGems);
  // The spinner bridges the time until prices are known. Follow then receives the current state at
  // once, and Idle takes the spinner away.
  face.SetBuying(true);
  auto onReady = [this, action = Ref(inApp)] {
    if (!action) return;
    OnBillingInitialized(*action);
    Follow(store, *action);
  };
  BillingController::Instance().InitializedObservable().On(this, onReady, {}, [](std::exception_ptr) {});
}

void SaleChainItemViewBase::Follow(BuyFace& face, IBuyAction& action) {
  // The face is a member of this card and the subscription ends with the card, so the captured
  // reference stays valid.
  action.State().On(this, [&face](BuyState now) { face.SetBuying(now == BuyState::Buying); });
}

void SaleChainItemViewBase::OnBillingInitialized(const InAppBuy& action) {
  auto* product = BillingController::Instance().GetProduct(action.InAppProductId);
  storePrice->SetText(product ? product->priceText : "");
}

void SaleChainItemViewBase::InitCommon(const OfferData& offer) {
  if (discountText) {
    auto text = offer.GetDiscountText();
    // The parent is switched, so that the sign around the text goes as well.
    discountText->Object().Parent()->SetActive(!text.empty());
    discountText->SetText(text);
  }
  // Leaves the title alone without a key; SaleChainItemView may then put a building's name there.
  if (offer.TitleLocKey.empty()) return;
  title->SetAsFunc(
      [key = offer.TitleLocKey, count = offer.Awards.empty() ? 0 : offer.Awards[0].count] { return Localization::LocEx(key, count); });
}

void SaleChainDropListItem::AddMultiple(const std::vector<EntityResource>& entities, const SaleChainDropListItem& sample,
                                        SceneObject& parent) {
  for (auto& entity : entities) {
    // Without data there is no name to show.
    if (!entity.entityData) continue;
    auto& line = *sample.Object().CloneInto(&parent).Find<SaleChainDropListItem>();
    line.Object().SetActive(true);
    line.ItemName->SetAsLangKey(Localization::GetEntityNameTag(entity.entityData->id));
    // One building needs no number: a count of 1 hides the label, a count of 3 reads "x3".
    line.Count->Object().SetActive(entity.count > 1);
    line.Count->SetAsFunc([count = entity.count] { return fmt::format("x{}", count); });
  }
}

void SaleChainItemView::OnBillingInitialized(const InAppBuy& action) {
  SaleChainItemViewBase::OnBillingInitialized(action);
  // Without an old product, or if billing doesn't know it, the text is empty and ShowOldPrice
  // hides the label.
  auto* old = action.OriginalInAppProductId.empty() ? nullptr : BillingController::Instance().GetProduct(action.OriginalInAppProductId);
  store.ShowOldPrice(old ? old->priceText : "");
}

void SaleChainItemView::InitCommon(const OfferData& offer) {
  SaleChainItemViewBase::InitCommon(offer);
  // All panels start hidden, and the steps below open the one that fits. Amounts come first, then
  // a single building, then a list of names, so an offer with both cash and a building shows the
  // cash.
  for (auto* panel : {&benefitPanel, &multipleBenefitsPanel, &dropInfo, &dropList}) (*panel)->SetActive(false);
  // Kept in a member, because the tooltip needs the list long after Init has returned.
  offeredEntities = EntityResource::GetEntitiesFrom(offer.Awards);
  helpButton->Object().SetActive(!offeredEntities.empty());
  helpButton->OnClick.On(this, &SaleChainItemView::ToggleTooltip);
  if (ShowBenefits(offer)) return;
  if (offeredEntities.size() == 1 && offeredEntities[0].entityData) {
    auto& entity = *offeredEntities[0].entityData;
    if (offer.TitleLocKey.empty()) title->SetAsLangKey(Localization::GetEntityNameTag(entity.id));
    return ShowEntity(entity);
  }
  SaleChainDropListItem::AddMultiple(offeredEntities, *dropListItemOriginal, *dropList);
  dropList->SetActive(true);
}

// A single amount is shown large, beside what it was before. Several stand in a row.
bool SaleChainItemView::ShowBenefits(const OfferData& offer) {
  std::vector<Resource> benefits;
  // Whatever isn't a building or decoration counts as an amount.
  std::ranges::copy_if(offer.Awards, std::back_inserter(benefits), [](auto& award) { return !EntityResource::From(award); });
  if (benefits.empty()) return false;
  if (benefits.size() == 1) {
    // Matched by type alone: 1500 cash now stands beside 1000 cash in the old awards. If the type
    // is missing there, the old count is hidden.
    auto old = std::ranges::find(offer.OldAwards, benefits[0].type, &Resource::type);
    benefitPanel->SetActive(true);
    benefitPanelCount->SetText(ChangingCounter::Format(benefits[0].count));
    benefitPanelOldCount->Object().SetActive(old != offer.OldAwards.end());
    if (old != offer.OldAwards.end()) benefitPanelOldCount->SetText(ChangingCounter::Format(old->count));
    return true;
  }
  multipleBenefitsPanel->SetActive(true);
  for (size_t i = 0; i < multipleBenefits.size(); ++i) {
    // The views are a fixed set from the prefab. With three views and two amounts the third is
    // hidden.
    multipleBenefits[i]->Object().SetActive(i < benefits.size());
    if (i < benefits.size()) multipleBenefits[i]->Init(benefits[i], ResourceElementType::small);
  }
  return true;
}

void SaleChainItemView::ShowEntity(const EntityData& entity) {
  if (entity.decorData) {
    // Returns with dropInfo still hidden, as there is no bonus to tell of.
    if (!entity.decorData->bonusData) return;
    dropInfo->SetActive(true);
    dropInfoTime->SetActive(true);
    return dropInfoTitle->SetAsFunc(
        [percent = entity.decorData->bonusData->percent] { return Localization::LocEx("#DECOR_BONUS_MOBILE", percent); });
  }
  if (!entity.buildingData) return;
  auto yield = BuildingYield::Of(entity);
  for (auto& rate : yield.rates) AddBonusItem(rate, TillOf(entity, rate.resourceType));
  // Opened for rates or a time, whichever there is, so a building with neither shows no empty
  // panel.
  dropInfo->SetActive(!yield.rates.empty() || yield.time);
  dropInfoTime->SetActive(yield.time.has_value());
  if (yield.time)
    dropInfoTitle->SetAsFunc([time = *yield.time] { return TimeFormatter::StaticTimeToString(time, StaticTimeFormat::SHORT); });
}

void SaleChainItemView::AddBonusItem(const ResourceRate& rate, const std::string& till) {
  auto& row = ResourceElement::Create(rate, *dropInfoLayoutItemOriginal, *dropInfo);
  row.Object().SetActive(true);
  row.Object().FindInChildren<Label>()->SetText((showResourcesWithPlus ? "+" : "") + rate.rate.ToString() + till);
  // Each new row lands behind the time, so the time is moved to the end again.
  dropInfoTime->SetAsLastSibling();
}

void SaleChainItemView::ToggleTooltip() {
  auto* tooltip =
      ResourcesManager::Instance()->InstantiateTemplate<ProfitTooltip>("Prefabs/UI/Tooltips/ProfitTooltip", &helpButton->Object());
  if (!tooltip) return;
  StandAbove(*tooltip, helpButton->Object());
  // Relies on InitCommon having filled offeredEntities; the button is hidden while that list is
  // empty.
  tooltip->Init(offeredEntities, {helpButton.Get()});
  tooltip->SetClickOutsideClosesTooltip(true);
}

void SwipeDotController::Init(HorizontalSwipeRect& pages) {
  swipeRect = &pages;
  // Counted once, so the pages must exist before this is called.
  size_t count = pages.Content()->Object().ChildList().size();
  Object().SetActive(count > 1);
  for (size_t i = 0; i < count; ++i) {
    auto& dot = *swipeDotOriginal->Object().CloneInto(&Object()).Find<Toggle>();
    dot.Object().SetActive(true);
    // Set without an event, or the handler would start a scroll while the dots are being built.
    dot.SetWithoutEvent(i == 0);
    // The new value is ignored on purpose: a click on the lit dot would turn it off, and
    // SetSelected lights it again.
    dot.OnValueChanged.On(this, [this, i](bool) {
      SetSelected(int(i));
      swipeRect->SmoothScrollTo(int(i));
    });
    dots.push_back(&dot);
  }
  // The other direction: a swipe moves the light without a click.
  pages.CurrentItemChangeObservable().On(this, &SwipeDotController::SetSelected);
}

void SwipeDotController::SetSelected(int index) {
  // Setting the toggles silently keeps the handlers from calling back into this method.
  for (size_t i = 0; i < dots.size(); ++i) dots[i]->SetWithoutEvent(int(i) == index);
}

void SaleChainPromotionWindow::Fill() {
  auto& chain = Shown<SaleChainPromotion>();
  windowTitle->SetAsLangKey(chain.HeaderKey);
  timerPanel->SetActive(false);
  TakeUp();
  // A promotion that hasn't started or is over gets its title but no timer and no cards.
  if (promotion->Status() != started) return;
  timerPanel->SetActive(promotion->Timer() != nullptr);
  if (promotion->Timer()) timer->SetTimer(promotion->Timer());
  SceneObject* page = nullptr;
  int count = 0;
  bool showsAll = !dynamic_cast<SaleChainItemView*>(itemOriginal.Get());  // a simpler card is grey when it can't be had
  for (auto& offer : chain.Offers()) {
    if (!offer->IsAvailable() && !showsAll) continue;
    // Counts only the cards shown, so skipped offers leave no holes. With perPage 3 and seven
    // cards, pages begin at 0, 3 and 6. The first pass always makes a page, so page is set before
    // AddCard; perPage must be at least 1.
    if (count++ % perPage == 0) {
      page = &pageOriginal->CloneInto(&swipeRect->Content()->Object());
      page->SetActive(true);
    }
    AddCard(*offer, *page);
  }
  // Three cards on a page of three need no scrolling; the fourth turns it on.
  swipeRect->Object().Find<ScrollView>()->SetEnabled(count > perPage);
  swipeDotController->Init(*swipeRect);
}

void SaleChainPromotionWindow::AddCard(const OfferData& offer, SceneObject& page) {
  auto& card = *itemOriginal->Object().CloneInto(&page).Find<SaleChainItemViewBase>();
  card.Object().SetActive(true);
  auto isBought = [](BuyState state) { return state == BuyState::Bought; };
  // The current state is skipped, so only a purchase completed from now on closes the window, and
  // First makes it close once.
  offer.BuyAction->State().SkipCurrent().Where(isBought).First().On(this, [this] { Close(); });
  card.Init(offer, PromotionUiPathsResolver::GetContentResourcePath(promotion->Type, offer.ImageTemplateName));
}

static const AtStart components([] {
  ComponentClass::Register<SaleChainItemViewBase>("SaleChainItemViewBase");
  // Extends names the base class, by which AddCard looks for the card in the clone whichever of
  // the two kinds the prefab has.
  ComponentClass::Register<SaleChainItemView>("SaleChainItemView").Extends<SaleChainItemViewBase>();
  ComponentClass::Register<SaleChainDropListItem>("SaleChainDropListItem");
  ComponentClass::Register<SwipeDotController>("SwipeDots");
  RegisterWindow<SaleChainPromotionWindow>("SaleChainWindow");
});
