/*
 * Fills the shop's cards and carries out what the player does with them. Init stores the entity,
 * sets the price and calls ShowState, which asks ShopEntries for the state and switches texts and
 * buttons by it. That stored state then steers Tap, Show and ShowHint, so it has to be refreshed
 * when something changes, as Unlock does. WayOn decides whether a card that can't be bought leads
 * somewhere else. The building and decor cards add their own facts after the common part.
 */
#include "game/features/shop/EntityItem.h"

#include "game/assets/AudioController.h"
#include "game/assets/ResourcesManager.h"
#include "game/base/DebugController.h"
#include "game/base/MainController.h"
#include "game/city/entities/Entity.h"
#include "game/city/entities/EntityController.h"
#include "game/city/entities/Population.h"
#include "game/city/entities/ProductionHelper.h"
#include "game/city/entities/UnlockNeed.h"
#include "game/city/loading/LoaderManager.h"
#include "game/city/map/ExpansionsManager.h"
#include "game/city/map/LocationsController.h"
#include "game/city/map/MapController.h"
#include "game/city/placement/CameraBehaviour.h"
#include "game/city/placement/EntityPlaceManager.h"
#include "game/city/placement/ExpansionInputManager.h"
#include "game/city/tooltips/YieldPanels.h"
#include "game/config/ConfigDbHandler.h"
#include "game/config/DataBaseController.h"
#include "game/config/EntityData.h"
#include "game/config/Localization.h"
#include "game/config/TimeFormatter.h"
#include "game/features/shop/ShopWindow.h"
#include "game/profile/CurrencyCounter.h"
#include "game/profile/Player.h"
#include "game/rules/records/DbLocations.h"
#include "game/ui/HintPanels.h"
#include "game/ui/IconsManager.h"

namespace {

using Player::City;
using Player::Locations;

ExpansionsManager& Land() { return *ExpansionsManager::Current(); }
const std::string& Here() { return MapController::Instance()->Map->CurrentLocation->id; }

// Gives the reason why the entity can't be bought, as text for the player; something for sale
// needs none.
std::string WhyNot(const EntityData& entity, ShopEntryState state) {
  switch (state) {
    case ShopEntryState::Locked: {
      auto need = UnlockNeed::Of(entity, true);
      return need.title + "\n<size=31>" + need.text + "</size>";
    }
    case ShopEntryState::Owned: return Localization::Loc("#NEED_UNIQUE");
    case ShopEntryState::NoRoom: {
      int need = 0;
      // Called for the number it leaves in need, which goes into the text; its result isn't used.
      Population::Current()->CheckMaxPopulationIsEnoughFor(entity, need);
      return Localization::LocEx("#MOBILE_INCREASE_POPULATION", need);
    }
    case ShopEntryState::Closed:
    case ShopEntryState::NotHere: return Localization::Loc("#CANT_BE_PLACED_HERE");
    case ShopEntryState::NoLand:
      // More land helps only below the total limit, so the limit is checked first.
      if (Land().IsTotalExpansionLimitReached(entity)) return Localization::Loc("#BUILDING_LIMIT_IS_REACHED");
      return Localization::LocEx("#BUY_MORE_EXPANSIONS", Land().GetNeedExpansionsToUnlockCount(entity));
    case ShopEntryState::AtLimit: return Localization::Loc("#BUILDING_LIMIT_IS_REACHED");
    case ShopEntryState::ForSale: break;
  }
  return "";
}

}  // namespace

void BaseEntityItem::Init(const EntityData& entity) {
  entityData = &entity;
  ItemName->SetText(DebugController::Instance().NameWithId(Localization::GetEntityName(entity.id), entity.id));
  IconsManager::SetEntityThumbToImage(Icon.Get(), entity.id);
  PopularBackground->SetActive(entity.shopData->shopView == ShopView::NEW);
  SetPrice();
  ShowState();
}

// A tag for each part of the price. Where there are several, they take the place of the word.
void BaseEntityItem::SetPrice() {
  auto& price = entityData->shopData->price;
  // All three buttons show the price, so whichever ShowState activates is already filled.
  for (SceneObject* button : {&BuyButton->Object(), &buyForCashButton->Object(), restingButton.Get()}) {
    auto tags = button->FindAllInChildren<PriceTag>();
    // Taken before the tags are changed. Every button needs at least one tag to begin with, as the
    // others are cloned from it.
    auto& row = *tags.front()->Object().Parent();
    // A reused card may have more or fewer tags than this price needs: with three tags and a price
    // of two parts one is destroyed, with one tag one is cloned.
    for (; tags.size() > price.size(); tags.pop_back()) tags.back()->Object().DestroyNow();
    while (tags.size() < price.size()) tags.push_back(tags.front()->Object().CloneInto(&row).Find<PriceTag>());
    for (size_t i = 0; i < price.size(); ++i) tags[i]->SetPrice(price[i]);
    row.Child("Text")->SetActive(price.size() == 1);
  }
}

void BaseEntityItem::ShowState() {
  using enum ShopEntryState;
  state = ShopEntries::StateOf(*entityData);
  // Copies in the warehouse matter in these three states only; in the others the count stays 0 and
  // the card doesn't offer them.
  int storedCount = state == AtLimit || state == NoLand || state == Owned ? City().CountEntitiesAtWarehouse(entityData->id) : 0;
  // The first part of the price decides which buy button is used, so a price needs at least one
  // part.
  bool isForCash = entityData->shopData->price.front().type == AwardType::cash;
  bool canBeUnlocked = state == Locked && entityData->unlockData.unlockCost;

  Overlay->SetActive(state != ForSale);
  LockIcon->SetActive(state == Locked || state == NotHere || state == Closed);
  unlockHintButton->Object().SetActive(state == NotHere || state == Closed);
  facts->SetActive(state == ForSale);
  need->SetActive(state != ForSale);
  // An owned entity lying in the warehouse shows the count in place of the reason, and the
  // separate label is hidden so the count isn't there twice. At the limit with 2 stored, the
  // reason and the label both appear.
  bool isWaiting = state == Owned && storedCount > 0;
  std::string inWarehouse = Localization::LocEx("#STORED_COUNT", storedCount);
  NeedInfo->SetText(isWaiting ? inWarehouse : WhyNot(*entityData, state));
  stored->SetActive(storedCount > 0 && !isWaiting);
  StoredCount->SetText(inWarehouse);
  UnlockButton->Object().SetActive(canBeUnlocked);
  if (canBeUnlocked) UnlockCost->SetPrice({AwardType::cash, *entityData->unlockData.unlockCost});

  // From here on just one of five buttons ends up active: one of the two for buying, the one for
  // stored copies, the one that leads on, or the resting one when nothing can be done.
  BuyButton->Object().SetActive(state == ForSale && !isForCash);
  buyForCashButton->Object().SetActive(state == ForSale && isForCash);
  ShowStoredButton->Object().SetActive(storedCount > 0);
  // Stored copies go first: while there are some, the way elsewhere isn't offered.
  auto way = storedCount == 0 ? WayOn() : std::nullopt;
  ShowButton->Object().SetActive(way.has_value());
  if (way) showText->SetAsLangKey(*way);
  restingButton->SetActive(state != ForSale && storedCount == 0 && !way);
}

// Goes by which button is active, so it is valid after ShowState. Null means the entity isn't for
// sale.
Button* BaseEntityItem::BuyingButton() const {
  for (auto* button : {BuyButton.Get(), buyForCashButton.Get()}) {
    if (button->Object().IsActive()) return button;
  }
  return nullptr;
}

void BaseEntityItem::Tap() {
  // A tap leads on for these two states only. A closed or absent place has a way too, but there
  // the player has to use the button or the hint.
  bool leadsOn = (state == ShopEntryState::Owned || state == ShopEntryState::NoLand) && WayOn();
  auto answer = BuyingButton()                          ? &BaseEntityItem::Buy
                : ShowStoredButton->Object().IsActive() ? &BaseEntityItem::ShowStored
                : leadsOn                               ? &BaseEntityItem::Show
                                                        : nullptr;
  if (!answer) return;
  AudioController::Instance()->PlaySound(AudioClipType::GenericClick);
  (this->*answer)();
}

void BaseEntityItem::Buy() {
  City().AddLastBought(*entityData);
  MapController::Instance()->Map->EntityPlaceManager->PlaceEntityFromShop(*entityData);
}

void BaseEntityItem::Unlock() {
  // The card is refreshed whatever the result of the payment.
  City().TryToUnlockEntityByCash(entityData->id, {this, [this](PayResult) { ShowState(); }}, {.purpose = PaymentPurpose::Shop});
}

// What the player can do about it elsewhere: the key of its name.
std::optional<std::string> BaseEntityItem::WayOn() const {
  switch (state) {
    case ShopEntryState::Owned:
    case ShopEntryState::Closed: return "#SHOW";
    case ShopEntryState::NoLand:
      // At the total limit more land wouldn't help, so no way is offered.
      if (Land().IsTotalExpansionLimitReached(*entityData)) return {};
      return "#SHOP_SHOW_LAND";
    case ShopEntryState::NotHere:
      if (auto place = Locations().PlaceFor(*entityData)) return LocationsController::WayTo(*place);
      return {};
    default: return {};
  }
}

// A journey closes the shop by itself. Before that, the next window would open and go with it, unseen.
void BaseEntityItem::Show() {
  auto* shop = Object().FindInParents<ShopWindow>();
  // The shop is closed first, then the player is led to the land.
  if (state == ShopEntryState::NoLand) return shop->Close(), ExpansionInputManager::LeadToLand();
  if (state == ShopEntryState::NotHere) {
    // The place is used unchecked: the button and the hint offer this way only when WayOn has
    // found one.
    MainController::Instance()->LoaderManager().LoadLocationAsync(*Locations().PlaceFor(*entityData), false);
  } else {
    // For a closed location the goal is the object that locks it; for an owned entity it is the
    // entity itself.
    int id = state == ShopEntryState::Closed ? *LocationsController::LockObject(Here()) : entityData->id;
    if (Entity* building = City().GetEntityByEntityId(id, true)) LocationsController::LeadTo(*building);
  }
  shop->Close();
}

void BaseEntityItem::ShowHint() {
  auto& location = *MapController::Instance()->Map->CurrentLocation;
  // The hint button is active in two states: an entity that belongs elsewhere gets the names of
  // its locations, a closed location gets its own text.
  std::string text = state == ShopEntryState::NotHere ? Localization::LocEx("#SHOP_STANDS_IN", entityData->mapData.LocationNames())
                                                      : Localization::Loc(location.needForBuildingLocKey);
  // Without a way on, the hint has no action to offer.
  auto show = WayOn() ? Callback<>(this, &BaseEntityItem::Show) : nullptr;
  HintPanel::CreateHint(*unlockHintButton, text, HintPanel::LOCATION_TEMPLATE_PATH, show);
}

void BaseEntityItem::ShowStored() {
  Object().FindInParents<ShopWindow>()->Close();
  MapController::Instance()->Map->EntityPlaceManager->PlaceEntityFromWarehouse(entityData->id, false);
}

void EntityItem::Init(const EntityData& entity) {
  BaseEntityItem::Init(entity);
  // This card needs an entity with building data; it is used unchecked.
  auto& building = *entity.buildingData;
  // 12 people give "+12"; none or zero give an empty text, which makes ShowFact hide the row.
  auto more = [](std::optional<int> people) { return people.value_or(0) > 0 ? fmt::format("+{}", *people) : ""; };
  ShowFact(*Population, more(building.populationIncrease));
  ShowFact(*PopulationLimit, more(building.maxPopulationIncrease));
  // A reused card still has the bonuses of its last entity, and new ones are added below.
  for (auto* old : BonusLayout->ChildList()) old->DestroyNow();
  auto [earned, time, toStart] = BuildingYield::Of(entity);
  ShowFact(*resourcesToStart, toStart ? fmt::format("-{}", toStart->count) : "");
  if (toStart) IconsManager::SetResourceToIcon(resourceToStartIcon.Get(), toStart->Kind(), {}, true);
  // Decided before the fallback below fills earned, so a building with productions but neither a
  // time nor a yield of its own shows no time row.
  Time->Object().Parent()->SetActive(time || !earned.empty());
  // The label gets a function with its own copy of the time, as the local one is gone after Init.
  if (time) Time->SetAsFunc([time = *time] { return TimeFormatter::StaticTimeToString(time, StaticTimeFormat::SHORT); });
  else Time->SetAsLangKey("#PRODUCE_SHOP_INFO_MOBILE");
  if (earned.empty() && !building.productions.empty()) {  // the first of several stands for all
    earned = ProductionHelper::GetResourceRates(building.productions.begin()->second.Outcoming());
  }
  // Shows no more than MAX_BONUS_ITEMS_COUNT bonuses; the rest are left out.
  for (size_t i = 0; i < std::min(earned.size(), MAX_BONUS_ITEMS_COUNT); ++i) {
    ResourcesManager::Instance()->InstantiateTemplate<ShopBonusItem>(BONUS_PATH, BonusLayout.Get())->Init(earned[i]);
  }
  BonusLayout->SetActive(!earned.empty());
  // Looks at which rows are active, so it has to stay below the ShowFact calls that switch them.
  bool hasLife = std::ranges::any_of(life->ChildList(), &SceneObject::IsActive);
  life->SetActive(hasLife);
  bool hasNumbers = hasLife || !earned.empty();
  use->Object().SetActive(!hasNumbers);
  // A building with no numbers to show gets a sentence about its use instead, under its name's key
  // with "_USE" added.
  if (!hasNumbers) use->SetText(Localization::Loc(Localization::GetEntityNameTag(entity.id) + "_USE"));
}

void EntityItem::ShowFact(Label& fact, const std::string& text) {
  fact.SetText(text);
  // Hides the parent, so whatever stands beside the number goes with it.
  fact.Object().Parent()->SetActive(!text.empty());
}

void ShopBonusItem::Init(const ResourceRate& earned) {
  IconsManager::SetResourceToIcon(icon.Get(), earned.resourceType, {}, false);
  count->SetText(ChangingCounter::Format(earned.rate));
}

void DecorEntityItem::Init(const EntityData& entity) {
  BaseEntityItem::Init(entity);
  // A bonus comes first, even for a road; without one the text tells roads from plain decoration.
  auto& bonus = entity.decorData->bonusData;
  bool isRoad = entity.decorData->type == DecorType::Road;
  DecorBonusText->SetText(bonus ? Localization::LocEx("#DECOR_BONUS_MOBILE", bonus->percent)
                                : Localization::Loc(isRoad ? "#SHOP_ROAD" : "#SHOP_JUST_PRETTY"));
}
