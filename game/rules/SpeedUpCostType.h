/*
 * Lists the timers that can be skipped and pairs each with its text.
 */
#pragma once
#include "engine/base/Describe.h"

// Which timer is skipped. Each has its own table of prices.
enum class SpeedUpCostType { production, craft, events, bingo, building_steps, skip_quests_time };
// The parameter has no name because its type alone picks this overload. A new value needs its pair
// here too.
constexpr auto NamesOf(SpeedUpCostType) {
  using enum SpeedUpCostType;
  return Names<SpeedUpCostType>({{"production", production},
                                 {"craft", craft},
                                 {"events", events},
                                 {"bingo", bingo},
                                 {"building_steps", building_steps},
                                 {"skip_quests_time", skip_quests_time}});
}
