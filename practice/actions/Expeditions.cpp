#include "practice/actions/Actions.h"

namespace practice {

// No rules of its own yet: each method is known with its keys, and gets an answer without surprises.
static const Joins expeditions({.methods = [](Methods& methods) {
  methods.AddNote("Expedition\\GetDailyEnergy", "");
  methods.AddNote("Entity\\DamageEntity", "sceneId:number energyCount:number locationName:text activeQuestId:number", R"({"awards": [], "awardsLeft": []})");
}});

}  // namespace practice
