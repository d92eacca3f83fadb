/*
 * Gives the log its subjects and its grades, each as an enum with a table of names. Logger puts a
 * subject's name before a message and later finds the subject again by reading that name back
 * through the same table.
 */
#pragma once
#include "engine/base/Describe.h"

// What a line of the log is about. The line begins with the name in square brackets.
enum class LogType {
  // The order sets the numbers, and Logger also accepts a number in the brackets; a value put in
  // the middle shifts those after it.
  Assets,
  Building,
  Common,
  EntityView,
  Events,
  Localization,
  Map,
  Network,
  Notifications,
  Profile,
  Purchases,
  Quest,
  Social,
  Timers,
  Tutorial,
  UI,
  TimerLog,
  Requests,
  Analytics,
  Loading,
  Promo,
  Tooltip
};

constexpr auto NamesOf(LogType) {
  using enum LogType;
  // Logger finds a subject only through this table. Lines of one that is absent here can't be
  // switched off in the console.
  return Names<LogType>({{"Assets", Assets},
                         {"Building", Building},
                         {"Common", Common},
                         {"EntityView", EntityView},
                         {"Events", Events},
                         {"Localization", Localization},
                         {"Map", Map},
                         {"Network", Network},
                         {"Notifications", Notifications},
                         {"Profile", Profile},
                         {"Purchases", Purchases},
                         {"Quest", Quest},
                         {"Social", Social},
                         {"Timers", Timers},
                         {"Tutorial", Tutorial},
                         {"UI", UI},
                         {"TimerLog", TimerLog},
                         {"Requests", Requests},
                         {"Analytics", Analytics},
                         {"Loading", Loading},
                         {"Promo", Promo},
                         {"Tooltip", Tooltip}});
}

// How grave a record for the server is. The names travel as written here.
enum class LogLevel { info, warning, error, critical };

constexpr auto NamesOf(LogLevel) {
  using enum LogLevel;
  // The texts stand apart from the enumerators, so renaming an enumerator leaves the name that
  // travels unchanged.
  return Names<LogLevel>({{"info", info}, {"warning", warning}, {"error", error}, {"critical", critical}});
}
