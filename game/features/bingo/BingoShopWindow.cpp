/*
 * Fills the window of the shop beside the bingo and sells what it shows. The window clones a card
 * for an offer, and the card takes its data from the game's tables, hides while the offer isn't on
 * sale, and passes a purchase to the promotion, the placing manager or the chests manager. Answers
 * may come after the window has gone, so callbacks copy what they need and check the card before
 * touching it. The hint tooltip and the tutorial steps go the other way, from a wanted item to the
 * card that brings it.
 */
#include "game/features/bingo/BingoShopWindow.h"

#include "engine/base/JsonMembers.h"
#include "game/assets/ResourcesManager.h"
#include "game/base/AtStart.h"
#include "game/base/MainController.h"
#include "game/city/entities/EntityController.h"
#include "game/city/hud/RewardWindow.h"
#include "game/city/loading/LoaderManager.h"
#include "game/city/map/LocationsController.h"
#include "game/city/map/MapController.h"
#include "game/city/placement/EntityActionManager.h"
#include "game/city/placement/EntityPlaceManager.h"
#include "game/config/ActionData.h"
#include "game/config/CraftDB.h"
#include "game/config/DataBaseController.h"
#include "game/config/EntityData.h"
#include "game/config/HintTextFactory.h"
#include "game/config/Localization.h"
#include "game/features/bingo/BingoController.h"
#include "game/features/bingo/BingoShopAwards.h"
#include "game/features/bingo/BingoTutorials.h"
#include "game/features/promotions/PromotionUiPathsResolver.h"
#include "game/features/purchases/BillingController.h"
#include "game/features/tutorials/TutorialController.h"
#include "game/features/tutorials/scripts/ResourceTutorial.h"
#include "game/features/tutorials/scripts/WarehouseTutorials.h"
#include "game/net/NetworkController.h"
#include "game/profile/CurrencyCounter.h"
#include "game/profile/Player.h"
#include "game/profile/ProfileController.h"
#include "game/rules/records/DbLocations.h"
#include "game/rules/records/DbSkins.h"
#include "game/ui/IconsManager.h"
#include "game/ui/RegisterWindow.h"
#include "game/ui/ScrollRectExt.h"
#include "game/ui/WindowManager.h"

namespace {

BillingController& Billing() { return BillingController::Instance(); }
Map& CurrentMap() { return *MapController::Instance()->Map; }

void OpenLate(std::shared_ptr<const IWindowInitializer> window) {
  EntityActionManager::OverWindowOrWhenHandIsFree(Callback<>::OfValues([window] { Windows().OpenWindowOnTop(window); }));
}

// Its workshop may be for sale here.
std::shared_ptr<BaseTutorial> WayToRecipe(int itemId) {
  auto* recipes = DataBaseController::Instance().craftDB->GetCraftByItemId(itemId);
  if (!recipes) return nullptr;
  auto recipe = std::ranges::find_if(*recipes, &CraftData::IsAvailable);
  if (recipe == recipes->end()) return nullptr;
  auto way = std::make_shared<CraftTutorial>(**recipe);
  auto isHere = [](auto& step) { return dynamic_cast<BingoShopStep*>(step.get()) != nullptr; };
  // A step inside this shop needs its window, so the automatic closing of windows is switched off
  // when one of the current steps is of that kind.
  if (std::ranges::any_of(way->CurrentSteps(), isHere)) way->CloseWindowsAutomaticly = false;
  return way;
}

// Missing data leaves out the offer, not the shop.
template <class T>
const T& Existing(const T* found, const char* what, int id) {
  // The exception passes through TryCreateItem, which destroys the half-made card, and ends in the
  // window's Fill, which reports it and goes on with the next offer.
  if (!found) throw std::runtime_error(fmt::format("offered {} does not exist: {} (maybe it's hidden on mobile)", what, id));
  return *found;
}

}  // namespace

// The promotion and the offer have to be set before Fill, which reads both. Visibility comes last;
// if Fill throws, it is never reached and the caller removes the card.
void BingoShopItem::SetData(std::shared_ptr<BingoShopPromotion> from, const BingoShopOffer& shown) {
  promotion = std::move(from);
  offer = shown;
  Fill();
  UpdateActiveState();
}

void BingoShopItem::UpdateActiveState() { Object().SetActive(promotion->IsOnSale(offer)); }

void BingoShopItem::Buy() {
  // Listeners hear of the click before the purchase begins, so a tutorial step that points here is
  // finished before OnBuy opens or closes windows.
  OnClickBuy.Raise();
  OnBuy();
}

void BingoShopItem::ShowPrice(const std::vector<Resource>& price) {
  for (auto& resource : price) NeedResourceElement::Create(resource, *priceLayout, ResourceElementType::price);
}

// Nothing is placed there, so nothing else would close it.
void BingoShopItem::CloseWindowOnExpedition() {
  if (CurrentMap().IsExpedition()) Object().FindInParents<BaseWindow>()->Close();
}

void BingoShopEntityItem::Fill() {
  entityData = &Existing(DataBaseController::Instance().GetEntityData(offer.Id), "entity", offer.Id);
  auto* shop = entityData->shopData ? &*entityData->shopData : nullptr;
  card->SetData(*entityData);
  // The offer's own price wins; without one the entity's shop price is used, and without shop data
  // the price stays empty.
  price = offer.Price.empty() && shop ? shop->price : offer.Price;
  ShowPrice(price);

  limit->Object().SetActive(offer.Limit.has_value());
  if (offer.Limit) {
    limit->Set({"#BOUGHT_OUT", MakeObject({{"current", promotion->GetBoughtCount(offer.Type, offer.Id)}, {"total", *offer.Limit}})});
  }
  auto given = offer.OnBuyAwards;
  if (given.empty() && shop && !shop->onBuyAwards.empty()) given.push_back(shop->onBuyAwards.front().resource);
  award->Object().SetActive(!given.empty());
  if (!given.empty()) award->Init(given.front(), ResourceElementType::small);
  // Shown when the entity may not stand in the current location. OnBuy reads this same state to
  // choose between the hint and the purchase.
  hintButton->Object().SetActive(!entityData->mapData.IsAllowedInLocation(CurrentMap().CurrentLocation->id));
}

void BingoShopEntityItem::ShowLocationHint() {
  auto text = Localization::LocEx("#SHOP_STANDS_IN", entityData->mapData.LocationNames());
  // The place may be missing. The hint then gets no callback, so the travel lambda, which
  // dereferences the place, never runs.
  auto place = Player::Locations().PlaceFor(*entityData);
  auto travel = [place] { MainController::Instance()->LoaderManager().LoadLocationAsync(*place, false); };
  HintPanel::CreateHint(*hintButton, text, HintPanel::LOCATION_TEMPLATE_PATH, place ? Callback<>(this, travel) : nullptr);
}

void BingoShopEntityItem::OnBuy() {
  if (hintButton->Object().IsActive()) return ShowLocationHint();
  // Built before the window may close: it copies the offer and the price out of this card and
  // shares the promotion, so it can outlive the card.
  auto bought = std::make_shared<EntityPlaceBingoShopOffer>(promotion, offer, *entityData, price);
  CloseWindowOnExpedition();
  CurrentMap().EntityPlaceManager->PlaceEntityFromShop(bought);
}

void BingoShopSkinItem::Fill() {
  auto& tables = DataBaseController::Instance();
  auto& skin = Existing(tables.GetSkinDataBySkinId(offer.Id), "skin", offer.Id);
  card->SetData(Existing(tables.GetEntityData(skin.entityId), "entity", skin.entityId), &skin);
  ShowPrice(offer.Price);
}

void BingoShopSkinItem::OnBuy() {
  CloseWindowOnExpedition();
  // Keeps the id alone, since this card may be gone when the purchase is confirmed. The skin is
  // looked up again without a check because Fill has already found it.
  auto unwrap = [id = offer.Id] {
    auto& skin = *DataBaseController::Instance().GetSkinDataBySkinId(id);
    auto window = RewardWindow::ForPromotion({SkinResource(id, 1)}, skin.model + "_thumb");
    window->Callback = RewardWindow::AddResourcesCallback;
    window->Header = Localization::Loc("#COMEBACK_AWARD_HEADER");
    window->Desc = Localization::Loc("#BINGO_TUTORIAL_6");
    window->SubtitleTextGetter = [id] { return Localization::Loc(Localization::GetSkin(id)); };
    Windows().OpenWindowOnTop(std::move(window));
  };
  promotion->BuySkin(offer, Callback<>::OfValues(unwrap));
}

void BingoShopChestItem::Fill() {
  auto& chest = Existing(ChestsManager::Current()->GetChestData(offer.Id), "chest", offer.Id);
  title->SetAsLangKey(offer.TitleLocKey);
  IconsManager::SetChestIconToImage(icon.Get(), offer.ImageName);
  for (auto& rate : chest.AvailableAwards) ResourceElement::Create(rate, *awardSample, *awardLayout).Object().SetActive(true);
  ShowPrice(chest.Price);
  UpdatePrice();
}

void BingoShopChestItem::UpdatePrice() {
  bool isFree = ChestsManager::Current()->HasFree(offer.Id);
  freeLabel->SetActive(isFree);
  paidLabel->SetActive(!isFree);
}

void BingoShopChestItem::OnBuy() { ProfileController::Instance()->Start(AwaitChest(this, promotion, offer.Id)); }

// What has been paid for is given, whether the window is still there or not.
Routine BingoShopChestItem::AwaitChest(Ref<BingoShopChestItem> item, std::shared_ptr<BingoShopPromotion> promotion, int chestId) {
  item->spinner->SetWaiting(true);
  auto result = ChestsManager::Current()->TryToBuyChest(chestId, false, promotion->Terms());
  // Sends the queued request now; the wait below would otherwise last until the batch goes out by
  // itself.
  NetworkController::Instance()->SendCurrentBatch();
  std::optional<ChestsManager::Awards> awards = co_await result;
  if (awards) {
    auto window =
        std::make_shared<BingoShopChestAwards>(promotion->GetWindowTemplatePath("ChestAwardWindow"), *awards, promotion->Resources);
    // A bought chest can unlock other offers: one whose condition is 2 of chest 7 appears after
    // the second. The window is searched by its path only on closing, because it may be gone by
    // then; the cast gives null in that case.
    window->OnClose = [path = promotion->WindowTemplatePath()] {
      if (auto* shop = dynamic_cast<BingoShopPromotionWindow*>(Windows().FindOpenWindow(path))) shop->UpdateItems();
    };
    OpenLate(std::move(window));
  }
  if (!item) co_return;
  item->spinner->SetWaiting(false);
  item->UpdatePrice();
  item->UpdateActiveState();
}

void BingoShopCurrencyItem::Fill() {
  actionData = &Existing(DataBaseController::Instance().GetActionData(offer.Id), "action", offer.Id);
  title->SetAsLangKey(offer.TitleLocKey);
  auto path = PromotionUiPathsResolver::GetContentResourcePath(promotion->Type, offer.ImageName);
  auto* image = ResourcesManager::Instance()->InstantiateTemplate<AwardsWindowImage>(path, imageLayout.Get());
  if (image) image->Init(*actionData);
  // A product id decides how the pack is paid: with one it is sold through the store, without one
  // for the resources the action needs.
  bool isOfStore = !actionData->IAP().empty();
  storeLabel->SetActive(isOfStore);
  paidLabel->SetActive(!isOfStore);
  if (isOfStore) FollowStore();
  else ShowPrice(actionData->needResources);
}

void BingoShopCurrencyItem::FollowStore() {
  spinner->SetWaiting(true);
  // These events come for every product, so each handler compares with its own; otherwise one
  // purchase would set the spinners of all packs turning.
  Billing().OnPurchaseStarted.On(this, [this](const std::string& product) {
    if (product == actionData->IAP()) spinner->SetWaiting(true);
  });
  Billing().OnPurchaseResult.On(this, [this](const std::string& product, const PurchaseResult&) {
    if (product == actionData->IAP()) spinner->SetWaiting(false);
  });
  Billing().InitializedObservable().On(this, &BingoShopCurrencyItem::OnBillingReady, {}, [](std::exception_ptr) {});
}

void BingoShopCurrencyItem::OnBillingReady() {
  // A product the store doesn't know leaves the price text empty. The spinner goes on turning
  // while billing still holds a result for this product, and stops otherwise.
  auto* product = Billing().GetProduct(actionData->IAP());
  storePrice->SetText(product ? product->priceText : "");
  spinner->SetWaiting(Billing().GetPurchaseResult(actionData->IAP()).has_value());
}

void BingoShopCurrencyItem::OnBuy() {
  spinner->SetWaiting(true);
  bool isOfStore = !actionData->IAP().empty();
  // Holds copies of the promotion and the offer, so the awards can be shown without the card; only
  // what touches the card depends on self. Without awards nothing was bought, but the spinner
  // stops all the same.
  auto onBought = [self = Ref(this), promotion = promotion, offer = offer, isOfStore](const std::optional<std::vector<Resource>>& awards) {
    if (self) {
      self->spinner->SetWaiting(false);
      self->UpdateActiveState();
    }
    if (awards) ShowBought(*promotion, offer, isOfStore, *awards);
  };
  promotion->BuyAward(*actionData, onBought);
}

void BingoShopCurrencyItem::ShowBought(const BingoShopPromotion& promotion, const BingoShopOffer& offer, bool isOfStore,
                                       const std::vector<Resource>& awards) {
  if (isOfStore) {
    OpenLate(std::make_shared<BingoShopPurchase>(promotion.GetWindowTemplatePath("PurchaseWindow"), offer.TitleLocKey, awards));
  } else {
    OpenLate(std::make_shared<BingoShopChestAwards>(promotion.GetWindowTemplatePath("ChestAwardWindow"), awards, promotion.Resources));
  }
}

void BingoShopHintTooltipPage::SetData(BingoShopPromotion& shop, const TooltipPageData& data) {
  std::optional<ResourceType> item;
  if (!data.ItemIds.empty()) item = ItemResourceType(data.ItemIds.front());
  // Makes a plan, not a tutorial: the offer is searched and its sale checked each time the plan
  // runs. The shop is held by reference and has to outlive the page.
  auto toOffer = [&shop, item](OfferType type) {
    return [&shop, item, type]() -> std::shared_ptr<BaseTutorial> {
      auto* offer = shop.FindOffer(type, item);
      return offer && shop.IsOnSale(*offer) ? std::make_shared<BingoShopOfferTutorial>(shop, type, offer->Id) : nullptr;
    };
  };
  Lead(chestButton, toOffer(OfferType::Chest));
  Lead(currencyButton, toOffer(OfferType::Award));
  if (!item) return;
  int id = *item->id;
  Lead(entityButton, [id] { return std::make_shared<ResourceTutorial>(ItemResource(id, 1)); });
  Lead(craftEntityButton, [id] { return WayToRecipe(id); });
  if (entityTitleTextField) entityTitleTextField->SetAsFunc([id] { return HintTextFactory::GetMakersHint(id); });
}

// The plan is run now, to hide the button if the way is null or empty, and handed over again on
// the click, so that the tutorial fits the state of that moment.
void BingoShopHintTooltipPage::Lead(const Ref<Button>& button, Plan plan) {
  if (!button) return;
  auto way = plan();
  button->Object().SetActive(way && !way->IsEmpty());
  button->OnClick.On(this, [this, plan] {
    // Comes first, as it clears the tooltip's OnRead. Were the tooltip to close with it still set,
    // the free chest tutorial would start as well.
    OnStartTutorial.Raise();
    StartTutorialAtOnce(plan);
  });
}

void BingoShopHintTooltip::Init(BingoShopPromotion& shop, Button& openButton) {
  Init({&openButton});
  auto pages = Object().FindAllInChildren<BingoShopHintTooltipPage>();
  for (size_t i = 0; i < pages.size(); ++i) {
    // A page without data gets an empty one: with three pages and two entries, the third has no
    // item.
    pages[i]->SetData(shop, i < shop.TooltipPagesData.size() ? shop.TooltipPagesData[i] : TooltipPageData());
    pages[i]->OnStartTutorial.On(this, [this] { OnRead = nullptr; });
  }
}

void BingoShopHintTooltip::ShowBingo() {
  OnRead = nullptr;
  TutorialController::Instance()->StartTutorial(std::make_shared<BingoShopHintTooltipTutorial>(true));
}

void BingoShopHintTooltip::OnDestroy() {
  PagedHintTooltip::OnDestroy();
  if (auto goOn = std::exchange(OnRead, nullptr)) goOn();
}

void BingoShopPromotionWindow::Fill() {
  TakeUp();
  auto& shop = Shown<BingoShopPromotion>();
  title->SetAsLangKey(shop.HeaderKey);
  timer->Object().Parent()->SetActive(promotion->Timer() != nullptr);
  if (promotion->Timer()) timer->SetTimer(promotion->Timer());
  for (auto& kind : shop.Resources) {
    auto& counter = *counterSample->Object().CloneInto(counterLayout.Get()).Find<ResourceCounter>();
    counter.Object().SetActive(true);
    counter.Init(kind, false);
  }
  for (auto& offer : shop.Offers) {
    try {
      TryCreateItem(offer);
    } catch (const std::exception&) {
      Report::Error(std::current_exception(), shop.ToString());
    }
  }
  CurrentMap().EntityPlaceManager->OnPlaceEntityFromShop.On(this,
                                                            [this](const Ref<EntityBehaviour>&, EntityPlaceShopOfferType) { Close(); });
  if (!shop.BingoShopWindowFirstOpen) return;
  shop.SetBingoShopWindowFirstOpenDone();
  ShowHintTooltip({}, true);
}

// A blueprint has no card here: it ends in the exception, before anything is cloned, and the
// window leaves the offer out.
const BingoShopItem& BingoShopPromotionWindow::SampleOf(const BingoShopOffer& offer) const {
  switch (offer.Type) {
    case OfferType::Entity: return *entitySample;
    case OfferType::Skin: return *skinSample;
    case OfferType::Chest: return *chestSample;
    case OfferType::Award: return *currencySample;
    default: throw std::runtime_error("Unknown offer type " + std::string(NameOf(offer.Type)));
  }
}

void BingoShopPromotionWindow::TryCreateItem(const BingoShopOffer& offer) {
  if (offer.Type == OfferType::Entity) {
    // An entity that can't be built any more is left out without a report. An unknown one passes
    // this check, so that the card's Fill throws and the missing data is reported.
    auto* entity = DataBaseController::Instance().GetEntityData(offer.Id);
    if (entity && !Player::City().CanBuildMore(*entity)) return;
  }
  auto& item = *SampleOf(offer).Object().CloneInto(itemLayout.Get()).Find<BingoShopItem>();
  item.Object().SetActive(true);
  try {
    item.SetData(std::static_pointer_cast<BingoShopPromotion>(promotion), offer);
    // Hidden cards are listed too, so UpdateItems can bring them up later. One whose SetData threw
    // never gets here.
    items.push_back(&item);
  } catch (...) {
    item.Object().Destroy();
    throw;
  }
}

void BingoShopPromotionWindow::UpdateItems() {
  for (auto& item : items) item->UpdateActiveState();
}

// Who has read it the first time finds a free chest next.
void BingoShopPromotionWindow::ShowHintTooltip(std::optional<int> itemId, bool firstOpen) {
  auto* hint = ResourcesManager::Instance()->InstantiateTemplate<BingoShopHintTooltip>(hintTemplate, hintPlace.Get());
  if (!hint) return;
  auto& shop = Shown<BingoShopPromotion>();
  hint->Init(shop, *hintButton);
  // With pages for {5} and {8, 9}, item 9 gives index 1. Without an id no page matches and the
  // tooltip isn't scrolled.
  auto page =
      std::ranges::find_if(shop.TooltipPagesData, [itemId](auto& one) { return itemId && std::ranges::count(one.ItemIds, *itemId); });
  if (page != shop.TooltipPagesData.end()) hint->ScrollToPage(int(page - shop.TooltipPagesData.begin()));
  if (!firstOpen || TutorialController::AreLessonsOff()) return;
  // Runs when the tooltip is destroyed, which can also happen along with the window. So the window
  // has to be alive and still open, and a free chest has to exist at that moment, before the
  // tutorial starts.
  hint->OnRead = [self = Ref(this)] {
    bool isThere = self && self->State() == WindowState::Opened && ChestsManager::Current()->HasAnyFree();
    if (isThere)
      TutorialController::Instance()->StartTutorial(std::make_shared<BingoShopOfferTutorial>(*self->promotion, OfferType::Chest));
  };
}

void BingoShopPromotionWindow::SetTutorial(IWindowStep& step, int, TutorialStepInfo) {
  // The cast throws for a step that isn't a BingoShopStep. A step with an offer type points at a
  // card; one without opens the hint and is done at once.
  auto& wanted = dynamic_cast<BingoShopStep&>(step);
  if (wanted.OfferType) return PointAtOffer(step, *wanted.OfferType, wanted.Id);
  ShowHintTooltip(wanted.Id, false);
  step.Finish();
}

void BingoShopPromotionWindow::PointAtOffer(IWindowStep& step, OfferType type, std::optional<int> id) {
  // Hidden cards don't count. Without an id the first visible card of the type will do.
  auto isWanted = [&](auto& item) { return item->Object().IsActive() && item->Offer().Type == type && (!id || item->Offer().Id == *id); };
  auto found = std::ranges::find_if(items, isWanted);
  // With nothing to point at, the step finishes at once, so it doesn't wait for a click that can't
  // come.
  if (found == items.end()) return step.Finish();
  TooltipPanelController::Instance().CloseActive();  // it would hide the offer
  auto& card = (*found)->Object();
  // Has to be done before the button's position is read below, since that position chooses the
  // side of the pointer.
  ScrollRectExt::ImmediateScrollTo(*card.FindInParents<ScrollView>(), RectTransform::Of(card));
  (*found)->OnClickBuy.On(step.UntilEnd(), [&step] { step.Finish(); });
  step.UnlockChildren({&card});
  auto& button = (*found)->BuyButton();
  // A button at x = 120 gets 45, one at -120 or at exactly 0 gets -45.
  step.PointAt(button, button.transform.Position().x > 0 ? 45 : -45, &card);  // from the side where there is room
}

// Makes the classes known by name. Buy is registered on the base alone; the four kinds of card get
// it through Extends.
static const AtStart components([] {
  ComponentClass::Register<BingoShopItem>("BingoShopItem").Operation("Buy", &BingoShopItem::Buy);
  ComponentClass::Register<BingoShopEntityItem>("BingoShopEntityItem").Extends<BingoShopItem>();
  ComponentClass::Register<BingoShopSkinItem>("BingoShopSkinItem").Extends<BingoShopItem>();
  ComponentClass::Register<BingoShopChestItem>("BingoShopChestItem").Extends<BingoShopItem>();
  ComponentClass::Register<BingoShopCurrencyItem>("BingoShopCurrencyItem").Extends<BingoShopItem>();
  ComponentClass::Register<BingoShopHintTooltipPage>("BingoShopHintTooltipPage").Extends<PagedHintTooltipPage>();
  ComponentClass::Register<BingoShopHintTooltip>("BingoShopHintTooltip")
      .Extends<PagedHintTooltip>()
      .Operation("ShowBingo", &BingoShopHintTooltip::ShowBingo);
  RegisterWindow<BingoShopPromotionWindow>("BingoShopWindow").Operation("OnShowHint", &BingoShopPromotionWindow::OnShowHint);
});
