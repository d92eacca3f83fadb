/*
 * Provides the four casino chips, one of each, as an array built on the first call and shared by
 * all later ones.
 */
#pragma once
#include <array>

#include "game/rules/Ids.h"
#include "game/rules/Resource.h"

struct DailyBonus {
  static constexpr int CASINO_MAX = 5;

  static const std::array<Resource, 4>& Chips() {
    static const std::array chips = {ItemResource(ItemID::CASINO_GREEN_CHIP, 1), ItemResource(ItemID::CASINO_RED_CHIP, 1),
                                     ItemResource(ItemID::CASINO_BLACK_CHIP, 1), ItemResource(ItemID::CASINO_GOLD_CHIP, 1)};
    return chips;
  }
};
