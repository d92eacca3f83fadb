/*
 * Describes the expeditions with the quest or level they ask for and their locations.
 */
#pragma once
#include "engine/base/Describe.h"
#include "game/rules/ConfigFile.h"

struct DbExpedition {
  std::string id;
  /* Empty means no quest is asked for, so test it before use; needQuestKey is a separate text and
     can be set independently. */
  std::optional<int> needQuest;
  std::optional<int> needLevel;
  std::string locKeyName;
  std::string needQuestKey;
  std::vector<std::string> locations;

  template <class Fields>
  void Describe(Fields& f) {
    f("id", id, Attribute);
    f("needQuest", needQuest);
    f("needLevel", needLevel);
    f("locKeyName", locKeyName);
    f("needQuestKey", needQuestKey);
    f("locations", locations, Items("location"));
  }
};

struct DbExpeditions {
  static constexpr ConfigFile configFile{"expeditions.xml", "expeditions"};

  std::vector<DbExpedition> expeditions;

  template <class Fields>
  void Describe(Fields& f) {
    f("expedition", expeditions, Repeated);
  }
};
