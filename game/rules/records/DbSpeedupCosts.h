#pragma once
#include "engine/base/Clock.h"
#include "engine/base/Describe.h"
#include "game/rules/ConfigFile.h"

struct DbSpeedupCosts {
  static constexpr ConfigFile configFile{"speedupCosts.xml", "speedupCosts"};

  struct DbConstants {
    int buildingFreeSpeedUpLevel = 0;

    template <class Fields>
    void Describe(Fields& f) {
      f("buildingFreeSpeedUpLvl", buildingFreeSpeedUpLevel);
    }
  };

  struct DbTimeInfo {
    int64_t to = 0;          // seconds; below 1 there is no end
    int64_t flushTimer = 0;  // so many of them for one Brimbuck

    template <class Fields>
    void Describe(Fields& f) {
      f("to", to);
      f("flushTimer", flushTimer);
    }
  };

  struct DbTimeTable {
    std::string id;
    std::vector<DbTimeInfo> times;

    template <class Fields>
    void Describe(Fields& f) {
      f("id", id, Attribute);
      f("time", times, Repeated);
    }

    int CostOf(Duration timeLeft) const;  // in Brimbucks; each band is rounded up by itself
  };

  DbConstants constants;
  std::vector<DbTimeTable> timeTable;

  template <class Fields>
  void Describe(Fields& f) {
    f("constants", constants);
    f("timeTable", timeTable, Items("times"));
  }
};
