#include "practice/actions/Actions.h"

namespace practice {

// No rules of its own yet: each method is known with its keys, and gets an answer without surprises.
static const Joins scratchCards({.methods = [](Methods& methods) {
  methods.AddNote("ScratchCards\\BuyScratchCard", "lotteryId:number");
  methods.AddNote("ScratchCards\\ScratchSlot", "scratchCardId:number slotIndex:number");
  methods.AddNote("ScratchCards\\GetCardAwards", "scratchCardId:number");
}});

}  // namespace practice
