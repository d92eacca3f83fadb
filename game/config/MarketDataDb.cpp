/*
 * Looks for a store's product id by going through the products of the table; the match is exact,
 * and each store has its own field.
 */
#include "game/config/MarketDataDb.h"

bool MarketDataDb::HasIosIap(const std::string& id) const {
  return std::any_of(db.elements.begin(), db.elements.end(), [&](auto& product) { return product.productIdIos == id; });
}

bool MarketDataDb::HasAndroidIap(const std::string& id) const {
  return std::any_of(db.elements.begin(), db.elements.end(), [&](auto& product) { return product.productIdAndroid == id; });
}
