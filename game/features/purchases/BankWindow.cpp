/*
 * Runs the bank window: it builds the cards of the chosen tab, waits for the store and carries out
 * purchases. Init() serves the first opening as well as each change of tab, and bankType tells the
 * two apart. A purchase for real money splits into two routines, one on the profile that gives the
 * goods and one on the window that dims the cards and closes it. An exchange for gems runs on the
 * profile alone. Thus what has been paid for arrives even if the window closes first.
 */
#include "game/features/purchases/BankWindow.h"

#include "engine/scene/Template.h"
#include "engine/ui/CanvasGroup.h"
#include "engine/ui/LayoutGroup.h"
#include "game/city/hud/AwardController.h"
#include "game/config/DataBaseController.h"
#include "game/config/Localization.h"
#include "game/features/purchases/PurchaseUiController.h"
#include "game/features/social/SocialWindow.h"
#include "game/net/NetworkController.h"
#include "game/profile/AwardsToCome.h"
#include "game/profile/CurrencyManager.h"
#include "game/profile/Player.h"
#include "game/profile/ProfileController.h"
#include "game/ui/Analytics.h"
#include "game/ui/MessageWindow.h"
#include "game/ui/WindowManager.h"
#include "game/ui/WindowPlace.h"

namespace {

ProfileController& Profile() { return *ProfileController::Instance(); }

// Both run on the profile: they outlive the window.
Routine GiveWhatIsBought(RequestResult<PurchaseResult> result, std::string nameKey, std::string icon) {
  PurchaseResult bought = co_await result;
  // A purchase that the server already knew has the status Exists and gives nothing here. An empty
  // list has to stop here, too, because the first resource is read below.
  if (bought.Status != PurchaseStatus::Success || bought.Resources.empty()) co_return;
  // The goods are given when this callback is run, not before. The shared pointer lets copies of
  // the callback work on the same awards.
  auto give = [awards = std::make_shared<AwardsToCome>(bought.Resources)] { AwardController::GiveInReach(awards->Take()); };
  // The thanks name only the first resource, as gems; the callback gives the whole list.
  PurchaseSuccessfulWindow::Thank(
      {Localization::Loc(nameKey), BaseBankItem::IMAGES + icon, {AwardType::cash, bought.Resources.front().count}, give});
}

// The order matters: payment first, then the message to the server, then the goods. A refused
// payment ends it before anything has changed.
Routine Exchange(ResourceExchangeDB::ExchangePackage pack, Ref<BankWindow> window) {
  PayData how{.purpose = pack.awardType == AwardType::money ? PaymentPurpose::Coins : PaymentPurpose::Material, .what = pack.packageName};
  PayResult paid = co_await Player::Currencies().TryToUseResources(pack.cashPrice, how);
  if (paid != PayResult::Success) co_return;
  NetworkController::Instance()->Request().BuyResourcePack(std::string(NameOf(pack.awardType)), pack.id);
  // The player may have closed the window while the payment was running.
  if (window) window->Close();
  AwardController::GiveInReach({{pack.awardType, pack.FinalPack()}});
}

}  // namespace

void BankWindow::Init(BankType type) {
  auto& shop = *BankShop::Current();
  // LeaveTab() needs the old bankType, so it comes before the new one is set. The subscriptions
  // below are made only on the first opening, otherwise every change of tab would add another set.
  if (bankType) LeaveTab();
  else {
    // Raised before the cards are made, so that listeners can still fill the shop with special
    // offers and a description.
    shop.OnBankOpens.Raise();
    AppStore::Instance().OnPurchased.On(this, [this](const StoreProduct&) { Say("#BANK_CHECKS_PAYMENT"); });
    BillingController::Instance().OnPurchaseResult.On(
        this, [this](const std::string&, const PurchaseResult&) { Say(BankShop::Current()->description); });
  }
  bankType = type;
  BaseWindow::Init();
  CashField->Init(AwardType::cash);
  CoinsField->Init(AwardType::money);
  MaterialsField->Init(AwardType::material);
  for (auto* card : cards->ChildList()) card->DestroyNow();
  // The lists point to the cards just destroyed, so they are emptied together with them.
  items.clear();
  periodAwardItems.clear();

  // Indexed by BankType, like the track names and the tabs; a new type needs an entry in each.
  constexpr const char* titles[] = {"#MOBILE_BANK_HEADER", "#MONEY", "#MATERIAL"};
  Title->SetAsLangKey(titles[int(type)]);
  Say(shop.description);
  if (type == BankType::Cash) FillWithPacks();
  else FillWithExchange(type == BankType::Coins ? AwardType::money : AwardType::material);
  constexpr size_t mostSeenAtOnce = 6;  // of more the last ones wait beside the window, not one out of the middle
  // On a wide screen 4 packs and 2 daily awards make 6 and go in rows, while 5 packs and 2 awards
  // make 7 and go in columns.
  bool inRows = WindowPlace::IsUpright() || items.size() + periodAwardItems.size() <= mostSeenAtOnce;
  cards->Find<GridLayoutGroup>()->SetStartAxis(inRows ? Axis::Horizontal : Axis::Vertical);

  for (size_t i = 0; i < tabs.size(); ++i) {
    // Marking the tab must not raise its event, which would call Init() again.
    tabs[i]->SetWithoutEvent(i == size_t(type));
    tabs[i]->OnValueChanged.SetListener(this, [this, to = BankType(i)](bool isOn) {
      // A change raises events for the tab switched off as well, and only the one switched on
      // counts.
      if (isOn && to != bankType) Init(to);
    });
  }
  constexpr const char* trackNames[] = {"bank_cash", "bank_money", "bank_material"};
  // Kept in a member, so that OnClose() reports the same name that was opened here, even if the
  // offers have changed since.
  trackName = type == BankType::Cash && shop.HasSpecialOffers() ? "bank_cash_promo" : trackNames[int(type)];
  Analytics::TrackWindow(trackName, true);
}

void BankWindow::LeaveTab() {
  // A late answer of the store must not reach the cards of the next tab.
  store.End();
  if (bankType == BankType::Cash) PeriodAwardController::Current()->BankOfferChangeUnseen.Set(false);
}

void BankWindow::Say(const std::string& key) {
  // The parent holds the background of the text, so it is hidden along with it.
  saleText->Object().Parent()->SetActive(!key.empty());
  if (!key.empty()) saleText->SetAsLangKey(key);
}

void BankWindow::OnClose() {
  // A window that closes before its first Init() has nothing to report or to leave.
  if (!bankType) return;
  Analytics::TrackWindow(trackName, false);
  LeaveTab();
}

void BankWindow::FillWithPacks() {
  for (auto* offer : PeriodAwardController::Current()->Offers()) {
    auto& item = Templates::Instantiate<PeriodAwardItem>(PeriodAwardItem::TEMPLATE_PATH, cards.Get());
    periodAwardItems.push_back(&item);
    item.SetData(offer->OfferId);
    // The card is captured as a pointer and used only to tell which one is being bought.
    item.BuyButton().OnStartBuy.On(this, [this, buying = &item] { SetBuyingItem(buying); });
    item.BuyButton().OnBuyResult.On(this, [this] { SetBuyingItem(nullptr); });
    item.OnCheckMailClick.On(this, [this] {
      Close();
      Windows().Open<SocialWindow>(SocialWindowTab::Mail);
    });
  }
  auto& group = Profile().PaymentGroupId();
  auto* rates = DataBaseController::Instance().bankDB->GetRates(group);
  // Leaves before the store is asked, with the daily awards already on show.
  if (!rates) return Report::Error("the bank sells nothing to the group " + group);
  for (auto& rate : *rates) {
    // A special offer replaces the ordinary pack with the same id and keeps its place in the row.
    if (auto* special = BankShop::Current()->GetSpecialOffer(rate.id)) {
      auto& item = Templates::Instantiate<SpecialBankItem>(SpecialBankItem::TEMPLATE_PATH, cards.Get());
      item.Init(*special, *this);
      items.push_back(&item);
    } else {
      auto& item = Templates::Instantiate<BankItem>(BankItem::TEMPLATE_PATH, cards.Get());
      item.Init(rate, *this);
      items.push_back(&item);
    }
  }
  // Subscribed after all cards exist, because a store that is ready may answer at once and the
  // handler goes through the lists.
  store = BillingController::Instance().InitializedObservable().On(
      this, [this] { OnStoreInitialized(); }, {},
      [self = Ref(this)](std::exception_ptr) {
        if (self) self->OnStoreFailed();
      });
}

void BankWindow::OnStoreInitialized() {
  for (auto& item : items) item->OnBillingInitialized();
  for (auto& item : periodAwardItems) {
    item->BuyButton().Refresh();
    // Only the notice is set here; the button itself waits for the result.
    if (item->BuyButton().IsBuying()) Say("#BANK_CHECKS_PAYMENT");
  }
  // Resumes a purchase that was running before the window opened. It stops at the first one found,
  // since the overlay can mark only one card.
  for (auto& item : items) {
    auto waiting = BillingController::Instance().GetPurchaseResult(item->ProductId());
    if (!waiting) continue;
    Start(AwaitPurchase(item, *waiting));
    return Say("#BANK_CHECKS_PAYMENT");
  }
}

void BankWindow::OnStoreFailed() {
  // One message per window is enough, though each return to the gem tab subscribes anew.
  if (std::exchange(hasToldOfFailure, true)) return;
  Windows().OpenWindowOnTop(
      std::string(MessageWindow::BILLING_INITIALIZE_FAILED_PATH_TEMPLATE),
      MessageWindowData{.LabelText = Localization::Loc("#MOBILE_PURCHASE_CRUSH_DESCRIPTION"), .OkYesButtonText = Localization::Loc("#OK")});
}

void BankWindow::FillWithExchange(AwardType type) {
  for (auto& [id, package] : DataBaseController::Instance().resourceExchangeDB->GetExchangePackage(type)) {
    Templates::Instantiate<ExchageItem>(ExchageItem::TEMPLATE_PATH, cards.Get()).Init(package, *this);
  }
}

void BankWindow::Buy(BankItem& item) {
  // With false the default success window is left out, because GiveWhatIsBought() shows its own
  // thanks.
  auto result = BillingController::Instance().InitiatePurchase(item.ProductId(), false);
  // The name and icon are copied into the routine, as the card may be destroyed before the result
  // comes.
  Profile().Start(GiveWhatIsBought(result, item.NameKey(), item.Icon()));
  Start(AwaitPurchase(&item, result));
}

void BankWindow::Buy(const ResourceExchangeDB::ExchangePackage& pack) { Profile().Start(Exchange(pack, this)); }

Routine BankWindow::AwaitPurchase(Ref<BankItem> item, RequestResult<PurchaseResult> result) {
  SetBuyingItem(item.Get());
  PurchaseResult bought = co_await result;
  // The goods are left to the other routine. After a failure the cards become usable again, and
  // the player can try once more.
  if (bought.Status == PurchaseStatus::Success) Close();
  else SetBuyingItem(nullptr);
}

// The tabs rest as long as the store has the player's attention.
void BankWindow::SetBuyingItem(const IOverlayable* buying) {
  // For a purchase of card A this gives A the spinner and the others the overlay. With null both
  // flags are off for each card.
  auto show = [buying](IOverlayable* item) { item->EnableOverlay(buying && item != buying, item == buying); };
  for (auto& item : items)
    if (item) show(item.Get());
  for (auto& item : periodAwardItems)
    if (item) show(item.Get());
  for (auto& tab : tabs) {
    tab->SetInteractable(!buying);
    // The open tab keeps its full strength, the others fade to half while they can't be pressed.
    tab->Object().GetOrAdd<CanvasGroup>().SetAlpha(buying && !tab->IsToggledOn() ? 0.5f : 1);
  }
}
