#include "practice/actions/Actions.h"

namespace practice {

// No rules of its own yet: each method is known with its keys, and gets an answer without surprises.
static const Joins promotionQuests({.methods = [](Methods& methods) {
  methods.AddNote("Promotion\\GiveQuest", "stage_id:number promotion_id:number quest_id:number slot_id:number speed_up?:switch");
  methods.AddNote("Promotion\\CollectExercise",
                  "quest_id:number promotion_id:number slot_id:number exercise_id:number collect:number total:number");
  methods.AddNote("Promotion\\SkipExercise", "exercise_id:number promotion_id:number slot_id:number skip_cash:number skip_booster_id?:number");
  methods.AddNote("Promotion\\UnitCostExercise", "promotion_id:number slot_id:number exercise_id:number unit_cost:number");
  for (auto* quest : {"Promotion\\CompleteQuest", "Promotion\\RemoveQuest", "Promotion\\SpeedUpQuest"}) {
    methods.AddNote(quest, "promotion_id:number slot_id:number");
  }
  methods.AddNote("Promotion\\PlaceEntities", "promotion_id:number scene_ids:list");
  methods.AddNote("Promotion\\DistributeToLeaderboard", "promotion_id:number");
}});

}  // namespace practice
