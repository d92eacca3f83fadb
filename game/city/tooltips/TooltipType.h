/*
 * Defines the kinds of sign and a table that pairs each with its text name, so that code working
 * with names can find a kind by its word. The enum and the table are separate lists, and nothing
 * in the language checks that they agree.
 */
#pragma once
#include "engine/base/Describe.h"

// The signs that hang over entities. Their names are those of their templates.
enum class TooltipType {
  // No numbers are given, so they count up from 0: money is 0, zzz 1, slider 2. A kind put in the
  // middle shifts the number of those after it.
  money,
  zzz,
  slider,
  building,
  questBuilding,
  cooldownBuilding,
  star,
  material,
  cup,
  timer,
  fire,
  flood,
  destroy,
  disabled,
  heart,
  ticket,
  coupon,
  advertisement,
  stickerbook,
  newQuest,
  checkmark,
  customForEntity,
  productionQueueComplete,
  ghost,
  reskin
};
// Only the type of the argument matters, so it has no name: overload resolution picks this table
// for TooltipType, whatever value is passed. A new kind needs its row here too.
constexpr auto NamesOf(TooltipType) {
  using enum TooltipType;
  return Names<TooltipType>({{"money", money},
                             {"zzz", zzz},
                             {"slider", slider},
                             {"building", building},
                             {"questBuilding", questBuilding},
                             {"cooldownBuilding", cooldownBuilding},
                             {"star", star},
                             {"material", material},
                             {"cup", cup},
                             {"timer", timer},
                             {"fire", fire},
                             {"flood", flood},
                             {"destroy", destroy},
                             {"disabled", disabled},
                             {"heart", heart},
                             {"ticket", ticket},
                             {"coupon", coupon},
                             {"advertisement", advertisement},
                             {"stickerbook", stickerbook},
                             {"newQuest", newQuest},
                             {"checkmark", checkmark},
                             {"customForEntity", customForEntity},
                             {"productionQueueComplete", productionQueueComplete},
                             {"ghost", ghost},
                             {"reskin", reskin}});
}
