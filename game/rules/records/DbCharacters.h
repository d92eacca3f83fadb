/*
 * Lists the game's characters with their names, icons and ids, each described to a Fields visitor
 * as one of the repeated character entries.
 */
#pragma once
#include "engine/base/Describe.h"
#include "game/rules/ConfigFile.h"

struct DbCharacters {
  static constexpr ConfigFile configFile{"characters.xml", "characters"};

  struct DbCharacter {
    std::string id;
    std::string firstName;
    std::string lastName;
    std::string photoIcon;
    /* Starts at -1, so an entry that sets no number stays distinct from one numbered 0. */
    int numId = -1;
    std::string questIcon;
    std::string questFailIcon;
    std::string pedestrianTemplateName;
    std::optional<int> tooltipPivot;

    template <class Fields>
    void Describe(Fields& f) {
      f("id", id, Attribute);
      f("firstName", firstName);
      f("lastName", lastName);
      f("photoIcon", photoIcon);
      f("numId", numId);
      f("questIcon", questIcon);
      f("questFailIcon", questFailIcon);
      /* The config's name differs from the member's; renaming the string to fit would no longer
         match the data. */
      f("pedestrianPrefabName", pedestrianTemplateName);
      f("tooltipPivot", tooltipPivot);
    }
  };

  std::vector<DbCharacter> characters;

  template <class Fields>
  void Describe(Fields& f) {
    f("character", characters, Repeated);
  }
};
