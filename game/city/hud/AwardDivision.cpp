/*
 * Splits awards into the portions that fly one by one. Divide goes through the awards in order,
 * lets PortionsOf pick the rule for each type and turns every portion into a resource of the same
 * kind. The portions of a split always add up to the amount; money and material also involve
 * chance, so their split differs from call to call.
 */
#include "game/city/hud/AwardDivision.h"

#include <cmath>

#include "engine/base/Chance.h"
#include "engine/base/Log.h"

namespace {

constexpr int MONEY_COEF = 80, MATERIAL_COUNTS = 60, ENERGY_COUNTS = 3, MAX_ITEM_COUNT = 5;

// Cubing the fraction makes small coefficients common and large ones rare; 0.5 gives 80 + 3200 *
// 0.125 = 480. For 1000 with coefficient 80, whole is 12, 12 to the power 0.6 is about 4.44, and
// the resulting 355 is cut to 300. An amount below the coefficient gives 0.
int MoneyStack(int amount) {
  double r = Chance::Fraction();
  int coefficient = int(MONEY_COEF + MONEY_COEF * 40 * r * r * r);
  constexpr double exponent = 0.6f;
  int whole = amount / coefficient;
  return AwardDivision::Cut(int(std::pow(whole, exponent) * coefficient));
}

std::vector<int> PortionsOf(const Resource& award, size_t partsBefore) {
  switch (award.type) {
    case AwardType::money: return AwardDivision::Money(award.count);
    case AwardType::material: return AwardDivision::Material(award.count);
    // Cash stays whole once two parts are ahead of it, counting those of earlier awards in the
    // same call.
    case AwardType::cash: return partsBefore >= 2 ? std::vector{award.count} : AwardDivision::Cash(award.count);
    case AwardType::energy:
    case AwardType::expedition_energy: return AwardDivision::Energy(award.count);
    case AwardType::item: return AwardDivision::Items(award.count);
    case AwardType::experience:
    case AwardType::collection_score:
    case AwardType::skin: return {award.count};
    default: Log::Warning("an award of {} can't fly", NameOf(award.type)); return {};
  }
}

}  // namespace

std::vector<Resource> AwardDivision::Divide(const std::vector<Resource>& awards, size_t partsBefore) {
  std::vector<Resource> parts;
  for (auto& award : awards) {
    for (int portion : PortionsOf(award, partsBefore + parts.size())) parts.emplace_back(award.Kind(), portion);
  }
  return parts;
}

// The step is the largest power of ten below the number, halved if it fits at most twice: 355
// becomes 300, but 250 stays 250 with a step of 50. The 64-bit product keeps the search from
// overflowing near the top of int.
int AwardDivision::Cut(int number) {
  int step = 1;
  while (int64_t(step) * 10 < number) step *= 10;
  if (step >= 2 && number / step <= 2) step /= 2;
  return number / step * step;
}

std::vector<int> AwardDivision::Money(int amount) {
  std::vector<int> portions;
  while (amount > 0) {
    int stack = std::min(MoneyStack(amount), amount);
    // A stack of 0 means the rest is too small to split, so it goes as one portion. This also
    // guarantees that the loop ends.
    portions.push_back(stack > 0 ? stack : amount);
    amount -= portions.back();
  }
  return portions;
}

std::vector<int> AwardDivision::Cash(int amount) {
  std::vector<int> portions;
  // Rounded up, so there are at most five portions: 11 gives 3, 3, 3, 2.
  int size = (amount + 4) / 5;
  for (; amount > 0; amount -= portions.back()) portions.push_back(std::min(size, amount));
  return portions;
}

std::vector<int> AwardDivision::Energy(int amount) {
  std::vector<int> portions;
  // Stops at three or less and pays the rest in ones: 8 gives 3, 3, 1, 1, and 3 gives 1, 1, 1.
  for (; amount > ENERGY_COUNTS; amount -= ENERGY_COUNTS) portions.push_back(ENERGY_COUNTS);
  portions.insert(portions.end(), size_t(std::max(amount, 0)), 1);
  return portions;
}

std::vector<int> AwardDivision::Items(int amount) {
  if (amount <= MAX_ITEM_COUNT) return std::vector<int>(size_t(std::max(amount, 0)), 1);
  // Four equal quarters and the remainder: 11 gives 2, 2, 2, 2, 3.
  std::vector<int> portions(4, amount / 4);
  if (amount % 4 != 0) portions.push_back(amount % 4);
  return portions;
}

std::vector<int> AwardDivision::Material(int amount) {
  if (amount <= MATERIAL_COUNTS) return {amount};
  std::vector<int> portions;
  // At least a sixth each, so there are never more than seven portions: 100 in sixteens gives six
  // and a rest of 4.
  int size = std::max(amount / 6, 5 * Chance::Between(1, 4));
  for (; amount > 0; amount -= portions.back()) portions.push_back(std::min(size, amount));
  return portions;
}
