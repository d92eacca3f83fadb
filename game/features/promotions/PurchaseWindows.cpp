/*
 * Fills the store windows of promotions and follows a purchase from its button to its award.
 * Filling has two steps: Fill sets what the promotion itself knows and leaves the spinners
 * turning, and once the store is ready a second step adds prices and the true state of the
 * purchase. A sale of several packs leaves that second step to its items, which share one state:
 * while one pack is being bought, the others can't be. Awards that are given here come from a
 * routine kept by the profile, while the windows and items follow the same purchase just to change
 * their looks or to close.
 */
#include "game/features/promotions/PurchaseWindows.h"

#include "game/assets/ResourcesManager.h"
#include "game/base/AtStart.h"
#include "game/city/tooltips/YieldPanels.h"
#include "game/config/ActionData.h"
#include "game/config/BankDB.h"
#include "game/config/DataBaseController.h"
#include "game/config/EntityData.h"
#include "game/config/EntityResource.h"
#include "game/config/Localization.h"
#include "game/features/promotions/PromotionUiPathsResolver.h"
#include "game/features/purchases/BankItems.h"
#include "game/profile/CurrencyCounter.h"
#include "game/profile/ProfileController.h"
#include "game/ui/IconsManager.h"
#include "game/ui/RegisterWindow.h"

using enum PromotionStatus;

namespace {

BillingController& Billing() { return BillingController::Instance(); }

// Started on the profile controller and not on a window, so that a window that closes doesn't take
// the waiting routine with it. A status other than Success gives nothing.
Routine GiveWhatIsBought(RequestResult<PurchaseResult> result) {
  PurchaseResult bought = co_await result;
  if (bought.Status == PurchaseStatus::Success) AwardController::GiveInReach(bought.Resources);
}

}  // namespace

// FirstPaymentWindow and SpecialOfferPromotionWindow turn their spinners on before they call this.
// If the callback came at once and the spinner were set afterwards, the waiting look would
// overwrite the true state.
void PurchaseWindow::Fill() {
  timerPanel->SetActive(false);
  auto onReady = [this] {
    // TakeUp can change the status, so the check has to follow it. A promotion that isn't started
    // even then keeps its timer hidden, and OnBillingReady isn't called.
    TakeUp();
    if (promotion->Status() != started) return;
    timerPanel->SetActive(promotion->Timer() != nullptr);
    if (promotion->Timer()) timer->SetTimer(promotion->Timer());
    OnBillingReady();
  };
  // The empty handler takes a failed start of the store quietly: the window stays as it was
  // filled, with the timer hidden.
  Billing().InitializedObservable().On(this, onReady, {}, [](std::exception_ptr) {});
}

// Fits any number of awards to the places of the template. With three places and two awards the
// third place is hidden; with four awards the fourth isn't shown, and nothing is reported.
void PurchaseWindow::ShowRewards(const std::vector<Resource>& awards) {
  for (size_t i = 0; i < rewards.size(); ++i) {
    rewards[i]->Object().SetActive(i < awards.size());
    if (i < awards.size()) rewards[i]->Init(awards[i], ResourceElementType::small);
  }
}

// An empty id isn't looked up at all. Like a product that the store doesn't know, it gives an
// empty text, so callers can show the result without a check.
std::string PurchaseWindow::PriceOf(const std::string& productId) {
  auto* product = productId.empty() ? nullptr : Billing().GetProduct(productId);
  return product ? product->priceText : "";
}

void FirstPaymentWindow::Fill() {
  auto& offer = Shown<FirstPaymentPromotion>();
  discountText->Set({"#DISCOUNT_MINUS_TXT", offer.Discount});
  auto& awards = offer.ActionData->awards;
  // The large figure tells the first award alone, while the rows below it show them all. Without
  // awards the field is emptied, so that no text of the template remains.
  RewardField->SetText(awards.empty() ? "" : "+" + ChangingCounter::Format(awards[0].count));
  ShowRewards(awards);
  ButtonBuy->OnClick.On(this, &FirstPaymentWindow::Purchase);
  // Until the store is ready nobody can tell whether a purchase is already under way, so the
  // button waits.
  ButtonLoader->SetWaiting(true);
  PurchaseWindow::Fill();
}

void FirstPaymentWindow::OnBillingReady() {
  auto& action = *Shown<FirstPaymentPromotion>().ActionData;
  auto waiting = Billing().GetPurchaseResult(action.IAP());
  ButtonLoader->SetWaiting(Billing().IsUnderWay(action.IAP()));
  // A purchase that was begun before this window opened is followed as if it had been begun here.
  // This comes after the spinner is set from IsUnderWay, because AwaitPurchase turns it on again.
  if (waiting) Start(AwaitPurchase(this, *waiting));
  BigMoneyField->SetText(PriceOf(action.OldPrice()));
  MinorMoneyField->SetText(PriceOf(action.IAP()));
}

// Two routines wait for one result: that of the profile gives the award, that of the window
// handles the spinner. They are separate because the window may be gone before the answer comes.
void FirstPaymentWindow::Purchase() {
  auto result = Billing().InitiatePurchase(Shown<FirstPaymentPromotion>().ActionData->IAP(), false);
  ProfileController::Instance()->Start(GiveWhatIsBought(result));
  Start(AwaitPurchase(this, result));
}

// Whoever has paid, and waits for the payment to be confirmed, isn't asked for it again.
Routine FirstPaymentWindow::AwaitPurchase(Ref<FirstPaymentWindow> window, RequestResult<PurchaseResult> result) {
  window->ButtonLoader->SetWaiting(true);
  PurchaseResult bought = co_await result;
  // The window is tested after the wait, since it may have closed meanwhile. OtherError alone
  // stops the spinner; after other statuses, Success included, it goes on turning.
  if (window && bought.Status == PurchaseStatus::OtherError) window->ButtonLoader->SetWaiting(false);
}

void SpecialOfferPromotionWindow::Fill() {
  auto& offer = Offer();
  windowTitle->SetAsLangKey(offer.HeaderKey);
  description->SetAsLangKey(offer.DescKey);
  cornerSignPanel->SetActive(!offer.CornerSignKey.empty());
  if (!offer.CornerSignKey.empty()) {
    // The text is made by a function that holds copies of the key and the number, so it can be
    // made again without touching the offer. Without a number the key is translated as it is.
    cornerSignText->SetAsFunc([key = offer.CornerSignKey, number = offer.CornerSignKeyNumber] {
      return number ? Localization::LocEx(key, *number) : Localization::Loc(key);
    });
  }
  auto path = PromotionUiPathsResolver::GetContentResourcePath(offer.Type, offer.WindowImageName);
  ResourcesManager::Instance()->TryInstantiateTemplate(path, promoImagePlaceholder.Get(), true);
  ShowRewards(offer.OfferedResources);
  SetBuying(true);
  buyButton->OnClick.On(this, [this] {
    // The spinner goes on before the purchase is begun, so that an answer that comes within the
    // call can still turn it off.
    SetBuying(true);
    Offer().Purchase();
  });
  PurchaseWindow::Fill();
}

void SpecialOfferPromotionWindow::OnBillingReady() {
  auto& product = Offer().OfferActionData->IAP();
  Billing().OnPurchaseResult.On(this, &SpecialOfferPromotionWindow::OnPurchaseResult);
  priceText->Set({"#BUY_FOR_CASH", PriceOf(product)});
  // Replaces the waiting look of Fill: the spinner stays only if this very product is being
  // bought.
  SetBuying(Billing().IsUnderWay(product));
}

void SpecialOfferPromotionWindow::SetBuying(bool isBuying) { buyButtonSpinner->SetWaiting(isBuying); }

// Hears the results of all products, so those of others are dropped first. After a failure the
// spinner stays as long as the product counts as paid for. After a success the window closes
// itself only if the offer can be bought repeatedly; otherwise the end of the promotion closes it.
void SpecialOfferPromotionWindow::OnPurchaseResult(const std::string& productId, const PurchaseResult& result) {
  if (productId != Offer().OfferActionData->IAP()) return;
  if (result.Status != PurchaseStatus::Success) SetBuying(Billing().IsPaidFor(productId));
  else if (Offer().IsMultiPurchases) Close();
}

void SpecialEntityOfferPromotionWindow::Fill() {
  SpecialOfferPromotionWindow::Fill();
  auto entities = EntityResource::GetEntitiesFrom(Offer().OfferedEntities);
  // Entities without data go before the count is taken: of two offered, one of them unknown, the
  // other is shown as a single one with its benefit.
  std::erase_if(entities, [](auto& entity) { return !entity.entityData; });
  bool isSingle = entities.size() == 1;
  awardTitle->Object().SetActive(isSingle);
  dropInfo->SetActive(false);
  dropList->SetActive(!isSingle);
  if (isSingle) {
    awardTitle->SetAsLangKey(Localization::GetEntityNameTag(entities[0].entityData->id));
    return ShowBenefit(*entities[0].entityData);
  }
  for (auto& entity : entities) {
    auto& row = dropListItemOriginal->Object().CloneInto(dropList.Get());
    // Each copy is switched on by itself, so the row it is copied from can stay hidden.
    row.SetActive(true);
    row.Find<LocalizationComponent>()->SetAsLangKey(Localization::GetEntityNameTag(entity.entityData->id));
  }
}

// Leaves the information hidden for an entity that isn't a building or has no time of yield. The
// rates are shown even when there is no time.
void SpecialEntityOfferPromotionWindow::ShowBenefit(const EntityData& entity) {
  if (!entity.buildingData) return;
  auto yield = BuildingYield::Of(entity);
  for (auto& rate : yield.rates) ResourceElement::Create(rate, *dropInfoLayoutItemOriginal, *dropInfoLayout).Object().SetActive(true);
  dropInfo->SetActive(yield.time.has_value());
  if (!yield.time) return;
  // Hours are rounded down: a yield every 90 minutes is told as 1.
  dropInfoText->Set({"#EVERY_TIME_DESC", int(std::chrono::floor<std::chrono::hours>(*yield.time).count())});
}

void SpecialItemOfferPromotionWindow::Fill() {
  SpecialOfferPromotionWindow::Fill();
  // The base has filled the window by now, so an empty offer still has its title, price and
  // button; only the count and the name are left out.
  if (Offer().OfferedResources.empty()) return Report::Error("a special offer has nothing to offer");
  auto& first = Offer().OfferedResources.front();
  itemCountTextField->SetText(signPlusOrX + ChangingCounter::Format(first.count));
  itemTitleTextField->Object().SetActive(first.IsItem());
  if (first.IsItem()) itemTitleTextField->SetAsFunc([first] { return Localization::LocItem(first); });
}

void CashSaleWindow::Fill() {
  auto& sale = Shown<CashSalePromotion>();
  // The packs depend on the payment group of the player. A group without a segment counts as zero
  // packs, and then the segment is never read below, because no index is less than the count.
  auto segment = sale.Segments.find(ProfileController::Instance()->PaymentGroupId());
  size_t count = segment == sale.Segments.end() ? 0 : segment->second.Packs.size();
  // A mismatch is reported but doesn't stop the window: of five packs for three places the first
  // three are shown, and with two packs the third place is hidden.
  if (count == 0 || count > items.size()) Report::Error(fmt::format("{} has {} packs for {} places", sale.ToString(), count, items.size()));
  for (size_t i = 0; i < items.size(); ++i) {
    items[i]->Object().SetActive(i < count);
    if (i < count) items[i]->Init(sale, segment->second.Packs[i]);
  }
  Billing().OnPurchaseResult.On(this, [this](const std::string&, const PurchaseResult& result) {
    if (result.Status == PurchaseStatus::Success) Close();
  });
  PurchaseWindow::Fill();
}

void CashPackItem::Init(CashSalePromotion& sale, const CashSalePromotion::PackDescription& pack) {
  promotion = &sale;
  packDescription = pack;
  auto& rate = DataBaseController::Instance().bankDB->GetRate(pack.BankItem);
  packNameText->SetAsLangKey(rate.IAP_Name);
  IconsManager::SetIconToImage(packIcon.Get(), BaseBankItem::IMAGES + rate.icon, false);
  basePackValueText->SetText(ChangingCounter::Format(pack.BaseValue));
  auto& awards = pack.Award().awards;
  finalPackValueText->SetText(awards.empty() ? "" : ChangingCounter::Format(awards[0].count));
  discountText->SetText(Localization::LocEx("#PLUS_PERCENT", pack.Bonus));
  button->OnClick.On(this, &CashPackItem::Buy);
  // The item can't be bought from until OnBillingReady has chosen one of the three states.
  loader->SetWaiting(true);
  for (auto& fade : fades) fade->SetActive(false);
  Billing().OnPurchaseStarted.On(this, &CashPackItem::OnPurchaseStarted);
  Billing().OnPurchaseResult.On(this, [this](const std::string& product, const PurchaseResult&) { OnPurchaseResult(product); });
  Billing().InitializedObservable().On(this, &CashPackItem::OnBillingReady, {}, [](std::exception_ptr) {});
}

const std::string& CashPackItem::ProductId() const { return packDescription.Award().IAP(); }

void CashPackItem::OnBillingReady() {
  auto* product = Billing().GetProduct(ProductId());
  priceText->SetText(product ? product->priceText : "");
  auto& packs = promotion->Segments[ProfileController::Instance()->PaymentGroupId()].Packs;
  auto isWaiting = [](auto& pack) { return Billing().IsUnderWay(pack.Award().IAP()); };
  // Its own purchase comes first, then those of its neighbours. If the second of three packs is
  // being bought, the second is InProgress and the first and third are Inactive.
  if (isWaiting(packDescription)) SetState(State::InProgress);
  else SetState(std::ranges::any_of(packs, isWaiting) ? State::Inactive : State::Active);
}

void CashPackItem::SetState(State to) {
  for (auto& fade : fades) fade->SetActive(to == State::Inactive);
  loader->SetWaiting(to == State::InProgress);
  button->SetInteractable(to == State::Active);
}

bool CashPackItem::IsOfSale(const std::string& productId) const {
  // CashSaleWindow::Fill has found this segment before it sets up an item, so the key is expected
  // to be there.
  auto& packs = promotion->Segments[ProfileController::Instance()->PaymentGroupId()].Packs;
  return std::ranges::any_of(packs, [&](auto& pack) { return pack.Award().IAP() == productId; });
}

void CashPackItem::OnPurchaseStarted(const std::string& productId) {
  // Purchases outside the sale leave the item alone. One within it changes all its items at once,
  // each by comparing the product with its own.
  if (promotion && IsOfSale(productId)) SetState(productId == ProductId() ? State::InProgress : State::Inactive);
}

void CashPackItem::OnPurchaseResult(const std::string& productId) {
  // The result of any pack frees the whole sale, unless that product still counts as paid for;
  // then each item keeps its state.
  if (promotion && IsOfSale(productId) && !Billing().IsPaidFor(productId)) SetState(State::Active);
}

// The item doesn't change its own look here. OnPurchaseStarted does that, as it has to reach the
// other packs too.
void CashPackItem::Buy() {
  auto result = Billing().InitiatePurchase(ProductId(), false);
  ProfileController::Instance()->Start(GiveWhatIsBought(result));
}

// Two windows are registered under names shorter than those of their classes, so a search for the
// class name won't find their users.
static const AtStart components([] {
  ComponentClass::Register<CashPackItem>("CashPackItem");
  RegisterWindow<FirstPaymentWindow>("FirstPaymentWindow");
  RegisterWindow<SpecialEntityOfferPromotionWindow>("EntityOfferWindow");
  RegisterWindow<SpecialItemOfferPromotionWindow>("ItemOfferWindow");
  RegisterWindow<CashSaleWindow>("CashSaleWindow");
});
