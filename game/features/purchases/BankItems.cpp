/*
 * Fills the cards of the bank from the price tables and turns clicks on them into purchases. The
 * gem and exchange cards share Show() and ShowExtra() and pass a click on to their window, while
 * BuyInAppButton starts its purchase itself and waits for the result. Real prices come from the
 * store, so a gem card spins until OnBillingInitialized(), and a BuyInAppButton needs SetData()
 * again once the store is ready. PeriodAwardItem shows one of two panels, depending on whether its
 * offer has been bought, and follows the updates of that offer.
 */
#include "game/features/purchases/BankItems.h"

#include "game/base/MainController.h"
#include "game/config/Localization.h"
#include "game/features/purchases/BankWindow.h"
#include "game/features/social/SimpleGiftManager.h"
#include "game/profile/CurrencyCounter.h"
#include "game/ui/IconsManager.h"

void BaseBankItem::Show(const std::string& nameKey, int count, const std::string& icon) {
  Title->SetAsLangKey(nameKey);
  PackValueFinalText->SetText(ChangingCounter::Format(count));
  IconsManager::SetIconToImage(BankImage.Get(), IMAGES + icon, false);
}

// An empty function hides the whole block; extraText then keeps its old content, which nobody
// sees.
void BaseBankItem::ShowExtra(std::function<std::string()> text) {
  extra->SetActive(bool(text));
  if (text) extraText->SetAsFunc(std::move(text));
}

// Both public Init() methods of the gem cards come through here. The spinner starts at once
// because the price is unknown until OnBillingInitialized().
void BankItem::Init(const std::string& productId, const std::string& nameKey, const std::string& icon, int count, BankWindow& window) {
  bankWindow = &window;
  inapp = productId;
  resourceName = nameKey;
  resourceIcon = icon;
  Show(nameKey, count, icon);
  BuyItemButton->OnClick.On(this, &BankItem::Buy);
  ButtonLoader->SetWaiting(true);
  Overlay->SetActive(false);
}

void BankItem::ShowBadges(bool isPopular, bool isBest) {
  mostPopular->SetActive(isPopular);
  for (auto& part : bestValue) part->SetActive(isBest);
}

void SpecialBankItem::Init(const SpecialBankOffer& offer, BankWindow& window) {
  BankItem::Init(offer.productId, offer.titleKey, offer.icon, offer.count, window);
  ShowBadges(offer.isVeryPopular, offer.isBestValue);
  ShowExtra(offer.benefitDescKey.empty() ? std::function<std::string()>()
                                         : [key = offer.benefitDescKey] { return Localization::Loc(key); });
  oldCount->Object().SetActive(offer.oldCount.has_value());
  if (offer.oldCount) oldCount->SetText(ChangingCounter::Format(*offer.oldCount));
  // The sign is called here, so the offer must carry a function even when it has nothing to say: a
  // std::function without a target throws. An empty text hides the sign.
  sign->SetActive(!offer.sign().empty());
  signText->SetAsFunc(offer.sign);
}

void BankItem::Init(const BankDB::Rate& rate, BankWindow& window) {
  Init(rate.IAP, rate.IAP_Name, rate.icon, rate.basePack, window);
  ShowBadges(rate.isVeryPopular, rate.isBestValue);
  // The card counts the base pack and names the rest as a gift: a base of 100 and a final pack of
  // 120 show 100 and a gift of 20. Without a difference the extra block is hidden.
  int gift = rate.FinalPack() - rate.basePack;
  ShowExtra(gift > 0 ? [gift] { return Localization::LocEx("#BANK_FREE", ChangingCounter::Format(gift)); }
                     : std::function<std::string()>());
}

void BankItem::OnBillingInitialized() {
  ButtonLoader->SetWaiting(false);
  auto* product = BillingController::Instance().GetProduct(inapp);
  // The store may not know the product, and then the price stays blank.
  Price->SetText(product ? product->priceText : "");
}

void BankItem::Buy() { bankWindow->Buy(*this); }

void BankItem::EnableOverlay(bool overlay, bool spinner) {
  ButtonLoader->SetWaiting(spinner);
  // Clickable only with both flags off: neither while this card is being bought nor while another
  // one is.
  BuyItemButton->SetInteractable(!overlay && !spinner);
  Overlay->SetActive(overlay);
  for (auto& veil : signVeils) veil->SetActive(overlay);
}

void ExchageItem::Init(const ResourceExchangeDB::ExchangePackage& package, BankWindow& window) {
  bankWindow = &window;
  // A copy, so that a later click pays for exactly what the card shows.
  pack = package;
  Show(pack.packageName, pack.FinalPack(), pack.Icon());
  // Unlike a gem card this one counts the final pack and explains it below: a base of 1000 with a
  // discount of 10 gives the text for 1000 and plus 10 percent.
  std::string gain = ChangingCounter::Format(pack.basePack) + " " + Localization::LocEx("#PLUS_PERCENT", pack.discount);
  ShowExtra(pack.discount > 0 ? [gain] { return gain; } : std::function<std::string()>());
  price->SetPrice(pack.cashPrice);
  BuyItemButton->OnClick.On(this, &ExchageItem::Buy);
}

void ExchageItem::Buy() { bankWindow->Buy(pack); }

void BuyInAppButton::SetData(const std::string& id) {
  StopRoutines();
  inAppId = id;
  auto& billing = BillingController::Instance();
  // It also spins for an offer that is paid for but not yet shown as bought.
  spinner->SetWaiting(!billing.IsInitialized() || PeriodAwardController::Current()->IsPaidFor(inAppId));
  // Without the store there is neither a price nor a purchase to start. Refresh() comes back here
  // with the same id when the store is ready.
  if (!billing.IsInitialized()) return;
  auto* product = billing.GetProduct(inAppId);
  priceText->SetText(product ? product->priceText : "");
  buyButton->OnClick.SetListener(this, [this] { OnBuyClick(); });
}

void BuyInAppButton::OnStart() {
  auto waiting = BillingController::Instance().GetPurchaseResult(inAppId);
  // Takes up a purchase that was already running when the button appeared. The routine runs on the
  // main controller, so it doesn't depend on the life of the button.
  if (waiting) MainController::Instance()->Start(AwaitResult(this, *waiting));
}

void BuyInAppButton::OnBuyClick() {
  // With true the default success window is left on, as this button thanks nobody itself.
  MainController::Instance()->Start(AwaitResult(this, BillingController::Instance().InitiatePurchase(inAppId, true)));
}

Routine BuyInAppButton::AwaitResult(Ref<BuyInAppButton> button, RequestResult<PurchaseResult> result) {
  button->spinner->SetWaiting(true);
  button->OnStartBuy.Raise();
  PurchaseResult bought = co_await result;
  // The window may have closed during the wait and taken the button with it.
  if (!button) co_return;
  button->spinner->SetWaiting(bought.Status == PurchaseStatus::Success);  // until the offer shows as bought
  button->OnBuyResult.Raise();
}

void PeriodAwardItem::ResourceList::Show(const std::vector<Resource>& awards) {
  for (auto* shown : list->ChildList()) {
    // The sample has to survive, since the new elements are cloned from it. Two awards leave three
    // children: the hidden sample and two copies.
    if (shown != &sample->Object()) shown->DestroyNow();
  }
  sample->Object().SetActive(false);
  for (auto& award : awards) {
    auto& element = sample->Object().CloneInto(list.Get());
    // The sample has just been switched off, and its copy would be invisible too.
    element.SetActive(true);
    element.Find<ResourceElement>()->SetData(award);
  }
}

void PeriodAwardItem::EnableOverlay(bool isOn, bool) {
  for (auto& veil : overlay) veil->SetActive(isOn);
}

void PeriodAwardItem::SetData(int id) {
  offerId = id;
  auto& period = *PeriodAwardController::Current();
  auto own = period.BoughtOffers().find(offerId);
  if (own != period.BoughtOffers().end()) ShowBought(own->second);
  else ShowNotBought(period.GetOfferData(offerId));
  bought.checkMailButton->OnClick.SetListener(this, [this] { OnCheckMailClick.Raise(); });
  auto refreshMail = [this](const auto&) { bought.checkMailButton->Object().SetActive(SimpleGiftManager::Current()->HasGifts()); };
  letters = SimpleGiftManager::Current()->Gifts.OnNewMessage.On(this, refreshMail);
  // SetData() may run again on the same item, so the earlier subscription ends before a new one
  // begins.
  updates.End();
  updates = period.OnBoughtOfferUpdated.On(this, [this](const BoughtOffer& offer, bool) {
    // The event tells of every bought offer, not just of the one on this card.
    if (offer.OfferId != offerId) return;
    // Redrawing the bought panel also serves the moment of purchase, when the card still shows the
    // offer for sale. After the last award the card disappears.
    if (offer.HasNextAward()) ShowBought(offer);
    else Object().SetActive(false);
  });
}

void PeriodAwardItem::ShowNotBought(const PeriodOffers::Offer& offer) {
  notBought.panel->SetActive(true);
  bought.panel->SetActive(false);
  notBought.buyButton->SetData(offer.InAppId());
  notBought.title->SetAsLangKey(offer.TitleLangKey);
  notBought.bonus->SetAsFunc([bonus = offer.Bonus] { return Localization::LocEx("#PLUS_PERCENT", bonus); });
  notBought.daysText->SetAsFunc([days = offer.periodAward.DurationDays] { return Localization::LocEx("#BANK_TIMES_DAYS", days); });
  notBought.instantAward.Show(offer.InstantAward);
  notBought.awardPerDay.Show(offer.periodAward.Awards);
  notBought.sumAward.Show(PeriodAwardController::Current()->WholeAward(offer));
}

void PeriodAwardItem::ShowBought(const BoughtOffer& offer) {
  notBought.panel->SetActive(false);
  bought.panel->SetActive(true);
  bought.title->SetAsLangKey(offer.Data->TitleLangKey);
  bought.timer->SetTimer(offer.AwardTimer);
  bought.award.Show(offer.Data->periodAward.Awards);
  // The number is captured by value and goes stale by itself; the next update of the offer calls
  // ShowBought() again with the new one.
  bought.daysLeftText->SetAsFunc([days = offer.DaysLeft] { return Localization::LocEx("#BANK_DAYS_LEFT", days); });
  bought.checkMailButton->Object().SetActive(SimpleGiftManager::Current()->HasGifts());
}
