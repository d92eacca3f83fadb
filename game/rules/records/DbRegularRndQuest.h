/*
 * Keeps the settings for regular and random quests: the limits for a player's level and the
 * characters with their messages. Once the lists are filled, callers ask by level or by id and get
 * a pointer into these vectors, or null. Such a pointer owns nothing and must not outlive its
 * vector or a change to it.
 */
#pragma once
#include <algorithm>
#include <chrono>
#include <optional>
#include <string>
#include <vector>

#include "engine/base/Describe.h"
#include "game/rules/ConfigFile.h"

struct QuestLimit {
  int minLevel = 0;
  // Without one the band is open at the top.
  std::optional<int> maxLevel;
  int maxRegularQuests = 0;
  int maxRndQSimple = 0;
  int maxRndQTimed = 0;
  int maxTimedQPerDay = 0;
  int timedQCooldownInt = 0;

  // Gives the bare number of the table its unit: 90 becomes 90 s, and the type system converts
  // from there.
  std::chrono::seconds TimedQCooldown() const { return std::chrono::seconds(timedQCooldownInt); }

  template <class Fields>
  void Describe(Fields& f) {
    f("levelFrom", minLevel);
    f("levelTo", maxLevel);
    f("maxRegularQuests", maxRegularQuests);
    f("maxRndQSimple", maxRndQSimple);
    f("maxRndQTimed", maxRndQTimed);
    f("maxTimedQPerDay", maxTimedQPerDay);
    f("timedQCooldown", timedQCooldownInt);
  }
};

struct DbRegularRndQuest {
  static constexpr ConfigFile configFile{"regular_rnd_quests_config.json", ""};

  struct Character {
    struct Message {
      std::string header;
      std::string start;
      std::string finish;

      template <class Fields>
      void Describe(Fields& f) {
        f("header", header);
        f("start", start);
        f("finish", finish);
      }
    };

    std::vector<Message> messages;
    std::string id;
    std::string questIcon;
    std::string questType;

    template <class Fields>
    void Describe(Fields& f) {
      f("messages", messages);
      f("id", id);
      f("questIcon", questIcon);
      f("questType", questType);
    }
  };

  static constexpr std::string_view timedCharacter = "grandpa";  // whose quests run out; all others take their time

  std::vector<QuestLimit> questLimits;
  std::vector<Character> characters;

  const QuestLimit* GetLimitByLevel(int level) const {  // null if such players get none
    // Both ends count, and the first fitting band in table order wins. With bands 1 to 10 and 11
    // upward, level 10 gets the first, level 11 the second and level 0 none.
    auto found = std::ranges::find_if(
        questLimits, [level](auto& limit) { return limit.minLevel <= level && (!limit.maxLevel || level <= *limit.maxLevel); });
    return found == questLimits.end() ? nullptr : &*found;
  }
  const Character* GetCharacter(std::string_view id) const {
    // The match is exact, case included; of two equal ids the first is found.
    auto found = std::ranges::find(characters, id, &Character::id);
    return found == characters.end() ? nullptr : &*found;
  }

  template <class Fields>
  void Describe(Fields& f) {
    f("quest_limits", questLimits, Required);
    f("characters", characters);
  }
};
