#include "practice/actions/Actions.h"

namespace practice {

// No rules of its own yet: each method is known with its keys, and gets an answer without surprises.
static const Joins seaOrders({.methods = [](Methods& methods) {
  methods.AddNote("SeaJourneys\\GiveQuest", "stage_id:number quest_id:number slot_id:number speed_up?:switch");
  for (auto* quest : {"SeaJourneys\\CompleteQuest", "SeaJourneys\\RemoveQuest", "SeaJourneys\\SpeedUpQuest"}) methods.AddNote(quest, "slot_id:number");
  methods.AddState("SeaJourneys\\GetState", R"({"quests": [], "award_items_to_show": [],
                                                "slot_limits": [{"level": 5, "slots_count": 2}, {"level": 10, "slots_count": 3}]})");
}});

}  // namespace practice
