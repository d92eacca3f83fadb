/*
 * Defines the states and types of promotions, the text for each, and tests that sort the states
 * into groups. The tests compare by order of declaration, so the order of PromotionStatus carries
 * meaning: a state put in the wrong place changes the result of all three.
 */
#pragma once
#include "engine/base/Describe.h"

// Where a promotion stands. The server knows the states by these names, and the kinds below, too.
enum class PromotionStatus { waitToStart, showed, started, canTakeAward, finished, failed };
constexpr auto NamesOf(PromotionStatus) {
  using enum PromotionStatus;
  return Names<PromotionStatus>({{"waitToStart", waitToStart},
                                 {"showed", showed},
                                 {"started", started},
                                 {"canTakeAward", canTakeAward},
                                 {"finished", finished},
                                 {"failed", failed}});
}

namespace PromotionStatusExt {
// True for finished and failed. A state added after them would count as over, too.
constexpr bool IsOver(PromotionStatus status) { return status >= PromotionStatus::finished; }
// True for showed, started and canTakeAward: a promotion stays active until its award has been
// taken.
constexpr bool IsActive(PromotionStatus status) { return status != PromotionStatus::waitToStart && !IsOver(status); }
// Overlaps with IsActive at canTakeAward, where the tasks are done but the promotion isn't over.
constexpr bool IsFinishedFailedCanTakeAward(PromotionStatus status) { return status >= PromotionStatus::canTakeAward; }
}  // namespace PromotionStatusExt

// A new type needs its string in NamesOf below and a maker registered with PromotionFactory, or
// creating such a promotion throws.
enum class PromotionType {
  first_payment_promotion,
  come_back,
  connect_fb,
  quest_chain,
  cash_sale,
  simple_gift,
  random_quests,
  build_entity,
  special_offer,
  random_quests_chain,
  sale_chain,
  bingoShop,
  expansionSale,
  bank_cash_sale,
  craft_chain,
  scratch_cards,
  shop
};
constexpr auto NamesOf(PromotionType) {
  using enum PromotionType;
  // Records name their type by these strings. An enumerator may be renamed freely, its string may
  // not.
  return Names<PromotionType>({{"first_payment_promotion", first_payment_promotion},
                               {"come_back", come_back},
                               {"connect_fb", connect_fb},
                               {"quest_chain", quest_chain},
                               {"cash_sale", cash_sale},
                               {"simple_gift", simple_gift},
                               {"random_quests", random_quests},
                               {"build_entity", build_entity},
                               {"special_offer", special_offer},
                               {"random_quests_chain", random_quests_chain},
                               {"sale_chain", sale_chain},
                               {"bingoShop", bingoShop},
                               {"expansionSale", expansionSale},
                               {"bank_cash_sale", bank_cash_sale},
                               {"craft_chain", craft_chain},
                               {"scratch_cards", scratch_cards},
                               {"shop", shop}});
}
