/*
 * Sells money or material for cash, and land for money or cash. Both requests make their own
 * checks first, then take the payment, and hand over the goods last, so a refusal by those checks
 * leaves the player's books as they were. Land already owned decides what the next land costs, and
 * a building still under construction can block it.
 */
#include <algorithm>

#include "game/rules/LandIds.h"
#include "game/rules/Prices.h"
#include "practice/actions/Actions.h"

namespace practice {

namespace {

// Money or material for cash: as much as is missing, by the rate of the smallest package, or a whole package.
struct BuyResource {
  AwardType resource = AwardType::money;
  std::optional<int> quantity, packageId;

  template <class Fields>
  void Describe(Fields& f) {
    f("resource", resource, Required);
    f("quantity", quantity);
    f("package_id", packageId);
  }

  Json::Object Do(Books& books) {
    auto packages = books.tables.Packages(resource);
    if (packageId) {
      // A named package wins over a quantity: if both are sent, the quantity is not looked at.
      auto package = std::ranges::find(packages, *packageId, &DbResourceExchange::DbPackage::id);
      if (package == packages.end()) throw Refusal("there is no such package");
      books.Pay({AwardType::cash, package->cash});
      return books.Award({Resource(resource, Prices::ExchangePack(package->basePack, package->discount))});
    }
    // A quantity that is left out counts as 0 and is refused with the negative ones.
    if (quantity.value_or(0) <= 0) throw Refusal("how much is wanted?", Refusal::wrongData);
    // The lowest id counts as the smallest package; its size is not compared.
    auto& smallest = *std::ranges::min_element(packages, {}, &DbResourceExchange::DbPackage::id);
    int pack = Prices::ExchangePack(smallest.basePack, smallest.discount);
    books.Pay({AwardType::cash, Prices::CurrencyPrice(*quantity, smallest.cash, pack).cash});
    return books.Award({Resource(resource, *quantity)});
  }
};

// A building that leads there has to be finished first, if the city has one.
void CheckWayTo(int land, const Books& books) {
  // Land that the map doesn't list, or whose group has no such building, passes without a check.
  auto& map = books.tables.Map().expansions;
  auto found = std::ranges::find(map, land, &ExpansionData::id);
  auto way = found == map.end() ? std::nullopt : LandIds::WayTo(found->group);
  for (auto& [sceneId, site] : books.player.notReadyBuildings) {
    // The site is known only by its scene id, so the building's kind has to be looked up among the
    // placed entities.
    auto entity = std::ranges::find(books.player.entities, sceneId, &PlacedEntity::sceneId);
    if (way && entity != books.player.entities.end() && entity->entityId == *way) throw Refusal("nothing leads to that land yet");
  }
}

struct BuyExpansion {
  int expansionId = 0;
  bool extra = false;
  AwardType currency = AwardType::money;

  template <class Fields>
  void Describe(Fields& f) {
    f("expansion_id", expansionId, Required);
    f("extra", extra, Required);
    f("currency", currency, Required);
  }

  void Do(Books& books) {
    auto& owned = extra ? books.player.expansionsExtra : books.player.expansions;
    if (std::ranges::find(owned, expansionId) != owned.end()) throw Refusal("that land is the player's already");
    auto& price = books.tables.Expansion(expansionId, books.player.expansions);
    // The flag comes with the request and has already chosen the list. If it disagreed with the
    // tables, the land would be entered in the wrong one.
    if (extra != books.tables.IsExtra(expansionId)) throw Refusal("that land has another price");
    CheckWayTo(expansionId, books);
    books.CheckLevel(price.level);
    // The sale share touches the cash price alone.
    books.Pay({currency, currency == AwardType::cash ? Prices::OnSale(price.cash, LandPriceShare(books)) : price.money});
    owned.push_back(expansionId);
  }
};

}  // namespace

static const Joins bank({.methods = [](Methods& methods) {
  methods.Add<BuyResource>("Bank\\BuyResource");
  methods.Add<BuyExpansion>("BuyExpansion");
}});

}  // namespace practice
