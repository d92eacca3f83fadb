/*
 * Describes craft recipes: what each one consumes, how long it takes, what it yields and its start
 * and finish dates. DbCraft holds the repeated item entries, and each DbCraftData passes its
 * fields to the visitor. Dates stay as text in the record and are turned into moments on request.
 */
#pragma once
#include "engine/base/Describe.h"
#include "game/rules/ConfigFile.h"
#include "game/rules/records/DbResource.h"

struct DbCraftData {
  int id = 0;
  int entityId = 0;
  std::vector<DbResource> items;
  int time = 0;
  std::optional<DbResource> production;
  std::vector<DbResource> productionBonus;
  int cash = 0;
  std::string dateStartString;
  std::string dateFinishString;
  int level = 0;
  std::vector<int> promotionsId;

  /* Parses the text anew on each call, so a changed string takes effect at once; callers must
     handle an empty result. */
  std::optional<Moment> DateStart() const { return ParseConfigDate(dateStartString); }
  std::optional<Moment> DateFinish() const { return ParseConfigDate(dateFinishString); }

  template <class Fields>
  void Describe(Fields& f) {
    f("id", id, Attribute);
    f("entityId", entityId);
    f("items", items, Items("item"));
    f("time", time);
    f("production", production);
    f("productionBonus", productionBonus, Items("resource"));
    f("cash", cash);
    f("dateStart", dateStartString);
    f("dateFinish", dateFinishString);
    f("level", level);
    f("promotionsId", promotionsId, Items("promotionId"));
  }
};

struct DbCraft {
  static constexpr ConfigFile configFile{"craft.xml", "items"};

  std::vector<DbCraftData> items;

  template <class Fields>
  void Describe(Fields& f) {
    f("item", items, Repeated);
  }
};
