/*
 * Groups the daily reward data into two lists, bonuses and states, whose entries each pair an id
 * with resources.
 */
#pragma once
#include "engine/base/Describe.h"
#include "game/rules/ConfigFile.h"
#include "game/rules/records/DbResource.h"

struct DbBonus {
  int id = 0;
  std::vector<DbResource> resources;

  template <class Fields>
  void Describe(Fields& f) {
    f("id", id, Attribute);
    f("resource", resources, Repeated);
  }
};

/* Same layout as DbBonus but a separate type, so a state cannot be passed where a bonus is
   expected. */
struct DbState {
  int id = 0;
  std::vector<DbResource> resource;

  template <class Fields>
  void Describe(Fields& f) {
    f("id", id, Attribute);
    f("resource", resource, Repeated);
  }
};

struct DbDailyBonus {
  static constexpr ConfigFile configFile{"daily_bonus_auto.xml", "daily"};

  std::vector<DbBonus> bonuses;
  std::vector<DbState> states;

  template <class Fields>
  void Describe(Fields& f) {
    f("bonuses", bonuses, Items("bonus"));
    f("states", states, Items("state"));
  }
};
