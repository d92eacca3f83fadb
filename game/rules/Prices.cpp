/*
 * Works out package sizes and costs in float and brings them to int through Whole, with packages
 * rounded to the nearest and costs rounded up.
 */
#include "game/rules/Prices.h"

#include <cmath>
#include <cstdint>

namespace {

float WithDiscount(int basePack, int discount) { return (float(discount) / 100 + 1) * float(basePack); }

// Casting a float that int can't hold is undefined, so it is clamped first. The negated comparison
// also catches NaN, which becomes INT32_MIN.
int Whole(float number) {
  if (!(number > float(INT32_MIN))) return INT32_MIN;
  return number < float(INT32_MAX) ? int(number) : INT32_MAX;
}

}  // namespace

int Prices::ExchangePack(int basePack, int discount) { return Whole(std::round(WithDiscount(basePack, discount))); }

int Prices::BankPack(int basePack, int discount) { return Whole(std::round(WithDiscount(basePack, discount) / 5)) * 5; }

int Prices::OnSale(int price, float share) { return Whole(std::ceil(share * float(price))); }

int Prices::OfTask(float unitPrice, int missing) { return Whole(std::ceil(unitPrice * float(missing))); }

// 30 units from a package of 125 for 10 cash: 300 / 125 = 2.4 makes 3 cash, and 3 * 125 / 10 =
// 37.5 buys 37. The cost is at least 1 even where it comes to 0.
Prices::Exchange Prices::CurrencyPrice(int number, int packageCash, int finalPack) {
  int cash = Whole(std::ceil(float(number) * float(packageCash) / float(finalPack)));
  if (cash == 0) cash = 1;
  return {cash, Whole(float(cash) * float(finalPack) / float(packageCash))};
}
