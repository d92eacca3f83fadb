/*
 * Builds a recipe from its record and filters the yield in two stages. Dates are checked once,
 * when the recipe is made, so loot whose window opens later stays out of that object. Promotions
 * are checked anew on each call of Outcoming.
 */
#include "game/config/Production.h"

#include "game/base/MainController.h"
#include "game/base/Report.h"
#include "game/config/IPromotions.h"
#include "game/rules/records/DbProductions.h"

Production::Production(const DbProduction& record) : Production(record.id, Loot::CreateAll(record.outcomingResources), float(record.time)) {
  incoming = Resource::CreateAll(record.incomingResources);
  level = record.level;
  progressFrames = record.progressFrames;
  growAnimation = record.growAnimation;
  icon = record.icon;
  locKey = record.locKey;
  animation = record.animation;
}

Production::Production(int id, const std::vector<Loot>& outcoming, float seconds)
    : id(id), time(seconds), availableOutcoming(FilterByDate(outcoming)) {}

std::vector<Loot> Production::FilterByDate(const std::vector<Loot>& allLoot) {
  auto main = MainController::Instance();
  // Without a controller or a clock no date can be checked, so all loot is kept.
  if (!main || !main->TimeManager()) return allLoot;
  std::vector<Loot> current;
  for (auto& loot : allLoot) {
    if (loot.IsInDateWindow(main->TimeManager()->ServerNowUtc())) current.push_back(loot);
  }
  return current;
}

std::vector<Loot> Production::Outcoming() const {
  std::vector<Loot> outcoming;
  for (auto& loot : availableOutcoming) {
    // Promoted loot is left out both when none of its promotions runs and when there is nobody to
    // ask; only the second case is reported.
    if (!loot.Promoted() || (IPromotions::current && IPromotions::current->IsAnyActive(loot.promotionsId))) outcoming.push_back(loot);
    else if (!IPromotions::current) Report::Error("Possible inconsistent outcoming loot state for resource:" + loot.resource.ToString());
  }
  return outcoming;
}
