/*
 * Keeps which pieces of land a profile has unlocked, and decides what a further one costs and
 * whether it may be bought. The ids lie in two lists, ordinary and extra, and some pieces count as
 * unlocked by the database alone. A purchase goes through the player's currencies; once paid, it
 * is sent to the server and added to its list, and then listeners are told.
 */
#include "game/city/map/ExpansionsManager.h"

#include "engine/base/JsonMembers.h"
#include "game/city/entities/BuildingEntity.h"
#include "game/city/entities/EntityController.h"
#include "game/city/map/ExpansionIds.h"
#include "game/city/map/LocationsController.h"
#include "game/config/DataBaseController.h"
#include "game/config/MapDB.h"
#include "game/net/NetworkController.h"
#include "game/profile/CurrencyManager.h"
#include "game/profile/Level.h"
#include "game/profile/Player.h"
#include "game/profile/ProfileLoad.h"
#include "game/rules/Prices.h"
#include "game/rules/records/DbLocations.h"

static const StepOf<ProfileLoad> expansions("expansions", [](ProfileLoad& load) { load.Make<ExpansionsManager>(*load.profile); });

namespace {

const ExpansionsDB& Costs() { return *DataBaseController::Instance().expansionsDB; }

bool IsAmong(const std::vector<int>& ids, int id) { return std::ranges::find(ids, id) != ids.end(); }

}  // namespace

bool IExpansionsManager::IsOpen(Vector2i cell, const std::string& location) const {
  int id = ExpansionIds::GetExpansionIdByPosition(cell, location);
  // The id comes from arithmetic, so the database must know the land before its lock is asked
  // about.
  return DataBaseController::Instance().mapDB->GetExpansionData(id) && IsExpansionUnlocked(id);
}

CityLand::CityLand(const Json::Object& profile)
    : UnlockedExpansions(Member<std::vector<int>>(profile, "expansions")),
      UnlockedExpansionsExtra(Member<std::vector<int>>(profile, "expansionsExtra")) {}

bool CityLand::IsExpansionUnlocked(int id) const {
  return IsAmong(UnlockedExpansions, id) || IsAmong(UnlockedExpansionsExtra, id) || Costs().IsExceptionExpansion(id);
}

const ExpansionReqData* ExpansionsManager::GetExpansionCostData(int id) const {
  // The cost depends on the ordinary pieces already unlocked, so it can change after a purchase;
  // the extra ones aren't passed on.
  return Costs().GetExpansionCostData(id, UnlockedExpansions);
}

IExpansionSale* ExpansionsManager::SaleOf(int id) const {
  auto* cost = GetExpansionCostData(id);
  // A price of one or less in cash is never put on sale.
  return cost && cost->cash > 1 ? IExpansionSale::current.Get() : nullptr;
}

int ExpansionsManager::PriceOf(int id, AwardType currency) const {
  auto* cost = GetExpansionCostData(id);
  // Land without a cost gives 0, which doesn't mean it is free: CanUnlock refuses it.
  if (!cost) return 0;
  // A sale lowers the cash price only.
  if (currency == AwardType::money) return cost->money;
  auto* sale = SaleOf(id);
  return sale ? Prices::OnSale(cost->cash, sale->Discount()) : cost->cash;
}

bool ExpansionsManager::IsExpansionLockedByLevel(int id) const {
  auto* cost = GetExpansionCostData(id);
  // Land without a cost isn't locked by level, so callers must check the cost themselves, as
  // CanUnlock does.
  return cost && Player::Level().Value() < cost->level;
}

std::optional<int> ExpansionsManager::IsExpansionLockedByBuilding(int id) const {
  auto* land = DataBaseController::Instance().mapDB->GetExpansionData(id);
  auto way = land ? LandIds::WayTo(land->group) : std::nullopt;
  if (!way) return {};
  auto* building = dynamic_cast<BuildingEntity*>(Player::City().GetEntityByEntityId(*way, false));
  // Land is held back only while its building stands there unfinished. If the city has no such
  // building, nothing is locked by it.
  return building && !building->IsBuildingFinished() ? way : std::nullopt;
}

// Whether the piece borders on open land isn't part of this; Expansions::IsForSale adds that.
bool ExpansionsManager::CanUnlock(int id) const {
  if (LocationsController::LockObject(ExpansionIds::GetLocation(id))) return false;
  if (!ExpansionIds::IsExpansionEnabled(id) || IsExpansionUnlocked(id)) return false;
  return GetExpansionCostData(id) && !IsExpansionLockedByLevel(id) && !IsExpansionLockedByBuilding(id);
}

RequestResult<PayResult> ExpansionsManager::TryToBuyExpansion(int id, const Resource& price, PayConfirmType confirmType) {
  PayData payment;
  payment.payConfirmType = confirmType;
  payment.purpose = PaymentPurpose::Expansion;
  payment.isWanted = [self = Ref(this), id, price] {
    // The purchase holds only while the piece is still locked and costs what was agreed. If a sale
    // ends and the price goes from 8 to 10, a payment of 8 is no longer wanted.
    return self && !self->IsExpansionUnlocked(id) && self->PriceOf(id, price.type) == price.count;
  };
  RequestResult<PayResult> result;
  auto onPaid = [this, id, type = price.type, result](PayResult paid) {
    if (paid == PayResult::Success) {
      // Settled once, so that the server and the local list agree on which kind of land it is.
      bool extra = Costs().IsExtraExpansion(id);
      NetworkController::Instance()->Request().BuyExpansion(id, std::string(NameOf(type)), extra);
      Unlock(id, extra);
    }
    // Comes after Unlock, so whoever waits for a success finds the land already open. Other
    // outcomes are passed on unchanged.
    result.OnResult(paid);
  };
  Player::Currencies().TryToUseResources({price}, Callback<PayResult>(this, onPaid), payment);
  return result;
}

void ExpansionsManager::Unlock(int id, bool extra) {
  auto& owned = extra ? UnlockedExpansionsExtra : UnlockedExpansions;
  // A piece already in its list isn't added or announced twice.
  if (IsAmong(owned, id)) return;
  // Added before the announcement, because listeners ask IsExpansionUnlocked while they redraw.
  owned.push_back(id);
  ExpansionUnlocked(id);
}

int ExpansionsManager::GetUnlockedExpansionsCount(const std::function<bool(int)>& filter) const {
  // Pieces that are open by exception stand in neither list and aren't counted.
  return int(std::ranges::count_if(UnlockedExpansions, filter) + std::ranges::count_if(UnlockedExpansionsExtra, filter));
}

std::vector<const ExpansionData*> ExpansionsManager::GetExpansions(const std::string& location) const {
  std::vector<const ExpansionData*> found;
  for (auto& land : DataBaseController::Instance().mapDB->db.expansions) {
    // The pointers lead into the database's own list and hold only as long as that list isn't
    // changed.
    if (ExpansionIds::IsExpansionEnabled(land.id) && ExpansionIds::GetLocation(land.id) == location) found.push_back(&land);
  }
  return found;
}

std::vector<const ExpansionData*> ExpansionsManager::GetUnlockedExpansions(const std::string& location) const {
  auto found = GetExpansions(location);
  std::erase_if(found, [this](auto* land) { return !IsExpansionUnlocked(land->id); });
  return found;
}

int ExpansionsManager::GetExpansionsCount() const {
  int count = 0;
  for (auto& location : DataBaseController::Instance().locationsDB->db.locations) {
    if (!location.comingSoon) count += int(GetExpansions(location.id).size());
  }
  return count;
}

int ExpansionsManager::MissingFor(const EntityData& building, int land) {
  auto each = building.buildingData ? building.buildingData->needExpansionsPerHouse : std::nullopt;
  if (!each) return 0;
  // The one about to be built counts as well. With 2 pieces per house, 3 houses standing and 7
  // pieces of land, 2 * 4 - 7 = 1 is missing; with 9 pieces the result stays at 0.
  int count = Player::City().GetEntityCount(building.id, false, false) + 1;
  return std::max(0, *each * count - land);
}
