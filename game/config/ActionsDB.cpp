/*
 * Converts each action record into an ActionData under its id; a price that the record leaves out
 * becomes a default DbPrice.
 */
#include "game/config/ActionsDB.h"

void ActionsDB::DbInitialized() {
  for (auto& record : db.actions) {
    DbPrice iap = record.iap.value_or(DbPrice());
    DbPrice oldPrice = record.oldPrice.value_or(DbPrice());
    allData.Add(record.id, {record.id, record.limit, record.limitTotal, Resource::CreateAll(record.needResources),
                            Resource::CreateAll(record.awards), iap.ios, iap.googlePlay, oldPrice.googlePlay});
  }
}
