/*
 * Describes what expansions cost and the level they go with, split into a basic and an extra list,
 * plus a list of exception numbers.
 */
#pragma once
#include "engine/base/Describe.h"
#include "game/rules/ConfigFile.h"

struct DbExpansions {
  static constexpr ConfigFile configFile{"expansions.xml", "expansions"};

  struct DbExpansion {
    int id = 0;
    int cash = 0;
    int money = 0;
    int level = 0;

    template <class Fields>
    void Describe(Fields& f) {
      f("id", id, Attribute);
      f("cash", cash);
      f("money", money);
      f("level", level);
    }
  };

  /* A record of its own because the expansion entries repeat directly inside basic and extra, with
     no further list element. */
  struct DbList {
    std::vector<DbExpansion> expansions;

    template <class Fields>
    void Describe(Fields& f) {
      f("expansion", expansions, Repeated);
    }
  };

  DbList basic;
  DbList extra;
  std::vector<int> exceptions;

  template <class Fields>
  void Describe(Fields& f) {
    f("basic", basic);
    f("extra", extra);
    f("exceptions", exceptions, Items("ex"));
  }
};
