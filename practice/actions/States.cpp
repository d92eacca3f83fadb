#include "practice/actions/Actions.h"

namespace practice {

// What the game asks for when it starts, of features that hold nothing for this player yet.
void AddStates(Methods& methods) {
  methods.AddState("SeaJourneys\\GetState", R"({"quests": [], "award_items_to_show": [],
                                                "slot_limits": [{"level": 5, "slots_count": 2}, {"level": 10, "slots_count": 3}]})");
  methods.AddState("Encouragement\\GetEncouragements", R"({"origins": [], "encouragements": []})");
  methods.AddState("Request\\GetRequests", R"({"requests": {}, "requestsAccepted": {}})");
}

}  // namespace practice
