/*
 * Decides which entities the shop offers, in what order, and what keeps the player from having
 * one. Page lists are filtered by IsOnPage, the popular list is gathered from recent purchases and
 * new goods, and both are sorted by InShopOrder. StateOf looks at a single entity and names its
 * first obstacle. Nothing is cached: the answers follow the current city, land, population and
 * map, which must exist before a list or a state is asked for.
 */
#include "game/features/shop/ShopEntries.h"

#include <algorithm>
#include <tuple>

#include "game/base/DebugController.h"
#include "game/city/entities/EntityController.h"
#include "game/city/entities/Population.h"
#include "game/city/map/ExpansionsManager.h"
#include "game/city/map/LocationsController.h"
#include "game/city/map/MapController.h"
#include "game/config/DataBaseController.h"
#include "game/config/EntityData.h"
#include "game/profile/Player.h"
#include "game/rules/records/DbLocations.h"

namespace {

using Player::City;
ExpansionsManager& Land() { return *ExpansionsManager::Current(); }

bool IsSold(const EntityData& entity) { return entity.shopData && !entity.shopData->price.empty(); }
// Reads shopData unchecked. Popular has asked IsSold by then; whoever calls StateOf must pass an
// entity that has shop data.
bool IsOwnedAlready(const EntityData& entity) { return entity.shopData->unique && City().HaveEntity(entity.id, false, true, 1); }

bool IsOnPage(const EntityData& entity, ShopPage page) {
  auto& shop = entity.shopData;
  bool isUpgrade = entity.buildingData && entity.buildingData->upgradesFrom;
  // The comparison works both ways: normally it keeps what isn't hidden, and with HiddenShopOnly
  // set it keeps only what is. Entities with upgradesFrom set are left out in either case.
  return IsSold(entity) && shop->shopPage == page && (shop->shopView == ShopView::hidden) == DebugController::Instance().HiddenShopOnly &&
         !isUpgrade;
}

bool IsPlaceableHere(const EntityData& entity) {
  auto& map = *MapController::Instance()->Map;
  return !map.IsLockedByLockController(0) && entity.mapData.IsAllowedInLocation(map.CurrentLocation->id);
}

// Each answer searches the city, so they are asked once for an entity and not in every comparison.
std::vector<const EntityData*> InShopOrder(const std::vector<const EntityData*>& entities) {
  using Key = std::tuple<bool, bool, bool, bool, bool, int>;
  std::vector<std::pair<Key, const EntityData*>> keyed;
  for (auto* entity : entities) {
    // Each flag is true for an obstacle, and false sorts before true, so what has no obstacle
    // comes first. An earlier flag outweighs all later ones: a locked entity with index 5 still
    // stands before an unlocked one with index 1 that has reached its limit. The order of the
    // flags differs from the order of the checks in StateOf, so a change to one doesn't carry over
    // to the other.
    Key key{!City().CanBuildMore(*entity),
            !City().IsEntityUnlocked(*entity, true),
            Land().IsLimitedByExpansionsCount(*entity),
            !Population::Current()->CheckMaxPopulationIsEnoughFor(*entity),
            !IsPlaceableHere(*entity),
            entity->shopData->xmlIndex};
    keyed.emplace_back(key, entity);
  }
  // Stable, so entities with equal keys keep the order they came in; in Popular that puts the
  // lately bought before the new.
  std::ranges::stable_sort(keyed, {}, &std::pair<Key, const EntityData*>::first);
  std::vector<const EntityData*> sorted;
  for (auto& entry : keyed) sorted.push_back(entry.second);
  return sorted;
}

}  // namespace

// The order of the checks is part of the answer: an entity that is both locked and at its limit is
// reported as Locked. ForSale is left only when every check has passed.
ShopEntryState ShopEntries::StateOf(const EntityData& entity) {
  if (LocationsController::LockObject(MapController::Instance()->Map->CurrentLocation->id)) return ShopEntryState::Closed;
  if (!City().IsEntityUnlocked(entity, true)) return ShopEntryState::Locked;
  if (IsOwnedAlready(entity)) return ShopEntryState::Owned;
  if (!Population::Current()->CheckMaxPopulationIsEnoughFor(entity)) return ShopEntryState::NoRoom;
  if (!IsPlaceableHere(entity)) return ShopEntryState::NotHere;
  if (!City().CanBuildMore(entity)) return ShopEntryState::AtLimit;
  return Land().IsLimitedByExpansionsCount(entity) ? ShopEntryState::NoLand : ShopEntryState::ForSale;
}

std::vector<const EntityData*> ShopEntries::OfPage(ShopPage page) {
  std::vector<const EntityData*> found;
  std::ranges::copy_if(DataBaseController::Instance().Entities(), std::back_inserter(found),
                       [page](auto* entity) { return IsOnPage(*entity, page); });
  return InShopOrder(found);
}

// Uses the same test as OfPage, so a page has goods exactly when its list wouldn't be empty, but
// it stops at the first match and sorts nothing.
bool ShopEntries::HasGoods(ShopPage page) {
  return std::ranges::any_of(DataBaseController::Instance().Entities(), [page](auto* entity) { return IsOnPage(*entity, page); });
}

std::vector<const EntityData*> ShopEntries::Popular() {
  auto& config = DataBaseController::Instance();
  std::vector<const EntityData*> found;
  for (int id : City().LastBoughtEntities()) {
    // An id that the config doesn't know, or whose entity has no price, is passed over.
    if (auto* entity = config.GetEntityData(id); entity && IsSold(*entity)) found.push_back(entity);
  }
  for (auto* entity : config.Entities()) {
    bool isNew = IsSold(*entity) && entity->shopData->shopView == ShopView::NEW;
    // What is both new and lately bought is already in the list and isn't added twice.
    if (isNew && std::ranges::find(found, entity) == found.end()) found.push_back(entity);
  }
  // A unique entity drops out once the city has it, even if it was bought lately.
  std::erase_if(found, [](const EntityData* entity) { return IsOwnedAlready(*entity); });
  return InShopOrder(found);
}

std::string ShopEntries::TitleOf(ShopPage page) {
  switch (page) {
    case ShopPage::houses: return "#HOUSES_PAGE";
    case ShopPage::entertainment: return "#SPORT_CLUBS_PAGE";
    case ShopPage::productions: return "#PLANT_PAGE";
    case ShopPage::business: return "#FACTORY_PAGE";
    case ShopPage::administrative: return "#ADMINISTRATIVE_PAGE";
    case ShopPage::decor: return "#DECOUR_PAGE";
    case ShopPage::wonders: return "#WONDER_PAGE";
    case ShopPage::zoo: return "#ZOO_PAGE";
    default: return "";
  }
}

std::string ShopEntries::HintOf(ShopPage page) {
  switch (page) {
    case ShopPage::houses: return "#SHOP_INFO_RESIDENCES";
    case ShopPage::entertainment: return "#SHOP_INFO_ENTERTAINMENT";
    case ShopPage::productions: return "#SHOP_INFO_PRODUCTION";
    case ShopPage::business: return "#SHOP_INFO_BUSINESS";
    case ShopPage::administrative: return "#SHOP_INFO_IFRASTRACTURE";
    case ShopPage::decor: return "#SHOP_INFO_ROADS_AND_DECORATIONS";
    // Wonders and the zoo end up here; ShopWindow hides its hint button when the text is empty.
    default: return "";
  }
}
