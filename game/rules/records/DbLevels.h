/*
 * Describes player levels with the experience they ask for, their awards and the maximums they
 * set, one DbLevel per repeated level entry.
 */
#pragma once
#include "engine/base/Describe.h"
#include "game/rules/ConfigFile.h"
#include "game/rules/records/DbResource.h"

struct DbLevels {
  static constexpr ConfigFile configFile{"levels.xml", "levels"};

  struct DbLevel {
    int level = 0;
    /* Starts at -1, as do wallBonus and botCityId, so a value left out can be told from 0. */
    int totalExpToNextLevel = -1;
    std::vector<DbResource> awards;
    int maxEnergy = 0;
    int maxExpeditionEnergy = 0;
    int maxMaterials = 0;
    int wallBonus = -1;
    int botCityId = -1;

    template <class Fields>
    void Describe(Fields& f) {
      /* The level number comes from the id attribute. */
      f("id", level, Attribute);
      f("expToNextLevel", totalExpToNextLevel);
      f("awards", awards, Items("bonus"));
      f("maxEnergy", maxEnergy);
      f("maxExpeditionEnergy", maxExpeditionEnergy);
      f("maxMaterials", maxMaterials);
      f("wallBonus", wallBonus);
      f("botCityId", botCityId);
    }
  };

  std::vector<DbLevel> levels;

  template <class Fields>
  void Describe(Fields& f) {
    f("level", levels, Repeated);
  }
};
