/*
 * Copies the skip prices from the loaded table into fields, so that readers don't depend on the
 * layout of the record. No value is checked or limited here.
 */
#include "game/config/SkipCostsDB.h"

void SkipCostsDB::DbInitialized() {
  askItemPrice = float(db.constants.askPrice);
  friendItemPrice = float(db.constants.friendItemPrice);
  energyPrice = db.constants.energyPrice;
  orderPrice = float(db.constants.orderPrice);
  transportPrice = float(db.constants.transportPrice);
  collectMoneySkipCost = {db.collectMoneySkip.coefDiscount, db.collectMoneySkip.maxPrice};
  collectGoodsSkipCost = {db.collectGoodsSkip.coefDiscount, db.collectGoodsSkip.maxPrice};
}
