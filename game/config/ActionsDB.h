/*
 * Keeps the actions both as read, in the inherited db, and as ActionData by id, which
 * DbInitialized fills in after loading.
 */
#pragma once
#include "game/config/ActionData.h"
#include "game/config/ConfigDbHandler.h"
#include "game/config/RecordMap.h"
#include "game/rules/Resource.h"
#include "game/rules/records/DbActions.h"

class ActionsDB : public ConfigDbHandler<DbActions> {
 public:
  const RecordMap<int, ActionData>& AllData() const { return allData; }

 protected:
  void DbInitialized() override;

 private:
  RecordMap<int, ActionData> allData;
};
