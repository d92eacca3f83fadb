/*
 * Turns table records into loot, with the chance as a fraction of one and optional dates that
 * bound it.
 */
#include "game/config/Loot.h"

#include "game/rules/records/DbResource.h"

Loot Loot::Create(const DbResource& record) {
  Loot loot{Resource::Create(record)};
  // The needed chance wins over the plain one, and 25 becomes 0.25. With no needed chance and a
  // negative plain one the rate stays 1.
  if (record.probabilityNeed) loot.rate = float(*record.probabilityNeed) / 100;
  else if (record.probability >= 0) loot.rate = float(record.probability) / 100;
  loot.need = record.probabilityNeed && loot.resource.IsItem();
  loot.dateStartUtc = record.DateStart();
  loot.dateFinishUtc = record.DateFinish();
  loot.promotionsId = record.promotionsId;
  return loot;
}

std::vector<Loot> Loot::CreateAll(const std::vector<DbResource>& records) {
  std::vector<Loot> all;
  for (auto& record : records) all.push_back(Create(record));
  return all;
}

bool Loot::IsInDateWindow(Moment now) const { return (!dateStartUtc || *dateStartUtc <= now) && (!dateFinishUtc || now <= *dateFinishUtc); }
