#include "practice/actions/Actions.h"

namespace practice {

// No rules of its own yet: each method is known with its keys, and gets an answer without surprises.
static const Joins bingo({.methods = [](Methods& methods) {
  methods.AddNote("Bingo\\GetBingo", "");
  methods.AddNote("Bingo\\GiveCard", "speed_up:switch card:object");
  methods.AddNote("Bingo\\CompleteCard", "");
  methods.AddNote("Bingo\\SpeedUpCard", "");
  methods.AddNote("Bingo\\GiveQuest", "quest_id:number speed_up:switch");
  methods.AddNote("Bingo\\CompleteQuest", "quest_id:number");
  methods.AddNote("Bingo\\CollectExercise", "quest_id:number exercise_id:number collect:number total:number");
  methods.AddNote("Bingo\\SkipQuest", "quest_id:number skip_cash:number skip_booster_id?:number");
  methods.AddNote("Bingo\\RemoveQuest", "quest_id:number");
  methods.AddNote("Bingo\\UnitCostExercise", "quest_id:number exercise_id:number unit_cost:number");
}});

}  // namespace practice
